#pragma once
#include <filesystem>
#include <string>
#include <vector>

// Something that a player asks of the backend. Its file holds steps, as tools/drive knows them, that lead
// there from the lobby. Some lines begin with a word of their own:
//   newcomer                  there is no account yet, and no lobby to go back to
//   signedOut                 nor is there one from where the question is asked
//   passing                   the chance goes with its screen: who has left can't ask again
//   once STEP                 what the player needs for it
//   request NAME [REFUSAL]    what goes wrong, one or several; a reason that the backend may give
//   varies PLACE              of the account, with all below: what hangs on the time, as a price that falls
//   home                      back to the lobby, whatever lies over it
//   ask STEP                  the press that sends the request
//   see STEP                  holds when the player has seen the answer
struct Action {
    explicit Action(const std::filesystem::path& file);

    struct Request {
        std::string name, refusal;
    };

    // Not a race that is driven.
    bool IsPress() const { return ask.starts_with("tap "); }

    std::string name;
    std::vector<Request> requests;
    std::vector<std::string> needs, way, see, varying;
    std::string ask;
    bool isNewcomers = false, isSignedOut = false, isPassing = false;
};
