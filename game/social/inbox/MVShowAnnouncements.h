#pragma once
#include "engine/core/Event.h"
#include "engine/scene/assets/Asset.h"
#include "game/data/collections/AnnouncementsFile.h"
#include "game/ui/pages/SwipableMenu.h"

class AnnouncementButton;
class PrivateMessageButton;
class SoundSource;
class Template;

// The lobby's inbox: a page of news and one of private messages. It is open while its object is active.
class MVShowAnnouncements : public SwipableMenu {
public:
    enum class AnnouncementScreens { ANNOUNCEMENTS, PRIVATEMESSAGES };

    static inline Ref<MVShowAnnouncements> instance;

    Event<bool> onSetAnnouncementsScreen; // it has opened or closed

    // Closing marks all news as seen, and the messages if they were shown.
    void SetAnnouncementsScreen(bool open, AnnouncementScreens page = AnnouncementScreens::ANNOUNCEMENTS);
    // The badges of its tabs.
    void SetHighlight(int announcements, int messages);
    void OnAnnouncementsChanged();
    void LoadAnnouncements();
    // To be built anew.
    void ClearMessagesAndAnnouncements();
    void AddFurtherMessages() { isSpawning = true; }
    void OnClaimReward();

    void ChangeScreen(int page) override;
    void ChangeScreenInstant(int page) override;
    void OnSwipe(SwipeDirection direction) override;

    void Bttn_ChangeScreen(int page);
    void Bttn_Back();
    void Bttn_LoadOlderMessages();

    void OnCreated() override;
    void OnUpdate() override;

private:
    enum Page { News, Messages };

    void Open(AnnouncementScreens page);
    void MarkAsSeen();
    Routine ChangeScreenAgainIE();
    void SetCurrentScreenX(int page);
    void SetBadge(int page, int count);

    // False when the page has all its entries.
    bool SpawnEntry();
    void FinishSpawning();

    Ref<Object> announcementsObj, announcementsParent, messagesParent, noMessagesObj, loadMoreObj;
    AssetPtr<Template> announcementPrefab, messagePrefab;
    std::vector<Ref<Object>> screens, notificationObjs; // by page
    Ref<SoundSource> ss_ShowMissions;

    std::vector<Announcement> AnnouncementEntities;
    std::vector<Ref<AnnouncementButton>> announcementsObjects;
    std::vector<Ref<PrivateMessageButton>> messagessObjects;
    int currentScreen = News, startScreen = News;
    bool isOpen = false, sawMessages = false, sawNews = false, isSpawning = false;
    double lastSpawnTime = 0, spawnWait = 0.1;

    SCENE_FIELDS(announcementsObj, announcementsParent, messagesParent, noMessagesObj, loadMoreObj,
                 announcementPrefab, messagePrefab, screens, notificationObjs, ss_ShowMissions)
    SCENE_OPERATIONS(Bttn_ChangeScreen, Bttn_Back, Bttn_LoadOlderMessages)
};
