#include "game/shell/settings/NotificationPopup.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/AccountRequests.h"
#include "game/backend/account/PlayerRegistration.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/shell/settings/MVSettings.h"
#include "game/shell/settings/NotificationBttn.h"
#include <utility>

REGISTER_COMPONENT(NotificationPopup, BasePopup);

static PushNotificationManager& Notifications() { return *MVManagers::instance->PushNotificationManager; }

// A recovery code may bring another player while the settings are open.
void NotificationPopup::OnStarted() {
    MVManagers::Backend().account->onForgotten.Add(this, [this] { chosen.clear(); });
}

// A lost connection takes the player away from it.
void NotificationPopup::OnDestroyed() {
    if (IsActive() && MVManagers::instance) SaveMask();
}

void NotificationPopup::SetPopup(bool set) {
    set ? Instantiate(true) : SaveMask();
    currentMask = Notifications().PushNotificationChannelMask;
    BasePopup::SetPopup(set);
}

void NotificationPopup::SaveMask() {
    ApplyChosen();
    std::optional<int> mask = Notifications().PushNotificationChannelMask;
    if (mask && mask != std::exchange(currentMask, mask))
        MVManagers::Backend().registration->GetSaveNotificationMask(*mask);
}

void NotificationPopup::Bttn_Back() {
    BasePopup::Bttn_Back();
    if (MVSettings::instance) MVSettings::instance->SetNotificationsText();
}

void NotificationPopup::Bttn_OpenNativeSettings() { MVSettings::GoToNativeSettings(); }

void NotificationPopup::OnFocus(bool hasFocus) {
    if (hasFocus && object->IsActiveInScene()) Instantiate(true);
}

// A load, or the answer to a former change, may have brought an older mask.
void NotificationPopup::ApplyChosen() {
    for (auto& [channel, isOn] : chosen) Notifications().SetPushNotificationChannelFlag(channel, isOn);
}

void NotificationPopup::Instantiate(bool reinstantiateAfter1Sec) {
    ApplyChosen();
    if (reinstantiateAfter1Sec)
        Tweens::Call(this, 1, [this] {
            if (!object->IsActiveInScene()) return;
            MVDebug::Log("Reinstantiate popup now.");
            Instantiate(false);
        }).Unscaled();
    bool isFirstTime = _buttons.empty();
    std::vector<PushNotificationChannel> channels = PushNotificationManager::GetChannels();
    size_t enabled = 0;
    for (const PushNotificationChannel& channel : channels) enabled += ShowChannel(channel);
    SetOpenSettingsBttn(enabled, channels.size(), Notifications().IsNotificationsEnabledNatively(),
                        isFirstTime);
}

bool NotificationPopup::ShowChannel(const PushNotificationChannel& channel) {
    bool isInteractable = Notifications().IsChannelEnabledNatively(channel.Flag).value_or(true);
    bool isActive = Notifications().IsPushNotificationChannelFlagEnabled(channel.Flag);
    auto onInactive = [this] { PopSettingsObj(); };
    Ref<NotificationBttn>& button = _buttons[channel.Flag];
    if (button) {
        button->SetNameAndActive(channel.Name, channel.Description, isActive, isInteractable, onInactive);
    } else {
        button =
            _notificationBttnTemplate->Instantiate(_notificationBttnParent.Get()).Get<NotificationBttn>();
        Text& label = *_notificationDescription->Instantiate(_notificationBttnParent.Get()).Get<Text>();
        auto onToggle = [this, flag = channel.Flag](bool on) { ToggleMask(flag, on); };
        button->SetToPushNotification(true, channel.Name, channel.Description, isActive, isInteractable,
                                      onToggle, onInactive, label);
    }
    return isInteractable;
}

void NotificationPopup::SetOpenSettingsBttn(size_t enabled, size_t count, std::optional<bool> globalOn,
                                            bool instant) {
    auto explain = [this](const char* header, const char* description) {
        _notificationOff_header->SetText(Localized("settings", header));
        _notificationOff_description->SetText(Localized("settings", description));
    };
    bool isWanted = globalOn != true || enabled != count;
    if (!globalOn)
        explain("push_notifications", "notifications_unknown_description");
    else if (!*globalOn || enabled == 0)
        explain("notifications_off", "notifications_off_description");
    else if (isWanted)
        explain("notifications_partly_off", "notifications_partly_off_description");
    ShowOpenSettingsBttn(isWanted, instant);
}

void NotificationPopup::ShowOpenSettingsBttn(bool isWanted, bool instant) {
    Object& button = *_openSettingsBttn;
    Tweens::Cancel(button);
    if (instant) {
        button.transform.SetLocalScale(1);
        return button.SetActive(isWanted);
    }
    if (!button.IsActive()) button.transform.SetLocalScale(0);
    if (isWanted) button.SetActive(true);
    Tweens::Scale(button, float(isWanted), 0.15f).With(Ease::QuadInOut).OnComplete([&button, isWanted] {
        button.SetActive(isWanted);
    });
}

void NotificationPopup::ToggleMask(PushNotificationChannelFlag channel, bool enabled) {
    chosen[channel] = enabled;
    ApplyChosen();
}

void NotificationPopup::PopSettingsObj() {
    Object& button = *_openSettingsBttn;
    Tweens::Scale(button, 1.075f, 0.1f).Delay(0.25f).With(Ease::QuadOut).OnComplete([&button] {
        Tweens::Scale(button, 1, 0.15f).With(Ease::QuadOut);
    });
}
