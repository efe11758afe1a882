#include "game/ui/MVMessage.h"
#include "engine/core/Log.h"
#include "engine/core/text/Culture.h"
#include "engine/core/text/Utf8.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/InputField.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/collections/CollectionRecords.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/player/PlayerRecords.h"
#include "game/data/races/CurrentRace.h"
#include "game/progression/achievements/ShowAchievements.h"
#include "game/progression/toolbox/opening/ToolboxVisualizer.h"
#include "game/social/profile/ShowFriendAll.h"
#include "game/ui/Cover.h"
#include "game/ui/IronSourceInit.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/message/MessagePanel.h"
#include "game/ui/message/NetworkIssue.h"
#include "game/ui/message/RequestProblem.h"
#include "game/ui/popups/PoliciesViewer.h"
#include "game/ui/popups/TextViewer.h"
#include "game/ui/resources/ToolboxCredit.h"
#include "services/backend/BackendSdk.h"
#include <algorithm>

REGISTER_COMPONENT(MVMessage);

void MVMessage::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
}

MVMessageInstance& MVMessageInstance::SetAchievement(const MetadataCollectionAchievement& newAchievement) {
    toolboxContentColor = MVManagers::instance->colorHandler->toolboxContentAchievmentColor;
    return Set(achievement, Make<MetadataCollectionAchievement>(newAchievement));
}

MVMessageInstance& MVMessageInstance::AddOk(Action action) {
    return AddButton(Localized("ok"), std::move(action), ButtonStyle::NORMAL);
}

void MVMessageInstance::EnqeueMVMessageInstance() const {
    MVMessage::instance->EnqeueAMVMessageInstance(*this);
}

static std::string AsHeadline(const std::string& text) { return Culture::Current().ToUpper(text); }

MVMessageInstance& MVMessageInstance::AddAdditionalHeader(const std::string& headline, std::string text,
                                                          MessageIcons icon, AssetPtr<Sprite> image) {
    addedHeaders.push_back({AsHeadline(headline), std::move(text), icon, std::move(image)});
    return *this;
}

MVMessageInstance MVMessage::ShowMessage(const std::string& headline, const std::string& message) {
    MVMessageInstance instance;
    instance.headline = AsHeadline(headline);
    instance.message = message;
    return instance;
}

void MVMessage::ShowToolbox(const Ptr<Toolbox>& toolbox, std::function<void()> onPress, bool force,
                            const Ptr<ToolboxCredit>& credit) {
    MVMessageInstance message;
    toolbox->toolbox_id = std::clamp(toolbox->toolbox_id, 0, 6);
    for (const std::string& key : toolbox->accessories) MVPlayerInventory::AddToNewInventory(key);
    message.toolbox = toolbox;
    message.toolboxCredit = credit ? credit : Make<ToolboxCredit>();
    message.toolboxOnPress = std::move(onPress);
    EnqeueAMVMessageInstance(message.SetForceMessage(force));
}

void MVMessage::ShowDoubleToolbox(const Ptr<Toolbox>& toolbox) {
    toolboxVisualizer->ShowDoubleToolboxVisuals(toolbox);
}

void MVMessage::OfferDoublingAgain(const std::string& reason) {
    toolboxVisualizer->OfferDoublingAgain(reason);
}

void MVMessage::Bttn_AdvanceToolbox() { toolboxVisualizer->AdvanceToolbox(); }

void MVMessage::Bttn_DoubleToolbox() {
    if (!shown || !shown->toolbox) return;
    toolboxVisualizer->DoubleToolbox();
    if (!IronSourceInit::CanShowVideo()) return OfferDoublingAgain(Localized("rewarded_video_issue"));
    // Others that were granted since may wait in the queue.
    std::string id = std::to_string(shown->toolbox->toolbox_id);
    auto onError = [this](const BackendAnswer& answer) {
        // A try whose answer was lost has doubled it already.
        if (!answer.Errors().Has("NothingToDouble")) OfferDoublingAgain(RequestProblem::Reason(answer));
    };
    IronSourceInit::ShowRewardedVideoButtonClicked(AdType::DOUBLE_TOOLBOX, id, {}, onError);
}

void MVMessage::EnqeueAMVMessageInstance(MVMessageInstance message) {
    message.messageID = ++messageIDCount;
    auto queued = Make<MVMessageInstance>(std::move(message));
    // News wait behind what explains something, as why the player was led away from a race.
    auto place = queued->forceMessage ? messageQueue.begin()
                 : queued->canWait    ? messageQueue.end()
                                      : std::ranges::find_if(messageQueue, [this](auto& waiting) {
                                         return waiting->canWait && waiting != shown;
                                     });
    messageQueue.insert(place, queued);
    ShowNext();
}

void MVMessage::ShowNext() {
    waiting = false;
    if (CanShowMessage()) {
        // While it is on screen, its end looks for the next one.
        if (messageQueue.empty() || messageQueue.front() == shown) return;
        auto next = std::ranges::find_if(messageQueue, [this](auto& message) { return MayShow(*message); });
        if (next != messageQueue.end()) return Show(Ptr(*next));
    }
    waiting = true;
    nextLook = Clock::Time() + 0.1;
}

void MVMessage::OnUpdate() {
    if (waiting && Clock::Time() >= nextLook) ShowNext();
}

bool MVMessage::CanShowMessage() const { return !MVSceneloader::instance->IsLoading() && !_policiesObj; }

bool MVMessage::MayShow(const MVMessageInstance& message) const {
    if (message.forceMessage) return true;
    if (CurrentRace::instance) return message.isAnswer && !shown && !CurrentRace::instance->IsDriving();
    bool isLevelUp = _playerLevelUp && _playerLevelUp->IsActive();
    return MVMessage::canShowPlayerMessages && !shown && !isLevelUp &&
           (!message.canWait || Cover::IsFreeForNews());
}

void MVMessage::Show(const Ptr<MVMessageInstance>& message) {
    TooltipsHandler::HideTooltips(); // what they point at is covered
    Tweens::Cancel(autoClose);
    // What it interrupts may be on its way in or out.
    Tweens::Cancel(panel->Body());
    tweening = false;
    shown = message;
    if (message->toolbox) {
        panel->EndMessage();
        return toolboxVisualizer->ShowAToolbox(*message);
    }
    toolboxVisualizer->CleanUpToolboxVisuals();
    panel->ShowAMessage(message);
    if (message->disableAfter.value_or(-1) >= 0)
        autoClose = &Tweens::Call(this, *message->disableAfter, [this] { HideMessageBackBttn(); });
}

void MVMessage::Remove(const Ptr<MVMessageInstance>& message) { std::erase(messageQueue, message); }

void MVMessage::HideMessageBackBttn() {
    if (shown) HideMessage(shown->backOnPress);
}

void MVMessage::HideMessage(const std::function<void()>& onPress) {
    if (tweening || !shown) return;
    Tweens::Cancel(autoClose);
    Ptr<MVMessageInstance> closed = shown;
    // A message stays no longer than its button's action, whatever becomes of that.
    auto run = [](const std::function<void()>& action) {
        if (action) Log::Guarded("a message's action", action);
    };
    run(std::function(onPress));
    if (closed->toolbox) run(closed->toolboxOnPress);
    Remove(closed);
    if (tweening || shown != closed) return; // the action has shown another one

    tweening = true;
    panel->FadeMessageBackgroundImage(0);
    panel->ShowRays(false);
    Object& view = closed->toolbox ? *toolboxVisualizer->object : panel->Body();
    Tweens::Cancel(view);
    Tweens::Scale(view, Vec3(0.2f, 0.2f, 1), 0.1f).With(Ease::BackIn).Unscaled().OnComplete([this] {
        EndMessage();
    });
}

void MVMessage::SetBackgroundImageAlpha(float alpha) { panel->SetBackgroundImageAlpha(alpha); }

void MVMessage::InstantHideToolbox() {
    if (tweening || !shown) return;
    Tweens::Cancel(autoClose);
    Remove(shown);
    EndMessage();
}

void MVMessage::EndMessage() {
    panel->EndMessage();
    toolboxVisualizer->CleanUpToolboxVisuals();
    TooltipsHandler::HideTooltips();
    shown = nullptr;
    tweening = false;
    ShowNext();
}

void MVMessage::SetTweening(bool set) {
    tweening = set;
    // It was taken back while it popped in.
    if (!set && shown && std::ranges::find(messageQueue, shown) == messageQueue.end()) HideMessageBackBttn();
}

bool MVMessage::HasMessagesWithKey(const std::string& key) const {
    return std::ranges::any_of(messageQueue, [&](auto& message) { return message->messageKey == key; });
}

void MVMessage::RemoveMessagesWithKey(const std::string& key) {
    if (shown && shown->messageKey == key) HideMessageBackBttn();
    std::erase_if(messageQueue, [&](auto& message) { return message->messageKey == key; });
}

void MVMessage::ForgetWaitingMessages() {
    std::erase_if(messageQueue, [&](auto& message) { return message != shown; });
    if (!shown || !shown->toolbox) return;
    Remove(shown); // else it would begin anew after the next forced message
    EndMessage();
}

bool MVMessage::IsShowingMessage() {
    return IsShowingToolbox() || (instance && instance->panel->object->IsActiveInScene());
}

bool MVMessage::IsShowingToolbox() { return instance && instance->toolboxVisualizer->object->IsActive(); }

bool MVMessage::IsShowingSomething() {
    return IsShowingPlayer() || IsShowingMessage() ||
           (ShowAchievements::instance && ShowAchievements::instance->IsShowingAchievements());
}

bool MVMessage::IsShowingPlayer() { return instance && instance->_showFriendAll->object->IsActive(); }

RessourcesToShow MVMessage::MessageRessourcesToShow() {
    bool isShown = instance && instance->shown && instance->panel->object->IsActiveInScene();
    return isShown ? instance->shown->ressourcesToShow : RessourcesToShow::NONE;
}

void MVMessage::ShowAPlayer(const Ptr<FriendPlayer>& player) {
    if (!MVManagers::Settings()->general_settings.enable_social)
        return MVDebug::Log("Social not enabled", MVLogType::ERROR, true);
    if (ShowAchievements::instance && ShowAchievements::instance->IsShowingAchievements())
        ShowAchievements::instance->Bttn_HidePlayerAchievements();
    _showFriendAll->Open(player);
}

void MVMessage::ShowAPlayer(const BasePlayer& player) {
    auto entry = Make<FriendPlayer>();
    static_cast<BasePlayer&>(*entry) = player;
    ShowAPlayer(entry);
}

void MVMessage::ShowMyAchievements() {
    if (!MVManagers::Settings()->achievements.isEnabled()) return;
    ShowAchievements::instance->ShowPlayerAchievements(true);
}

void MVMessage::CanInteractWithButtons(bool set) { panel->CanInteractWithButtons(set); }
void MVMessage::SetHeaderSprite(const AssetPtr<Sprite>& sprite) { panel->SetHeaderSprite(sprite); }
ToolboxContent& MVMessage::GetToolboxContent() const { return panel->GetToolboxContent(); }

void MVMessage::OnInputFieldChange(InputField& field) {
    static const std::string letters = "abcdefghijklmnopqrstuvwxyzæøå1234567890-! äöé_'";
    static const std::u32string acceptable = Utf8::Decode(letters + Culture::Invariant().ToUpper(letters));
    std::u32string text = Utf8::Decode(field.GetText());
    if (std::erase_if(text, [](char32_t letter) { return acceptable.find(letter) == acceptable.npos; }) > 0)
        field.SetText(Utf8::Encode(text));
}

void MVMessage::SetIssue(bool set) { networkIssue->SetIssue(set); }
void MVMessage::SetIssueText(const std::string& text) { networkIssue->SetIssueText(text); }
void MVMessage::ShowIssueBar(const std::string& text) { networkIssue->ShowIssueBar(text); }

template <class Viewer>
static Viewer* ShowViewer(const AssetPtr<Template>& made, Ref<Object>& former, Object& parent) {
    if (!made) return nullptr;
    if (former) former->Destroy();
    former = &made->Instantiate(&parent);
    auto* viewer = former->Get<Viewer>();
    viewer->PopIn();
    return viewer;
}

PoliciesViewer* MVMessage::ShowTermsAndConditions() {
    return ShowViewer<PoliciesViewer>(policiesTemplate, _policiesObj, *object);
}
TextViewer* MVMessage::ShowCredits() {
    return ShowViewer<TextViewer>(textViewerTemplate, _textViewerObj, *object);
}
