/*
 * Shows the rarity of a car's type as a word on a background in the colour of that rarity; a car
 * is reduced to its type first.
 */
#include "game/garage/widgets/CarRarity.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(CarRarity);

void CarRarity::SetToCar(const Ptr<Car>& car) { SetToUnicar(*car->carData->unicar()); }

void CarRarity::SetToUnicar(const UniCar& unicar) {
    // Without a text the background isn't coloured either.
    if (!_rarityText) return;
    _rarityText->SetText(MVManagers::instance->mvCarhandler->GetCarRarenessString(unicar));
    // Rarity counts from 1 and the colours from 0: rarity 3 takes colour 2.
    _rarityBackground->SetColor(MVManagers::instance->colorHandler->GetRarityColor(unicar.Rarity - 1));
}

void CarRarity::Bttn_CarRarityTooltip() {
    TooltipsHandler::ShowTooltip(Localized("carlist", "rarity_tip"), *_rarityText->object)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(30)
        .StartBriefly();
}
