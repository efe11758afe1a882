#pragma once
#include <string>

namespace SubmitBug {

// Opens the form for bug reports, with the player's name and id and the build filled in, and the log
// when one is given.
void OpenBugLink(const std::string& log = "");

}
