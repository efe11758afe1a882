#include "engine/ui/input/InputReceiver.h"

REGISTER_COMPONENT(InputReceiver);

static std::vector<InputReceiver*> receivers;

const std::vector<InputReceiver*>& InputReceiver::All() { return receivers; }
void InputReceiver::OnEnabled() { receivers.push_back(this); }
void InputReceiver::OnDisabled() { std::erase(receivers, this); }
