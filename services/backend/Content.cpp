#include "services/backend/Content.h"
#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "services/backend/Values.h"

static Json ReadFile(const std::filesystem::path& folder, const std::string& name) {
    std::optional<std::string> text = Files::ReadText(name, folder);
    std::optional<Json> json = text ? Json::Parse(*text) : std::nullopt;
    if (!json) throw Error("The backend cannot start without " + name);
    return std::move(*json);
}

Content::Content(const std::filesystem::path& folder) : folder(folder) {
    auto collection = [&](const std::string& file, std::string_view list) {
        Json json = ReadFile(folder, "serverfiles/" + file + ".json");
        return Json{{"version", json["Version"]}, {"data", std::move(json[list])}};
    };
    unicars = collection("unicars", "Unicars");
    tracks = collection("tracks", "Tracks");
    accessories = collection("accessories", "Accessories");
    toolboxes = collection("toolboxes", "Toolboxes");
    levels = collection("driverprogression", "DriverProgressionLevels");
    achievements = collection("achievements", "Achievements");
    performance = collection("vehicleperformancesettings", "VehiclePerformanceSettings");

    configuration = ReadFile(folder, "configuration.json");
    settings = ReadFile(folder, "backend/settings.json");
    account = ReadFile(folder, "backend/account.json");
    messages = ReadFile(folder, "backend/messages.json");
    missions = ReadFile(folder, "backend/missions.json");
    players = ReadFile(folder, "backend/players.json");
    races = ReadFile(folder, "backend/races.json");
    raceTimes = ReadFile(folder, "backend/race_times.json");
    seenCars = ReadFile(folder, "backend/seen_cars.json")["seenAs"];
    shop = ReadFile(folder, "backend/shop.json");
    for (const Json& word : account["rudeWords"].Items()) rudeWords.push_back(*word.Text());
    madeUpPlayers = players["friends"];
    for (const char* role : {"asksForFriendship", "acceptsAfterAMinute"}) madeUpPlayers.Add(players[role]);
    for (const char* key : {"tos", "pp"})
        policies[key] = {
            {"url", account["policies"][key]},
            {"version", ReadFile(folder, std::string("serverfiles/policy_") + key + ".json")["version"]}};
}

Json Content::ReadPaints() const { return ReadFile(folder, "backend/paints.json"); }

const Json* Content::FindUnicar(const std::string& key) const {
    return FindBy(unicars["data"], "Uni_key", key);
}

const Json& Content::UnicarOf(const Json& car) const {
    const Json* type = FindUnicar(TextOf(car, "UniqueCarKey"));
    return type ? *type : unicars["data"][0];
}

const Json* Content::FindAccessory(const std::string& key) const {
    return FindBy(accessories["data"], "Key", key);
}

double Content::Setting(std::string_view section, std::string_view key, double missing) const {
    return Real(settings["settings"][section], key, missing);
}

Json Content::PushedText(const std::string& key, const std::string& language, const std::string& raceName,
                         const std::string& playerName) const {
    const Json& languages = messages["pushed"][key];
    std::string known = languages.Has(language) ? language : "en";
    Json text = languages[known];
    if (raceName.empty()) return text;
    Json texts = ReadFile(folder, "localization/" + known + "_localization.json");
    std::string subtitle = TextOf(text, "subtitle"), race = TextOf(texts["Strings"]["race names"], raceName);
    if (size_t place = subtitle.find("{race}"); place != std::string::npos) subtitle.replace(place, 6, race);
    if (size_t place = subtitle.find("{player}"); place != std::string::npos)
        subtitle.replace(place, 8, playerName);
    text["subtitle"] = subtitle;
    return text;
}
