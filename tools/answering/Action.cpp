#include "tools/answering/Action.h"
#include "engine/core/Error.h"
#include <fstream>
#include <sstream>

Action::Action(const std::filesystem::path& file) : name(file.stem()) {
    std::ifstream lines(file);
    if (!lines) throw Error("there is no action " + name);
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line.starts_with('#')) continue;
        std::istringstream words(line);
        std::string word, rest;
        words >> word >> std::ws;
        std::getline(words, rest);
        if (word == "request") {
            std::istringstream names(rest);
            Request request;
            names >> request.name >> request.refusal;
            requests.push_back(request);
        } else if (word == "once") {
            needs.push_back(rest);
        } else if (word == "varies") {
            varying.push_back(rest);
        } else if (word == "newcomer") {
            isNewcomers = true;
        } else if (word == "signedOut") {
            isSignedOut = true;
        } else if (word == "passing") {
            isPassing = true;
        } else if (word == "ask") {
            ask = rest;
        } else if (word == "see") {
            see.push_back(rest);
        } else {
            way.push_back(line);
        }
    }
    if (requests.empty() || ask.empty() || see.empty())
        throw Error(name + " lacks a line with \"request\", \"ask\" or \"see\"");
}
