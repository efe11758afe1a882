#pragma once
#include "engine/scene/Component.h"

// The shape of the object's image clips its children. Mask and image are switched singly: the mask keeps the
// image's shape when that is not drawn.
class Mask : public Component {};
