#pragma once
#include "engine/core/Fields.h"
#include "engine/scene/Component.h"

class Camera;
class Fingerprint;
class Properties;
class RenderTexture;
class Texture;
struct View;

// Changes the look of the scene's main picture as a whole. Code may write its values at any time.
class EffectVolume : public Component {
public:
    struct Vignette {
        bool isOn = false;
        float intensity = 0; // 0 to 1: how dark the corners get
        FIELDS(isOn, intensity)
    };
    struct DepthOfField {
        bool isOn = false;
        float aperture = 2; // the smaller, the more is blurred; 2 is sharp
        float focusDistance = 10;
        FIELDS(isOn, aperture, focusDistance)
    };

    void OnEnabled() override;
    void OnDisabled() override;

    Vignette vignette;
    DepthOfField depthOfField;

    SCENE_FIELDS(vignette, depthOfField)
};

// Blurs the picture of the camera on the same object.
class Blur : public Component {
public:
    float size = 0; // 0 to 7
    // The next picture is kept, and the scene behind it is not drawn any more.
    bool standsStill = false;
    mutable uint64_t kept = 0; // its number

    SCENE_FIELDS(size)
};

namespace Effects {
// Draws one shader over an area of the target that is bound.
void Cover(const std::string& shader, const Texture* texture, const Properties& values, const Rect& area);
// Over the picture that was just drawn.
void Apply(const View& view, RenderTexture& picture);
void AddTo(Fingerprint& print, const View& view);
bool Blurs(const Camera& camera);
// A number for the picture that a camera has kept; 0: it has none.
uint64_t StillPicture(const Camera& camera);
void RepeatStill(RenderTexture& picture);
// Where a pixel has one sample only.
void SmoothEdges(RenderTexture& picture);
}
