#include "game/race_org/DivisionObj.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/GSPlayer.h"
#include "game/race_org/MVRaceGroups.h"
#include "game/race_org/RaceGroup.h"
#include "game/shell/MVManagers.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/visuals/ColorHandler.h"

REGISTER_COMPONENT(DivisionObj);

const RaceGroup& DivisionObj::SetToRank(std::optional<int> rank) {
    if (!rank) rank = MVManagers::MyPlayer()->race_performance->score_rank;
    int division = MVRaceGroups::TranslateRaceRank(*rank);
    auto& groups = MVManagers::instance->colorHandler->raceGroupColors;
    const RaceGroup& group = *groups.at(size_t(division) % groups.size());
    const Color white(1, 1, 1);
    _divisionImage->SetColor(group.raceGroupColorLighter);
    _divisionImageWhite->SetColor(inverteColors ? group.raceGroupColor : white);
    _divisionNumberText->SetText(std::to_string(*rank + 1));
    _divisionNameText->SetText(Localized("race_group_" + std::to_string(division)));
    _divisionNameText->SetColor(inverteColors ? white : group.raceGroupColor);
    return group;
}
