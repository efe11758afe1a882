#include "engine/files/Records.h"
#include "game/data/BackendSettings.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/UniCar.h"
#include "game/data/collections/AnnouncementsFile.h"
#include "game/data/collections/CollectionRecords.h"
#include "tests/content/ContentCheck.h"
#include <functional>
#include <gtest/gtest.h>

static std::string Lines(const std::vector<std::string>& misses) {
    std::string lines;
    for (const std::string& miss : misses) lines += miss + "\n";
    return lines;
}

TEST(Content, FitsTogether) { EXPECT_EQ(Lines(ContentCheck("assets", "game").Run()), ""); }

TEST(Content, MissesAreFound) {
    auto list = [](ContentCheck& check, const char* file, const char* name) -> Json::List& {
        return check.data[file][name].EditItems();
    };
    auto strings = [](ContentCheck& check, const char* code) -> Json& {
        return check.data[std::string("localization/") + code + "_localization.json"]["Strings"];
    };
    struct {
        const char* miss;
        std::function<void(ContentCheck&)> breakIt;
    } cases[] = {
        {"unicars: the versions", [&](auto& check) { check.data["build.json"]["UnicarsVersion"] = 0; }},
        {"\"pebble\" is empty or stands there twice",
         [&](auto& check) { list(check, "serverfiles/unicars.json", "Unicars")[1]["Uni_key"] = "pebble"; }},
        {"car sprocket: its Index lies between two workshop levels",
         [&](auto& check) { list(check, "serverfiles/unicars.json", "Unicars")[1]["Index"] = 10; }},
        {"no text for body_type_boat",
         [&](auto& check) { list(check, "serverfiles/unicars.json", "Unicars")[1]["Body_type"] = "boat"; }},
        {"toolboxes are 0 to 4",
         [&](auto& check) { list(check, "serverfiles/toolboxes.json", "Toolboxes")[1]["Toolbox_id"] = 0; }},
        {"driver level 7: number or total XP",
         [&](auto& check) {
             list(check, "serverfiles/driverprogression.json", "DriverProgressionLevels")[7]["Total_xp"] = 5;
         }},
        {"achievement races: the goals do not rise",
         [&](auto& check) {
             list(check, "serverfiles/achievements.json", "Achievements")[0]["Goals"]
                 .EditItems()[1]["Value"] = 5;
         }},
        {"texts in fr: no Strings/shop/greens",
         [&](auto& check) { strings(check, "fr")["shop"].Remove("greens"); }},
        {"texts in ru: Strings/carlist/cost is blank or has other placeholders",
         [&](auto& check) { strings(check, "ru")["carlist"]["cost"] = "Цена"; }},
        {"texts in de: Strings/shop/extra is not there in en",
         [&](auto& check) { strings(check, "de")["shop"]["extra"] = "Mehr"; }},
        {"race_dust: no common car may take part",
         [&](auto& check) {
             for (Json& race : list(check, "backend/races.json", "races"))
                 race["needs"]["excl_prime_tag"].Add("OFFROAD");
         }},
        {"race_gravel refuses pebble against its tags",
         [&](auto& check) {
             for (Json& race : list(check, "backend/races.json", "races"))
                 race["needs"]["prime_tag"] = Json::List{"CITY"};
         }},
        {"no photo becomes a roamwell",
         [&](auto& check) {
             for (Json& line : list(check, "backend/eyes/kinds.json", "named"))
                 line["cars"] = Json{{"haulo", 100}};
         }},
        {"makes a profit",
         [&](auto& check) { list(check, "backend/shop.json", "goods")[0]["cost"]["tools"] = 400; }},
        {"Nora Vang has an unknown car boat",
         [&](auto& check) {
             list(check, "backend/players.json", "friends")[0]["cars"].EditItems()[0]["unicar"] = "boat";
         }},
        {"policy_tos.json", [&](auto& check) { check.texts["delivery/policies/tos.txt"] += "!"; }},
        {"no text for shop/hello",
         [&](auto& check) { check.sources["a.cpp"] = "GetLozalizedString(\"Shop\", \"Hello\", {})"; }},
        {"no text for hello",
         [&](auto& check) { check.scenes["a.xml"] = "<LocalizedTextItem id=\"title\" key=\"hello\"/>"; }},
    };
    const ContentCheck content("assets", "game");
    for (auto& [miss, breakIt] : cases) {
        ContentCheck check = content;
        breakIt(check);
        EXPECT_NE(Lines(check.Run()).find(miss), std::string::npos) << miss;
    }
}

// A key that the record does not have would be ignored without a word.
static void ExpectKnown(const Json& written, const Json& known, const std::string& place) {
    for (auto& [key, member] : written.Members()) {
        EXPECT_TRUE(known.Has(key)) << place << "/" << key;
        ExpectKnown(member, known[key], place + "/" + key);
    }
    for (size_t i = 0; i < written.Items().size(); ++i)
        ExpectKnown(written[i], known[i], place + "/" + std::to_string(i));
}

template <class Record> static void ExpectRecord(const Json& json, const std::string& place) {
    Ptr<Record> record = Records::FromJson<Record>(json);
    ASSERT_TRUE(record) << place;
    ExpectKnown(json, Records::ToJson(*record), place);
}

template <class Record> static void ExpectRecords(const Json& list, const std::string& place) {
    for (size_t i = 0; i < list.Size(); ++i) ExpectRecord<Record>(list[i], place + "/" + std::to_string(i));
}

TEST(Content, GameReadsEveryKey) {
    ContentCheck content("assets", "game");
    auto file = [&](const std::string& name) -> const Json& { return content.data.at(name + ".json"); };
    ExpectRecords<UniCar>(file("serverfiles/unicars")["Unicars"], "cars");
    ExpectRecords<MetadataCollectionTrack>(file("serverfiles/tracks")["Tracks"], "tracks");
    ExpectRecords<MetadataCollectionAccessory>(file("serverfiles/accessories")["Accessories"], "items");
    ExpectRecords<MetadataCollectionToolbox>(file("serverfiles/toolboxes")["Toolboxes"], "toolboxes");
    ExpectRecords<MetadataCollectionAchievement>(file("serverfiles/achievements")["Achievements"],
                                                 "achievements");
    ExpectRecord<AnnouncementsFile>(file("serverfiles/announcements"), "announcements");
    ExpectRecord<GameSparksMetaSettings>(file("backend/settings")["settings"], "settings");
    ExpectRecord<MetadataCollectionSettingsBackend>(file("backend/settings")["settings_backend"],
                                                    "settings_backend");
}
