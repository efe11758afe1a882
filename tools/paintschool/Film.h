#pragma once

class Chance;
class Picture;
class Snapshot;

namespace Film {

// What a camera makes of the light: it chooses exposure and colour balance, and none does so quite alike.
Picture Expose(const Snapshot& snapshot, Chance& chance);

}
