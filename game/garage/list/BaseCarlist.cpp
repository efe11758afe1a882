#include "game/garage/list/BaseCarlist.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/GlobalDelayedActionHandler.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/garage/list/CarListCarButton.h"
#include "game/garage/list/CarSortingBttn.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/lists/ScrollViewElement.h"
#include <algorithm>

REGISTER_COMPONENT(BaseCarlist, BasePoolList);

static constexpr int PooledRows = 12;

BaseCarlist::DisableFromList BaseCarlist::DisableFromList::FromRace(const MVRaceRequirements& race,
                                                                    bool carReady) {
    return {race, carReady};
}

bool BaseCarlist::DisableFromList::CanUseCar(const Car& car) const {
    return !(carReady && car.IsOnCooldown()) && CanUseUnicar(*car.carData->unicar());
}

int BaseCarlist::GetQualifiedCars(const std::optional<DisableFromList>& filter) {
    return int(std::ranges::count_if(MVCarHandler::playerCarlist, [&](const Ptr<Car>& car) {
        return !car->IsScrapped() && (!filter || filter->CanUseCar(*car));
    }));
}

int BaseCarlist::GetQualifiedAndReadyCars(DisableFromList filter) {
    filter.carReady = true;
    return GetQualifiedCars(filter);
}

void BaseCarlist::CreateList(OnCar onPress, OnCar onLevelPress) {
    onButtonPress = std::move(onPress);
    onLevelButtonPress = std::move(onLevelPress);
    listInstantiated = false;
    BeforeCreateList();
    ChooseCars();
    // It goes on while the list is hidden.
    GlobalDelayedActionHandler::Instance->Stop(createListRoutine);
    createListRoutine = GlobalDelayedActionHandler::Instance->Start(CreateListIE(this));
}

void BaseCarlist::RenewRows() {
    SortNow();
    ChooseCars();
    AfterCreateList();
    OnPoolListScroll(); // a list that is still being made gets its rows later
}

void BaseCarlist::ScrollToHead() {
    scrollRect->StopMovement();
    scrollRect->Content()->GetRect().SetAnchoredY(0);
}

Routine BaseCarlist::CreateListIE(Ref<BaseCarlist> list) {
    co_await NextFrame();
    if (!list) co_return;
    list->AfterCreateList();
    Layout::Rebuild(*list->scrollRect->Content());
    co_await NextFrame();
    if (!list) co_return;
    list->listInstantiated = true;
    list->OnPoolListScroll();
    list->AfterAttachingRows();
}

void BaseCarlist::CreatePool() {
    CreatePoolObj(*object);
    FillPool(carTemplate, PooledRows);
}

void BaseCarlist::ChooseCars() {
    _carButtonDictionary.clear();
    firstUpgradeObj = nullptr;
    ClearEmptyButtonsList();
    CreatePool();
    availableCars.clear();
    for (int index = 0; auto& car : MVCarHandler::playerCarlist) {
        if (IsListed(*car)) {
            availableCars.push_back(car);
            CreateEmptyPoolObj(*scrollRect->Content(), index);
        }
        ++index;
    }
}

bool BaseCarlist::IsListed(const Car& car) const {
    if (car.IsScrapped() || (disableFromList && !disableFromList->CanUseCar(car))) return false;
    return currentCarTag == GameVehicleTag::Unknown ||
           car.carData->unicar()->Primary_tag == Culture::Invariant().ToUpper(NameOf(currentCarTag));
}

void BaseCarlist::CreateAtIndex(int index) {
    const Ptr<Car>& car = availableCars.at(size_t(index));
    const std::string& id = car->carData->gsID();
    ScrollViewElement& placeholder = *emptyButtons.at(size_t(index));
    Object& row = GetObjFromPool(*placeholder.object, carTemplate);
    placeholder.SetChildObj(&row);
    row.GetRect().SetAnchoredPosition({0, 0});
    auto& button = *row.Get<CarListCarButton>();
    button.SetToCar(car);
    _carButtonDictionary[id] = &button;
    if (!firstUpgradeObj && car->CanUpgradeUp() == Car::UpgradeIssue::NONE) firstUpgradeObj = &row;

    auto attach = [&](MVButton& pressed, const OnCar& action) {
        pressed.OnAnimateUpCompleted.Replace([action, id] {
            if (action) action(id);
        });
    };
    attach(*button.carButton, onButtonPress);
    attach(*button.upgradeButton, onLevelButtonPress);
}

void BaseCarlist::RemoveAtIndex(int index) {
    BasePoolList::RemoveAtIndex(index);
    _carButtonDictionary.erase(availableCars.at(size_t(index))->carData->gsID());
}

CarListCarButton* BaseCarlist::GetButtonForCar(const std::string& carID) const {
    auto found = _carButtonDictionary.find(carID);
    return found == _carButtonDictionary.end() ? nullptr : found->second.Get();
}

void BaseCarlist::UpdateButtonForCar(const std::string& carID) {
    Ptr<Car> car = Car::GetCarFromID(carID);
    if (auto* button = GetButtonForCar(carID); button && car) button->SetToCar(car);
}

void BaseCarlist::UpdateButtonImages() {
    for (auto& [id, button] : _carButtonDictionary) button->UpdateCarImage();
}

void BaseCarlist::SortNow() const {
    SortCars(MVCarHandler::playerCarlist, currentSortingType, currentTrackTag);
}

void BaseCarlist::SetSortingBttnIcon() {
    if (_sortingBttn) _sortingBttn->SetSortingIcon(currentSortingType);
}

void BaseCarlist::Bttn_Sort() {
    bool wraps = currentSortingType >= SortTypes::HANDLING;
    currentSortingType = wraps ? SortTypes::TIME : SortTypes(int(currentSortingType) + 1);
    SetSortingBttnIcon();
    SetSortingMethod(currentSortingType);
    if (_sortingBttn) _sortingBttn->SetSortingTooltip(currentSortingType);
}
