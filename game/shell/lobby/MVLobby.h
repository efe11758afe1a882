#pragma once
#include "engine/scene/Component.h"
#include "game/shell/Broadcasts.h"
#include "game/shell/MVSceneloader.h"

class Blur;
class ButtonHold;
class Image;
class LobbyBackground;
class MVButton;
class PlayerLevel;
class Text;

// The player's place between races: the cars, and the way to everything else.
class MVLobby : public Component, public IAnnouncementsChanged {
public:
    static inline Ref<MVLobby> instance;
    // A notice holds the player in the lobby.
    static inline bool showBeta = false;
    // From the first visit after a sign-in on.
    static inline bool canShowPlayerMessages = false;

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
    void OnAnnouncementsChanged() override { SetAnnouncementHighlight(); }

    void SetBlurOptimized(bool on);
    void SetUpperAndLowerButtons(bool in);
    void SetUpperButtons(bool in);
    void SetLowerButtons(bool in);

    void Bttn_CarList();
    void Bttn_Camera();
    void Bttn_RaceTokensAndMissions();
    void Bttn_Social();
    void Bttn_Shop();
    void Bttn_Settings();
    void Bttn_QuickRace();
    void Bttn_DriverProgression();
    void Bttn_Missions();
    void Bttn_Achievements();
    void Bttn_Announcements();
    void Bttn_Messages();
    void Bttn_BurgerMenu();

    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate() override;

private:
    // Places of the buttons in the menu.
    enum MenuButton { CarList, Races, Social, Progression, Camera, Free, Shop };

    Routine WaitForPlayer();
    void StartupandMoveGraphics();
    void SetShopBadge();
    void SetWorkshopIcons();
    void SetBadge(MenuButton button, int amount);
    MVButton& MenuMVButton(MenuButton button) const;

    void ShowNextXP();
    void EndXP();
    Routine CountDownXPIE(int amount, std::string title);

    void LoadLevel(SCENES scene);
    void ShowFeatureDisabled();
    void SetBurgerMenu(bool isOpening);

    bool _isShowingXP = false;
    double sceneLoad = 0;

    Ref<PlayerLevel> playerLevel;
    Ref<LobbyBackground> lobbyBackground;
    Ref<Text> _xpText;
    Ref<Object> xpObj, lowerButtonsObj, upperButtonsObj, burgerObj, burgerMenuObj;
    Ref<Image> _burgerMenuImage;
    std::vector<Ref<ButtonHold>> menuButtons;
    std::vector<Ref<Image>> _workshopIcons;
    Ref<MVButton> _achievementBttn;
    Ref<ButtonHold> _announcementBttn, _messageBttn, _settingsBttn, _burgerBttn;
    Ref<Blur> _blurOptimized;

    SCENE_FIELDS(playerLevel, lobbyBackground, _xpText, xpObj, lowerButtonsObj, upperButtonsObj, burgerObj,
                 burgerMenuObj, _burgerMenuImage, menuButtons, _workshopIcons, _achievementBttn,
                 _announcementBttn, _messageBttn, _settingsBttn, _burgerBttn, _blurOptimized)
    SCENE_OPERATIONS(Bttn_CarList, Bttn_Camera, Bttn_RaceTokensAndMissions, Bttn_Social, Bttn_Shop,
                     Bttn_Settings, Bttn_QuickRace, Bttn_DriverProgression, Bttn_Missions, Bttn_Achievements,
                     Bttn_Announcements, Bttn_Messages, Bttn_BurgerMenu)
};
