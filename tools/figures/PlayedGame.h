#pragma once
#include "engine/files/PassingHome.h"
#include "services/StandIns.h"

// The whole game with its outside services, for a new player who has a car and is past the first steps.
class PlayedGame {
public:
    static constexpr double FrameTime = 1.0 / 60;

    PlayedGame();
    ~PlayedGame();

    static void Frames(int count);

private:
    PassingHome home;
    StandIns standIns; // once there is a home
};
