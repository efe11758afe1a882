#include "game/progression/levels/track/DriverProgressionRewardsUI.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/progression/levels/DriverProgression.h"
#include "game/progression/levels/track/DriverProgressionButton.h"
#include "game/progression/levels/track/DriverProgressionButtonsParent.h"
#include "game/progression/levels/track/RewardButtonPool.h"

REGISTER_COMPONENT(DriverProgressionRewardsUI);

void DriverProgressionRewardsUI::SetToStop(const TrackStop& newStop, RewardButtonPool& pool, bool prePopped) {
    stop = newStop;
    isMovedOut = !prePopped;
    object->name = FillText("{0}_Rewards_step{1}", stop.IsLevelReward() ? "Level" : "Step", stop.Step());
    SetXpText(stop.XP());
    if (stop.IsLevelReward()) SetLevelText(stop.Step() + 1);
    for (int buttons : stop.lines) AddLineToLevelRewards(buttons, pool);
    ShowState();
}

void DriverProgressionRewardsUI::AddLineToLevelRewards(int buttons, RewardButtonPool& pool) {
    auto& line = *lineTemplate->Instantiate(linesParent.Get()).Get<DriverProgressionButtonsParent>();
    line.object->MakeFirst(); // its bridge lies behind the line above
    line.SetLineIndex(int(lines.size()));
    while (buttons-- > 0) CreateRewardButton(*line.rewardsParent, pool);
    line.ArrangeButtons();
    if (isMovedOut) line.MoveOut();
    lines.emplace_back(&line);
}

void DriverProgressionRewardsUI::CreateRewardButton(Object& parent, RewardButtonPool& pool) {
    int position = int(driverProgressionButtons.size());
    const TrackReward& reward = stop.Rewards().at(size_t(position));
    DriverProgressionButton& button = pool.GetStepButton(reward, parent);
    button.object->name =
        FillText("{0}_{1}_REWARD_{2}", stop.IsLevelReward() ? "LEVEL" : "STEP", stop.Step(), position);
    button.SetToReward(reward);
    button.SetOnPress([=, this, &button] { DriverProgression::ClaimReward(button, stop, position); });
    driverProgressionButtons.emplace_back(&button);
}

void DriverProgressionRewardsUI::Remove(RewardButtonPool& pool) {
    for (auto& button : driverProgressionButtons) pool.PoolStepButton(*button);
    object->Destroy();
}

void DriverProgressionRewardsUI::SetXpText(int xp) { _xpText->SetText(FillText("{0:N0}", xp)); }

void DriverProgressionRewardsUI::SetLevelText(int level) {
    bool isMax = level == MVManagers::Settings()->driver_progression.max_driver_progression_level + 1;
    _levelText->SetText(isMax ? Culture::Current().ToUpper(Localized("DriverProgression", "max"))
                              : std::to_string(level));
}

DriverProgressionButton* DriverProgressionRewardsUI::GetButton(int reward) const {
    bool isThere = reward >= 0 && reward < int(driverProgressionButtons.size());
    return isThere ? driverProgressionButtons[size_t(reward)].Get() : nullptr;
}

void DriverProgressionRewardsUI::ShowState() {
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    const Color &white = colors.buttonColorWhite->baseColor, &blue = colors.buttonColorBlue->baseColor;
    RewardState state = stop.State();
    SetColor(state == RewardState::COLLECTED        ? blue
             : state == RewardState::READYTOCOLLECT ? colors.buttonColorHighlight->baseColor
                                                    : white);
    SetTextColor(state == RewardState::NOTCOLLECTED ? blue : white);
    for (int i = 0; auto& button : driverProgressionButtons) {
        RewardState own = stop.StateOf(i++);
        if (own == RewardState::COLLECTED)
            button->SetCollected();
        else if (own == RewardState::READYTOCOLLECT)
            button->SetReadyToCollect();
        else
            button->SetNormal();
    }
    PopOutButtons();
}

void DriverProgressionRewardsUI::SetColor(const Color& color) {
    for (auto& image : coloredImages) image->SetColor(color);
    for (auto& line : lines) line->SetColor(color);
}

void DriverProgressionRewardsUI::SetTextColor(const Color& color) {
    if (_levelText) _levelText->SetColor(color);
}

void DriverProgressionRewardsUI::PopOutButtons() {
    constexpr float PopDelay = 0.2f;
    if (!stop.IsNextToClaim()) return;
    for (float wait = 0; auto& button : driverProgressionButtons)
        if (button->PopOutReadyToCollect(wait)) wait += PopDelay;
}

bool DriverProgressionRewardsUI::PopIn() {
    if (!std::exchange(isMovedOut, false)) return false;
    for (auto& line : lines) line->PopIn();
    return true;
}

void DriverProgressionRewardsUI::SetHeaderOffset(float offset) { _levelObj->GetRect().SetAnchoredY(-offset); }
