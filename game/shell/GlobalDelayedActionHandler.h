#pragma once
#include "game/shell/CallbackOrders.h"
#include "game/shell/DelayedActionHandler.h"

// The app-wide handler: sequences that must outlive the screen that starts them run here.
class GlobalDelayedActionHandler : public DelayedActionHandler {
public:
    static constexpr int CallbackOrder = CallbackOrders::GlobalDelayedActionHandler;
    static inline Ref<GlobalDelayedActionHandler> Instance;

    void OnCreated() override;
};
