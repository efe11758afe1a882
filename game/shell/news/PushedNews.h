#pragma once
#include "engine/scene/Component.h"
#include "game/backend/account/PushedMessages.h"

// Shows what the backend tells without being asked, with a way to the race that it is about.
class PushedNews : public Component {
public:
    void OnStarted() override;

private:
    static void Show(const PushedMessages::News& news);

    SCENE_FIELDS()
};
