#pragma once
#include "engine/core/Entity.h"
#include <map>
#include <string>

// The engine catches errors and goes on. Whoever plays the game to try it learns of them here.
class ErrorWatch : Entity {
public:
    ErrorWatch();

    // From now on errors with these words are no fault, and one of them has to come.
    void Expect(const std::string& words) { expected.try_emplace(words, false); }
    // The errors that nobody expected, a line each.
    const std::string& Unexpected() const { return unexpected; }
    // Those, and the expected ones that have not come. Empty when all is well.
    std::string Faults() const;

private:
    void OnError(const std::string& text);

    std::map<std::string, bool> expected; // whether it has come
    std::string unexpected;
};
