#pragma once
#include "engine/scene/Component.h"

// The object's rectangle clips its children.
class RectMask : public Component {};
