#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "engine/scene/motion/Routine.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <string>

class BackendAnswer;
class Json;
struct Car;
struct MVRace;
struct VehicleImageStoreRequest;
struct VehicleScannerV2ResponseMatch;

// The ways to a new car: photographed, built from parts, or bought for a race. Texts of refusals come in the
// player's language.
class NewCarRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;
    using OnCar = Callback<const Ptr<Car>&>;
    using OnProblem = Callback<const BackendAnswer&, const std::string&>;
    using OnScanned = Callback<const Ptr<Car>&, const std::string&>;
    using OnScanProblem = Callback<const std::string&, const std::string&, const std::string&>;

    Event<const Ptr<Car>&> onNewCar;
    Event<const Ptr<VehicleImageStoreRequest>&> onPhoto; // whose record now tells what came of it
    // A scan has been without an answer for long, so that the player may leave. False when that has ended.
    Event<bool> onSilence;

    // The callbacks are told the plate, and of an error the key of its text.
    void AddCarToGameSparks(const VehicleScannerV2ResponseMatch& carMatch,
                            const Ptr<VehicleImageStoreRequest>& photo, const std::string& colorHEX,
                            OnScanned OnComplete, OnScanProblem OnError);
    void BuyUnicar(const std::string& unicarKey, const std::string& color, OnCar OnComplete,
                   OnProblem OnError);

    // Whether the race's own car type is for sale. OnCanBuy runs only when it is.
    void CanBuyRequiredCar(const Ptr<MVRace>& race, Callback<> OnCanBuy);
    void BuyRequiredCar(const std::string& unicarKey, const std::string& color, const std::string& raceId,
                        int buySlots, OnCar OnComplete, OnProblem OnError);

private:
    struct Scan; // under way

    void OnScanAnswer(const Scan& scan, const Json& data);
    void OnScanRefused(const Scan& scan, const BackendAnswer& answer);
    void ShowScannedCar(const Scan& scan, const Ptr<Car>& car);
    void ReadScan(const Json& data);
    // Puts a new car where it belongs.
    void Welcome(const Ptr<Car>& car);
    // The same from an answer; none when it can't be read.
    Ptr<Car> TakeIn(const Json& data);
    void StartGuard();
    void EndGuard();
    Routine TimeOutWaitForAddCar();

    RoutineHandle guard;
};
