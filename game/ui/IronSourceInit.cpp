#include "game/ui/IronSourceInit.h"
#include "engine/core/text/Culture.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/scene/Object.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/VideoRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/Configuration.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/races/CurrentRace.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/message/RequestProblem.h"
#include "services/Services.h"

REGISTER_COMPONENT(IronSourceInit);

static void LogVideo(const std::string& text, bool isError = false) {
    MVDebug::Log(text, MVLogType::IS, isError);
}

static std::string TrueOrFalse(bool value) { return value ? "True" : "False"; }

static void SwitchMusic(MUSICTYPE music) {
    if (MVManagers::instance) MVManagers::instance->mvSoundManager->PlayMusic(music);
}

// Races have no music, and some videos are watched over a paused one. A scene that is loading has chosen its
// own.
static void ResumeMusic() {
    if (!MVSceneloader::instance->IsLoading())
        SwitchMusic(CurrentRace::instance ? MUSICTYPE::NONE : MUSICTYPE::LOBBY);
}

bool IronSourceInit::RewardedVideoPlay::OnRewardedVideoAdRewardedEvent(::AdType adType,
                                                                       const std::string& reward) {
    AdType = adType;
    return OnFakeRewardedVideoAdRewardedEvent(reward);
}

bool IronSourceInit::RewardedVideoPlay::OnFakeRewardedVideoAdRewardedEvent(const std::string& reward) {
    Reward = reward;
    HasReceivedRewardedVideoAdRewardedEvent = true;
    return HasReceivedRewardedVideoAdClosedEvent;
}

bool IronSourceInit::RewardedVideoPlay::OnRewardedVideoAdClosedEvent() {
    HasReceivedRewardedVideoAdClosedEvent = true;
    return HasReceivedRewardedVideoAdRewardedEvent;
}

void IronSourceInit::OnStarted() {
    if (instance) return;
    instance = this;
    object->MakePersistent();
    RewardedVideos& videos = Services::RewardedVideos();
    videos.SetConsent(true);
    videos.SetMetadata("do_not_sell", "true");
    videos.Start(Configuration::Get().rewardedVideoKey, "rewardedvideo");
    Subscribe(videos);
}

void IronSourceInit::Subscribe(RewardedVideos& videos) {
    videos.onRewarded.Add(this, [this](auto& reward) { OnRewarded(reward); });
    videos.onClosed.Add(this, [this] { OnClosed(); });
    videos.onShowFailed.Add(this, [this](int code, const std::string& description) {
        LogVideo(Stamped("RewardedVideoAdShowFailedEvent") +
                     FillText(", code: {0}, description: {1}", code, description),
                 true);
        isPlaying = false;
        EndUnrewarded();
        onVideoOver.Raise();
        // A message would wait for the end of the open toolbox.
        if (CurrentRewardedVideoPlay && CurrentRewardedVideoPlay->AdType == AdType::DOUBLE_TOOLBOX)
            MVMessage::instance->OfferDoublingAgain(Localized("rewarded_video_issue"));
        else
            CannotShowVideoError();
    });
    videos.onAvailability.Add(this, [this](bool canShow) {
        LogVideo(Stamped("RewardedVideoAvailabilityChangedEvent") + ", canShowAd = " + TrueOrFalse(canShow));
    });
    videos.onOpened.Add(this, [this] { Log::Plain(Stamped("RewardedVideoAdOpenedEvent")); });
    videos.onStarted.Add(this, [this] { LogVideo(Stamped("RewardedVideoAdStartedEvent")); });
    videos.onEnded.Add(this, [this] { LogVideo(Stamped("RewardedVideoAdEndedEvent")); });
    videos.onClicked.Add(this, [this](auto& reward) {
        LogVideo(Stamped("RewardedVideoAdClickedEvent") + ", name = " + reward.name);
    });
}

std::string IronSourceInit::Stamped(const std::string& name) const {
    return name + " (" + (CurrentRewardedVideoPlay ? CurrentRewardedVideoPlay->PlayId.ToText() : "") + ")";
}

void IronSourceInit::OnPaused(bool isPaused) { Services::RewardedVideos().Pause(isPaused); }

bool IronSourceInit::CanShowVideo() {
    bool isAvailable = instance && Services::RewardedVideos().IsAvailable();
    LogVideo("isRewardedVideoAvailable " + TrueOrFalse(isAvailable));
    return isAvailable;
}

void IronSourceInit::CannotShowVideoError() {
    MVMessage::ShowMessage(Localized("show_rewarded_video"), Localized("rewarded_video_issue"))
        .AddOk()
        .SetMessageIcon(MessageIcons::ALPHA)
        .SetIsAnswer(true)
        .EnqeueMVMessageInstance();
}

void IronSourceInit::OutputDebugInformation() {
    Services::RewardedVideos().Validate();
    LogVideo("isRewardedVideoAvailable? = " + TrueOrFalse(Services::RewardedVideos().IsAvailable()));
}

void IronSourceInit::ShowRewardedVideoButtonClicked(AdType adType, const std::string& id,
                                                    Callback<> onCompleteAction, OnFailed onError) {
    bool isAvailable = instance && Services::RewardedVideos().IsAvailable();
    LogVideo("ShowRewardedVideoButtonClicked. Is Rewarded Video available = " + TrueOrFalse(isAvailable));
    if (!isAvailable) return;
    instance->CurrentRewardedVideoPlay =
        Make<RewardedVideoPlay>(id, std::move(onCompleteAction), std::move(onError), adType);
    instance->isPlaying = true;
    Services::RewardedVideos().Show(std::string(NameOf(adType)));
    SwitchMusic(MUSICTYPE::NONE);
}

void IronSourceInit::OnRewarded(const RewardedVideos::Reward& reward) {
    LogVideo(Stamped("RewardedVideoAdRewardedEvent") +
             FillText(", amount = {0}, name = {1}", reward.amount, reward.name));
    if (!CurrentRewardedVideoPlay) return;
    RewardedVideoPlay& play = *CurrentRewardedVideoPlay;
    for (const EnumName& type : NamesOf(AdType())) {
        if (type.name != reward.placement) continue;
        if (play.OnRewardedVideoAdRewardedEvent(AdType(type.value), reward.name)) PostHandOver();
    }
}

void IronSourceInit::OnClosed() {
    LogVideo(Stamped("RewardedVideoAdClosedEvent"));
    isPlaying = false;
    onVideoOver.Raise();
    if (!CurrentRewardedVideoPlay) return;
    RewardedVideoPlay& play = *CurrentRewardedVideoPlay;
    if (play.OnRewardedVideoAdClosedEvent()) return PostHandOver();
    double watched = (DateTime::UtcNow() - play.AdWatchStartTime).TotalSeconds();
    if (watched * 1000 >= MVManagers::Settings()->general_settings.adsRewardEventTimeoutThresholdMs)
        return WaitForRewardEventOrTimeout();
    EndUnrewarded();
    // The reward may still be told of; otherwise the open toolbox can be doubled by another video.
    auto offerAgain = [this, play = CurrentRewardedVideoPlay] {
        if (play == CurrentRewardedVideoPlay) MVMessage::instance->OfferDoublingAgain("");
    };
    if (play.AdType == AdType::DOUBLE_TOOLBOX) MainQueue::After(1000, offerAgain, this);
}

void IronSourceInit::EndUnrewarded() {
    ResumeMusic();
    // The free toolbox counted as taken from the video's start.
    bool wasForToolbox = CurrentRewardedVideoPlay && CurrentRewardedVideoPlay->AdType == AdType::SHOP_TOOLBOX;
    if (wasForToolbox) MVManagers::Backend().playerLoad->UpdatePlayerDetails();
}

void IronSourceInit::PostHandOver() {
    LogVideo(Stamped("isReadyForGivingReward"));
    AddDelayedUpdateAction([this] { OnReadyToReceiveReward(); });
}

// The service does not always tell of the reward. Who has watched long enough gets it all the same.
void IronSourceInit::WaitForRewardEventOrTimeout() {
    MVManagers::instance->ShowLoadingIcon();
    int wait = MVManagers::Settings()->general_settings.adsRewardEventWaitMs;
    auto grant = [this, wait, play = CurrentRewardedVideoPlay] {
        if (play->IsReadyForGivingReward()) return;
        if (play != CurrentRewardedVideoPlay) return MVManagers::instance->HideLoadingIcon();
        play->OnFakeRewardedVideoAdRewardedEvent("Virtual Item");
        LogVideo(
            FillText("Ad closed but reward event not received. Backup system kicked in after {0}ms.", wait));
        OnReadyToReceiveReward();
    };
    MainQueue::After(wait, grant, this);
}

void IronSourceInit::OnReadyToReceiveReward() {
    MVManagers::instance->HideLoadingIcon();
    Ptr<RewardedVideoPlay> play = CurrentRewardedVideoPlay;
    if (!play) return LogVideo("OnReadyToReceiveReward Error. CurrentRewardedVideoPlay was null", true);
    std::string type(NameOf(play->AdType));
    ResumeMusic();
    if (play->AdType == AdType::NOT_SET)
        return LogVideo("OnReadyToReceiveReward Error. Type was " + type, true);
    CurrentRewardedVideoPlay = nullptr;
    LogVideo("OnReadyToReceiveReward " + type + " send off to GameSparks");
    auto onGranted = [play](const Ptr<Toolbox>& toolbox) {
        MVManagers::instance->HideLoadingIcon();
        OnRewardGranted(play->AdType, toolbox);
        play->OnCompleteAction();
    };
    auto onError = [play](const BackendAnswer& answer) {
        MVManagers::instance->HideLoadingIcon();
        if (play->OnError)
            play->OnError(answer);
        else
            RequestProblem::Tell(answer, Localized("show_rewarded_video"));
    };
    MVManagers::instance->ShowLoadingIcon();
    MVManagers::Backend().videos->ViewAd(play->AdType, play->Reward, play->Id, onGranted, onError);
}

void IronSourceInit::OnRewardGranted(::AdType adType, const Ptr<Toolbox>& toolbox) {
    onRewardGranted.Raise(adType);
    if (!toolbox) return;
    if (adType == AdType::DOUBLE_TOOLBOX)
        MVMessage::instance->ShowDoubleToolbox(toolbox);
    else
        MVMessage::instance->ShowToolbox(toolbox, {});
}
