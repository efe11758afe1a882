#include "game/race_org/ladder/RaceGroupVisuals.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/assets/Template.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/BackendSettings.h"
#include "game/data/races/RaceGroup.h"
#include "game/progression/toolbox/content/ToolboxContentElement.h"
#include "game/race_org/divisions/RaceHelpers.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(RaceGroupVisuals);

void RaceGroupVisuals::SetToRacegroup(int rank, const RaceGroup& raceGroup, const Accessories& accessories,
                                      const AssetPtr<Texture>& lineUp) {
    _currentRaceGroupIndex = rank;
    groupNumber_text->SetText(std::to_string(rank + 1));
    groupName_text->SetText(RaceGroup::NameOfRank(rank));

    std::string start = std::to_string(RaceHelpers::GetDivisionPointsStartSumByRank(rank));
    groupAmountSmall_text->SetText(start);
    groupAmount_text->SetText(start);
    groupAmount_text->object->SetActive(rank > 0);
    _skillIcon->SetActive(rank > 0);

    int boost = rank * RaceHelpers::Ladder().DivisionBoostPercentage;
    rewards_text->SetText(FillText(Localized("percent_reward"), boost));
    _multiplierObj->SetActive(boost > 0);

    const Color& color = raceGroup.raceGroupColor;
    background_Image->SetColor(color);
    backgroundOverlay_Image->SetColor(color.WithAlpha(0.65f));
    groupName_text->SetColor(color);
    groupAmountSmall_text->SetColor(color);
    SetColorToList(raceGroup.raceGroupColorLighter, lighterBackground_list);
    SetColorToList(raceGroup.raceGroupColorDarker, darkerBackground_list);
    groupCar_Image->SetTexture(lineUp);
    SetAccessories(accessories);
}

void RaceGroupVisuals::SetColorToList(const Color& color, const std::vector<Ref<Image>>& images) {
    for (auto& image : images) image->SetColor(color.WithAlpha(image->GetColor().a));
}

void RaceGroupVisuals::SetAccessories(const Accessories& accessories) {
    _lootObj->SetActive(!accessories.empty());
    for (auto* item : accessories) {
        auto& tile = *_lootTemplate->Instantiate(_lootParent.Get()).Get<ToolboxContentElement>();
        tile.SetAccessory(*item);
        tile.SetTexts("");
    }
}

void RaceGroupVisuals::DisableRaceGroup() { backgroundOverlay_Image->object->SetActive(true); }

void RaceGroupVisuals::Explain(const Text& label, const std::string& text, ToolTipAnchor anchor,
                               float offset) {
    TooltipsHandler::ShowTooltip(text, *label.object).SetAnchor(anchor).SetOffset(offset).StartBriefly();
}

void RaceGroupVisuals::Bttn_Group() {
    int above = _currentRaceGroupIndex - RaceHelpers::MyRank();
    std::string name = ExtensionMethods::Capitalize(RaceGroup::NameOfRank(_currentRaceGroupIndex));
    std::string text = above == 0  ? Localized("racegroup_rank_current")
                       : above > 0 ? Localized("racegroup_rank")
                                   : FillText(Localized("racegroup_rank_below"), name);
    Explain(*groupName_text, text, ToolTipAnchor::TOP, 50);
}

void RaceGroupVisuals::Bttn_RequiredPoints() {
    Explain(*groupAmountSmall_text, Localized("racegroup_requiredpoints"), ToolTipAnchor::TOP, 30);
}

void RaceGroupVisuals::Bttn_Boost() {
    Explain(*rewards_text, Localized("racegroup_boost"), ToolTipAnchor::BUTTOM, 30);
}
