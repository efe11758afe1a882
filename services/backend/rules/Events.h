#pragma once
#include "services/backend/Call.h"

// The game's own events, by their key.
namespace Events {

// Answers the event's script data; an error for an unknown one.
Json Answer(const std::string& key, Call& call);
// Whether it changes nothing, so that its answer is not kept.
bool IsQuestion(const std::string& key);

}
