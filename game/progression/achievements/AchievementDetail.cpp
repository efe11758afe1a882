/*
 * Shows one goal of an achievement as a message with a medal rendered on a shared stage, and
 * claims its reward. The message's button leads to Claim, which marks the goal as collected on the
 * device before it asks the backend. The answer ends in OnClaimReturn, which pays out and shows
 * what was won, or in OnClaimFailed, which takes the mark back and reloads the player's data. The
 * stage has to be released on each way out of the message, by the back button or through the
 * claim.
 */
#include "game/progression/achievements/AchievementDetail.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GenericReward.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/outside/SocialManager.h"
#include "game/progression/achievements/Achievement3DObj.h"
#include "game/progression/achievements/AchievementList.h"
#include "game/progression/achievements/GoalTexts.h"
#include "game/progression/achievements/ShowAchievements.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/message/RequestProblem.h"
#include "game/ui/resources/RewardPayout.h"
#include "game/visuals/stages/MVRenderTexture.h"
#include <algorithm>

REGISTER_COMPONENT(AchievementDetail);

static constexpr const char* DetailMessageKey = "achievement";

static MVRenderTexture& MedalStage() { return *MVManagers::instance->mvCarhandler->MVRenderTexture; }
// The stage goes off after a delay, so the medal does not vanish at the moment of release.
static void ReleaseMedalStage() { MedalStage().DisableAfter(250); }

Achievement3DObj* AchievementDetail::GetCurrentAchievement3DObj() const {
    return _currentAchievement3DObj.Get();
}

void AchievementDetail::ShowSpeceficAchievement(const Guid& achievementId, const Guid& goalId) {
    MVAchievementManager& manager = *MVManagers::instance->mvAchievementManager;
    auto* achievement = manager.GetAchievementById(achievementId);
    // While a message with this key exists, another request is ignored, so a double tap makes
    // neither a second medal nor a second message.
    if (!achievement || MVMessage::instance->HasMessagesWithKey(DetailMessageKey)) return;
    auto goal = std::ranges::find(achievement->Goals, goalId, &PlayerAchievement::Goal::AchievementGoalId);
    // An unknown goal ends the call before the sound and the medal, so nothing is left half set
    // up.
    if (goal == achievement->Goals.end()) return;
    MVSoundManager::Play(&MVSoundManager::ss_Pop);
    TooltipsHandler::HideTooltips();
    MVDebug::SetToolbarHeader("Achievement: " + achievement->InternalName, "achievement",
                              achievementId.ToText());

    Object& medal = medalTemplate->Instantiate();
    MedalStage().ShowCenter3DObj(medal);
    _currentAchievement3DObj = medal.Get<Achievement3DObj>();
    _currentAchievement3DObj->SetToAchievement(*achievement);

    // Stays empty for a goal not yet collected; the toolbox content gets it either way.
    std::optional<DateTime> collectedAt;
    if (auto progress = manager.GetPlayerAchievementById(achievementId);
        progress && progress->HasCollectedGoal(goalId))
        collectedAt = progress->GetCollectedDateTime(goalId);
    // The button's action runs long after this method has returned, so it takes copies of the id
    // and the goal, not the reference and the iterator.
    MVMessage::ShowAchievement(*achievement)
        .AddButton(
            Localized("achievements", "claim"), [=, this, goal = *goal] { Claim(achievementId, goal); },
            ButtonStyle::HIGHLIGHT)
        .SetRays(ShowAchievements::instance->GetAchievementGroupIcon(achievement->Group).groupColor)
        .SetShowMessageIcon(false)
        .SetButtomCenterAnchor(true)
        .SetYOffset(170)
        .SetToolboxContent(GoalTexts::CreateToolboxContentFromAchievement(*achievement, *goal, collectedAt),
                           {})
        .SetBackBttnIcon(MVSceneloader::BTTNBACK_ICON::BACK)
        .SetRenderTexture(MedalStage().GetRenderTexture().Shared(), -680)
        .AddFunctionToBackBttn(ReleaseMedalStage)
        .SetMessageIcon(MessageIcons::ALPHA)
        .SetMessageKey(DetailMessageKey)
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}

void AchievementDetail::Claim(const Guid& achievementId, const MetadataCollectionAchievementGoal& goal) {
    MVAchievementManager& manager = *MVManagers::instance->mvAchievementManager;
    Ptr<PlayerAchievement> progress = manager.GetPlayerAchievementById(achievementId);
    // The button is there for a collected goal too. Then, or without a record, there is nothing to
    // ask the backend for, but the stage still has to be released.
    if (!progress || progress->HasCollectedGoal(goal.AchievementGoalId)) return ReleaseMedalStage();
    SetLoading(true);
    // Marking the goal before the request lets the list drop it at once and makes a second press
    // stop at the check above. OnClaimFailed undoes this.
    manager.CollectPlayerAchievementGoal(achievementId, goal.AchievementGoalId);
    _achievementList->UpdateCollectable();
    auto onClaimed = [=, this](const Ptr<GenericReward>& reward) {
        OnClaimReturn(reward, goal);
        ReleaseMedalStage();
        // The goal counts as collected by now, so the platform may get the full 100; before the
        // claim SetAchievementProgress would hold it at 99.9.
        SocialManager::SetAchievementProgress(achievementId, progress->GetCounter());
    };
    // Close does not cancel this request, so either answer can still come after the message has
    // gone.
    MVManagers::Backend().progression->CollectAchievementGoal(
        achievementId, goal.AchievementGoalId, WhileAlive(this, onClaimed),
        WhileAlive(this, [=, this](const BackendAnswer& answer) {
            OnClaimFailed(achievementId, goal.AchievementGoalId);
            RequestProblem::TellBriefly(answer);
        }));
}

void AchievementDetail::OnClaimReturn(const Ptr<GenericReward>& reward,
                                      const MetadataCollectionAchievementGoal& goal) {
    SetLoading(false);
    // The amounts come from the goal's own data and not from the answer, so they are paid even
    // when the reward is null.
    RewardPayout{goal.RewardGreens, goal.RewardTools, goal.RewardAccessory}.PayFrom(object);
    // Without a reward there is just no toolbox or car to show.
    if (!reward) return;
    if (reward->toolbox)
        MVMessage::instance->ShowToolbox(reward->toolbox, {},
                                         MVSceneloader::instance->CurrentScene() == SCENES::DizivUzer);
    // Tested apart from the toolbox, because one reward may bring both.
    if (reward->unicar) ShowACar::ShowANewCar(Car::GetCarFromCardata(reward->unicar), true);
}

void AchievementDetail::OnClaimFailed(const Guid& achievementId, const Guid& goalId) {
    SetLoading(false);
    ReleaseMedalStage();
    // Removes the mark that Claim made; otherwise the goal would still read as collected and could
    // not be claimed again. The record keeps goal ids as text, hence the conversion.
    if (auto progress = MVManagers::instance->mvAchievementManager->GetPlayerAchievementById(achievementId))
        std::erase_if(progress->goals,
                      [&](auto& goal) { return goal.achievement_goal_id == goalId.ToText(); });
    // This first refresh uses the restored local record, so the goal is back without waiting for
    // the backend.
    _achievementList->UpdateCollectable();
    // It may have been paid, and only the answer was lost.
    MVManagers::Backend().playerLoad->UpdatePlayerDetails();
    // The list is refreshed again once the backend's records are in, which settles whether the
    // goal is collected after all. The callback is tied to the list, as that is what it calls.
    MVManagers::Backend().progression->GetPlayerAchievements(
        WhileAlive(_achievementList.Get(), &AchievementList::UpdateCollectable));
}

void AchievementDetail::Close() {
    // Removing the messages by key also lets ShowSpeceficAchievement open the next one.
    MVMessage::instance->RemoveMessagesWithKey(DetailMessageKey);
    SetLoading(false);
}

void AchievementDetail::SetLoading(bool on) {
    CanvasGroup& cover = *_loadingObjCanvasGroup;
    // A fade-out still running would switch the cover off at its end, even if a new claim had just
    // switched it on.
    Tweens::Cancel(cover);
    if (on) {
        cover.SetAlpha(0);
        cover.object->SetActive(true);
        // The cover is active at once but stays clear for the first 0.15, so a quick answer causes
        // no flicker; it is opaque after 0.15 + 0.25 = 0.4.
        cover.FadeTo(1, 0.25f).Delay(0.15f).Unscaled();
    } else {
        // The object is switched off only when the fade has ended, or the cover would disappear
        // abruptly.
        cover.FadeTo(0, 0.15f).Unscaled().OnComplete([&cover] { cover.object->SetActive(false); });
    }
}
