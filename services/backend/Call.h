#pragma once
#include "services/backend/Values.h"
#include "services/backend/World.h"

// Thrown by a rule that says no. Nothing of what it did until then is kept.
struct Refusal {
    explicit Refusal(const std::string& key, Json value = true) { errors[key] = std::move(value); }

    Json errors;
    Json answer = Json::MakeObject(); // what goes with it
};

// One request of a signed-in player, on its way through the rules.
struct Call {
    World& world;
    const Json& data;
    const std::string& playerId;
    Json& player; // the account's document
    const int64_t now;

    // The request's attributes. One that is missing or of another type refuses the request.
    std::string Text(std::string_view key) const;
    int64_t Whole(std::string_view key) const;
    double Real(std::string_view key) const;

    const Content& Game() const { return world.content; }

    // Chances that hang on the account and on how often it has drawn for this purpose, on nothing else:
    // whoever repeats a request draws nothing better, and a lost answer changes no luck.
    SeededRandom Draw(const std::string& purpose) const;
    std::string NewId() const;
};

// Answers with the script data of an event, or with the whole answer to another request.
using Rule = Json (*)(Call&);
