#pragma once
#include "engine/core/Fields.h"

// Every layer that has a meaning. Scene files name them: layer="CarBody".
namespace Layers {

enum Layer {
    Default = 0,
    TransparentCar = 9, // in a profile
    LooseProps = 14,
    ThrownParts = 17, // touch scenery only, so that debris stops nobody
    CarBody = 18,
    FirstDecal = 20, // up to 23: a projector paints whatever is on its layer
    Sparkles = 30,
};
ENUM_NAMES(Layer, Default, TransparentCar, LooseProps, ThrownParts, CarBody, FirstDecal, Sparkles)

}
