#pragma once
#include "engine/render/Drawable.h"
#include "engine/render/Material.h"

// Paints a picture on all that lies in the box before it, as a sticker on a car.
class Projector : public Drawable {
public:
    float size = 1;        // half the height of the box
    float aspectRatio = 1; // width by height; below zero the picture is mirrored
    float farPlane = 10;
    uint32_t ignoredLayers = 0;

    const AssetPtr<Material>& GetMaterial() const { return material; }
    void SetMaterial(AssetPtr<Material> newMaterial) { material = std::move(newMaterial); }

    bool IsSeenBy(const View& view) const override;
    void AddDraws(const View& view, DrawList& list) override;

private:
    // From the world into the box, 0 to 1 each way.
    Mat4 ToBox() const;

    AssetPtr<Material> material;
    Properties place;

    SCENE_FIELDS(size, aspectRatio, farPlane, ignoredLayers, material)
};
