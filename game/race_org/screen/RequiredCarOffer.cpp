#include "game/race_org/screen/RequiredCarOffer.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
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
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/races/MVRace.h"
#include "game/progression/toolbox/content/ToolboxContent.h"
#include "game/race_org/screen/RaceEntry.h"
#include "game/race_org/screen/RaceStage.h"
#include "game/race_org/screen/ShowRaceScreen.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/scanner/reveal/ShowScannedCar.h"
#include "game/shop/MVShop.h"
#include "game/ui/MVMessage.h"
#include "game/ui/items/AccessoryCard.h"
#include "game/ui/loading/ShopLoader.h"
#include "game/ui/message/RequestProblem.h"
#include "game/ui/resources/RessourceFlights.h"
#include "game/visuals/stages/MVRenderTexture.h"
#include <algorithm>

REGISTER_COMPONENT(RequiredCarOffer);

static MVRenderTexture& PopupStage() { return *MVManagers::instance->mvCarhandler->MVRenderTexture; }

// When its message has gone.
static void ClearPopupStage() { PopupStage().DisableAfter(250); }

static const AssetPtr<CarTag>& PrimaryTagOf(const UniCar& unicar) {
    const MVCarHandler& handler = *MVManagers::instance->mvCarhandler;
    const CarTag* tag = &handler.GetCarTag(unicar.Primary_tag);
    return *std::ranges::find(handler.carTags, tag, [](auto& other) { return &*other; });
}

bool RequiredCarOffer::MayOffer(const MVRace& race) {
    return race.canBuyRequiredCar && MVManagers::Settings()->race.can_buy_car;
}

void RequiredCarOffer::Offer(const Ptr<MVRace>& race) {
    if (!MayOffer(*race)) return;
    currentRace = race;
    MVManagers::Backend().newCars->CanBuyRequiredCar(race, question.Only(this, [this] {
        Tweens::Call(this, 0.25f, question.Only(this, &RequiredCarOffer::ShowMissingRequirementMessage));
    }));
}

void RequiredCarOffer::ShowMissingRequirementMessage() {
    if (raceScreen->CurrentScreen() != ShowRaceScreen::RaceScreen::CARLIST) return;
    const GameSparksMetaSettings& settings = *MVManagers::Settings();
    Deal deal{.unicar = MVManagers::instance->mvUnicarManager->GetFirstMatchingUnicar(&*currentRace),
              .buySlot = MVCarHandler::GetCarListCount() >= settings.car_settings.GetMaxCars()};
    if (!deal.unicar) return;
    deal.price = settings.monetization.buy_car + (deal.buySlot ? settings.monetization.workshop_slot : 0);
    ShowOnStage(deal);
    notice->SetActive(false); // the car takes its place
    auto scan = [] {
        ClearPopupStage();
        MVSceneloader::instance->ForceLoadScene(SCENES::MVCamera);
    };
    MVMessage::ShowMessage("", "")
        .AddButton(MVResources::GetGreensString(deal.price),
                   WhileAlive(this, [=, this] { OnBuyRequiredCar(deal); }), ButtonStyle::NORMAL)
        .AddButton("  " + Localized("scan"), scan, ButtonStyle::SCAN)
        .AddFunctionToBackBttn(WhileAlive(this, &RequiredCarOffer::OnDecline))
        .SetBackBttnIcon(MVSceneloader::BTTNBACK_ICON::BACK)
        .SetMessageIcon(MessageIcons::ALPHA)
        .SetShowMessageIcon(false)
        .SetButtomCenterAnchor(true)
        .SetYOffset(170)
        .AddTagBackground(PrimaryTagOf(*deal.unicar))
        .SetRessourcesToShow(RessourcesToShow::STANDARD)
        .SetToolboxContent(ContentOf(deal), nullptr)
        .SetRenderTexture(PopupStage().GetRenderTexture().Shared(), -630)
        .EnqeueMVMessageInstance();
}

// A type that the player has never had is only a shape.
void RequiredCarOffer::ShowOnStage(const Deal& deal) const {
    const std::string& key = deal.unicar->Uni_key;
    std::optional<Color> shape;
    if (MVCarHandler::playerCarCatalogue.GetCatalougeStatusOfCar(key) != CarCatalougeStatus::OWNED)
        shape = PrimaryTagOf(*deal.unicar)->GetDarkenTagColor();
    PopupStage().ShowCar(key, false, shape);
    if (!deal.buySlot) return;
    auto& card = *_buySlotTemplate->Instantiate().Get<AccessoryCard>();
    card.SetToOther(_buySlotSprite, Color(0, 0, 1), "+1", 0.77f, false);
    card.DisableBackground();
    card.SetShopOnStart();
    PopupStage().Show3DObject(card.object);
}

Ptr<ToolboxContentAmount> RequiredCarOffer::ContentOf(const Deal& deal) const {
    auto content = Make<ToolboxContentAmount>();
    content->SetEmpty();
    if (deal.buySlot) content->workshopSlots = 1;
    content->contentType = ToolboxContentType::OTHER;
    content->toolboxName = Localized("get_qualified_car");
    content->extraText = FillText(Localized("buy_car_unicar"), currentRace->GetRequirementText(),
                                  currentRace->GetMissingRequirementText(), deal.unicar->GetName());
    content->fixesUnicars.push_back(deal.unicar->Uni_key);
    return content;
}

void RequiredCarOffer::OnDecline() {
    ClearPopupStage();
    Start(LeaveCarListIE());
}

// Pages don't turn before the message has gone.
Routine RequiredCarOffer::LeaveCarListIE() {
    co_await Until{[] { return !MVMessage::IsShowingMessage(); }};
    raceScreen->ChangeScreen(int(ShowRaceScreen::RaceScreen::INFORMATION));
}

void RequiredCarOffer::OnBuyRequiredCar(const Deal& deal) {
    if (!RaceEntry::FindOpenRace(*currentRace)) return OnDecline();
    ClearPopupStage();
    GSPlayer& player = *MVManagers::MyPlayer();
    if (player.greens < deal.price)
        return MVShop::ShowInsufficientFunds(
            "buy_required_car", deal.price, RessourcesToShow::GREENS,
            WhileAlive(this, &RequiredCarOffer::ShowMissingRequirementMessage));
    isBuying = true;
    _shopLoader->SetLoading(true);
    MVManagers::Backend().newCars->BuyRequiredCar(
        deal.unicar->Uni_key, UniCar::GetUnicarColor(deal.unicar->listIndex).ToHex(), currentRace->gsID(),
        deal.buySlot, WhileAlive(this, &RequiredCarOffer::OnBuyCarReturn),
        WhileAlive(this, &RequiredCarOffer::OnBuyCarError));
    MVResources::AddGreensToPlayer(-deal.price);
    if (!deal.buySlot) return;
    ++player.slots;
    MVResources::instance->flights->Spawn3DRessource(
        {.type = RessourcesIcons::CARS,
         .from = MVMessage::instance->GetToolboxContent().GetSpawnedObject(0),
         .delayMin = 0.8f,
         .delayMax = 1.2f});
}

void RequiredCarOffer::OnBuyCarReturn(const Ptr<Car>& car) {
    _shopLoader->SetLoading(false);
    if (!raceScreen->object->IsActiveInScene()) return ShowACar::ShowANewCar(car, true); // it comes late
    isBuying = true; // or the screen would not come back
    _canvasGroup->FadeTo(0, 0.25f).With(Ease::QuadIn);
    ShowACar::ShowANewCar(car, false);
    ShowACar::GetShowScannedCar().cameraDisable.Add(this, [this] { stage->SetVisible(false); });
    ShowACar::instance->OnCloseShowACar =
        WhileAlive(this, [this, carID = car->carData->gsID()] { OnRevealClosed(carID); });
}

void RequiredCarOffer::OnRevealClosed(const std::string& carID) {
    if (!std::exchange(isBuying, false)) return; // that of another car
    ShowACar::GetShowScannedCar().cameraDisable.Remove(this);
    if (entry->StartWith(carID)) return;
    ShowACar::GetShowScannedCar().DisableShowScannedCars();
    stage->SetVisible(true);
    _canvasGroup->FadeTo(1, 0.25f);
    raceScreen->RefreshCars();
}

// The answer may only have been lost, so the backend is asked what the player has.
void RequiredCarOffer::OnBuyCarError(const BackendAnswer& answer, const std::string& refused) {
    isBuying = false;
    _shopLoader->SetLoading(false);
    MVManagers::Backend().playerLoad->UpdatePlayerDetails();
    MVManagers::Backend().cars->GetCarList(WhileAlive(raceScreen.Get(), &ShowRaceScreen::RefreshCars));
    RequestProblem::Tell(answer, Localized("build_error"), refused);
}
