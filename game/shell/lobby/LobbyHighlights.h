#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class ButtonHold;
class Image;
class MVButton;
class MVQuickRace;
class MVShowAnnouncements;
class MVShowMissions;
class PlayerLevel;
class Sprite;

// What the lobby's buttons tell of that which waits behind them: badges, colours and icons.
class LobbyHighlights : public Component {
public:
    // All that hangs on the player's record.
    void SetButtonHighlights();
    void SetSocialHighlights();
    void SetAchievementHighlight();
    void SetDriverProgressionHighlight(bool on);
    void SetAnnouncementHighlight();
    void SetExternalAuthenticationHighlight();
    void ClearMenuNotification();

    void OnStarted() override;

private:
    void SetWorkshopIcons();
    void SetRacesHighlight();
    void SetScannerHighlight();
    void SetShopBadge();

    Ref<ButtonHold> carList, races, social, progression, shop;
    Ref<PlayerLevel> playerLevel;
    Ref<MVQuickRace> quickRace;
    Ref<MVShowMissions> showMissions;
    Ref<MVShowAnnouncements> announcementsObj;
    std::vector<Ref<Image>> _workshopIcons;
    Ref<MVButton> scanner, _achievementBttn;
    AssetPtr<Sprite> achievementNormalSprite, achievementCollecableSprite;
    Ref<ButtonHold> _announcementBttn, _messageBttn, _settingsBttn, _burgerBttn;
    bool hasFreeToolbox = false;
    int closedRaces = 0;

    SCENE_FIELDS(carList, races, social, progression, shop, playerLevel, quickRace, showMissions,
                 announcementsObj, _workshopIcons, scanner, _achievementBttn, achievementNormalSprite,
                 achievementCollecableSprite, _announcementBttn, _messageBttn, _settingsBttn, _burgerBttn)
};
