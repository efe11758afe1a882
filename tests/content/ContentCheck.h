#pragma once
#include "engine/files/Json.h"
#include <filesystem>
#include <map>
#include <set>
#include <vector>

// Checks all that the game is filled with, as a whole, and lists every miss at once.
class ContentCheck {
public:
    ContentCheck(const std::filesystem::path& assets, const std::filesystem::path& code);

    std::vector<std::string> Run();

    // By their path below the folder, open to tests that break them on purpose.
    std::map<std::string, Json> data;
    std::map<std::string, std::string> texts, scenes, sources;
    std::set<std::string> files;

private:
    void Versions();
    void Languages();
    void TextsAskedFor();
    void Cars();
    void Tracks();
    void Items();
    void Toolboxes();
    void DriverLevels();
    void StatScaling();
    void Achievements();
    void Settings();
    void SeenCars();
    void Races();
    void Missions();
    void Shop();
    void Accounts();
    void Messages();
    void Policies();

    const Json& File(const std::string& name) const;
    void Expect(bool holds, const std::string& miss);
    void ExpectText(const std::string& key, const std::string& group = "");
    void ExpectSameTexts(const std::string& where, const std::map<std::string, Json>& languages);
    void ExpectCar(const std::string& where, const Json& car);
    // All keys of a list; one that is missing or stands there twice is a miss.
    std::set<std::string> Keys(const std::string& where, const Json& list, std::string_view key);

    std::vector<std::string> misses;
    std::set<std::string> cars, tracks, items;
};
