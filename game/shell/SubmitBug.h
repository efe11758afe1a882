#pragma once

namespace SubmitBug {

// Opens the form for bug reports, with the player's name and id and the build filled in.
void OpenBugLink();

}
