#include "game/garage/list/CarSortingBttn.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(CarSortingBttn);

void CarSortingBttn::SetSortingIcon(CarSortTypes type) {
    sortingImage->SetSprite(sortingSpriteList.at(size_t(type) % sortingSpriteList.size()));
}

void CarSortingBttn::SetSortingTooltip(CarSortTypes type) {
    std::string name = Culture::Invariant().ToLower(NameOf(type));
    TooltipsHandler::ShowTooltip(Localized(type <= CarSortTypes::PROGRESS ? "sort_" + name : name), *object)
        .SetAnchor(anchor)
        .SetOffset(45)
        .SetFollowTargetPosition(true, false)
        .StartBriefly();
}
