#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Asset.h"
#include "game/data/Enums.h"

// How light and shade are coloured in one kind of weather.
struct WeatherColors {
    TrackVariant weather = TrackVariant::Normal;
    Color shadowColor, whiteLightColor, coneColor, cameraColor;

    FIELDS(weather, shadowColor, whiteLightColor, coneColor, cameraColor)
};

// The colours of a track in every weather.
class TrackColors : public Asset {
public:
    Ref<Object> ColorChangeReference; // with a SetShaderShadowColor

    // Shows changed colours there at once.
    void UpdateColor() const;
    // The first ones stand in for weather without colours of its own.
    const WeatherColors& GetWeatherThemeColor(TrackVariant weather) const;

private:
    std::vector<WeatherColors> themeColors;

    SCENE_FIELDS(themeColors)
};
