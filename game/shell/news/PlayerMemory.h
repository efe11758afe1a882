#pragma once

// What the game holds of a player, outside the requests' own lists. The next player starts without it.
namespace PlayerMemory {

// What outlives every object.
void ForgetStatics();
// What the managers and the layer over all scenes hold.
void ForgetInManagers();

}
