#include "game/garage/widgets/CarTags.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/UniCar.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(CarTags);

void CarTags::SetToUnicar(const UniCar& unicar) {
    size_t count = std::min(1 + unicar.Secondary_tags.size(), _tagButtons.size());
    for (size_t i = 0; i < count; ++i) {
        const std::string& tag = i == 0 ? unicar.Primary_tag : unicar.Secondary_tags[i - 1];
        auto& [text, button] = _tagButtons[i];
        text->SetText(i == 0 ? FillText("<b>{0}</b>", CarTag::GetColoredLocalizedTag(tag, true))
                             : CarTag::GetLocalizedTag(tag, true));
        button->OnClick.Replace([target = text, tag] { Bttn_TagTooltip(*target->object, tag); });
    }
    for (size_t i = 0; i < _tagButtons.size(); ++i) _tagButtons[i].tagText->object->SetActive(i < count);
    for (size_t i = 0; i < _spacers.size(); ++i) _spacers[i]->SetActive(i + 1 < count);
}

void CarTags::Bttn_TagTooltip(Object& target, const std::string& tag) {
    TooltipsHandler::ShowTooltip(CarTag::GetLocalizedTagDescription(Culture::Invariant().ToLower(tag)),
                                 target)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(35)
        .StartBriefly();
}
