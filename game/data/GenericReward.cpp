#include "game/data/GenericReward.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/ToolboxContentAmount.h"

int GenericReward::AmountOfRewards() const {
    return bool(unicar) + !unicarKey.empty() + greens.has_value() + tools.has_value() +
           toolboxId.has_value() + !accessoryKey.empty();
}

Ptr<ToolboxContentAmount> GenericReward::ToToolboxContent() const {
    auto content = Make<ToolboxContentAmount>();
    content->SetEmpty();
    content->contentType = ToolboxContentType::REWARD;
    if (greens) content->greens = MinMax(*greens, -1);
    if (tools) content->tools = MinMax(*tools, -1);
    if (xp) content->xp = MinMax(*xp, -1);
    if (!accessoryKey.empty()) content->fixedAccessory.push_back(accessoryKey);
    if (!unicarKey.empty()) {
        auto car = Make<BaseCarData>();
        car->UniqueCarKey = unicarKey;
        content->specificUnicars.push_back(car);
    }
    if (toolboxId) content->toolboxes.push_back(*toolboxId);
    content->toolboxName = Localized("Popup messages", "mission_reward");
    return content;
}
