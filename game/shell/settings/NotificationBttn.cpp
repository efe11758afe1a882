#include "game/shell/settings/NotificationBttn.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/widgets/MVToggle.h"

REGISTER_COMPONENT(NotificationBttn);

void NotificationBttn::SetToPushNotification(bool large, const std::string& name,
                                             const std::string& description, bool isActive,
                                             bool isInteractable, std::function<void(bool)> onToggle,
                                             std::function<void()> onInactive, Text& descriptionText) {
    _description = &descriptionText;
    SetNameAndActive(name, description, isActive, isInteractable, std::move(onInactive));
    _centerImage->SetEnabled(large);
    _toggle->OnToggleChange.Replace([this, onToggle = std::move(onToggle)] {
        onToggle(_toggle->IsActive());
        OnToggle(_toggle->IsActive());
    });
    RectTransform& rect = object->GetRect();
    rect.SetSize({large ? _largeSize : _smallSize, rect.Size().y});
}

static std::string WhyBlocked(const std::string& name) {
    constexpr std::string_view Place = "{notification_type}";
    std::string text = Localized("settings", "notifications_disabled");
    for (size_t at = 0; (at = text.find(Place, at)) != std::string::npos; at += name.size())
        text.replace(at, Place.size(), name);
    return text;
}

void NotificationBttn::SetNameAndActive(const std::string& name, const std::string& description,
                                        bool isActive, bool isInteractable,
                                        std::function<void()> onInactive) {
    _toggle->SetInteractable(isInteractable, true);
    _toggle->SetMVToggle(isActive, true);
    SetGrayedOut(!isActive || !isInteractable);
    _text->SetText(name);
    if (_description) _description->SetText(description);
    _toggle->OnInactiveClick = [this, name, onInactive = std::move(onInactive)] {
        onInactive();
        TooltipsHandler::ShowTooltip(WhyBlocked(name), *_toggle->object)
            .SetAnchor(ToolTipAnchor::TOP)
            .SetOffset(25)
            .SetFollowTargetPosition(true, true)
            .Start();
    };
}

void NotificationBttn::SetGrayedOut(bool set) {
    Color color = _text->GetColor().WithAlpha(set ? 0.5f : 1);
    _text->SetColor(color);
    _centerImage->SetColor(color);
    if (_description) _description->SetColor(color);
}
