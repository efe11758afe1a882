#pragma once
#include "engine/scene/Component.h"

class Slider;

// What is seen in place of a rewarded video, over the whole game.
class VideoPlaceholder : public Component {
public:
    static constexpr int CallbackOrder = -2; // the back key is its own, before any screen's

    void Bttn_Close();

    void OnCreated() override;
    void OnUpdate() override;

private:
    Ref<Object> screen;
    Ref<Slider> progress;

    SCENE_FIELDS(screen, progress)
    SCENE_OPERATIONS(Bttn_Close)
};
