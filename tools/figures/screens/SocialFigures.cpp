#include "engine/core/Error.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/widgets/ScrollView.h"
#include "services/Switches.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/PlayedGame.h"

static const Figure friendsScroll("a frame of a fast scroll through 200 friends", "ms", [] {
    constexpr int Count = 180;
    Window::OpenOffscreen({750, 1334});
    PlayedGame game;
    Switches::Run("grant friends 197");
    Scenes::Load("MVSocial");
    PlayedGame::Frames(720); // until the last row has popped in
    ScrollView& view = *Object::FindAnywhere("FriendList")->Get<ScrollView>();
    if (view.Content()->ChildCount() < 200) throw Error("the rows have not come");
    double total = 0;
    for (int frame = 1; frame <= Count; ++frame) {
        view.SetVerticalPosition(1 - float(frame) / Count);
        total += OwnTime([] { PlayedGame::Frames(1); });
    }
    return total / Count;
});
