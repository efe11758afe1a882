#pragma once
#include "engine/scene/Component.h"
#include "game/core/Broadcasts.h"
#include "game/social/inbox/MVShowAnnouncements.h"
#include "game/ui/loading/MVSceneloader.h"

class Blur;
class BurgerMenu;
class ButtonHold;
class DriverProgression;
class Image;
class LobbyBackground;
class LobbyHighlights;
class LobbyXPPopup;
class MVQuickRace;
class MVShowMissions;
class PlayerLevel;

// The player's place between races: the cars, and the way to everything else.
class MVLobby : public Component, public IAnnouncementsChanged {
public:
    static inline Ref<MVLobby> instance;

    Ref<MVQuickRace> quickRace;
    Ref<LobbyHighlights> highlights; // on its buttons

    // For the onboarding: the place of its screen, and which buttons it leaves to the player.
    Ref<Object> onboardingPos;
    enum class Usable { None, OnlyCamera, All };
    void SetUsableButtons(Usable usable);

    // What they show has changed.
    void SetPlayerName();
    void SetPlayerLevelCircle();
    void SetFavCar();
    void OnAnnouncementsChanged() override;

    bool IsShowingMissions() const;
    void SetUpperAndLowerButtons(bool in);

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

    void FollowPanels();
    void FollowNews();
    Routine WaitForPlayer();
    void StartupandMoveGraphics();
    void SetRacesLoadColor();
    bool ShowLevelUp();

    void SetBlurOptimized(bool on);
    void SetUpperButtons(bool in);
    void SetLowerButtons(bool in);
    // The lobby is back, after a new car was shown in its place.
    void AfterScannedCar();
    void OnSetMissionsScreen(bool open);
    void OnSetInbox(bool open);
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
    Ref<Blur> _blurOptimized;

    SCENE_FIELDS(playerLevel, lobbyBackground, xpPopup, burgerObj, driverProgression, showMissions,
                 announcementsObj, lowerButtonsObj, upperButtonsObj, menuButtons, customLoadScreens,
                 _racesLoadBackgroundImage, _blurOptimized, onboardingPos, onboardingHideAll,
                 onboardingHideAllButCamera, quickRace, highlights)
    SCENE_OPERATIONS(Bttn_CarList, Bttn_Camera, Bttn_RaceTokensAndMissions, Bttn_Social, Bttn_Shop,
                     Bttn_Settings, Bttn_QuickRace, Bttn_DriverProgression, Bttn_Missions, Bttn_Achievements,
                     Bttn_Announcements, Bttn_Messages, Bttn_BurgerMenu, Bttn_AlphaVersion)
};
