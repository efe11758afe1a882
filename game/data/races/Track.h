#pragma once
#include "engine/scene/assets/Assets.h"
#include "game/data/Enums.h"

class Sprite;

// A race track as menus and races know it, with a model for each variant.
class Track : public Asset {
public:
    struct TrackVariantPrefab {
        TrackVariant trackVariant = TrackVariant::Normal;
        AssetLink<Template> trackAdressablePath;
        AssetLink<Template> trackVariantBackground; // behind menus

        FIELDS(trackVariant, trackAdressablePath, trackVariantBackground)
    };

    // Of the whole game; changed by SetCurrentTrackVariant alone.
    static inline TrackVariant currentTrackVariant = TrackVariant::Normal;
    // Tells all who care when it is another one.
    static void SetCurrentTrackVariant(TrackVariant variant);

    std::string trackKey;
    GameVehicleTag tag = GameVehicleTag::Unknown;
    AssetPtr<Sprite> trackLogo, trackIcon, trackOutline;
    Vec2 trackOutlineStartPosition{0.5f, 0.5f}; // on the outline
    float trackOutlineStartRotation = 0;
    TrackVariantPrefab defaultTrackVariant;
    std::vector<TrackVariantPrefab> trackVariants; // the others

    const TrackVariantPrefab* GetTrackVariantPrefab(TrackVariant variant) const;
    bool HasTrackVariant(TrackVariant variant) const { return GetTrackVariantPrefab(variant) != nullptr; }
    // The default one's where that variant is missing; so is the background.
    const AssetLink<Template>& GetTrackAdressablePath(TrackVariant variant) const;
    // Makes the variant current, or Normal where it has no background.
    const AssetLink<Template>& GetTrackBackground(TrackVariant variant) const;
    GameVehicleTag GetTrackTag() const;

private:
    SCENE_FIELDS(trackKey, tag, trackLogo, trackIcon, trackOutline, trackOutlineStartPosition,
                 trackOutlineStartRotation, defaultTrackVariant, trackVariants)
};
