#pragma once
#include "engine/files/PassingHome.h"
#include "services/StandIns.h"

// The whole game with its outside services, at the sign-up of somebody who has never played.
class NewGame {
public:
    static constexpr double FrameTime = 1.0 / 60;

    NewGame();
    ~NewGame();

    static void Frames(int count);

protected:
    static void WaitUntil(bool (*condition)());

private:
    PassingHome home;
    StandIns standIns; // once there is a home
};
