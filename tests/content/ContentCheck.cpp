#include "tests/content/ContentCheck.h"
#include "game/race/ghost/Replay.h"
#include "game/shell/storage/LoadHelper.h"
#include "services/backend/Values.h"
#include <algorithm>
#include <fstream>
#include <regex>

namespace {

const char* const LanguageCodes[] = {"en", "da", "ru", "de", "it", "fr", "pt", "es"};
const char* const Tags[] = {"GENERAL", "CITY",    "OFFROAD", "SPORT", "MUSCLE",
                            "CARGO",   "VETERAN", "TOURER",  "DUTY"};

std::string Text(const Json& json) { return json.Text().value_or(""); }
bool Holds(const std::string& text, std::string_view part) { return text.find(part) != std::string::npos; }
template <class List> bool OneOf(const std::string& text, const List& list) {
    return std::ranges::find(list, text) != std::end(list);
}

std::string LowerCase(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return std::tolower(c); });
    return text;
}

// Every text of a language by its place, such as "Strings/shop/greens" or "Unicars/pebble/Name".
void Flatten(const Json& json, const std::string& place, std::map<std::string, std::string>& texts) {
    if (json.IsText()) texts[place] = Text(json);
    for (auto& [key, member] : json.Members())
        Flatten(member, place.empty() ? key : place + "/" + key, texts);
    for (size_t i = 0; i < json.Items().size(); ++i) {
        const Json& item = json[i];
        std::string id = item.Members().empty() ? "" : Text(item.Members()[0].second);
        Flatten(item, place + "/" + (id.empty() ? std::to_string(i) : id), texts);
    }
}

// "{0}", "[NAME]" and "<b>" of a text, in order, since languages place them differently.
std::vector<std::string> Placeholders(const std::string& text) {
    std::vector<std::string> found;
    for (size_t begin = 0; (begin = text.find_first_of("{[<", begin)) != std::string::npos; ++begin) {
        size_t end = text.find_first_of("}]>", begin);
        found.push_back(text.substr(begin, end == std::string::npos ? end : end - begin + 1));
    }
    std::ranges::sort(found);
    return found;
}

std::string Attribute(const std::string& element, const std::string& name) {
    size_t begin = element.find(" " + name + "=\"");
    if (begin == std::string::npos) return "";
    begin += name.size() + 3;
    return element.substr(begin, element.find('"', begin) - begin);
}

bool MayRace(const Json& car, const Json& needs) {
    auto hasTag = [&](const Json& tag) { return Holds(car["Secondary_tags"], tag); };
    return (!needs.Has("unikey") || Holds(needs["unikey"], car["Uni_key"])) &&
           (!needs.Has("prime_tag") || Holds(needs["prime_tag"], car["Primary_tag"])) &&
           std::ranges::all_of(needs["secondary_tag"].Items(), hasTag) &&
           !Holds(needs["excl_unikey"], car["Uni_key"]) &&
           !Holds(needs["excl_prime_tag"], car["Primary_tag"]);
}

std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

}

ContentCheck::ContentCheck(const std::filesystem::path& assets, const std::filesystem::path& code) {
    using Walk = std::filesystem::recursive_directory_iterator;
    for (auto& entry : Walk(assets)) {
        std::string name = entry.path().lexically_relative(assets), extension = entry.path().extension();
        files.insert(name);
        if (name.find("Ghost") != std::string::npos) { // recordings, whatever they are called
            if (entry.is_regular_file())
                Expect(bool(LoadHelper::CastBytesToObject<Replay>(ReadFile(entry.path()))),
                       name + " is no recording");
        } else if (extension == ".json") {
            std::optional<Json> json = Json::Parse(ReadFile(entry.path()));
            Expect(json.has_value(), name + " is not JSON");
            data[name] = json.value_or(Json());
        }
        if (extension == ".txt") texts[name] = ReadFile(entry.path());
        if (extension == ".xml") scenes[name] = ReadFile(entry.path());
    }
    for (auto& entry : Walk(code))
        if (entry.is_regular_file()) sources[entry.path().lexically_relative(code)] = ReadFile(entry.path());
}

std::vector<std::string> ContentCheck::Run() {
    cars = Keys("unicars.json", File("serverfiles/unicars.json")["Unicars"], "Uni_key");
    tracks = Keys("tracks.json", File("serverfiles/tracks.json")["Tracks"], "Key");
    items = Keys("accessories.json", File("serverfiles/accessories.json")["Accessories"], "Key");

    // One for each kind of content. Models, tracks, pictures, sounds and recordings get theirs here too.
    Versions();
    Languages();
    TextsAskedFor();
    Cars();
    Tracks();
    Items();
    Toolboxes();
    DriverLevels();
    StatScaling();
    Achievements();
    Settings();
    SeenCars();
    Races();
    Missions();
    Shop();
    Accounts();
    Messages();
    Policies();
    return std::move(misses);
}

void ContentCheck::Versions() {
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
    for (int i = 0; i < 8; ++i) {
        std::string file = std::string(LanguageCodes[i]) + "_localization.json";
        const Json& entry = announced["Localization"]["Languages"][i];
        Expect(TextOf(entry, "Iso6391") == LanguageCodes[i] && TextOf(entry, "Filename") == file,
               file + " is not announced in backend/settings.json");
        expect(file, File("localization/" + file)["Version"], build["LocalizationVersions"][i]["Version"],
               entry["Version"]);
    }
}

void ContentCheck::Languages() {
    std::map<std::string, Json> languages;
    for (std::string code : LanguageCodes) {
        languages[code] = File("localization/" + code + "_localization.json");
        Expect(TextOf(languages[code], "LanguageIso6391") == code, code + ": the file says another language");
    }
    ExpectSameTexts("texts", languages);
    Expect(files.contains("localization/en_credits.txt"), "no credits");

    std::map<std::string, std::string> groupOf;
    for (auto& [group, texts] : languages["en"]["Strings"].Members())
        for (auto& [key, text] : texts.Members()) {
            Expect(key == LowerCase(key) && group == LowerCase(group), key + ": text keys are in lower case");
            Expect(groupOf.emplace(key, group).second, key + " stands in " + groupOf[key] + " and " + group);
        }
    auto expectNames = [&](const char* list, const std::set<std::string>& keys) {
        std::set<std::string> named = Keys(std::string("texts, ") + list, languages["en"][list], "Key");
        for (const std::string& key : keys) Expect(named.contains(key), key + " has no name in " + list);
        for (const std::string& key : named)
            Expect(keys.contains(key), key + " in " + list + " does not exist");
    };
    expectNames("Unicars", cars);
    expectNames("Accessories", items);
}

// What code and scenes look up by a fixed key, so that no player ever sees one.
void ContentCheck::TextsAskedFor() {
    // ("key") or ("group", "key"); a key that is put together is known only when the game runs.
    static const std::regex lookUp(R"re(\(\s*"([^"]+)"\s*(?:\)|,\s*"([^"]+)"\s*[,)]))re");
    for (const std::string call : {"GetLozalizedString", "Localized"})
        for (auto& [name, source] : sources)
            for (size_t at = source.find(call); at != std::string::npos; at = source.find(call, at + 1)) {
                std::string arguments = source.substr(at + call.size(), 200);
                std::smatch match;
                if (!std::regex_search(arguments, match, lookUp, std::regex_constants::match_continuous))
                    continue;
                if (match[2].matched)
                    ExpectText(LowerCase(match[2]), LowerCase(match[1]));
                else
                    ExpectText(LowerCase(match[1]));
            }
    auto forEach = [this](const std::string& start, const std::function<void(const std::string&)>& look) {
        for (auto& [name, scene] : scenes)
            for (size_t at = scene.find(start); at != std::string::npos; at = scene.find(start, at + 1))
                look(scene.substr(at, scene.find('>', at) - at));
    };
    auto expect = [this](const std::string& key, const std::string& group) {
        size_t slash = key.find('/');
        if (slash != std::string::npos)
            ExpectText(LowerCase(key.substr(slash + 1)), LowerCase(key.substr(0, slash)));
        else if (!key.empty())
            ExpectText(LowerCase(key), LowerCase(group));
    };
    forEach("LocalizedText",
            [&](auto& element) { expect(Attribute(element, "key"), Attribute(element, "group")); });
    std::set<std::string> parameters;
    forEach("<param ", [&](auto& element) {
        if (Attribute(element, "component") == "LocalizedTextItem")
            parameters.insert(Attribute(element, "name"));
    });
    forEach("<instance ", [&](auto& element) {
        for (const std::string& parameter : parameters) expect(Attribute(element, parameter.c_str()), "");
    });
}

void ContentCheck::Cars() {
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
        Expect(index > previous && Whole(car, "listIndex") == int(i),
               name + ": cars are in order of Index, listIndex counts them");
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

void ContentCheck::Tracks() {
    Expect(tracks.contains("city0"), "the test drive needs the track city0");
    Expect(!tracks.contains("onboard0"), "the first race's track is not for test drives");
    for (const Json& track : File("serverfiles/tracks.json")["Tracks"].Items()) {
        std::string key = TextOf(track, "Key");
        Expect(Holds(key, "city") || Holds(key, "sport") || Holds(key, "offroad"),
               key + ": its name tells no kind of race");
        Expect(track["Length"].Number().value_or(0) > 0, key + " has no length");
        ExpectText(key);
    }
}

void ContentCheck::Items() {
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
        Expect(Holds(key, "color_") == (type == "BUCKETS"),
               key + ": colours, and only they, hold \"color_\"");
        for (const char* pack : {"tools", "slots", "toolcabinet"})
            Expect(!Holds(key, pack), key + ": the shop would take it for a pack");
        divisions.insert(Whole(item, "Group"));
    }
    for (int i = 1; i <= 12; ++i) Expect(divisions.contains(i), "no item for division " + std::to_string(i));
}

void ContentCheck::Toolboxes() {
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

void ContentCheck::DriverLevels() {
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

void ContentCheck::StatScaling() {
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

void ContentCheck::Achievements() {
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

void ContentCheck::Settings() {
    const Json& divisions = File("backend/settings.json")["settings_backend"]["Divisions"]["Divisions"];
    Expect(divisions.Size() == 13, "there are 13 divisions");
    for (size_t i = 0; i < divisions.Size(); ++i) {
        Expect(Whole(divisions[i], "Number") == int(i) && Whole(divisions[i], "DivisionPoints") > 0,
               "division numbers have no gaps");
        ExpectText("race_group_" + std::to_string(i));
    }
}

void ContentCheck::SeenCars() {
    const Json& list = File("backend/seen_cars.json")["seenAs"];
    std::set<std::string> seen = Keys("seen_cars.json", list, "unicar"), names;
    Expect(seen == cars, "seen_cars.json: each car of the game is seen on the street, no other one");
    for (const Json& car : list.Items())
        Expect(names.insert(LowerCase(TextOf(car, "make") + " " + TextOf(car, "model"))).second,
               "seen_cars.json: a model stands there twice");
}

void ContentCheck::Races() {
    Json::List races = File("backend/races.json")["races"].Items();
    for (const Json& race : File("backend/races.json")["specialRaces"].Items()) races.push_back(race);
    Keys("races.json", races, "name");
    for (const Json& race : races) {
        std::string name = TextOf(race, "name");
        ExpectText(name, "race names");
        Expect(tracks.contains(TextOf(race, "track")), name + " has an unknown track");
        Expect(Whole(race, "laps") > 0 && Whole(race, "openHours") > 0, name + " has no laps or no time");
        double topPace = Real(race, "topPace");
        Expect(topPace > 0.5 && topPace < 1.05, name + ": rivals get slower, or faster than any car");

        // New players own common cars only.
        auto fits = [&](const Json& car) { return Whole(car, "Rarity") <= 2 && MayRace(car, race["needs"]); };
        Expect(std::ranges::any_of(File("serverfiles/unicars.json")["Unicars"].Items(), fits),
               name + ": no common car may take part");
    }
}

void ContentCheck::Missions() {
    const Json& missions = File("backend/missions.json")["missions"];
    std::set<std::string> keys = Keys("missions.json", missions, "key");
    for (const Json& mission : missions.Items()) {
        std::string name = "mission " + TextOf(mission, "key");
        int slots = 0;
        for (const Json& criterion : mission["criteria"].Items()) slots += Whole(criterion, "count");
        Expect(slots >= 1 && slots <= 5, name + ": a mission asks for one to five cars");
        const Json& reward = mission["reward"];
        Expect(reward.Has("greens") || reward.Has("tools") || reward.Has("toolboxId"),
               name + " gives nothing that is shown");
        Expect(Whole(reward, "toolboxId") <= 4, name + " gives an unknown toolbox");
    }
    for (const Json& key : File("backend/account.json")["newAccount"]["missions"].Items())
        Expect(keys.contains(Text(key)), "account.json: unknown mission " + Text(key));
}

void ContentCheck::Shop() {
    const Json &goods = File("backend/shop.json")["goods"], &bundles = File("backend/shop.json")["bundles"];
    Keys("shop.json", goods, "shortCode");
    Keys("shop.json", bundles, "key");
    double mostToolsForGreens = 0, mostGreensForTools = 0;
    for (const Json& good : goods.Items()) {
        std::string code = TextOf(good, "shortCode");
        const Json &cost = good["cost"], &content = good["content"];
        Expect(Whole(cost, "greens") + Whole(cost, "tools") > 0, code + " costs nothing");
        if (content.Has("accessory")) {
            Expect(items.contains(code) && TextOf(content, "accessory") == code, code + " is no item");
            continue;
        }
        ExpectText(code);
        for (const char* kind : {"greens", "tools", "slots"})
            Expect(!content.Has(kind) ||
                       code == std::string(kind) + "_x" + std::to_string(Whole(content, kind)),
                   code + ": the name of a pack tells its amount");
        Expect(!content.Has("toolCabinet") ||
                   code == "toolcabinet_" + std::to_string(Whole(content, "toolCabinet")),
               code + ": the name of a cabinet tells its number");
        if (content.Has("tools"))
            mostToolsForGreens =
                std::max(mostToolsForGreens, Whole(content, "tools") / double(Whole(cost, "greens")));
        if (content.Has("greens"))
            mostGreensForTools =
                std::max(mostGreensForTools, Whole(content, "greens") / double(Whole(cost, "tools")));
    }
    Expect(mostToolsForGreens * mostGreensForTools < 1,
           "shop.json: changing greens and tools to and fro makes a profit");

    for (const Json& bundle : bundles.Items()) {
        std::string key = TextOf(bundle, "key");
        auto isGood = [&](const Json& good) {
            return TextOf(good, "shortCode") == key && good["cost"]["greens"] == bundle["price_greens"];
        };
        Expect(std::ranges::any_of(goods.Items(), isGood), key + " has no good of the same price");
        for (const Json& item : bundle["items"].Items())
            Expect(items.contains(Text(item)), key + " holds an unknown item");
        for (const Json& car : bundle["specific_unicars"].Items()) ExpectCar(key, car);
        for (const Json& parts : bundle["parts"].Items())
            for (auto& [car, amount] : parts.Members())
                Expect(cars.contains(car), key + " holds parts of an unknown car");
    }
}

void ContentCheck::Accounts() {
    const Json& account = File("backend/account.json");
    for (auto& [item, amount] : account["newAccount"]["inventory"].Members())
        Expect(items.contains(item), "account.json: unknown item " + item);
    Expect(account["onboardingCars"].Size() == 3, "new players choose among three cars");
    for (const Json& car : account["onboardingCars"].Items()) ExpectCar("account.json", car);

    const Json& players = File("backend/players.json");
    Json::List all = players["friends"].Items();
    for (const char* other : {"asksForFriendship", "acceptsAfterAMinute"}) all.push_back(players[other]);
    for (const char* key : {"id", "uuid", "displayName"}) Keys("players.json", all, key);
    static const std::regex friendCode("[A-Z0-9]{4}(-[A-Z0-9]{4}){2}");
    for (const Json& player : all) {
        std::string name = TextOf(player, "displayName");
        Expect(std::regex_match(TextOf(player, "uuid"), friendCode), name + " has no proper friend code");
        Expect(player["cars"].Size() == 3, name + " shows three cars");
        for (const Json& car : player["cars"].Items()) ExpectCar(name, car);
        const Json &raced = player["raced"], &scanned = player["scanned"];
        if (!raced.IsNull()) ExpectText(TextOf(raced, "race"), "race names");
        Expect(raced.IsNull() || tracks.contains(TextOf(raced, "track")),
               name + " raced on an unknown track");
        Expect(scanned.IsNull() || cars.contains(TextOf(scanned, "unicar")),
               name + " scanned an unknown car");
    }
}

void ContentCheck::Messages() {
    auto expectTexts = [&](const std::string& name, const Json& texts) {
        std::map<std::string, Json> languages;
        for (const char* code : LanguageCodes) languages[code] = texts[code];
        ExpectSameTexts(name, languages);
        // The game takes this letter for a sign of broken text and eats what follows.
        Expect(!Holds(texts.ToText(), "\u00C3"), name + " holds the letter \u00C3");
    };
    const Json& replies = File("backend/messages.json")["replies"];
    for (const Json& message : File("backend/messages.json")["inbox"].Items()) {
        expectTexts("message " + TextOf(message, "key"), message["texts"]);
        for (auto& [key, value] : message["reward"].Members())
            Expect(std::set<std::string>{"greens", "tools", "xp", "toolboxId", "accessoryKey", "unicarKey"}
                       .contains(key),
                   "message " + TextOf(message, "key") + " has a reward that the game cannot read");
        Expect(!message.Has("replyToYes") ||
                   Keys("replies", replies, "key").contains(TextOf(message, "replyToYes")),
               "message " + TextOf(message, "key") + " has an unknown reply");
    }
    for (const Json& reply : replies.Items()) expectTexts("message " + TextOf(reply, "key"), reply["texts"]);
    for (auto& [key, message] : File("backend/messages.json")["pushed"].Members())
        expectTexts("message " + key, message);

    int welcomes = 0;
    for (const Json& announcement : File("serverfiles/announcements.json")["Announcements"].Items()) {
        welcomes += TextOf(announcement, "Type") == "Welcome";
        std::string picture = "delivery/announcements/images/" + TextOf(announcement, "BackgroundFilename");
        Expect(files.contains(picture), "no picture " + picture);
        Json texts;
        for (const Json& language : announcement["Languages"].Items())
            texts[TextOf(language, "Iso6391")] = language;
        expectTexts("announcement", texts);
    }
    Expect(welcomes == 1, "one announcement says welcome");
}

// The built-in policies and those that are downloaded are the same texts.
void ContentCheck::Policies() {
    for (std::string name : {"tos", "pp"}) {
        std::string address = Text(File("backend/account.json")["policies"][name]);
        const Json& builtIn = File("serverfiles/policy_" + name + ".json");
        Expect(Whole(builtIn, "version") >= 1 && TextOf(builtIn, "data") == texts["delivery/" + address],
               "policy_" + name + ".json and delivery/" + address + " differ");
    }
}

const Json& ContentCheck::File(const std::string& name) const {
    static const Json none;
    auto file = data.find(name);
    return file == data.end() ? none : file->second;
}

void ContentCheck::Expect(bool holds, const std::string& miss) {
    if (!holds) misses.push_back(miss);
}

void ContentCheck::ExpectText(const std::string& key, const std::string& group) {
    const Json& groups = File("localization/en_localization.json")["Strings"];
    auto has = [&](const Json::Member& entry) {
        return (group.empty() || entry.first == group) && entry.second.Has(key);
    };
    Expect(std::ranges::any_of(groups.Members(), has),
           "no text for " + (group.empty() ? "" : group + "/") + key);
}

void ContentCheck::ExpectSameTexts(const std::string& where, const std::map<std::string, Json>& languages) {
    std::map<std::string, std::map<std::string, std::string>> all;
    for (auto& [code, json] : languages) Flatten(json, "", all[code]);
    for (auto& [code, texts] : all) {
        std::string name = where + " in " + code + ": ";
        Expect(!texts.empty(), name + "nothing there");
        for (auto& [place, text] : all["en"]) {
            auto other = texts.find(place);
            if (other == texts.end())
                Expect(false, name + "no " + place);
            else
                Expect(Placeholders(text) == Placeholders(other->second) &&
                           text.empty() == other->second.empty(),
                       name + place + " is blank or has other placeholders than in en");
        }
        for (auto& [place, text] : texts)
            Expect(all["en"].contains(place), name + place + " is not there in en");
    }
}

void ContentCheck::ExpectCar(const std::string& where, const Json& car) {
    static const std::regex color("[0-9A-F]{6}");
    std::string type = Text(car.Has("unicar") ? car["unicar"] : car["UniqueCarKey"]);
    Expect(cars.contains(type), where + " has an unknown car " + type);
    Expect(std::regex_match(TextOf(car, "color"), color),
           where + ": the colour of " + type + " is not RRGGBB");
    for (const Json& item : car["accessories"].Items())
        Expect(items.contains(Text(item)), where + ": " + type + " wears an unknown item " + Text(item));
}

std::set<std::string> ContentCheck::Keys(const std::string& where, const Json& list, std::string_view key) {
    std::set<std::string> keys;
    for (const Json& entry : list.Items()) {
        std::string value = Text(entry[key]);
        Expect(!value.empty() && keys.insert(value).second,
               where + ": " + std::string(key) + " \"" + value + "\" is empty or stands there twice");
    }
    Expect(!keys.empty(), where + " is empty");
    return keys;
}
