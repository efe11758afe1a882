#pragma once
#include "engine/core/math/Color.h"
#include "engine/render/pictures/RenderTexture.h"
#include "engine/scene/Component.h"

class Animator;
class Camera;
class Car3DModel;
class Particles;
class SpeceficCarInstance;
class VirtualCamera;

// The car that hangs in the air behind the sign-up screen, and lands when the player is ready. It stands on a
// stage of its own, which is filmed for the screen.
class SiginLoadingCar : public Component {
public:
    void MoveDownAnimator(std::function<void()> onLand);
    void AnimationOnLand();
    Animator& GetAnimator() const { return *_animator; }
    // For makers of the game: the stage as it is now, as a picture in the data folder.
    void SavePNGImage();

    void OnStarted() override;
    void OnResized() override;

private:
    void OnCarSpawned(Car3DModel& car);
    void InstantiateRenderTexture();
    void ResetVisuals();

    Ref<Camera> _signInCamera;
    Ref<Animator> _animator; // clips "Reset" and "Land"
    Ref<SpeceficCarInstance> speceficCarInstance;
    float _wheelRotation = 20;
    bool _addWheelSmoke = false;
    Color _wheelSmokeColor{219 / 255.0f, 170 / 255.0f, 137 / 255.0f};
    Ref<VirtualCamera> _virtualCamera;
    std::vector<Ref<Particles>> _particleSystems;

    std::function<void()> _onLand;
    bool _landed = false;
    AssetPtr<RenderTexture> _signInRenderTexture;

    SCENE_FIELDS(_signInCamera, _animator, speceficCarInstance, _wheelRotation, _addWheelSmoke,
                 _wheelSmokeColor, _virtualCamera, _particleSystems)
    SCENE_OPERATIONS(AnimationOnLand, SavePNGImage)
};
