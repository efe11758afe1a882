/*
 * Gets the player a new car by scan, from parts or for a race. Each way sends a request and gives
 * the answer's data to TakeIn, which reads the car and lets Welcome add it to the list, the XP and
 * the counts; then come the steps that belong to that way alone. A scan also shares one guard
 * routine that reports a long silence through onSilence. Purchases and scans rely on
 * backend.myPlayer being there.
 */
#include "game/backend/actions/NewCarRequests.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/storage/LostAnswer.h"
#include "game/data/VehicleImageStoreRequest.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/VehicleScannerV2Response.h"
#include "game/data/colors/CarColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVXPHandler.h"
#include "game/data/races/MVRace.h"

using Match = VehicleScannerV2ResponseMatch;

static BackendRequest DescribeScan(const Match& match, const std::string& state,
                                   const std::string& colorHEX) {
    // The fraction is cut to whole percent: 0.875 gives 87, and a missing value gives 0. The one
    // number is sent for both brand and model.
    int confidence = int(match.BrandModelConfidence.value_or(0) * 100);
    std::string colorName = "black";
    if (!colorHEX.empty())
        colorName =
            MVManagers::instance->colorHandler->GetCarColor(ColorHandler::GetColorFromString(colorHEX))
                .colorName;
    return BackendEvents::add_car_2(match.Plate, Culture::Invariant().ToLower(state), match.Brand, confidence,
                                    match.Model, confidence,
                                    colorHEX.empty() ? std::nullopt : std::optional(colorHEX), colorName);
}

static void DescribePhoto(VehicleImageStoreRequest& photo, const Match& match, const Json& lookup) {
    // A null lookup leaves the stored response as it was; the other fields come from the match
    // either way.
    if (!lookup.IsNull()) photo.LookupServiceResponse = lookup.ToText();
    photo.LookupServiceBrand = match.Brand;
    photo.LookupServiceModel = match.Model;
    photo.LookupServiceCountry = match.Country;
    photo.LookupServiceColor = match.Color;
}

// The first that applies.
static const char* ProblemOfScan(const BackendAnswer& answer) {
    // Asked first, because a lost answer says nothing of what the backend decided.
    if (answer.IsUnheard()) return LostAnswer::Explain().reason;
    // The order decides when several errors come together: CarAlreadyAdded with GarageIsFull gives
    // "car_already_scanned".
    static constexpr std::pair<const char*, const char*> problems[] = {
        {"NoCarFound", "no_vehicle_recognized"},    {"NoCarDataFound", "not_data_found"},
        {"CarAlreadyAdded", "car_already_scanned"}, {"GarageIsFull", "garage_full"},
        {"NoUnicarFound", "no_unicar_found"},       {"NoScannerSlotAvailable", "out_of_power"}};
    for (auto& [error, text] : problems)
        if (answer.Errors().Has(error)) return text;
    return "scanner_error";
}

// What both outcomes of a scan need. The arguments of AddCarToGameSparks are references that may
// be gone when the answer comes, so they are copied in here, and the two callbacks share the one
// record.
struct NewCarRequests::Scan {
    Match match;
    Ptr<VehicleImageStoreRequest> photo;
    OnScanned OnComplete;
    OnScanProblem OnError;

    // Text, plate, key: all three are strings, so the compiler won't notice when their order is
    // mixed up.
    void Fail(const char* key) const { OnError(FillText(Localized(key), ""), match.Plate, key); }
};

// The player must be loaded, as the location is read before sending, and photo must not be null,
// as both outcomes write to it.
void NewCarRequests::AddCarToGameSparks(const Match& carMatch, const Ptr<VehicleImageStoreRequest>& photo,
                                        const std::string& colorHEX, OnScanned OnComplete,
                                        OnScanProblem OnError) {
    const std::string& state = backend.myPlayer->locationString;
    MVDebug::Log("Adding car to GameSpark .. " + state + " " + carMatch.Plate, MVLogType::GS);
    auto scan = Make<Scan>(carMatch, photo, OnComplete, OnError);
    // The guard starts with the sending, and being throttled, answered or refused each end it. Any
    // further way out of this call has to end it too.
    backend.Send({.request = DescribeScan(carMatch, state, colorHEX),
                  .operation = "AddCarToGameSparks",
                  .onSend = [this](auto&) { StartGuard(); },
                  .onThrottled = [this] { EndGuard(); },
                  .onSuccess = [=, this](auto& answer) { OnScanAnswer(*scan, answer.ScriptData()); },
                  .onError = [=, this](auto& answer) { OnScanRefused(*scan, answer); },
                  .kind = BackendCall::Wish});
}

void NewCarRequests::OnScanAnswer(const Scan& scan, const Json& data) {
    // Ended before anything is shown, so that listeners hear that the silence is over before they
    // hear of the car.
    EndGuard();
    Ptr<Car> car = TakeIn(data["data"]);
    if (!car) return scan.Fail("scanner_error");
    DescribePhoto(*scan.photo, scan.match, data["responseData"]);
    // Must come after TakeIn: Welcome adds the car's temporary XP there, and ReadScan looks for it
    // to decide whether the new level has to wait.
    ReadScan(data["data"]);
    ShowScannedCar(scan, car);
}

void NewCarRequests::ShowScannedCar(const Scan& scan, const Ptr<Car>& car) {
    const CarData& record = *car->carData;
    // The ID is written before onPhoto, so that its listeners can tell which car the photo belongs
    // to.
    scan.photo->GameSparksCarId = record.gsID();
    onPhoto.Raise(scan.photo);
    // The car is already in the player's list here. A false from OnComplete reports the error but
    // takes nothing back, and the steps below still run.
    if (!scan.OnComplete(car, scan.match.Plate)) {
        scan.Fail("scanner_error");
        Log::Failure("Error with add Car");
    }
    MVGameSparksAnalysis::ScannedACar(record.UniqueCarKey, record.Brand, record.Model);
    MVCarHandler::playerCarCatalogue.SetHighestWorkshopAchievement();
}

void NewCarRequests::OnScanRefused(const Scan& scan, const BackendAnswer& answer) {
    const Json &errors = answer.Errors(), &lookup = answer.ScriptData()["responseData"];
    // A refusal may still carry what the lookup found, which is then kept with the photo.
    if (!lookup.IsNull()) DescribePhoto(*scan.photo, scan.match, lookup);
    // The backend sees no free slot, so the slots are asked for anew.
    if (errors.Has("NoScannerSlotAvailable")) backend.progression->GetScannerSlots();
    EndGuard();
    // Written before onPhoto, whose listeners read the outcome from this record.
    scan.photo->ErrorMessage = errors.ToText();
    onPhoto.Raise(scan.photo);
    scan.Fail(ProblemOfScan(answer));
}

void NewCarRequests::StartGuard() {
    // Scans share one guard, and a second one doesn't restart it: with scans sent at seconds 0 and
    // 5, the silence is reported at second 9.
    if (!guard.IsRunning()) guard = backend.Start(TimeOutWaitForAddCar());
}

void NewCarRequests::EndGuard() {
    backend.Stop(guard);
    // Raised even when no silence was reported before, so listeners must put up with a false that
    // follows no true.
    onSilence.Raise(false);
}

// Only reports the silence. The request stays under way, and an answer after the nine seconds is
// handled as usual.
Routine NewCarRequests::TimeOutWaitForAddCar() {
    co_await Seconds(9);
    MVDebug::Log("Add Car TimeOut", MVLogType::SCAN, true);
    onSilence.Raise(true);
}

void NewCarRequests::Welcome(const Ptr<Car>& car) {
    const std::string& id = car->carData->gsID();
    // The XP and the list come before onNewCar, so that its listeners find the car complete with
    // both. The XP is filed under the car's ID.
    MVXPHandler::AddTempXP(car->carData->xp.firstTodayXP, id);
    MVXPHandler::AddTempXP(car->carData->xp.unicarXP, id);
    MVCarHandler::AddANewCarToCarList(car);
    onNewCar.Raise(car);
    // Counted here by one each rather than loaded anew, and only if the statistics are there at
    // all.
    if (auto& stats = backend.myPlayerStats) {
        ++stats->cars_total;
        ++stats->cars_available;
    }
}

// Null when the answer has no readable car, and then nothing has been changed. The catalogue entry
// may be missing without harm to the car. It is updated only after Welcome, so listeners of
// onNewCar still see the old entry.
Ptr<Car> NewCarRequests::TakeIn(const Json& data) {
    auto car = data.Has("car") ? Car::GetCarFromGSData(data["car"]) : nullptr;
    if (!car) return nullptr;
    Welcome(car);
    if (auto entry = Records::FromJson<CarCataLogueCar>(data["catalogue"]))
        MVCarHandler::playerCarCatalogue.UpdateCar(*entry);
    return car;
}

void NewCarRequests::ReadScan(const Json& data) {
    if (auto progression =
            Records::FromJson<PlayerDriverProgressionLevel>(data["player_driver_progression"])) {
        // It waits until the car's XP is shown.
        bool mustWait = MVXPHandler::HasTempXP();
        // When nothing has to wait, a level saved earlier is cleared as well, so that no older one
        // stays behind the one set below.
        backend.savedPlayerProgressionLevel = mustWait ? progression : nullptr;
        if (!mustWait) backend.myPlayer->driver_progression = progression;
    }
    // Read before the check below, which is meant to see the slots as they are after this scan.
    backend.progression->OnGetScannerSlots(data["scanner_slots_object"]);
    if (backend.myPlayer->scannerSlots.current < 1) MVGameSparksAnalysis::ScannerEmpty();
    backend.progression->OnGetScanStreak(data["daily_car_scan_streak"]);
}

void NewCarRequests::BuyUnicar(const std::string& unicarKey, const std::string& color, OnCar OnComplete,
                               OnProblem OnError) {
    // Also used after a successful answer, when the car can't be read or OnComplete returns false.
    // OnError may thus get an answer without errors in it.
    auto fail = [=](const BackendAnswer& answer, const char* key) { OnError(answer, Localized(key)); };
    backend.Send({.request = BackendEvents::buy_unicar(color, unicarKey),
                  .operation = "BuyUnicar",
                  .onSuccess =
                      [=, this](auto& answer) {
                          const Json& data = answer.ScriptData()["data"];
                          if (auto car = TakeIn(data)) {
                              // A number such as 340 becomes the new amount, and a missing field
                              // counts as 0. A field that is there but holds no number leaves the
                              // parts alone. This comes before OnComplete, which can then show the
                              // new amount.
                              if (!data.Has("newPartsAmount") || data["newPartsAmount"].IsNumber())
                                  backend.myPlayer->OverwritePartsForCar(
                                      *car, data["newPartsAmount"].Int().value_or(0));
                              if (!OnComplete(car)) fail(answer, "build_error");
                              MVCarHandler::playerCarCatalogue.SetHighestWorkshopAchievement();
                          } else {
                              fail(answer, "build_error");
                          }
                          // Asked for whether or not the car could be read, since the backend has
                          // accepted the purchase in both cases.
                          backend.progression->MissionsGetCurrent();
                      },
                  .onError =
                      [=](auto& answer) {
                          // A full garage is named first: with too few parts as well, the player
                          // is told only of the garage.
                          fail(answer, answer.Errors().Has("GarageIsFull")     ? "garage_full"
                                       : answer.Errors().Has("NotEnoughParts") ? "not_enough_parts"
                                                                               : "build_error");
                      },
                  .kind = BackendCall::Wish});
}

void NewCarRequests::CanBuyRequiredCar(const Ptr<MVRace>& race, Callback<> OnCanBuy) {
    if (!race) return;
    backend.Send({.request = BackendEvents::can_buy_required_car(race->gsID()),
                  .operation = "CanBuyRequiredCar",
                  .onSuccess =
                      [=](auto& answer) {
                          // Kept on the race before OnCanBuy runs, so that it can be read there. A
                          // missing answer counts as not for sale.
                          race->canBuyRequiredCar = answer.ScriptData()["canBuy"].Bool().value_or(false);
                          if (race->canBuyRequiredCar) OnCanBuy();
                          MVCarHandler::playerCarCatalogue.SetHighestWorkshopAchievement();
                      },
                  .errorLog = MVLogType::NONE,
                  .kind = BackendCall::Question});
}

void NewCarRequests::BuyRequiredCar(const std::string& unicarKey, const std::string& color,
                                    const std::string& raceId, int buySlots, OnCar OnComplete,
                                    OnProblem OnError) {
    auto fail = [=](const BackendAnswer& answer, const char* key) { OnError(answer, Localized(key)); };
    // buySlots is only passed on to the backend; no slot count is changed here.
    backend.Send({.request = BackendEvents::buy_required_car(color, unicarKey, raceId, buySlots),
                  .operation = "BuyRequiredCar",
                  .onSuccess =
                      [=, this](auto& answer) {
                          const Json& data = answer.ScriptData()["data"];
                          if (auto car = TakeIn(data)) {
                              int& greens = backend.myPlayer->greens;
                              // As with the parts above: 250 sets the balance to 250, a missing
                              // field sets it to 0, and a field without a number keeps the old
                              // balance.
                              greens = data["newGreensAmount"].Int().value_or(
                                  data.Has("newGreensAmount") ? greens : 0);
                              if (!OnComplete(car)) fail(answer, "could_not_make_purchase");
                              MVGameSparksAnalysis::BoughtRequiredCar(car->carData->UniqueCarKey);
                          } else {
                              fail(answer, "could_not_make_purchase");
                          }
                          backend.progression->MissionsGetCurrent();
                      },
                  .onError =
                      [=](auto& answer) {
                          fail(answer, answer.Errors().Has("NotEnoughGreens") ? "not_enough_resources"
                                                                              : "could_not_make_purchase");
                      },
                  .kind = BackendCall::Wish});
}
