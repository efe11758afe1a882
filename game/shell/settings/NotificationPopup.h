#pragma once
#include "engine/scene/assets/Assets.h"
#include "game/outside/PushNotificationManager.h"
#include "game/ui/popups/BasePopup.h"
#include <map>

class NotificationBttn;
class Template;
class Text;

// A switch for each kind of notifications, and what the operating system has to say to them. The backend
// hears of changes when it closes.
class NotificationPopup : public BasePopup {
public:
    void OnStarted() override;
    void OnDestroyed() override;
    void OnQuit() override { OnDestroyed(); } // while there is somebody to hear of it
    void SetPopup(bool set) override;
    void Bttn_Back() override;
    void Bttn_OpenNativeSettings();

    // The player may come back from the operating system's settings.
    void OnPaused(bool isPaused) override { OnFocus(!isPaused); }
    void OnFocus(bool hasFocus) override;

private:
    // Makes the switches, or brings them up to date. The operating system may take a moment to know.
    void Instantiate(bool reinstantiateAfter1Sec);
    // False when the operating system blocks the channel.
    bool ShowChannel(const PushNotificationChannel& channel);
    void SetOpenSettingsBttn(size_t enabled, size_t count, std::optional<bool> globalOn, bool instant);
    void ShowOpenSettingsBttn(bool isWanted, bool instant);
    void ToggleMask(PushNotificationChannelFlag channel, bool enabled);
    void ApplyChosen();
    void SaveMask();
    void PopSettingsObj();

    std::map<PushNotificationChannelFlag, Ref<NotificationBttn>> _buttons;
    std::map<PushNotificationChannelFlag, bool> chosen; // since the settings were opened, by this player
    std::optional<int> currentMask;                     // as the backend knows it

    AssetPtr<Template> _notificationBttnTemplate, _notificationDescription;
    Ref<Object> _openSettingsBttn, _notificationBttnParent;
    Ref<Text> _notificationOff_header, _notificationOff_description;

    SCENE_FIELDS(_notificationBttnTemplate, _notificationDescription, _openSettingsBttn,
                 _notificationBttnParent, _notificationOff_header, _notificationOff_description)
    SCENE_OPERATIONS(Bttn_OpenNativeSettings)
};
