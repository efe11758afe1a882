#include "tools/player/UnseenGame.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "services/StandIns.h"
#include "tools/player/Player.h"
#include <cstdlib>

bool UnseenGame::Run(const std::function<bool(Player&)>& play, std::ostream& errors) const {
    Clock::UseVirtualTime(startTime);
    Random::Seed(uint64_t(startTime));
    setenv("LC_ALL", language.c_str(), 1);
    Window::OpenOffscreen(size);
    Player player;
    StandIns standIns;
    Scenes::Load(scene);
    Loop::Frame(0);
    bool isGood = play(player);
    Loop::Quit();
    Window::Close();
    return isGood && player.End(errors);
}
