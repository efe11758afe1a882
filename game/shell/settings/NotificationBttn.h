#pragma once
#include "engine/scene/Component.h"

class Image;
class MVToggle;
class Text;

// The switch of one kind of notifications.
class NotificationBttn : public Component {
public:
    // The label for the description stands beside it in the list.
    void SetToPushNotification(bool large, const std::string& name, const std::string& description,
                               bool isActive, bool isInteractable, std::function<void(bool)> onToggle,
                               std::function<void()> onInactive, Text& descriptionText);
    // One that the operating system blocks is not interactable: a tap says so, and runs onInactive.
    void SetNameAndActive(const std::string& name, const std::string& description, bool isActive,
                          bool isInteractable, std::function<void()> onInactive);

private:
    void SetGrayedOut(bool set);
    void OnToggle(bool on) { SetGrayedOut(!on); }

    Ref<MVToggle> _toggle;
    Ref<Image> _centerImage;
    Ref<Text> _text, _description;
    float _largeSize = 650, _smallSize = 610;

    SCENE_FIELDS(_toggle, _centerImage, _text, _description, _largeSize, _smallSize)
};
