#pragma once
#include "engine/scene/Component.h"

// Apple's login is not offered on this platform.
class GameSparksAppleSignin : public Component {};
