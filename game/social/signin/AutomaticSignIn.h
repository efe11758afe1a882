#pragma once
#include "engine/scene/Component.h"

class MVSignin;

// Signs in whoever the device knows, without asking. The attempts form a chain: the saved account, the
// platform's login, the device itself. Each one that fails leads to the next.
class AutomaticSignIn : public Component {
public:
    void Begin() { Start(TryUntilAnswered()); }

private:
    Routine TryUntilAnswered();
    void TrySavedAccount();
    void TryNative();
    void TryDevice();

    bool _tryingToSignIn = false;
    Ref<MVSignin> screen;

    SCENE_FIELDS(screen)
};
