#include "game/shop/MVShopAds.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/GenericReward.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/progression/toolbox/GenericRewardViewer.h"
#include "game/ui/IronSourceInit.h"
#include "game/ui/MVMessage.h"
#include "game/ui/buttons/MVButton.h"

REGISTER_COMPONENT(MVShopAds);

// With or without a connection: nothing is to be waited for then.
static bool IsToolboxFree() {
    return MVManagers::MyPlayer()->ads.NextShopToolbox() < MVManagers::Backend().GetCurrentTime();
}

static std::string TimeToFreeToolbox() {
    TimeSpan left = MVManagers::MyPlayer()->ads.NextShopToolbox() - MVManagers::Backend().GetCurrentTime();
    return MVTimeHandler::MinuteHourSecondsFormat(std::max(left, TimeSpan()));
}

void MVShopAds::SetRewardedShopButton() {
    SetGenericReward();
    SetRewardedVideoButton(IsToolboxFree());
}

void MVShopAds::SetGenericReward() {
    GenericReward reward;
    reward.toolboxId = 0;
    _rewardViewer->SetToReward(reward);
}

void MVShopAds::SetRewardedVideoButton(bool set) {
    Stop(checkTimer);
    _rewardedText->object->Child(0).SetActive(set);
    if (set) {
        _rewardedButton->SetHighlightColor();
        return _rewardedText->SetText(Localized("show_rewarded_video"));
    }
    _rewardedButton->SetColor(*MVManagers::instance->colorHandler->buttonColorBlue);
    _rewardedButton->DisableHighlight();
    ShowTimeLeft();
    // A closed shop looks anew when it opens.
    if (object->IsActiveInScene()) checkTimer = Start(UpdateRewardedButton());
}

void MVShopAds::ShowTimeLeft() {
    _rewardedText->SetText(FillText(Localized("come_back_in"), TimeToFreeToolbox()));
}

Routine MVShopAds::UpdateRewardedButton() {
    do {
        co_await RealSeconds(0.5);
        if (!MVManagers::MyPlayer()) co_return;
        ShowTimeLeft();
    } while (!IsToolboxFree());
    co_await RealSeconds(0.5);
    checkTimer = {};
    SetRewardedVideoButton(true);
}

void MVShopAds::Bttn_RewardedVideo() {
    if (!MVManagers::Backend().IsConnectedOrTell()) return;
    if (IronSourceInit::instance->IsPlaying()) return;
    if (!IsToolboxFree())
        return MVMessage::ShowMessage(Localized("come_back_later"),
                                      FillText(Localized("come_back_in_dec"), TimeToFreeToolbox()))
            .AddOk()
            .SetMessageIcon(MessageIcons::TOOLBOX_COLLECT)
            .EnqeueMVMessageInstance();
    if (!IronSourceInit::CanShowVideo()) return IronSourceInit::CannotShowVideoError();
    IronSourceInit::ShowRewardedVideoButtonClicked(AdType::SHOP_TOOLBOX, "", {});
    OnRewardClaimed();
}

void MVShopAds::OnRewardClaimed() {
    int hours = MVManagers::Settings()->monetization.free_toolbox_in_shop;
    DateTime next = MVManagers::Backend().GetCurrentTime() + TimeSpan::FromSeconds(hours * 3600.0);
    MVManagers::MyPlayer()->ads.shop_toolbox = next.ToEpoch();
    SetRewardedVideoButton(false);
}
