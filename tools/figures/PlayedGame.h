#pragma once
#include "services/StandIns.h"
#include <filesystem>
#include <optional>

// The whole game with its outside services, for a new player who has a car and is past the first steps.
class PlayedGame {
public:
    static constexpr double FrameTime = 1.0 / 60;

    PlayedGame();
    ~PlayedGame();

    static void Frames(int count);

private:
    std::filesystem::path home;
    std::optional<StandIns> standIns; // once there is a home
};
