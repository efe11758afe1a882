#pragma once
#include "engine/scene/Component.h"
#include "game/data/cars/Car.h"

class Image;
class StatsRating;
class Text;

// A car's top speed, acceleration and handling as numbers and meters. Behind each meter lies a preview, which
// sticks out by what a track or an upgrade changes. Speeds are given in km/h, whatever the player reads.
class CarStats : public Component {
public:
    using Stat = Car::AttributeStats;

    float topspeed = 0, acceleration = 0, handling = 0; // of the car or type that was shown last

    // With modifiers: as it does on the track of the race that is open.
    void SetToCar(const Ptr<Car>& car, bool showModifiers);
    // The numbers alone, as they were before any upgrade.
    void SetToCarBaseStats(const Ptr<Car>& car);
    void SetToBaseUnicar(const UniCar& unicar);

    // Number and meter. A colour is "RRGGBB".
    void SetStat(float value, Stat stat, const std::string& forceColor = "");
    void SetTopSpeed(float value, const std::string& forceColor = "") {
        SetStat(value, Stat::MAXSPEED, forceColor);
    }
    void SetAcceleration(float value, const std::string& forceColor = "") {
        SetStat(value, Stat::ACCELERATION, forceColor);
    }
    void SetHandling(float value, const std::string& forceColor = "") {
        SetStat(value, Stat::HANDLING, forceColor);
    }
    void SetTopSpeedMeter(float value) { SetMeter(value, Stat::MAXSPEED); }
    void SetAccelerationMeter(float value) { SetMeter(value, Stat::ACCELERATION); }
    void SetHandlingMeter(float value) { SetMeter(value, Stat::HANDLING); }
    // Number and preview.
    void SetUpgrade(float value, Stat stat);
    void SetUpgradeTopSpeed(float value) { SetUpgrade(value, Stat::MAXSPEED); }
    void SetUpgradeAcceleration(float value) { SetUpgrade(value, Stat::ACCELERATION); }
    void SetUpgradeHandling(float value) { SetUpgrade(value, Stat::HANDLING); }

    // -2 to 2, for a change by that share.
    static int GetArrows(float difference);
    // 0 acceleration, 1 top speed, 2 handling. The same one again hides it.
    void ShowStatsTooltip(int stat);
    void SetGrayscale(bool set);
    Object& GetStatsIcon(Stat stat) const;
    void PopStat(Stat stat);

    void OnDisabled() override;

private:
    // All that belongs to one stat.
    struct Gauge {
        Ref<Text> text;
        Ref<Image> meter, upgrade;
        Ref<StatsRating> rating;
        float& value;
    };
    Gauge GaugeOf(Stat stat);
    bool HasRatings() const;

    void ShowPlain(Stat stat, float value);
    void ShowModified(Stat stat, float base, float modifier);
    void SetMeter(float value, Stat stat);

    bool shouldShowKM = true; // the unit below each number
    Ref<Text> text_TopSpeed, text_Acceleration, text_Handling;
    Ref<Image> meter_TopSpeed, meter_Acceleration, meter_Handling;
    Ref<Image> upgrade_TopSpeed, upgrade_Acceleration, upgrade_Handling;                      // optional
    Ref<StatsRating> _statsRating_TopSpeed, _statsRating_Acceleration, _statsRating_Handling; // optional
    std::vector<Ref<Image>> iconList; // two each: acceleration, top speed, handling
    int showedStat = -1;              // whose tooltip is shown

    SCENE_FIELDS(shouldShowKM, text_TopSpeed, text_Acceleration, text_Handling, meter_TopSpeed,
                 meter_Acceleration, meter_Handling, upgrade_TopSpeed, upgrade_Acceleration, upgrade_Handling,
                 _statsRating_TopSpeed, _statsRating_Acceleration, _statsRating_Handling, iconList)
    SCENE_OPERATIONS(ShowStatsTooltip)
};
