#include "game/track/TrackColors.h"
#include "engine/scene/assets/Assets.h"
#include "game/track/SetShaderShadowColor.h"
#include <algorithm>

REGISTER_ASSET(TrackColors);

void TrackColors::UpdateColor() const {
    if (!ColorChangeReference) return;
    auto* shown = ColorChangeReference->Get<SetShaderShadowColor>();
    if (!shown->weatherSystemColor) shown->weatherSystemColor = Assets::Load<TrackColors>(name);
    shown->UpdateShaderColor(GetWeatherThemeColor(shown->weather));
}

const WeatherColors& TrackColors::GetWeatherThemeColor(TrackVariant weather) const {
    auto found = std::ranges::find(themeColors, weather, &WeatherColors::weather);
    return found == themeColors.end() ? themeColors.at(0) : *found;
}
