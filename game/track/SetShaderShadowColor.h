#pragma once
#include "engine/render/gpu/Properties.h"
#include "engine/scene/Component.h"
#include "game/track/TrackColors.h"

// Colours the world as the weather of a track wants it, for as long as the track is there.
class SetShaderShadowColor : public Component {
public:
    AssetPtr<TrackColors> weatherSystemColor;
    TrackVariant weather = TrackVariant::Normal;

    void UpdateShaderColor(const WeatherColors& colors);
    void SetCameraBackgroundColor(const WeatherColors& colors);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    Properties before; // of other scenes

    SCENE_FIELDS(weatherSystemColor, weather)
};
