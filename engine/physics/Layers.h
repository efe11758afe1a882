#pragma once

// Layers that mean something to more than one room.
namespace Layers {
constexpr int Default = 0;
constexpr int ThrownParts = 17; // touch scenery only, so that debris stops nobody
}
