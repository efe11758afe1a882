#include "tests/game/backend/RichPlayerTest.h"

#include "engine/files/Guid.h"
#include "game/backend/CarRequests.h"
#include "game/backend/InboxRequests.h"
#include "game/backend/NewCarRequests.h"
#include "game/backend/OnboardingRequests.h"
#include "game/backend/ProgressionRequests.h"
#include "game/backend/RaceRequests.h"
#include "game/backend/ShopRequests.h"
#include "game/backend/SocialRequests.h"
#include "game/backend/VideoRequests.h"
#include "game/data/MVAnnouncementsAndMessages.h"
#include "game/data/MVCarHandler.h"
#include "game/data/MVMissionsManager.h"
#include "game/data/VehicleImageStoreRequest.h"
#include "game/race_org/MVRace.h"
#include "game/scanner/VehicleScannerV2Response.h"
#include "game/social/MVSocial.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Friends.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Races.h"

bool RichPlayerTest::Wait(const std::function<bool()>& condition, double seconds) {
    for (int steps = int(seconds * 10); steps > 0 && !condition(); --steps) Loop::Frame(0.1);
    return condition();
}

void RichPlayerTest::Wait(double seconds) {
    Wait([] { return false; }, seconds);
}

void RichPlayerTest::Prepare() {
    services.backend.Change([](Call& call) {
        Json& player = call.player;
        for (const char* currency : {"greens", "tools", "slots"}) player[currency] = Riches;
        player["parts_wallet"] = {{"pebble", 5000}, {"sprocket", 5000}};
        player["inventory"] = {{"plate_custom", 5}, {"color_red", 5}, {"sticker_stripe_white", 5}};
        player["player_debug"]["can_scan_unlimited"] = true;
        for (const char* list : {"plates", "daily_deals_bought", "bundles_bought", "friends", "received"})
            player[list] = Json::MakeList();
        Json plain = Cars::Make(call, "pebble", "D9483B"), striped = Cars::Make(call, "pebble", "D9483B"),
             resting = Cars::Make(call, "pebble", "D9483B");
        striped["accessories"].Add("sticker_stripe_white");
        resting["cooldown"] = call.now + 600000;
        player["cars"] = Json::List{plain, striped, resting};
        player["scannerslots"]["current"] = 1;
        player["scannerTime"] = call.now;
        player["ads"] = Json::MakeObject();
        player["toolboxToDouble"] = 1;
        player["onboarding_2"].Remove("race_reward");
        for (Json& message : player["inbox"].EditItems()) message.Remove("collectedAt");
        for (Json& criterion : player["missions"].EditItems()[0]["mission"]["Criteria"].EditItems())
            while (int64_t(criterion["Car_ids"].Size()) < Whole(criterion, "Count"))
                criterion["Car_ids"].Add("car");
        player["xp"] = 0;
        Progression::AddXp(call, 100);
        Friends::Start(call);
        Races::AddWonRace(call);
    });
    Reload();
    Wait(1); // until nothing else is asked
}

void RichPlayerTest::Reload() {
    for (const Action& load : loads) {
        bool isDone = false;
        load.start([&] { isDone = true; });
        ASSERT_TRUE(Wait([&] { return isDone; }, 60)) << load.name;
    }
}

// --- What the player has to act on

static Ptr<Car> CarAt(size_t i) { return MVCarHandler::playerCarlist.at(i); }
static std::string CarIdAt(size_t i) { return CarAt(i)->carData->gsID(); }

static std::string MissionAt(size_t i) {
    return MVManagers::instance->mvMissionsManager->GetMissions().at(i)->gsID();
}

static std::string RaceThatIs(bool closed) {
    for (auto& race : MVManagers::Backend().races->currentPlayerRaceList)
        if (race->is_closed == closed && race->special.empty()) return race->gsID();
    throw Error("no such race");
}

static std::string MessageWithReward() {
    for (auto& message : MVManagers::instance->mvAnnouncementsAndMessages->currentMessages)
        if (message->generic_reward) return message->gsID();
    throw Error("no such message");
}

static RaceRun RunWith(const std::string& carId) {
    return {.carID = carId, .time = 30, .obstacleHits = "[]", .topSpeedReached = 100};
}

// For callbacks that are told something.
static auto Any(std::function<void()> done) {
    return [=](auto&&...) { done(); };
}

const std::vector<RichPlayerTest::Action> RichPlayerTest::loads{
    {"load the cars", [](Done done) { Backend().cars->GetCarList(done, done); }},
    {"load the races", [](Done done) { Backend().races->Racelist_Get(done, done, false); }},
    {"load the shop", [](Done done) { Backend().shop->GetShopInventory(done); }},
    {"load the messages", [](Done done) { Backend().inbox->GetMessages(0, done); }},
    {"load the friends", [](Done done) { Backend().social->GetPlayerFriendsList(done); }},
    {"load the achievements", [](Done done) { Backend().progression->GetPlayerAchievements(done); }},
    {"load the scanner's charges", [](Done done) { Backend().progression->GetScannerSlots(done); }},
    {"load the player", [](Done done) { Backend().playerLoad->UpdatePlayerDetails(done); }},
};

const std::vector<RichPlayerTest::Action> RichPlayerTest::actions{
    {"buy places", [](Done done) { Backend().cars->BuyGarageSlots(1, {}, done); }},
    {"end a cooldown", [](Done done) { Backend().cars->RemoveCooldownOnCar(CarAt(2), done, done); }},
    {"upgrade a car",
     [](Done done) {
         Backend().cars->UpgradeCar(CarAt(0), {1, 1, 1}, done, done);
     }},
    {"scrap a car", [](Done) { Backend().cars->ScrapCar(CarAt(0)); }, false},
    {"make a favourite", [](Done done) { Backend().cars->SetFavCar(CarAt(0), true, done, done); }},
    {"name a car", [](Done) { Backend().cars->SetCarNickname(CarAt(0), "Pip"); }, false},
    {"change a plate", [](Done done) { Backend().cars->SetCarPlate(CarAt(0), "PIP", Any(done), Any(done)); }},
    {"put an item on",
     [](Done done) { Backend().cars->AddAccessoryToCar(CarAt(0), "sticker_stripe_white", Any(done), done); }},
    {"replace an item",
     [](Done done) {
         Backend().cars->RemoveAccessoryFromCar(CarAt(1), "sticker_stripe_white", "color_red", Any(done),
                                                done);
     }},
    {"scan a car",
     [](Done done) {
         Backend().newCars->AddCarToGameSparks({.Plate = "AB 123", .Brand = "Lumora", .Model = "Pip"},
                                               Make<VehicleImageStoreRequest>(), "D9483B", Any(done),
                                               Any(done));
     }},
    {"build a car",
     [](Done done) { Backend().newCars->BuyUnicar("pebble", "D9483B", Any(done), Any(done)); }},
    {"buy a car for a race",
     [](Done done) {
         Backend().newCars->BuyRequiredCar("pebble", "D9483B", RaceThatIs(false), 1, Any(done), Any(done));
     }},
    {"end a race",
     [](Done done) {
         Backend().races->RaceList_ParticipateInRace(RaceThatIs(false), RunWith(CarIdAt(0)), done, done);
     }},
    {"collect a race's reward",
     [](Done done) { Backend().races->Racelist_CollectReward(RaceThatIs(true), Any(done), done); }},
    {"run a quick race",
     [](Done done) {
         Backend().races->QuickRace_Get(
             CarIdAt(0), Guid(),
             [=](const Ptr<MVRace>& race, auto&&...) {
                 Backend().races->QuickRace_Participate(*race, RunWith(CarIdAt(0)), Any(done), done);
             },
             Any(done));
     }},
    {"collect the first toolbox",
     [](Done done) { Backend().onboarding->CollectOnboardingReward(1, Any(done), done); }},
    {"buy a deal of the day",
     [](Done done) {
         Backend().shop->BuyDailyDeal(Backend().shop->VirtualGoodsDailyList.at(0).key, Any(done), done);
     }},
    {"buy parts of the day",
     [](Done done) {
         Backend().shop->BuyDailyParts(Backend().shop->VirtualGoodsPartsList.at(0).uni_key, Any(done), done);
     }},
    {"buy tools", [](Done) { Backend().shop->BuyVirtualGood("tools_x500", 1); }, false},
    {"buy a toolbox", [](Done) { Backend().shop->BuyVirtualGood("toolcabinet_1", 1); }, false},
    {"buy an item", [](Done) { Backend().shop->BuyVirtualGood("plate_custom", 1); }, false},
    {"buy a bundle",
     [](Done) { Backend().shop->BuyVirtualGood(Backend().shop->VirtualGoodBundles.at(0)->key, 1); }, false},
    {"accept a friend",
     [](Done done) {
         Backend().social->AcceptFriendRequest(MVSocial::receivedRequests.at(0)->request_id, done, done);
     }},
    {"unfriend",
     [](Done done) {
         auto& player = MVSocial::friendList.at(0);
         Backend().social->UnfriendFriend(player->requestId, player->player_id, done, done);
     }},
    {"collect a message's reward",
     [](Done done) { Backend().inbox->CollectMessagesReward(MessageWithReward(), Any(done), done); }},
    {"fill the scanner", [](Done done) { Backend().progression->RechargeScannerSlots(done, done); }},
    {"collect a mission's reward",
     [](Done done) {
         Backend().progression->MissionsCompletOrSkipeMission(MissionAt(0), false, Any(done), done);
     }},
    {"skip a mission",
     [](Done done) {
         Backend().progression->MissionsCompletOrSkipeMission(MissionAt(1), true, Any(done), done);
     }},
    {"claim a step", [](Done) { Backend().progression->ClaimDriverProgressionStep(1, 0); }, false},
    {"claim a level", [](Done) { Backend().progression->ClaimDriverProgressionLevel(0, 0); }, false},
    {"claim all", [](Done) { Backend().progression->ClaimDriverProgressionAll(); }, false},
    {"watch a video for a toolbox",
     [](Done done) { Backend().videos->ViewAd(AdType::SHOP_TOOLBOX, "video", "", done, done); }},
    {"watch a video for a charge",
     [](Done done) { Backend().videos->ViewAd(AdType::SCANNER_RECHARGE, "video", "", done, done); }},
    {"watch a video for another mission",
     [](Done done) { Backend().videos->ViewAd(AdType::MISSION_RENEW, "video", MissionAt(1), done, done); }},
    {"watch a video to double a toolbox",
     [](Done done) { Backend().videos->ViewAd(AdType::DOUBLE_TOOLBOX, "video", "", done, done); }},
    {"watch a video to end a cooldown",
     [](Done done) { Backend().videos->ViewAd(AdType::REMOVE_COOLDOWN, "video", CarIdAt(2), done, done); }},
};
