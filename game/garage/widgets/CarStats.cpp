/*
 * Shows top speed, acceleration and handling as numbers with meters and, where the widgets exist,
 * preview bars and arrows. GaugeOf gathers what belongs to one stat, so the display methods are
 * written once for the three. SetToCar picks ShowPlain or ShowModified, which adjusts the values
 * to the current race's track; both write through SetStat and keep the value. SetGrayscale writes
 * the numbers anew from the kept values, so it belongs after them.
 */
#include "game/garage/widgets/CarStats.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/UniCar.h"
#include "game/data/colors/ColorHandler.h"
#include "game/garage/widgets/StatsRating.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/ui/TooltipsHandler.h"
#include "game/visuals/Grayscale.h"

REGISTER_COMPONENT(CarStats);

using Stat = CarStats::Stat;

static constexpr float maxTopSpeed = 500, maxAcceleration = 400, maxHandling = 100;
static constexpr float minMeter = 0.1f, maxMeter = 0.8f;
static constexpr float percentDifference = 0.15f; // from here on a change is a large one
static constexpr const char *zeroDecimalFormatter = "0", *oneDecimalFormatter = "00.0";
static constexpr const char* sub_String = "{0}\n<sub><#{1}>{2}";
static constexpr Stat AllStats[] = {Stat::MAXSPEED, Stat::ACCELERATION, Stat::HANDLING};

template <class T> static T ByStat(Stat stat, T topSpeed, T acceleration, T handling) {
    return stat == Stat::ACCELERATION ? acceleration : stat == Stat::HANDLING ? handling : topSpeed;
}

static float FillOf(float value, Stat stat) {
    return Lerp(minMeter, maxMeter, value / ByStat(stat, maxTopSpeed, maxAcceleration, maxHandling));
}

static std::string NumberOf(float value, Stat stat) {
    // Speed is converted for the text alone; FillOf takes it unconverted, since its scale isn't
    // converted either.
    if (stat == Stat::MAXSPEED) value = LocalizationManager::ConvertUnit(value, false);
    return Culture::Current().Format(value,
                                     stat == Stat::HANDLING ? oneDecimalFormatter : zeroDecimalFormatter);
}

static std::string UnitOf(Stat stat) {
    if (stat == Stat::MAXSPEED) return Culture::Current().ToUpper(LocalizationManager::GetSpeedUnit());
    return Localized(stat == Stat::HANDLING ? "handling_sub" : "acceleration_sub");
}

CarStats::Gauge CarStats::GaugeOf(Stat stat) {
    return ByStat<Gauge>(stat,
                         {text_TopSpeed, meter_TopSpeed, upgrade_TopSpeed, _statsRating_TopSpeed, topspeed},
                         {text_Acceleration, meter_Acceleration, upgrade_Acceleration,
                          _statsRating_Acceleration, acceleration},
                         {text_Handling, meter_Handling, upgrade_Handling, _statsRating_Handling, handling});
}

bool CarStats::HasRatings() const {
    return _statsRating_TopSpeed && _statsRating_Acceleration && _statsRating_Handling;
}

void CarStats::SetToCar(const Ptr<Car>& car, bool showModifiers) {
    GameVehicleTag track = MVRaceList::currentRaceTag;
    // ShowModified uses the ratings without a check, so the three must exist before it is chosen.
    bool isModified = showModifiers && track != GameVehicleTag::Unknown &&
                      MVManagers::Settings()->race.use_stats_modifiers && HasRatings();
    for (Stat stat : AllStats) {
        if (isModified)
            ShowModified(stat, car->GetStat(stat), car->GetStatModifier(stat, track));
        else
            ShowPlain(stat, car->GetStat(stat));
    }
}

// Writes the numbers alone, without a unit: meters and kept values stay as they were. A missing
// speed or acceleration counts as -1.
void CarStats::SetToCarBaseStats(const Ptr<Car>& car) {
    const CarData& data = *car->carData;
    text_TopSpeed->SetText(NumberOf(float(data.MaxSpeed.value_or(-1)), Stat::MAXSPEED));
    text_Acceleration->SetText(NumberOf(data.Acceleration.value_or(-1), Stat::ACCELERATION));
    text_Handling->SetText(NumberOf(car->GetBaseHandling(), Stat::HANDLING));
}

void CarStats::SetToBaseUnicar(const UniCar& unicar) {
    ShowPlain(Stat::MAXSPEED, Car::GetSpeed(float(unicar.GetSpeed()), 0));
    ShowPlain(Stat::ACCELERATION, Car::GetAcceleration(unicar.GetAcceleration(), 0));
    ShowPlain(Stat::HANDLING, Car::GetHandling(float(unicar.Handling), 0));
}

void CarStats::ShowPlain(Stat stat, float value) {
    Gauge gauge = GaugeOf(stat);
    // Rating and preview are optional here. The amount of 0 clears what a former ShowModified or
    // SetUpgrade left.
    if (gauge.rating) gauge.rating->HideArrows();
    if (gauge.upgrade) {
        gauge.upgrade->SetColor(MVManagers::instance->colorHandler->stats_BONUS);
        gauge.upgrade->SetAmount(0);
    }
    SetStat(value, stat);
    gauge.value = value;
}

// The meter has the lesser value and the preview the greater one, so that the difference sticks out.
void CarStats::ShowModified(Stat stat, float base, float modifier) {
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    Color own = ByStat(stat, colors.stats_TOPSPEED, colors.stats_ACCELERATION, colors.stats_HANDLING);
    // Top speed 200 with modifier 1.2 is a bonus: the number stands for 240, the meter fills 0.38
    // and the preview 0.436. With 0.9 the number and the meter take 180, which fills 0.352, and
    // the preview shows the base at 0.38 in the stat's own colour.
    float modified = base * modifier;
    bool isBonus = modified > base;
    Gauge gauge = GaugeOf(stat);
    gauge.rating->SetArrows(GetArrows(modifier - 1));
    gauge.upgrade->SetColor(isBonus ? colors.stats_BONUS : own);
    gauge.upgrade->SetAmount(FillOf(isBonus ? modified : base, stat));
    SetStat(modified, stat);
    // SetStat has just put the meter to the modified value, so a bonus needs it set back to the
    // base.
    if (isBonus) SetMeter(base, stat);
    gauge.value = modified;
}

void CarStats::SetStat(float value, Stat stat, const std::string& forceColor) {
    SetMeter(value, stat);
    Gauge gauge = GaugeOf(stat);
    bool isForced = !forceColor.empty();
    std::string number = (isForced ? "<#" + forceColor + ">" : "") + NumberOf(value, stat);
    // A forced colour covers number and unit; otherwise the unit takes the meter's colour.
    std::string unitColor = isForced ? forceColor : gauge.meter->GetColor().ToHex();
    gauge.text->SetText(shouldShowKM ? FillText(sub_String, number, unitColor, UnitOf(stat)) : number);
}

void CarStats::SetMeter(float value, Stat stat) { GaugeOf(stat).meter->SetAmount(FillOf(value, stat)); }

// Previews a value: the bar and the number change, while the meter stays. The unit is written
// whatever shouldShowKM says, and the value isn't kept.
void CarStats::SetUpgrade(float value, Stat stat) {
    Gauge gauge = GaugeOf(stat);
    gauge.upgrade->SetAmount(FillOf(value, stat));
    gauge.text->SetText(
        FillText(sub_String, NumberOf(value, stat), gauge.meter->GetColor().ToHex(), UnitOf(stat)));
}

// The difference is a fraction of the base: 0.2 gives 2, 0.1 gives 1, -0.1 gives -1 and -0.2 gives
// -2.
int CarStats::GetArrows(float difference) {
    if (difference <= -percentDifference) return -2;
    if (difference >= percentDifference) return 2;
    return difference < 0 ? -1 : difference > 0 ? 1 : 0;
}

void CarStats::ShowStatsTooltip(int stat) {
    if (stat == showedStat) {
        showedStat = -1;
        return TooltipsHandler::HideTooltips();
    }
    const std::pair<const char*, Ref<Image>> tips[] = {{"onboarding_acceleration", meter_Acceleration},
                                                       {"onboarding_topspeed", meter_TopSpeed},
                                                       {"onboarding_handling", meter_Handling}};
    if (stat >= 0 && stat < std::ssize(tips)) {
        auto& [key, meter] = tips[stat];
        Object& gauge = *meter->object->GetInParents<Button>()->object;
        TooltipsHandler::ShowTooltip(Localized(key), gauge)
            .SetAnchor(ToolTipAnchor::TOP) // buttons lie below
            .SetOffset(70)
            .SetFollowTargetPosition(true, false)
            .SetOnHideAction(
                WhileAlive(this, [this] { showedStat = -1; })) // another tooltip may take its place
            .Start();
    }
    // Set last: should the new tooltip close an older one, that one's hide action writes -1, which
    // would otherwise wipe out this number.
    showedStat = stat;
}

void CarStats::OnDisabled() {
    // Hides a tooltip only if one was opened from here, so those of other widgets stay.
    if (std::exchange(showedStat, -1) != -1) TooltipsHandler::HideTooltips();
}

void CarStats::SetGrayscale(bool set) {
    AssetPtr<Material> material = GrayscaleMaterial(set);
    for (auto& icon : iconList) icon->SetMaterial(material);
    for (Stat stat : AllStats) {
        Gauge gauge = GaugeOf(stat);
        gauge.meter->SetMaterial(material);
        if (HasRatings()) gauge.rating->SetGrayedOut(set);
        if (upgrade_TopSpeed && upgrade_Acceleration && upgrade_Handling)
            gauge.upgrade->SetMaterial(material);
        // The number's grey is markup within its text, so the text is written anew; an empty
        // colour brings back the normal look.
        SetStat(gauge.value, stat, set ? "7a7a7a" : "");
    }
}

// The icons of the three stats lie at 2, 0 and 4, so iconList needs at least five entries.
Object& CarStats::GetStatsIcon(Stat stat) const {
    return *iconList.at(ByStat<size_t>(stat, 2, 0, 4))->object;
}

void CarStats::PopStat(Stat stat) {
    Object& number = *GaugeOf(stat).text->object;
    // A pop may start while the last one still runs. The way back ends at scale 1, not at the
    // scale found, so repeated pops don't add up.
    Tweens::Cancel(number);
    Tweens::Scale(number, 1.75f, 0.075f).With(Ease::QuadOut).OnComplete([&number] {
        Tweens::Scale(number, 1, 0.25f).With(Ease::QuadIn);
    });
}
