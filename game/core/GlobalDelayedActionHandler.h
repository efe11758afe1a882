#pragma once
#include "game/core/CallbackOrders.h"
#include "game/core/DelayedActionHandler.h"

// The app-wide handler: sequences that must outlive the screen that starts them run here.
class GlobalDelayedActionHandler : public DelayedActionHandler {
public:
    static constexpr int CallbackOrder = CallbackOrders::GlobalDelayedActionHandler;
    static inline Ref<GlobalDelayedActionHandler> Instance;

    void OnCreated() override;
};
