#include "game/race_org/list/RaceRequirementsVisuals.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVRaceRequirements.h"
#include "game/visuals/Grayscale.h"
#include <algorithm>

REGISTER_COMPONENT(RaceRequirementsVisuals);

namespace {
struct Requirement {
    std::string text;
    bool isExcluded;
};
}

// Shows as many slots as there are requirements, and has each of them filled.
template <class Slot, class Fill>
static void FillSlots(const std::vector<Ref<Slot>>& slots, const std::vector<Ref<Object>>& markers,
                      const std::vector<Requirement>& requirements, Fill fill) {
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->object->SetActive(i < requirements.size());
        if (i >= requirements.size()) continue;
        fill(*slots[i], requirements[i].text);
        slots[i]->SetAlpha(requirements[i].isExcluded ? 0.5f : 1);
        markers.at(i)->SetActive(requirements[i].isExcluded);
    }
}

void RaceRequirementsVisuals::SetRequirement(const MVRaceRequirements& race) {
    if (_unicarLogos.empty()) return;
    ShowTags(race);
    ShowLogos(race);
    ShrinkToFit();
}

void RaceRequirementsVisuals::ShowTags(const MVRaceRequirements& race) {
    std::vector<Requirement> tags;
    for (auto& tag : race.prime_tag) tags.push_back({CarTag::GetColoredLocalizedTag(tag, true), false});
    for (auto& tag : race.secondary_tag) tags.push_back({CarTag::GetLocalizedTag(tag, true), false});
    for (auto& tag : race.excl_prime_tag) tags.push_back({CarTag::GetLocalizedTag(tag, true), true});
    for (auto& tag : race.excl_secon_tags) // the same one may be excluded wherever it stands
        if (!std::ranges::count(race.excl_prime_tag, tag))
            tags.push_back({CarTag::GetLocalizedTag(tag, true), true});
    if (tags.empty() && race.unikey.empty() && race.excl_unikey.empty())
        tags.push_back({Localized("all_cars"), false});
    FillSlots(_requirementsTexts, _requirementsTextsUnavailable, tags,
              [](Text& label, const std::string& text) { label.SetText(text); });
}

void RaceRequirementsVisuals::ShowLogos(const MVRaceRequirements& race) {
    std::vector<Requirement> types;
    for (auto& key : race.unikey) types.push_back({key, false});
    for (auto& key : race.excl_unikey) types.push_back({key, true});
    FillSlots(_unicarLogos, _unicarLogosUnavailable, types, [](Image& logo, const std::string& key) {
        logo.SetSprite(MVManagers::instance->mvCarhandler->GetUnicarNameSprite(key));
        RectTransform& place = logo.object->GetRect();
        place.SetWidth(place.Size().y * logo.PreferredSize(0) / logo.PreferredSize(1));
    });
}

void RaceRequirementsVisuals::ShrinkToFit() {
    Layout::Rebuild(*_requirementsRow);
    float room = _requirementsRow->Parent()->GetRect().Size().x;
    _requirementsRow->transform.SetLocalScale(room / std::max(room, _requirementsRow->GetRect().Size().x));
}

void RaceRequirementsVisuals::SetGrayedOut(bool set) {
    for (auto& label : _requirementsTexts) label->SetAlpha(set ? 0.4f : 1);
    for (auto& logo : _unicarLogos) logo->SetMaterial(GrayscaleMaterial(set));
}
