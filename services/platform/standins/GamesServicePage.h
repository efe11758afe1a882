#pragma once
#include "engine/scene/Component.h"

// What is seen in place of the games service's own list of achievements, over the whole game.
class GamesServicePage : public Component {
public:
    static constexpr int CallbackOrder = -2; // the back key is its own, before any screen's

    void Bttn_Close();

    void OnCreated() override;
    void OnUpdate() override;

private:
    Ref<Object> screen;

    SCENE_FIELDS(screen)
    SCENE_OPERATIONS(Bttn_Close)
};
