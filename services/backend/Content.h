#pragma once
#include "engine/files/Json.h"
#include <filesystem>

// The game's data as the backend knows it: the collections that it hands out, and what it makes its races,
// missions, offers and other players of. Never changes, so any thread may read it.
class Content {
public:
    // The folder holds "serverfiles" and "backend".
    explicit Content(const std::filesystem::path& folder);

    // {"version", "data"}
    Json unicars, tracks, accessories, toolboxes, levels, achievements, performance;
    Json policies; // {"tos", "pp"}, each {"url", "version"}

    Json configuration, settings, account, messages, missions, players, races, seenCars, shop;
    Json raceTimes;     // by course and type of car, from a new one to one at its top level
    Json madeUpPlayers; // all of them in one list
    std::vector<std::string> rudeWords;

    // {"title", "subtitle"} of a pushed message.
    Json PushedText(const std::string& key, const std::string& language, const std::string& raceName = "",
                    const std::string& playerName = "") const;

    // The network that tells a car's paint, and the folder of the one that tells what car it is. Large and
    // seldom needed, so neither is kept.
    Json ReadPaints() const;
    std::filesystem::path Eyes() const { return folder / "backend/eyes"; }

    // None when the key is unknown.
    const Json* FindUnicar(const std::string& key) const;
    // The first type stands in for an unknown one, as it does in the game.
    const Json& UnicarOf(const Json& car) const;
    const Json* FindAccessory(const std::string& key) const;
    // A number of the settings document, or the default that the game has for it too.
    double Setting(std::string_view section, std::string_view key, double missing = 0) const;

private:
    const std::filesystem::path folder;
};
