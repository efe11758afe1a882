#pragma once
#include "engine/scene/Component.h"
#include "game/shell/Broadcasts.h"
#include "game/shell/MVSceneloader.h"
#include "game/social/inbox/MVShowAnnouncements.h"

class Blur;
class BurgerMenu;
class ButtonHold;
class DriverProgression;
class Image;
class LobbyBackground;
class LobbyXPPopup;
class MVButton;
class MVQuickRace;
class MVShowMissions;
class PlayerLevel;

// The player's place between races: the cars, and the way to everything else.
class MVLobby : public Component, public IAnnouncementsChanged {
public:
    static inline Ref<MVLobby> instance;
    // Until the first visit of a run: only forced loads lead anywhere before it.
    static inline bool showBeta = true;
    // From the first visit after a sign-in on.
    static inline bool canShowPlayerMessages = false;

    Ref<MVQuickRace> quickRace;

    // For the onboarding: the place of its screen, and which buttons it leaves to the player.
    Ref<Object> onboardingPos;
    enum class Usable { None, OnlyCamera, All };
    void SetUsableButtons(Usable usable);

    // What they show has changed.
    void SetPlayerName(const std::string& displayName);
    void SetPlayerLevelCircle();
    void SetMenuButtons();
    void SetFavCar();
    void SetButtonHighlights();
    void SetSocialHighlights();
    void SetAnnouncementHighlight();
    void SetAchievementHighlight();
    void SetDriverProgressionHighlight(bool on);
    void SetExternalAuthenticationHighlight();
    void OnAnnouncementsChanged() override;

    bool IsShowingMissions() const;
    // That of the missions, or that of the news.
    bool IsSidePanelOpen() const;
    // By one of these, the track of driver levels or the shop.
    bool IsCovered() const;
    void SetBlurOptimized(bool on);
    void SetUpperAndLowerButtons(bool in);
    void SetUpperButtons(bool in);
    void SetLowerButtons(bool in);
    // The lobby is back, after a new car was shown in its place.
    void AfterScannedCar();

    void Bttn_CarList();
    void Bttn_Camera();
    void Bttn_RaceTokensAndMissions();
    void Bttn_Social();
    void Bttn_Shop();
    void Bttn_Settings();
    void Bttn_QuickRace(); // a tap on the car
    void Bttn_DriverProgression();
    void Bttn_Missions();
    void Bttn_Achievements();
    void Bttn_Announcements() { OpenInbox(MVShowAnnouncements::AnnouncementScreens::ANNOUNCEMENTS); }
    void Bttn_Messages() { OpenInbox(MVShowAnnouncements::AnnouncementScreens::PRIVATEMESSAGES); }
    void Bttn_BurgerMenu();
    void Bttn_AlphaVersion();

    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate() override;

private:
    // Places in their lists.
    enum MenuButton { CarList, Races, Social, Progression, Camera, Free, Shop };
    enum LoadScreen { ToCarList, ToCamera, ToRaces, ToSocial };

    Routine WaitForPlayer();
    void StartupandMoveGraphics();
    void SetRacesLoadColor();
    bool ShowLevelUp();

    void SetRacesHighlight();
    void SetShopBadge();
    void SetWorkshopIcons();
    void SetBadge(MenuButton button, int amount);
    MVButton& MenuMVButton(MenuButton button) const;

    void OnSetMissionsScreen(bool open);
    void OpenInbox(MVShowAnnouncements::AnnouncementScreens tab);
    void LoadLevel(SCENES scene, CustomLoadScreen* loadScreen);

    double sceneLoad = 0;

    Ref<PlayerLevel> playerLevel;
    Ref<LobbyBackground> lobbyBackground;
    Ref<LobbyXPPopup> xpPopup;
    Ref<BurgerMenu> burgerObj;
    Ref<DriverProgression> driverProgression;
    Ref<MVShowMissions> showMissions;
    Ref<MVShowAnnouncements> announcementsObj;
    Ref<Object> lowerButtonsObj, upperButtonsObj, onboardingHideAll, onboardingHideAllButCamera;
    std::vector<Ref<ButtonHold>> menuButtons;
    std::vector<Ref<CustomLoadScreen>> customLoadScreens;
    Ref<Image> _racesLoadBackgroundImage;
    std::vector<Ref<Image>> _workshopIcons;
    Ref<MVButton> _achievementBttn;
    AssetPtr<Sprite> achievementNormalSprite, achievementCollecableSprite;
    Ref<ButtonHold> _announcementBttn, _messageBttn, _settingsBttn, _burgerBttn;
    Ref<Blur> _blurOptimized;

    SCENE_FIELDS(playerLevel, lobbyBackground, xpPopup, burgerObj, driverProgression, showMissions,
                 announcementsObj, lowerButtonsObj, upperButtonsObj, menuButtons, customLoadScreens,
                 _racesLoadBackgroundImage, _workshopIcons, _achievementBttn, achievementNormalSprite,
                 achievementCollecableSprite, _announcementBttn, _messageBttn, _settingsBttn, _burgerBttn,
                 _blurOptimized, onboardingPos, onboardingHideAll, onboardingHideAllButCamera, quickRace)
    SCENE_OPERATIONS(Bttn_CarList, Bttn_Camera, Bttn_RaceTokensAndMissions, Bttn_Social, Bttn_Shop,
                     Bttn_Settings, Bttn_QuickRace, Bttn_DriverProgression, Bttn_Missions, Bttn_Achievements,
                     Bttn_Announcements, Bttn_Messages, Bttn_BurgerMenu, Bttn_AlphaVersion)
};
