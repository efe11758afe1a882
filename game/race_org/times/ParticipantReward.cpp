#include "game/race_org/times/ParticipantReward.h"
#include "engine/ui/widgets/Image.h"
#include "game/data/GenericReward.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/shell/MVManagers.h"
#include "game/ui/TooltipsHandler.h"
#include "game/visuals/ColorHandler.h"

REGISTER_COMPONENT(ParticipantReward);

void ParticipantReward::SetToToolbox(int id) {
    toolboxId = id;
    _plate->object->SetActive(id > 0);
    if (id <= 0) return;
    _plate->SetColor(MVManagers::instance->colorHandler->GetRarityColor(id + 1));
    _rewardImage->SetSprite(MVManagers::instance->mvPlayerinventory->GetToolboxSprite(id));
}

void ParticipantReward::ClearFollowTransforms() {
    _followTransforms.clear();
    object->SetActive(false);
}

void ParticipantReward::AddToFollowTransforms(Object& row) {
    _followTransforms.emplace_back(&row);
    UpdateSize();
    object->SetActive(true);
}

void ParticipantReward::UpdateSize() {
    float height = 0;
    for (auto& row : _followTransforms) height += row->GetRect().Size().y;
    object->GetRect().SetHeight(height);
}

void ParticipantReward::Bttn_PressReward() {
    GenericReward reward;
    reward.toolboxId = toolboxId;
    TooltipsHandler::ShowTooltip(reward.GenericRewardString(), *_rewardImage->object)
        .SetAnchor(ToolTipAnchor::BUTTOM)
        .SetOffset(50)
        .StartBriefly();
}
