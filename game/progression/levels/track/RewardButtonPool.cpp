#include "game/progression/levels/track/RewardButtonPool.h"
#include "engine/core/Error.h"
#include "engine/scene/Object.h"
#include "game/progression/levels/track/DriverProgressionButton.h"
#include <algorithm>

REGISTER_COMPONENT(RewardButtonPool);

static auto FindButtonFor(const std::vector<Ref<DriverProgressionButton>>& buttons,
                          const TrackReward& reward) {
    return std::ranges::find(buttons, DriverProgressionButton::TypeOf(reward),
                             [](auto& button) { return button->buttonType; });
}

const DriverProgressionButton& RewardButtonPool::SampleFor(const TrackReward& reward) const {
    auto sample = FindButtonFor(_driverProgressionButtons, reward);
    if (sample == _driverProgressionButtons.end())
        throw Error("the track has no button for a kind of reward");
    return **sample;
}

float RewardButtonPool::WidthOf(const TrackReward& reward) const {
    return SampleFor(reward).object->GetRect().Size().x;
}

DriverProgressionButton& RewardButtonPool::GetStepButton(const TrackReward& reward, Object& parent) {
    auto found = FindButtonFor(idle, reward);
    if (found == idle.end()) return *SampleFor(reward).object->Copy(&parent).Get<DriverProgressionButton>();
    DriverProgressionButton& button = **found;
    idle.erase(found);
    button.object->SetParent(&parent, false);
    return button;
}

void RewardButtonPool::PoolStepButton(DriverProgressionButton& button) {
    // Its stage would go on being filmed.
    if (button.buttonType == DriverProgressionButton::ButtonType::GAMEPLAY) return button.object->Destroy();
    button.OnPool();
    button.object->SetParent(object, false);
    idle.emplace_back(&button);
}
