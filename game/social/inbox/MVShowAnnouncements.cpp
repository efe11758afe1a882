#include "game/social/inbox/MVShowAnnouncements.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/InboxRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/collections/MVAnnouncementManager.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include "game/social/inbox/AnnouncementButton.h"
#include "game/social/inbox/PrivateMessageButton.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/message/RequestProblem.h"

REGISTER_COMPONENT(MVShowAnnouncements, SwipableMenu);

static constexpr float InboxSlideTime = 0.2f;

static MVAnnouncementsAndMessages& Mailbox() { return *MVManagers::instance->mvAnnouncementsAndMessages; }

void MVShowAnnouncements::OnCreated() {
    instance = this;
    LoadAnnouncements();
    MVManagers::Backend().inbox->onMessagesLoaded.Add(this, [this](bool areAllNew) {
        if (areAllNew) ClearMessagesAndAnnouncements();
    });
    announcementsObj->GetRect().SetAnchoredX(-MVscreenresolutionHelper::LocalScreenWidth());
}

void MVShowAnnouncements::OnUpdate() {
    if (!isSpawning || Clock::Time() - lastSpawnTime <= spawnWait) return;
    lastSpawnTime = Clock::Time();
    if (!SpawnEntry()) FinishSpawning();
}

// --- Opening and closing

void MVShowAnnouncements::SetAnnouncementsScreen(bool open, AnnouncementScreens page) {
    if (std::exchange(isOpen, open) == open) return;
    if (open)
        Open(page);
    else
        MarkAsSeen();
    onSetAnnouncementsScreen.Raise(open);
    MVGameSparksAnalysis::FirebaseSetCurrentScreen(open ? "Announcements"
                                                        : std::string(NameOf(SCENES::MVLobby)));

    // The other page would slide through the picture.
    for (size_t i = 0; i < screens.size(); ++i) screens[i]->SetActive(int(i) == currentScreen);
    Tweens::Cancel(*announcementsObj);
    Tweens::MoveAnchoredX(*announcementsObj, open ? 0 : -MVscreenresolutionHelper::LocalScreenWidth(),
                          InboxSlideTime)
        .With(open ? Ease::QuadOut : Ease::QuadIn)
        .OnComplete([=, this] {
            object->SetActive(open);
            for (auto& screen : screens) screen->SetActive(true);
        });
}

void MVShowAnnouncements::Open(AnnouncementScreens page) {
    object->SetActive(true);
    sawMessages = sawNews = false;
    startScreen = int(page);
    if (startScreen == Messages) spawnWait = 0.02;
    ChangeScreenInstant(startScreen);
    Start(ChangeScreenAgainIE());
    ss_ShowMissions->PlaySound();
}

// The tabs have their sizes only once they were laid out.
Routine MVShowAnnouncements::ChangeScreenAgainIE() {
    co_await NextStep{};
    ChangeScreenInstant(startScreen);
}

void MVShowAnnouncements::MarkAsSeen() {
    MVManagers::instance->mvAnnouncementManager->MarkAllAnnouncementsAsSeen();
    for (auto& entry : announcementsObjects) entry->HideNewMarker();
    if (!sawMessages) return;
    MVManagers::Backend().inbox->SetLastSeenMessage();
    for (auto& message : Mailbox().currentMessages) message->is_unseen = false;
    for (auto& entry : messagessObjects) entry->HideUnseenMarker();
}

void MVShowAnnouncements::Bttn_Back() {
    if (MVMessage::IsShowingMessage()) return;
    TooltipsHandler::HideTooltips();
    SetAnnouncementsScreen(false);
}

void MVShowAnnouncements::OnClaimReward() { TooltipsHandler::HideTooltips(); }

// --- Pages

void MVShowAnnouncements::SetHighlight(int announcements, int messages) {
    // Nobody needs to be led to the page that is open, or to news that were read.
    SetBadge(News, isOpen && sawNews ? 0 : announcements);
    SetBadge(Messages, isOpen && currentScreen == Messages ? 0 : messages);
}

void MVShowAnnouncements::SetBadge(int page, int count) {
    Object& badge = *notificationObjs.at(size_t(page));
    Tweens::Cancel(badge);
    badge.SetActive(count > 0);
    badge.transform.SetLocalScale(1);
    badge.Child(0).Get<Text>()->SetText(std::to_string(count));
}

void MVShowAnnouncements::Bttn_ChangeScreen(int page) {
    if (page == News || page == Messages) ChangeScreen(page);
}

void MVShowAnnouncements::OnSwipe(SwipeDirection direction) {
    if (direction == SwipeDirection::NONE || Mailbox().GetUncollectedMessages() > 0) return;
    ChangeScreen(direction == SwipeDirection::LEFT ? News : Messages);
}

void MVShowAnnouncements::ChangeScreen(int page) {
    if (page == currentScreen || MVMessage::IsShowingSomething()) return;
    SwipableMenu::ChangeScreen(page);
    SetCurrentScreenX(page);
    TooltipsHandler::HideTooltips();
    MVSoundManager::Play(&MVSoundManager::ss_Swipe);
    screenTweening = true;
    Tweens::MoveAnchoredX(*moveScreenObj, currentScreenX, InboxSlideTime)
        .With(Ease::QuadOut)
        .OnComplete([this] { screenTweening = false; });
}

void MVShowAnnouncements::ChangeScreenInstant(int page) {
    SwipableMenu::ChangeScreenInstant(page);
    SetCurrentScreenX(page);
    SetBadge(page, 0);
    moveScreenObj->GetRect().SetAnchoredX(currentScreenX);
    screenTweening = false;
}

void MVShowAnnouncements::SetCurrentScreenX(int page) {
    currentScreen = page;
    currentScreenX = MVscreenresolutionHelper::LocalScreenWidth() * float(screenPositions.at(size_t(page)));
    Tweens::Cancel(*moveScreenObj);
    sawMessages |= page == Messages;
    sawNews |= page == News;
    isSpawning = true;

    Object& badge = *notificationObjs.at(size_t(page));
    Tweens::Cancel(badge);
    Tweens::Scale(badge, 0, 0.2f).With(Ease::QuadIn).OnComplete([&badge] { badge.SetActive(false); });
    Object& messagesBadge = *notificationObjs.at(Messages);
    int rewards = Mailbox().GetUncollectedMessages();
    if (page != News || messagesBadge.IsActive() || rewards == 0) return;
    SetBadge(Messages, rewards);
    messagesBadge.transform.SetLocalScale(0);
    Tweens::Scale(messagesBadge, 1, 0.2f).With(Ease::QuadOut);
}

// --- Entries

void MVShowAnnouncements::LoadAnnouncements() {
    AnnouncementEntities = MVManagers::instance->mvAnnouncementManager->GetAnnouncements();
}

void MVShowAnnouncements::OnAnnouncementsChanged() {
    ClearMessagesAndAnnouncements();
    LoadAnnouncements();
}

void MVShowAnnouncements::ClearMessagesAndAnnouncements() {
    DestroyAll(announcementsObjects);
    DestroyAll(messagessObjects);
    loadMoreObj->SetActive(false); // it would ask for the wrong page until all entries are back
    isSpawning = true;
}

template <class Entry>
static Entry& AddInboxEntry(const Template& look, Object& list, std::vector<Ref<Entry>>& entries) {
    Object& entry = look.Instantiate(&list);
    entry.transform.SetLocalScale(0.3f);
    Tweens::Scale(entry, 1, 0.1f).With(Ease::QuadOut);
    return *entries.emplace_back(entry.Get<Entry>());
}

bool MVShowAnnouncements::SpawnEntry() {
    if (currentScreen == News) {
        size_t next = announcementsObjects.size();
        if (next >= AnnouncementEntities.size()) return false;
        AddInboxEntry(*announcementPrefab, *announcementsParent, announcementsObjects)
            .SetToAnnouncement(AnnouncementEntities[next]);
    } else {
        size_t next = messagessObjects.size();
        if (next >= Mailbox().currentMessages.size()) return false;
        noMessagesObj->SetActive(false);
        AddInboxEntry(*messagePrefab, *messagesParent, messagessObjects)
            .SetToPrivateMessage(*Mailbox().currentMessages[next]);
    }
    return true;
}

void MVShowAnnouncements::FinishSpawning() {
    isSpawning = false;
    noMessagesObj->SetActive(Mailbox().currentMessages.empty());
    loadMoreObj->MakeLast();
    loadMoreObj->SetActive(Mailbox().areThereMoreMessages &&
                           messagessObjects.size() == Mailbox().currentMessages.size());
}

void MVShowAnnouncements::Bttn_LoadOlderMessages() {
    if (!loadMoreObj->IsActive()) return;
    loadMoreObj->SetActive(false);
    auto onError = [this](const BackendAnswer& answer) {
        loadMoreObj->SetActive(true);
        RequestProblem::TellBriefly(answer);
    };
    MVManagers::Backend().inbox->GetMessages(int(messagessObjects.size()),
                                             WhileAlive(this, &MVShowAnnouncements::AddFurtherMessages),
                                             WhileAlive(this, onError));
}
