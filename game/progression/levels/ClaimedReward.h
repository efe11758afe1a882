#pragma once

class Object;
struct DriverProgressionReward;

// Puts what was claimed on the track on the player's record, and lets it fly into the counters.
namespace ClaimedReward {

// Without an origin it comes from the middle of the screen. A toolbox is opened in full unless it is to be
// fast.
void Play(const DriverProgressionReward& reward, Object* origin, bool fast);

}
