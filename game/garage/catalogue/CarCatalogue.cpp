#include "game/garage/catalogue/CarCatalogue.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/Grid.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/CarRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVDriverProgressionManager.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/garage/catalogue/CarCatalogueInstance.h"
#include "game/garage/list/MVCarlist.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/lists/ScrollViewElement.h"
#include <algorithm>

REGISTER_COMPONENT(CarCatalogue, BasePoolList);

static constexpr int PooledCells = 25;
static constexpr float CellHeight = 250;

void CarCatalogue::OnStarted() {
    MVManagers::Backend().playerLoad->onLoaded.Add(this, [this] { OnGetPlayerCatalogue(); });
    MVManagers::Backend().cars->onCarsLoaded.Add(this, [this] { OnGetPlayerCatalogue(); });
    OnGetPlayerCatalogue();
    float width = scrollRect->Content()->GetRect().Size().x;
    _catalogueWidth = std::max(int(width / _catalogueObjWidth), 1);
    _catalogueObjWidth = width / float(_catalogueWidth);
    scrollRect->Content()->Get<Grid>()->SetCellSize({_catalogueObjWidth, CellHeight});
    CreatePoolObj(*object);
    FillPool(_carCatalogueInstanceTemplate, PooledCells);
    SetUpCanvas();
}

void CarCatalogue::OnGetPlayerCatalogue() {
    _catalogueText->SetText(Localized("catalogue") +
                            FillText(" ({0})", MVCarHandler::playerCarCatalogue.GetAmountOfOwned()));
    for (size_t i = 0; i < emptyButtons.size(); ++i)
        if (emptyButtons[i]->HasChildObj()) FillCell(i);
}

void CarCatalogue::SetUpCanvas() {
    Object& grid = *scrollRect->Content();
    unicars = MVManagers::instance->mvUnicarManager->UnicarList();
    std::optional<int> lastLevel;
    int inLevel = 0;
    for (auto& unicar : unicars) {
        int level =
            MVManagers::instance->mvDriverProgressionManager->GetWorkshopLevelByUnicarIndex(unicar->Index);
        inLevel = std::exchange(lastLevel, level) == level ? inLevel + 1 : 1;
        while (inLevel == 1 && grid.ChildCount() % _catalogueWidth != 0) _emptyTemplate->Instantiate(&grid);
        Object& placeholder = *CreateEmptyPoolObj(grid, unicar->listIndex).object;
        if (inLevel == 1) AddWorkshopIcon(placeholder, level);
        if (inLevel == _catalogueWidth) AddWorkshopBar(placeholder);
    }
    Tweens::Call(this, 0.15f, [this] {
        listInstantiated = true;
        OnPoolListScroll();
    });
}

void CarCatalogue::AddWorkshopIcon(Object& placeholder, int level) {
    Object& icon = _workshopIconTemplate->Instantiate(&placeholder);
    icon.Child(0).Get<Text>()->SetText(std::to_string(level));
    icon.Get<Button>()->OnClick.Add([level, &icon] { Bttn_ShowCarLevel(level, icon.Child(0)); });
}

void CarCatalogue::AddWorkshopBar(Object& lastOfRow) {
    RectTransform& bar = _workshopBarTemplate->Instantiate(&lastOfRow).GetRect();
    bar.SetWidth(_catalogueObjWidth * float(_catalogueWidth));
    bar.SetAnchoredX(-_catalogueObjWidth * float(_catalogueWidth - 1));
}

void CarCatalogue::Bttn_ShowCarLevel(int level, Object& icon) {
    bool isLocked = MVManagers::MyPlayer()->driver_progression->workshop_level < level;
    TooltipsHandler::ShowTooltip(
        Localized(isLocked ? "catalogue_lockedworkshop" : "catalogue_unlockedworkshop"), icon)
        .SetAnchor(ToolTipAnchor::RIGHT)
        .SetOffset(50)
        .SetTooltipSprite(MVManagers::instance->mvCarhandler->GetWorkshopIcon(level, true))
        .StartBriefly();
}

void CarCatalogue::CreateAtIndex(int index) {
    ScrollViewElement& placeholder = *emptyButtons.at(size_t(index));
    Object& cell = GetObjFromPool(*placeholder.object, _carCatalogueInstanceTemplate);
    placeholder.SetChildObj(&cell);
    cell.MakeFirst(); // below the workshop's icon
    cell.GetRect().SetInsets(0, 0, 0, 0);
    FillCell(size_t(index));
}

void CarCatalogue::FillCell(size_t index) {
    const UniCar& unicar = *unicars.at(index);
    const GSPlayer& player = *MVManagers::MyPlayer();
    auto& cell = *emptyButtons.at(index)->ChildObj()->Get<CarCatalogueInstance>();
    cell.SetBackgroundColor(UniCar::GetUnicarBackgroundColor(unicar.listIndex));
    cell.SetToCar(unicar, player.GetPartsForCar(unicar.Uni_key),
                  MVCarHandler::playerCarCatalogue.GetCatalougeStatusOfCar(unicar.Uni_key),
                  player.driver_progression->HasUnlocked(unicar.Index), *_carlist);
}
