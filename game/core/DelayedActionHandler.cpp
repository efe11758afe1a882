#include "game/core/DelayedActionHandler.h"

REGISTER_COMPONENT(DelayedActionHandler);

void DelayedActionHandler::DelayedActionByCoroutine(int delaySeconds, std::function<void()> action) {
    Start(DelayedActionIE(delaySeconds, std::move(action)));
}

Routine DelayedActionHandler::DelayedActionIE(int delaySeconds, std::function<void()> action) {
    co_await RealSeconds(delaySeconds);
    if (action) action();
}
