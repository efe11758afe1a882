#include "game/race_org/times/ParticipantReward.h"
#include "engine/core/WhileAlive.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/data/GenericReward.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"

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
    constexpr float Rim = 5;
    float height = 0, room = isExplained ? hintRoom->GetRect().Size().y : 0;
    for (auto& row : _followTransforms) height += row->GetRect().Size().y;
    object->GetRect().SetHeight(height + room);
    _plate->object->GetRect().SetBottomInset(Rim + room);
}

void ParticipantReward::Explain(bool starts) {
    isExplained = starts;
    UpdateSize();
}

void ParticipantReward::Bttn_PressReward() {
    if (_followTransforms.empty()) return;
    GenericReward reward;
    reward.toolboxId = toolboxId;
    TooltipsHandler::ShowTooltip(MVResources::GetRewardString(reward), *_plate->object)
        .SetAnchor(ToolTipAnchor::BUTTOM)
        .SetRoomBelow(*_followTransforms.back(), *hintRoom)
        .SetOnHideAction(WhileAlive(this, [this] { Explain(false); }))
        .StartBriefly();
    Explain(true);
}
