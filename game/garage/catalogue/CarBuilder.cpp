#include "game/garage/catalogue/CarBuilder.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/render/Camera.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/NewCarRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/player/GSPlayer.h"
#include "game/garage/catalogue/CarCatalogue.h"
#include "game/garage/list/MVCarlist.h"
#include "game/garage/profile/ViewCarStats.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/scanner/reveal/ShowScannedCar.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/message/RequestProblem.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/stages/MVRenderTexture.h"
#include <algorithm>

REGISTER_COMPONENT(CarBuilder);

static std::string PartsText(int parts) {
    return MVResources::GetRessourcesStringScrap({.parts_on_scrap = parts});
}
static void TellThatNothingIsBuilt() {
    MVMessage::ShowMessage(Localized("feature_disabled"), Localized("feature_disabled"))
        .SetMessageIcon(MessageIcons::ALPHA)
        .AddOk()
        .EnqeueMVMessageInstance();
}

static AssetPtr<Texture> TakeStill(Camera& camera) {
    camera.target =
        MakeAsset<RenderTexture>(RenderTexture::Settings{.name = "BuildCar", .sizeFrom = Screen::Size});
    camera.Render();
    return std::exchange(camera.target, nullptr)->Still();
}

void CarBuilder::OnStarted() {
    _carlist->GetShowACar().onBuildCar.Add(this, [this] { Bttn_BuildCar(); });
    MVManagers::Backend().cars->onCarsLoaded.Add(this, [this] { OnCarsLoaded(); });
}

// A car whose answer was lost may be there all the same, and must not be paid again.
void CarBuilder::OnCarsLoaded() {
    const ViewCarStats& profile = *_carlist->GetShowACar().carStats;
    if (!profile.OffersToBuild()) return;
    std::string key = profile.currentUnicar->Uni_key;
    if (MVCarHandler::playerCarCatalogue.GetCatalougeCar(key)) _carlist->ShowUnicar(key);
}

void CarBuilder::Bttn_BuildCar() {
    Ptr<UniCar> unicar = _carlist->GetShowACar().carStats->currentUnicar;
    if (!unicar || isBuilding) return;
    if (unicar->CanBuild()) return AskToBuild(unicar);
    int missing =
        MVManagers::Settings()->race.build_car_cost - MVManagers::MyPlayer()->GetPartsForCar(unicar->Uni_key);
    std::string name = unicar->GetName();
    MVMessage::ShowMessage(
        FillText(Localized("not_enough_parts"), name),
        FillText(Localized("build_missing"), PartsText(missing), Culture::Current().ToUpper(name)))
        .AddOk()
        .EnqeueMVMessageInstance();
}

// The question brings a model of its own, which would stand in front of the profile's.
void CarBuilder::ShowProfileModel(bool shown) {
    if (Car3DModel* model = _carlist->GetShowACar().carStats->CurrentCarObj())
        model->object->SetActive(shown);
}

void CarBuilder::ReleaseStage() {
    MVManagers::instance->mvCarhandler->MVRenderTexture->DisableAfter(250);
    ShowProfileModel(true);
}

void CarBuilder::AskToBuild(const Ptr<UniCar>& unicar) {
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    const CarTag& tag = cars.GetCarTag(unicar->Primary_tag);
    cars.MVRenderTexture->ShowCar(unicar->Uni_key, false, tag.GetDarkenTagColor());
    ShowProfileModel(false);

    std::string name = unicar->GetName(), price = PartsText(MVManagers::Settings()->race.build_car_cost);
    auto content = Make<ToolboxContentAmount>();
    content->SetEmpty();
    content->contentType = ToolboxContentType::OTHER;
    content->toolboxName = FillText(Localized("build_x"), name);
    content->extraText = FillText(Localized("build_for"), Culture::Current().ToUpper(name), price);
    content->fixesUnicars = {unicar->Uni_key};
    content->showLevelCircle = true;
    MVMessage::ShowMessage("", "")
        .AddButton(price, WhileAlive(this, [this, unicar] { OnBuildCar(unicar); }), ButtonStyle::NORMAL)
        .SetShowMessageIcon(false)
        .SetButtomCenterAnchor(true)
        .AddTagBackground(*std::ranges::find(cars.carTags, tag.tag, [](auto& each) { return each->tag; }))
        .SetYOffset(270)
        .SetToolboxContent(content, nullptr)
        .SetRenderTexture(cars.MVRenderTexture->GetRenderTexture().Shared(), -630)
        .AddFunctionToBackBttn(WhileAlive(this, &CarBuilder::ReleaseStage))
        .EnqeueMVMessageInstance();
}

void CarBuilder::OnBuildCar(const Ptr<UniCar>& unicar) {
    ReleaseStage();
    auto settings = MVManagers::Settings();
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (MVCarHandler::GetCarListCount() >= settings->car_settings.GetMaxCars())
        return Car::AskExtentGarage({});
    if (!backend.IsConnectedOrTell()) return;
    if (!settings->race.can_build) return TellThatNothingIsBuilt();
    isBuilding = true;
    MVSceneloader::instance->SetGenericLoading(true);
    _carlist->GetShowACar().carStats->MoveOutUI();
    backend.newCars->BuyUnicar(unicar->Uni_key, UniCar::GetUnicarColor(unicar->listIndex).ToHex(),
                               WhileAlive(this, &CarBuilder::OnBuildCarReturn),
                               WhileAlive(this, &CarBuilder::OnBuildCarError));
}

void CarBuilder::OnBuildCarReturn(const Ptr<Car>& car) {
    Tweens::Call(this, 0.5f, [this, car] {
        isBuilding = false;
        MVSceneloader::instance->SetGenericLoading(false);
        ShowACar::ShowANewCar(car, false, TakeStill(*_carlist->GetShowACar().camObj->Get<Camera>()));
        ShowACar::GetShowScannedCar().cameraDisable.Add(this, [this] { _carlist->HideCarList(); });
    });
}

void CarBuilder::OnBuildCarError(const BackendAnswer& answer, const std::string& refused) {
    isBuilding = false;
    RequestProblem::Tell(answer, Localized("build_error"), refused);
    MVSceneloader::instance->SetGenericLoading(false);
    _carlist->GetShowACar().carStats->MoveInUI();
    MVManagers::Backend().playerLoad->CatchUp();
}
