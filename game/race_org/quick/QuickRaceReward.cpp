#include "game/race_org/quick/QuickRaceReward.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/data/GenericReward.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(QuickRaceReward);

void QuickRaceReward::SetToReward(const GenericReward& reward, bool collected) {
    _tooltip = MVResources::GetRewardString(reward);
    if (reward.greens > 0)
        _imageSprite->SetSprite(greensSprite);
    else if (reward.tools > 0)
        _imageSprite->SetSprite(toolsSprite);
    _imageSprite->SetMaterial(collected ? MVManagers::instance->colorHandler->grayScaleMaterial_white
                                        : nullptr);
    _checkMark->SetActive(collected);
}

void QuickRaceReward::Bttn_Click() {
    if (_tooltip.empty()) return;
    TooltipsHandler::ShowTooltip(_tooltip, *object)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(30)
        .StartBriefly();
}
