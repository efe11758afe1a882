#include "game/race/track/TrackColors.h"
#include <algorithm>

REGISTER_ASSET(TrackColors);

const WeatherColors& TrackColors::GetWeatherThemeColor(TrackVariant weather) const {
    auto found = std::ranges::find(themeColors, weather, &WeatherColors::weather);
    return found == themeColors.end() ? themeColors.at(0) : *found;
}
