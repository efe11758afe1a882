#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Image;
class MVButton;
class Sprite;

// Holds one point of a level, until it flies into its stat.
class PointSlot : public Component {
public:
    void Fill(const AssetPtr<Sprite>& sign, const Color& color);
    void Empty(bool instant);
    void FlyTo(const Object& target, float seconds);
    // Back from its flight.
    void PutBack();

private:
    Ref<MVButton> button;
    Ref<Object> frame;
    Ref<Image> icon;
    Color statNotSetColor;

    SCENE_FIELDS(button, frame, icon, statNotSetColor)
};
