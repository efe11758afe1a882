#include "game/race_org/divisions/DivisionObj.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/data/races/RaceGroup.h"
#include "game/race_org/divisions/RaceHelpers.h"

REGISTER_COMPONENT(DivisionObj);

const RaceGroup& DivisionObj::SetToRank(std::optional<int> rank) {
    if (!rank) rank = RaceHelpers::MyRank();
    const RaceGroup& group = RaceGroup::OfRank(*rank);
    const Color white(1, 1, 1);
    _divisionImage->SetColor(group.raceGroupColorLighter);
    _divisionImageWhite->SetColor(inverteColors ? group.raceGroupColor : white);
    _divisionNumberText->SetText(std::to_string(*rank + 1));
    _divisionNameText->SetText(RaceGroup::NameOfRank(*rank));
    _divisionNameText->SetColor(inverteColors ? white : group.raceGroupColor);
    return group;
}
