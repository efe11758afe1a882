#include "tests/content/CollectionCheck.h"
#include "services/backend/Values.h"
#include <algorithm>
#include <regex>

static const char* const Tags[] = {"GENERAL", "CITY",    "OFFROAD", "SPORT", "MUSCLE",
                                   "CARGO",   "VETERAN", "TOURER",  "DUTY"};

template <class List> static bool OneOf(const std::string& text, const List& list) {
    return std::ranges::find(list, text) != std::end(list);
}

void CollectionCheck::Run() const {
    Keys("unicars.json", File("serverfiles/unicars.json")["Unicars"], "Uni_key");
    Keys("tracks.json", File("serverfiles/tracks.json")["Tracks"], "Key");
    Keys("accessories.json", File("serverfiles/accessories.json")["Accessories"], "Key");
    Versions();
    Cars();
    Tracks();
    Items();
    Toolboxes();
    DriverLevels();
    StatScaling();
    Achievements();
}

void CollectionCheck::Versions() const {
    struct {
        const char *file, *built, *announced;
    } collections[] = {
        {"unicars", "UnicarsVersion", "Unicars"},
        {"tracks", "TracksVersion", "Tracks"},
        {"accessories", "AccessoriesVersion", "Accessories"},
        {"toolboxes", "ToolboxesVersion", "Toolboxes"},
        {"driverprogression", "DriverProgressionVersion", "DriverProgression"},
        {"achievements", "AchievementsVersion", "Achievements"},
        {"vehicleperformancesettings", "VehiclePerformanceSettingsVersion", "VehiclePerformance"},
        {"announcements", "AnnouncementsVersion", "Announcements"},
    };
    const Json& build = File("build.json");
    const Json& announced = File("backend/settings.json")["settings_backend"];
    auto expect = [&](const std::string& name, const Json& version, const Json& built, const Json& other) {
        Expect(version.IsWhole() && version == built && version == other,
               name + ": the versions in the file, in build.json and in backend/settings.json differ");
    };
    for (auto& collection : collections)
        expect(collection.file, File(std::string("serverfiles/") + collection.file + ".json")["Version"],
               build[collection.built], announced[collection.announced]["Version"]);
    for (size_t i = 0; const std::string& code : LanguageCodes()) {
        std::string file = code + "_localization.json";
        const Json& entry = announced["Localization"]["Languages"][i];
        Expect(TextOf(entry, "Iso6391") == code && TextOf(entry, "Filename") == file,
               file + " is not announced in backend/settings.json");
        expect(file, File("localization/" + file)["Version"], build["LocalizationVersions"][i]["Version"],
               entry["Version"]);
        ++i;
    }
}

void CollectionCheck::Cars() const {
    const Json& list = File("serverfiles/unicars.json")["Unicars"];
    for (const char* key : {"overland", "shilver"})
        Expect(cars.contains(key), std::string(key) + ": the game needs this car");
    std::set<std::string> usedTags;
    std::set<int> rarities, workshops;
    int previous = 0;
    for (size_t i = 0; i < list.Size(); ++i) {
        const Json& car = list[i];
        std::string name = "car " + TextOf(car, "Uni_key");
        int index = Whole(car, "Index"), weight = Whole(car, "PerformanceWeight");
        Expect(index > previous, name + ": cars are in order of Index");
        Expect(index % 10 != 0, name + ": its Index lies between two workshop levels");
        previous = index;
        workshops.insert(index / 10 + 1);
        rarities.insert(Whole(car, "Rarity"));

        Json::List tags = car["Secondary_tags"].Items();
        tags.push_back(car["Primary_tag"]);
        for (const Json& tag : tags) {
            Expect(OneOf(Text(tag), Tags), name + " has an unknown tag");
            usedTags.insert(Text(tag));
        }
        Expect(weight > 0, name + " weighs nothing");
        double acceleration = weight > 0 ? 1000.0 * Whole(car, "PerformanceEngineeffect") / weight : 0;
        Expect(Whole(car, "PerformanceMaxspeed") <= 500 && acceleration <= 400 &&
                   Whole(car, "Handling") <= 561,
               name + " does not fit into the bars");
        Expect(cars.contains(TextOf(car, "Fallback_Model_key")), name + " has no model to fall back on");
        for (auto& [key, prefix] :
             {std::pair("Body_type", "body_type_"), {"Size", "size_"}, {"Weight", "weight_"}}) {
            std::string word = Text(car[key]);
            std::ranges::replace(word, '-', '_');
            ExpectText(prefix + word);
            ExpectText(std::string("tip_") + prefix + word);
        }
    }
    for (std::string tag : Tags) {
        Expect(usedTags.contains(tag), "no car has the tag " + tag);
        ExpectText("tag_" + LowerCase(tag));
        ExpectText("tag_" + LowerCase(tag) + "_desc");
    }
    for (int i = 1; i <= 6; ++i) Expect(rarities.contains(i), "no car of rarity " + std::to_string(i));
    for (int i = 1; i <= 10; ++i) Expect(workshops.contains(i), "no car in workshop " + std::to_string(i));
}

void CollectionCheck::Tracks() const {
    Expect(tracks.contains("city0"), "the test drive needs the track city0");
    Expect(!tracks.contains("onboard0"), "the first race's track is not for test drives");
    for (const Json& track : File("serverfiles/tracks.json")["Tracks"].Items()) {
        std::string key = TextOf(track, "Key");
        Expect(Contains(key, "city") || Contains(key, "sport") || Contains(key, "offroad"),
               key + ": its name tells no kind of race");
        Expect(track["Length"].Number().value_or(0) > 0, key + " has no length");
        ExpectText(key);
    }
}

void CollectionCheck::Items() const {
    static const char* const types[] = {"ACCESSORIES", "HOOD",     "BUMPERS", "EXHAUSTS", "WHEELS",
                                        "SPOILERS",    "STICKERS", "BUCKETS", "PLATES"};
    for (const char* key :
         {"exhaust07_R", "spoiler03", "rim01", "sticker_flames_green", "air_intake05", "plate_custom",
          "color_white", "color_black", "color_gray", "color_gold", "color_purple"})
        Expect(items.contains(key), std::string(key) + ": the game needs this item");
    std::set<int> divisions;
    for (const Json& item : File("serverfiles/accessories.json")["Accessories"].Items()) {
        std::string key = TextOf(item, "Key"), type = TextOf(item, "Type");
        Expect(OneOf(type, types), key + " has an unknown type");
        Expect(Whole(item, "Rarity") >= 1 && Whole(item, "Rarity") <= 6, key + " has an unknown rarity");
        Expect(Contains(key, "color_") == (type == "BUCKETS"),
               key + ": colours, and only they, hold \"color_\"");
        for (const char* pack : {"tools", "slots", "toolcabinet"})
            Expect(!Contains(key, pack), key + ": the shop would take it for a pack");
        divisions.insert(Whole(item, "Group"));
    }
    for (int i = 1; i <= 12; ++i) Expect(divisions.contains(i), "no item for division " + std::to_string(i));
}

void CollectionCheck::Toolboxes() const {
    std::vector<int64_t> boxes, cabinets;
    for (const Json& box : File("serverfiles/toolboxes.json")["Toolboxes"].Items()) {
        bool cabinet = TextOf(box, "Type") == "ToolCabinet";
        int64_t id = Whole(box, cabinet ? "Toolcabinet_id" : "Toolbox_id", -1);
        (cabinet ? cabinets : boxes).push_back(id);
        std::string name = (cabinet ? "toolcabinet_" : "toolbox_") + std::to_string(id);
        Expect(!box.Has(cabinet ? "Toolbox_id" : "Toolcabinet_id"), name + " has both ids");
        for (int i = 1; i <= 6; ++i) {
            std::string rarity = "R" + std::to_string(i);
            Expect(box["Parts"][rarity]["Parts"].IsWhole() && box["Items"][rarity].IsWhole(),
                   name + " says nothing of " + rarity);
        }
        Expect(Whole(box, "Greens_min") <= Whole(box, "Greens_max") &&
                   Whole(box, "Tools_min") <= Whole(box, "Tools_max"),
               name + ": a lowest amount is above the highest");
        ExpectText(name);
    }
    std::ranges::sort(boxes);
    std::ranges::sort(cabinets);
    Expect(boxes == std::vector<int64_t>{0, 1, 2, 3, 4} && cabinets == std::vector<int64_t>{0, 1, 2},
           "toolboxes are 0 to 4, cabinets 0 to 2");
}

void CollectionCheck::DriverLevels() const {
    static const char* const kinds[] = {"Greens", "Tools",    "Slots",   "ToolboxID",
                                        "Item",   "Gameplay", "Workshop"};
    const Json& levels = File("serverfiles/driverprogression.json")["DriverProgressionLevels"];
    Expect(levels.Size() == 100, "there are 100 driver levels");
    int total = 0, step = 0, workshop = 0;
    for (size_t i = 0; i < levels.Size(); ++i) {
        const Json& level = levels[i];
        std::string name = "driver level " + std::to_string(i);
        total += Whole(level, "Xp_to_next_level");
        Expect(Whole(level, "Level") == int(i) && Whole(level, "Total_xp") == total,
               name + ": number or total XP is wrong");
        Expect(level["Level_steps"].Size() > 0, name + " has no steps");

        Json::List rewards;
        for (const Json& entry : level["Level_steps"].Items()) {
            Expect(Whole(entry, "Step") > step, name + ": step numbers rise over all levels");
            step = Whole(entry, "Step");
            for (const Json& reward : entry["Rewards"].Items()) {
                Expect(!reward.Has("Workshop"), name + ": workshops are rewards of whole levels");
                rewards.push_back(reward);
            }
        }
        const Json& own = level["Level_rewards"];
        Expect(own["Step"] == Json(int(i)) && own["Rewards"].Size() > 0, name + " has no reward of its own");
        for (const Json& reward : own["Rewards"].Items()) {
            rewards.push_back(reward);
            if (!reward.Has("Workshop")) continue;
            ++workshop;
            Expect(Whole(reward, "Workshop") == workshop && Whole(reward, "UnicarIDUnlock") == 10 * workshop,
                   name + ": workshops come one by one and open ten numbers each");
        }
        for (const Json& reward : rewards) {
            auto given = std::ranges::count_if(kinds, [&](const char* kind) { return reward.Has(kind); });
            Expect(given == 1, name + ": a reward gives exactly one thing");
            Expect(!reward.Has("Item") || items.contains(TextOf(reward, "Item")),
                   name + " gives an unknown item");
            Expect(Whole(reward, "ToolboxID") <= 4, name + " gives an unknown toolbox");
            if (!reward.Has("Gameplay")) continue;
            ExpectText(LowerCase(TextOf(reward, "Gameplay")));
            ExpectText("unlock_" + LowerCase(TextOf(reward, "Gameplay")));
        }
    }
    Expect(workshop == 10, "driver levels open ten workshops");
}

void CollectionCheck::StatScaling() const {
    const Json& scaling =
        File("serverfiles/vehicleperformancesettings.json")["VehiclePerformanceSettings"]["StatScaling"];
    for (const char* name : {"TopSpeedScaling", "AccelerationScaling", "HandlingScaling"}) {
        int previous = 0;
        for (const Json& entry : scaling[name].Items()) {
            Expect(Whole(entry, "Stat") > previous && Whole(entry, "Value") > 0,
                   std::string(name) + " must rise");
            previous = Whole(entry, "Stat");
        }
        Expect(previous > 0, std::string(name) + " is empty");
    }
}

void CollectionCheck::Achievements() const {
    static const std::regex guid("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}");
    const Json& list = File("serverfiles/achievements.json")["Achievements"];
    const Json& texts = File("localization/en_localization.json")["Achievements"];
    std::set<std::string> ids = Keys("achievements.json", list, "AchievementId"), earlier, groups;
    for (const Json& achievement : list.Items()) {
        std::string name = "achievement " + TextOf(achievement, "InternalName"),
                    id = TextOf(achievement, "AchievementId");
        Expect(std::regex_match(id, guid), name + ": its id is no GUID in lower case");
        // One that must be finished first stands above, so that none can wait for itself.
        Expect(!achievement.Has("PrecedingAchievementId") ||
                   earlier.contains(TextOf(achievement, "PrecedingAchievementId")),
               name + " follows one that does not stand above it");
        earlier.insert(id);
        groups.insert(TextOf(achievement, "Group"));

        auto text = std::ranges::find_if(
            texts.Items(), [&](const Json& entry) { return TextOf(entry, "AchievementId") == id; });
        const Json& goalTexts = text == texts.Items().end() ? Json() : (*text)["Goals"];
        const Json& goals = achievement["Goals"];
        Expect(goals.Size() > 0 && goals.Size() == goalTexts.Size(),
               name + ": goals and texts differ in number");
        Keys(name, goals, "AchievementGoalId");
        int previous = 0;
        for (size_t i = 0; i < goals.Size(); ++i) {
            const Json& goal = goals[i];
            Expect(std::regex_match(TextOf(goal, "AchievementGoalId"), guid),
                   name + ": a goal's id is no GUID in lower case");
            Expect(goal["AchievementGoalId"] == goalTexts[i]["AchievementGoalId"] && goalTexts[i].Has("Name"),
                   name + ": a goal has no name");
            Expect(Whole(goal, "Value") > previous, name + ": the goals do not rise");
            previous = Whole(goal, "Value");
            Expect(!goal.Has("RewardAccessory") || items.contains(TextOf(goal, "RewardAccessory")),
                   name + " gives an unknown item");
            Expect(!goal.Has("RewardUnicar") || cars.contains(TextOf(goal, "RewardUnicar")),
                   name + " gives an unknown car");
            Expect(Whole(goal, "RewardToolbox") <= 4, name + " gives an unknown toolbox");
        }
        Expect(goalTexts[0].Has("Description"), name + " does not say what to do");
    }
    Expect(groups == std::set<std::string>{"Racing", "Social", "Collecting", "Managing"},
           "each of the four groups has an achievement, no other one");
}
