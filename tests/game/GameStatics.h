#pragma once

// Puts the game's statics back to how a new run finds them. It runs before each test.
void ResetGameStatics();
