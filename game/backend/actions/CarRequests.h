#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <string>

class Json;
struct Car;
struct Stats;

// The player's cars and what is changed on them. A car that the backend doesn't know is passed over without a
// word.
class CarRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    Event<> onCarsLoaded; // all records are new

    // All of them anew, with the catalogue of car types.
    void GetCarList(Callback<> onComplete = {}, Callback<> onError = {});
    // Tries again until it has them.
    void GetCarListForSure(Callback<> onComplete = {});
    void GetCarCatalogue(Callback<> onComplete = {});
    void SetSawCarCatalogue(const std::string& uni_key);

    void SetFavCar(const Ptr<Car>& favCar, bool set, Callback<> onComplete, OnFailed onError);
    // Shown at once, and taken back when it fails.
    void SetCarNickname(const Ptr<Car>& car, const std::string& nickname, Callback<> onComplete,
                        OnFailed onError);
    // onComplete is told the car's id here and below.
    void SetCarPlate(const Ptr<Car>& car, const std::string& plate, Callback<const std::string&> onComplete,
                     OnFailed onError);
    // With an addKey that one is put in its place; onComplete runs once both are done.
    void RemoveAccessoryFromCar(const Ptr<Car>& car, const std::string& removeKey, const std::string& addKey,
                                Callback<const std::string&> OnComplete, OnFailed onError);
    void AddAccessoryToCar(const Ptr<Car>& car, const std::string& addKey,
                           Callback<const std::string&> OnComplete, OnFailed onError);

    // What is paid for. The balance changes at once, and the player is loaded anew in any case.
    void BuyGarageSlots(int amount, Callback<> onDone, Callback<> onPlayerUpdateDone, OnFailed onError);
    void RemoveCooldownOnCar(const Ptr<Car>& car, Callback<> onRemove, OnFailed onError);
    void UpgradeCar(const Ptr<Car>& car, const Stats& addStats, Callback<> onComplete, OnFailed onError);
    void ScrapCar(const Ptr<Car>& car, OnFailed onError);

private:
    void LoadCars(const Callback<>& onComplete, const Callback<>& onError, bool isForSure);
    void OnUpgraded(const Ptr<Car>& car, const Stats& addStats, const Json& next) const;
    // Takes over how a car looks now. Empty when it is not among the player's.
    static std::string UpdateAccessoryOnCar(const Json& data);
};
