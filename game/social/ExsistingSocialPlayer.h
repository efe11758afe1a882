#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

struct GSPlayer;

// The card of an account, for players who must choose between two.
class ExsistingSocialPlayer : public Component {
public:
    void SetToPlayer(const Ptr<GSPlayer>&) {}
    void AddActionToButton(std::function<void()> action) { onPress = std::move(action); }

    std::function<void()> onPress;
};
