#pragma once
#include "engine/scene/Component.h"
#include "game/core/CallbackOrders.h"
#include "game/core/localization/LocalizationManager.h"

// Makes sure, before anybody formats a date, that the device's culture can.
class FirstExecutionScript : public Component {
public:
    static constexpr int CallbackOrder = CallbackOrders::FirstExecutionScript;

    void OnCreated() override { LocalizationManager::ForceValidCurrentCulture(); }
};
