#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"

class Object;
struct GenericReward;

namespace MessageReward {

// Credits what a message has paid, and shows it: first what flies, then the toolbox, then the car. Things fly
// out of the entry, or out of the screen's middle when it is gone.
void OnClaimReturn(const Ptr<GenericReward>& reward, const Ref<Object>& entry);

}
