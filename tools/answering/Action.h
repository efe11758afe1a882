#pragma once
#include <filesystem>
#include <string>
#include <vector>

// Something that a player asks of the backend. Its file holds steps, as tools/drive knows them, that lead
// there from the lobby. Some lines begin with a word of their own:
//   once STEP                  what the player needs for it
//   request NAME [REFUSAL]     which request goes wrong, and a reason that the backend may give; one or
//   several home                       back to the lobby, whatever lies over it ask STEP the press that sends
//   it see STEP                   holds when the player has seen the answer
struct Action {
    explicit Action(const std::filesystem::path& file);

    struct Request {
        std::string name, refusal;
    };

    std::string name;
    std::vector<Request> requests;
    std::vector<std::string> needs, way, see;
    std::string ask;
};
