#include "game/core/localization/LocalizedTextItem.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/TextLabel.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/localization/LocalizationManager.h"

REGISTER_COMPONENT(LocalizedTextItem);

void LocalizedTextItem::OnLocalizationChanged() {
    if (IsEnabled()) UpdateText();
}

void LocalizedTextItem::UpdateText() {
    if (size_t slash = key.find('/'); group.empty() && slash != std::string::npos) {
        group = key.substr(0, slash);
        key.erase(0, slash + 1);
    }
    std::string text = LocalizationManager::instance ? Localized(group, key) : key;
    if (_capitalize) text = ExtensionMethods::Capitalize(text);
    if (!_addString.empty()) text = FillText(_addString, text);
    if (_removeStringValues) text = FillText(text, "", "");
    if (TextLabel* label = Get<TextLabel>()) label->SetText(text);
    if (updateParent) Layout::Rebuild(*object->Parent());
}
