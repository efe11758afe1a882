#include "game/garage/list/ShownCarActions.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/InputField.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/NameRules.h"
#include "game/backend/actions/CarRequests.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/garage/Scrapping.h"
#include "game/garage/levelup/ViewLevelUp.h"
#include "game/garage/list/MVCarlist.h"
#include "game/garage/list/UpgradeHint.h"
#include "game/garage/profile/ViewCarStats.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/garage/workshop/ViewWorkshop.h"
#include "game/race/DizivUzerController.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/message/RequestProblem.h"
#include "game/ui/widgets/MVInputfield.h"
#include "services/backend/BackendSdk.h"

REGISTER_COMPONENT(ShownCarActions);

static constexpr int NicknameLength = 16;

void ShownCarActions::OnStarted() {
    ShowACar& stage = carlist->GetShowACar();
    stage.onShowNickname.Add(this, [this] { Bttn_ShowSetNickname(); });
    stage.onToggleFavorite.Add(this, [this] { ToggleFavorite(); });
    stage.onScrapCar.Add(this, [this] { ScrapCar(); });
    stage.onTestDrive.Add(this, [this] { TestDrive(); });
    stage.carLevelUp->onLevelUpCar.Add(this, [this](const Stats& points) { LevelUpCar(points); });
    stage.carLevelUp->onPostUpgradedCar.Add(this, [this] { OnPostCarUpgraded(); });
    stage.carStats->onSimilarScrapped.Add(this, [this] { carlist->OnScrapUpdateList(); });
    carWorkshop->onCustomizeCar.Add(this, [this] { carlist->UpdateButtonImages(); });
}

Ptr<Car> ShownCarActions::ShownCar() const { return Car::GetCarFromID(carlist->currentCarID); }
ViewCarStats& ShownCarActions::Profile() const { return *carlist->GetShowACar().carStats; }

void ShownCarActions::Bttn_ShowSetNickname() {
    Ptr<Car> car = ShownCar();
    if (!car || !MVManagers::Settings()->car_settings.enable_nickname) return;
    auto rename = WhileAlive(this, [this, id = carlist->currentCarID] { SetNickName(id); });
    MVMessage::ShowQuestion(Localized("set_nickname"), Localized("letter_rules"))
        .AddButton(Localized("ok"), rename, ButtonStyle::NORMAL)
        .AddButton(Localized("no"), {}, ButtonStyle::SMALL)
        .SetInputField(Localized("nickname"), NameRules::CheckString(car->carData->GetNickname()),
                       NicknameLength, NameRules::FilterField)
        .EnqeueMVMessageInstance();
}

void ShownCarActions::SetNickName(const std::string& carID) {
    Ptr<Car> car = Car::GetCarFromID(carID);
    if (!car) return;
    auto show = WhileAlive(this, [=, this] { ShowNickName(carID); });
    auto takeBack = [=](const BackendAnswer& answer) {
        show();
        RequestProblem::TellBriefly(answer);
    };
    std::string typed = ExtensionMethods::Trim(MVMessage::instance->inputField->GetInputField().GetText());
    MVManagers::Backend().cars->SetCarNickname(car, typed, show, WhileAlive(this, takeBack));
    show();
}

void ShownCarActions::ShowNickName(const std::string& carID) {
    if (Ptr<Car> car = ShownCar(); car && carID == carlist->currentCarID) Profile().SetNickName(car);
    carlist->UpdateButtonForCar(carID);
}

void ShownCarActions::ToggleFavorite() {
    Ptr<Car> car = ShownCar();
    if (!car) return;
    std::string id = carlist->currentCarID;
    bool set = !car->IsFav();
    auto onDone = [id, set, show = WhileAlive(this, &ShownCarActions::ShowFavorite)] {
        if (Ptr<Car> marked = Car::GetCarFromID(id)) marked->SetFav(set);
        show(id, set);
    };
    auto onError = [this](const BackendAnswer& answer) {
        if (answer.Errors().Has("TooManyFavorites")) return ShowTooManyFavorites();
        RequestProblem::TellBriefly(answer);
    };
    MVManagers::Backend().cars->SetFavCar(car, set, onDone, WhileAlive(this, onError));
}

void ShownCarActions::ShowFavorite(const std::string& carID, bool isFavourite) {
    carlist->UpdateButtonForCar(carID);
    if (carID != carlist->currentCarID) return;
    if (isFavourite) Profile().PopFavoriteButton();
    Profile().favoriteFillObj->SetActive(isFavourite);
}

void ShownCarActions::ShowTooManyFavorites() {
    if (!Profile().object->IsActiveInScene()) return;
    TooltipsHandler::ShowTooltip(Localized("max_favorites"), *Profile().favoriteFillObj->Parent())
        .SetAnchor(ToolTipAnchor::LEFT) // below it lies the nickname
        .StartBriefly();
}

void ShownCarActions::ScrapCar() {
    auto scrapYes = [this, id = carlist->currentCarID] {
        if (!Scrapping::Scrap(id)) return;
        carlist->OnScrapUpdateList();
        carlist->HideCarForce();
    };
    Scrapping::Ask(carlist->currentCarID, WhileAlive(this, scrapYes));
}

void ShownCarActions::LevelUpCar(const Stats& levelUpStats) {
    auto tell = [this, id = carlist->currentCarID](void (ViewLevelUp::*outcome)()) {
        if (id == carlist->currentCarID) (*carlist->GetShowACar().carLevelUp.*outcome)();
    };
    auto onError = [=](const BackendAnswer& answer) {
        tell(&ViewLevelUp::AllowAgain);
        RequestProblem::Tell(answer, Localized("level_up_error"), Localized("level_up_error_text"));
    };
    MVManagers::Backend().cars->UpgradeCar(ShownCar(), levelUpStats,
                                           WhileAlive(this, [=] { tell(&ViewLevelUp::ShowLevelUpEffect); }),
                                           WhileAlive(this, onError));
}

// The profile is back by now, with the new level.
void ShownCarActions::OnPostCarUpgraded() {
    carlist->RenewRows();
    Ptr<Car> car = ShownCar();
    if (!car) return;
    MVManagers::instance->mvCarhandler->currentCar = car;
    ShowUpgradeHint(UpgradeHint::UPGRADE4, *Profile().carLevel_top->object);
}

void ShownCarActions::TestDrive() {
    Ptr<Car> car = ShownCar();
    if (!car || MVSceneloader::instance->IsLoading()) return;
    DizivUzerController::ResetDizivuzerTracks();
    DizivUzerController::currentCar = car;
    DizivUzerController::raceAfterTestDrive = MVCarlist::returnToRace;
    MVSceneloader::instance->LoadSceneDisableBack(SCENES::DizivUzer);
    MVGameSparksAnalysis::TestCarStart();
    MVSoundManager::Play(&MVSoundManager::ss_DriveCar);
}
