#pragma once
#include "engine/scene/Component.h"

// A canvas takes touches only while one of these is switched on beside it; so does a camera for the things
// with a collider that it shows.
class InputReceiver : public Component {};
