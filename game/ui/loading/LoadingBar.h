#pragma once
#include "engine/scene/Component.h"

// Tells how far a load is.
class LoadingBar : public Component {
public:
    // 0 to 1.
    void SetLoadingPercent(float fraction);
    // A stripe that runs along the bar while nothing is known.
    void SetWaiting(bool set);

    void OnUpdate() override;

private:
    bool _waitingEnabled = false;
    Ref<Object> _loadingBarImage, _waitingRT;

    SCENE_FIELDS(_loadingBarImage, _waitingRT)
};
