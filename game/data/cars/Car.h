#pragma once
#include "engine/core/time/DateTime.h"
#include "game/data/cars/CarData.h"
#include "game/data/collections/CollectionRecords.h"
#include <functional>

class Json;

// A car of the player's, as all screens pass it around. Its questions to the player stand in
// game/garage/CarPrompts.cpp.
struct Car {
    enum class AttributeStats { HANDLING, ACCELERATION, MAXSPEED };
    enum class UpgradeIssue { NONE, TOOLS, PARTS, MAXLEVEL };
    static constexpr float maxHandling = 561;

    explicit Car(Ptr<CarData> carData) : carData(std::move(carData)) {}

    Ptr<CarData> carData;
    int carColorIndex = -1; // in the palette; -1 until it is looked up

    // None when the record is unreadable.
    static Ptr<Car> GetCarFromGSData(const Json& data);
    static Ptr<Car> GetCarFromCardata(Ptr<CarData> carData) { return Make<Car>(std::move(carData)); }
    // Shares the source's parts.
    static Ptr<Car> GetCarFromBaseCarData(const BaseCarData& source);
    // Fills in what the record of a reward or bundle leaves out.
    static void CompleteBaseCarData(BaseCarData& record);

    // Among the player's cars; none when there is none.
    static Ptr<Car> GetCarFromID(const std::string& carID);
    static Ptr<Car> GetCarOfType(const std::string& uni_key, bool mustNeedParts = false);
    static std::vector<Ptr<Car>> GetSimilarCars(const Ptr<Car>& car, size_t amount);

    // What is known of the photographed car, a line each.
    static std::string GenerateInformationString(const Car& car);

    bool IsFav() const { return carData->favTime.has_value(); }
    void SetFav(bool isFavourite);
    bool IsScrapped() const { return carData->is_scraped == 1; }

    float GetStat(AttributeStats stat) const;
    float GetSpeed() const;
    float GetAcceleration() const;
    float GetHandling() const;
    float GetBaseHandling() const;
    static float GetSpeed(float maxSpeed, int points);
    static float GetAcceleration(float acceleration, int points);
    static float GetHandling(float handling, int points);
    // Each point adds the value of the first entry whose bound the stat has not passed yet.
    static float
    ScaleStatByLevel(float stat,
                     const MetadataCollectionSettingsVehiclePerformanceStatScaling::Entries& scaling,
                     int points);
    // On a track of that kind.
    float GetManipulatedStat(AttributeStats stat, GameVehicleTag trackTag) const;
    float GetStatModifier(AttributeStats stat, GameVehicleTag trackTag) const;

    UpgradeIssue CanUpgradeUp() const;
    bool HasEnoughParts() const;
    bool HasEnoughTools() const;
    void LevelUp(const Stats& delta);

    bool IsOnCooldown() const;
    float GetCooldownMinutes() const; // 0 to 9999
    int CooldownPrice() const;        // greens that end it now; 0 when it is over
    void StartCooldown();
    bool IsCoondownHigherThanMax() const;

    // Questions to the player.
    struct CooldownAnswers {
        std::function<void()> yes, ad, no; // yes: the price is there, and is to be paid
    };
    static void AskRemoveCooldown(const Ptr<Car>& car, bool fromDizivUzer, CooldownAnswers answers);
    // Pays for the end of its rest, or watches a video for it, behind a cover. A failure is told.
    static void RemoveCooldown(const Ptr<Car>& car, bool byVideo, std::function<void(bool isRemoved)> onEnd);
    static void OnRemoveCooldownYesAwnser(const Ptr<Car>& car, bool fromDizivUzer, CooldownAnswers answers);
    std::string GetScrapString(bool multipleLines) const; // what scrapping it brings
    static void AskScrapCar(const Ptr<Car>& car, std::function<void()> onYes, std::function<void()> onNo);
    static void AskExtentGarage(std::function<void()> onNo);

private:
    TimeSpan CooldownLeft() const;
};
