#pragma once
#include <string>
#include <vector>

// Developer commands that make the outside services misbehave, or do what only they can do. Each is a line of
// words, as "throttle 3"; several words in quotes count as one.
namespace Switches {

// Answers what there is to tell. An unknown command, or one that cannot be done, is an error that says why.
std::string Run(const std::string& line);

// How each is written, and what it does.
std::vector<std::string> Help();

}
