#pragma once
#include "game/ui/loading/CustomLoadScreen.h"

// The cover of the way into the lobby, whose parts move as it appears.
class CustomLoadScreenLobby : public CustomLoadScreen {
public:
    void OnStartLoad() override;
    void OnLoadDone() override;

    void OnCreated() override;

private:
    Ref<Object> buttonObj, circleObj, delayedScaleObj; // each may be missing
    std::vector<Ref<Object>> moveRectsStart, moveRectsEnd;
    bool defaultOnMain = false; // for all ways into the lobby that bring no cover of their own

    SCENE_FIELDS(buttonObj, circleObj, delayedScaleObj, moveRectsStart, moveRectsEnd, defaultOnMain)
};
