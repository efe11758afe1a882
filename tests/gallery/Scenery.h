#pragma once

class Object;

// A small landscape that shows what the 3D world can look like.
Object& BuildScenery(bool isNight);
