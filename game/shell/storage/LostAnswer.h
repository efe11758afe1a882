#pragma once

namespace LostAnswer {

// The keys of what the player is told when no answer has come. A backend that cannot save is silent, too, and
// here it saves on the player's own disk.
const char* HeadlineKey();
const char* ReasonKey();

}
