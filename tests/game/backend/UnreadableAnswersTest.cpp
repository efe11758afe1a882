#include "tests/game/backend/RichPlayerTest.h"

#include "engine/core/Log.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include <set>

// The answer with each of its values missing, none and of another type, in turn. Of lists the first element
// stands for all.
static void Spoil(const Json& answer, std::vector<std::string>& path, std::map<std::string, Json>& spoilt) {
    auto find = [&](Json& root) -> Json& {
        Json* place = &root;
        for (const std::string& key : path) place = place->IsList() ? &place->EditItems()[0] : &(*place)[key];
        return *place;
    };
    Json copy = answer;
    const Json value = find(copy);
    std::string name;
    for (const std::string& key : path) name += "/" + key;
    find(copy) = Json();
    spoilt[name + " is none"] = copy;
    find(copy) = value.IsText() || value.IsBool() ? Json(7) : Json("seven");
    spoilt[name + " is of another type"] = copy;
    auto spoilInner = [&](const std::string& key) {
        path.push_back(key);
        Spoil(answer, path, spoilt);
        path.pop_back();
    };
    if (value.Items().size() > 0) spoilInner("0");
    for (auto& [key, inner] : value.Members()) {
        spoilInner(key);
        copy = answer;
        find(copy).Remove(key);
        spoilt[name + "/" + key + " is missing"] = copy;
    }
}

static std::string NameOf(const BackendRequest& request) {
    return request.type == "LogEventRequest" ? *request.data["eventKey"].Text() : request.type;
}

class UnreadableAnswersTest : public RichPlayerTest {
protected:
    // What was logged of errors that ended a callback.
    std::string problems;

    UnreadableAnswersTest() {
        Log::OnMessage().Add(&listener, [this](const Log::Message& message) {
            if (message.level == Log::Level::Exception) problems += message.text + "\n";
        });
        SignIn();
        Prepare();
        services.backend.Change([&](Call& call) {
            account = call.player;
            races = call.world.store.Read("races");
        });
    }

    void Reset() {
        services.backend.onAnswer = nullptr;
        services.backend.Change([&](Call& call) {
            call.player = account;
            call.world.store.Edit("races") = races;
        });
        Reload();
    }

    // The first of each request, as it comes when all is well.
    std::map<std::string, Json> AnswersTo(const Action& action) {
        Reset();
        std::map<std::string, Json> answers;
        services.backend.onAnswer = [&](const BackendRequest& request, Json& answer) {
            answers.emplace(NameOf(request), answer);
        };
        action.start([] {}, [] {});
        Wait(1);
        Reset();
        return answers;
    }

    void Try(const Action& action, const std::string& name, const std::string& fault, const Json& spoilt) {
        Reset();
        services.backend.onAnswer = [&](const BackendRequest& request, Json& answer) {
            if (NameOf(request) == name) answer = spoilt;
        };
        problems.clear();
        int told = 0;
        action.start([&] { ++told; }, [&] { ++told; });
        Wait(1);
        EXPECT_EQ(problems, "");
        EXPECT_EQ(told, action.tells & Success);
        // What is used up may be left out.
        auto isLeftOut = [&](const std::string& key) { return fault.ends_with(key + " is missing"); };
        EXPECT_TRUE(Player().greens > Riches / 2 || isLeftOut("greens") || isLeftOut("newGreensAmount"));
        EXPECT_TRUE(Player().tools > Riches / 2 || isLeftOut("tools"));
        EXPECT_TRUE(Player().slots > Riches / 2 || isLeftOut("slots"));
        EXPECT_GT(Player().scannerSlots.current, 0);
        EXPECT_EQ(Player().scannerSlots.GetTotal(), 4);
        EXPECT_GE(MVCarHandler::playerCarlist.size(), 2u);
        EXPECT_EQ(Player().GetPartsForCar("pebble") == 0,
                  isLeftOut("parts_wallet/pebble") || isLeftOut("newPartsAmount"));
        EXPECT_EQ(MVManagers::instance->mvPlayerinventory->playerInventory["plate_custom"] == 0,
                  isLeftOut("inventory/plate_custom"));
    }

private:
    Entity listener;
    Json account, races;
};

TEST_F(UnreadableAnswersTest, NeitherStopTheGameNorEmptyABalance) {
    constexpr size_t EachOf = 23; // 1 tries them all, which takes a minute
    std::vector<Action> all = LoadsAndActions();
    std::set<std::string> tried; // what many actions ask for in the end needs only one turn
    size_t count = 0;
    for (const Action& action : all)
        for (auto& [name, answer] : AnswersTo(action)) {
            if (tried.contains(name)) continue;
            if (&action < &all[loads.size()]) tried.insert(name);
            std::map<std::string, Json> spoilt;
            std::vector<std::string> path;
            Spoil(answer, path, spoilt);
            for (auto& [fault, spoiltAnswer] : spoilt) {
                if (++count % EachOf) continue;
                SCOPED_TRACE(std::string(action.name) + ", " + name + fault);
                Try(action, name, fault, spoiltAnswer);
            }
        }
}
