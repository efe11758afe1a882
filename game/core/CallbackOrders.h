#pragma once

// The hub builds its managers while it is created, and they read files and look up texts at once: whatever
// they need is created before it.
namespace CallbackOrders {
enum {
    GlobalDelayedActionHandler = -60,
    FirstExecutionScript,
    MVDebug,
    LocalizationManager,
    MVGameSparksHandler,
    MVManagers
};
}
