/*
 * Turns a car's rank into a row of five star sprites and tints the background and the arrow by it.
 */
#include "game/garage/widgets/CarRank.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/Car.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(CarRank);

static constexpr int Ranks = 5;

void CarRank::SetToCar(const Ptr<Car>& car) {
    int rank = car->carData->performance.rank;
    std::string stars;
    // Ranks count from 0, so rank 2 gives three of sprite 44 and two of sprite 45, and even rank 0
    // has one.
    for (int i = 0; i < Ranks; ++i) stars += i <= rank ? "<sprite=44>" : "<sprite=45>";
    _rankText->SetText(stars);
    const Color& color = MVManagers::instance->colorHandler->GetRarityColor(rank);
    _rankBackgroundImage->SetColor(color);
    _rankArrowImage->SetColor(color);
    // The text must be laid out before it is measured, or the background could get the size of the
    // former text.
    Layout::Rebuild(*_rankText->object);
    _rankBackground->GetRect().SetSize(_rankText->object->GetRect().Size() + Vec2(20, 0));
}

void CarRank::Bttn_CarRankTooltip() {
    TooltipsHandler::ShowTooltip(Localized("rank_tooltip"), *_rankText->object)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(40)
        .SetFollowTargetPosition(true, false)
        .StartBriefly();
}
