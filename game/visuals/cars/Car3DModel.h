#pragma once
#include "engine/render/Renderer.h"
#include "game/visuals/cars/MountedItems.h"
#include "game/visuals/cars/motion/CarPose.h"
#include "game/visuals/decals/Decal.h"
#include "game/visuals/lights/BaseAddLightsObj.h"

class AccessoryInventoryItem;
class BaseInventoryItem;
class CarColor;
class CarTag;
class DecalProjector;
class ModularWheel;
class Particles;
class RealtimeCarLights;
class Text3D;
class WheelInventoryItem;
struct BaseCarData;
struct Car;

// A car that can be seen. Its record decides the paint, the plate and all that is mounted on it.
class Car3DModel : public BaseAddLightsObj {
public:
    enum class SpecialCarType { None, Monster };
    struct MaterialStringPair {
        std::string matchString; // in lower case
        AssetPtr<Material> material;
    };

    std::vector<Ref<Object>> carWheels; // front left, front right, rear left, rear right
    std::vector<Ref<Particles>> wheelParticles;
    std::vector<Ref<Text3D>> plates;    // each on an object of its own
    std::vector<Ref<Renderer>> renders; // the body first
    AssetPtr<WheelInventoryItem> defaultWheels;
    Ref<Object> shadowTransform;
    bool largeCar = false;
    float extraLength = 0; // of long vehicles
    SpecialCarType currentSpecialCarType = SpecialCarType::None;
    std::vector<Vec3> wheelOffsets; // where the wheels sat when they were made
    std::function<void()> OnWheelsInstantiated;

    // Dresses the model as the record says; as often as one likes.
    void SetCar(const Car& c, const AssetPtr<Shader>& newShader = nullptr);
    void SetCar(const BaseCarData& c, const AssetPtr<Shader>& newShader = nullptr);
    // As it is painted, or as it came.
    static const CarColor& ColorOf(const BaseCarData& car);
    // None for what is no colour of the palette.
    static const CarColor* ColorOf(const BaseInventoryItem* item);
    void SetCarColor(const CarColor& c, const AssetPtr<Shader>& newShader = nullptr);
    void SetPlate(const std::string& plateString);
    void SetPlateFontSize(float size);
    void DisablePlates();

    // By its key. Unless it may overwrite, what is mounted or stuck there already stays.
    void AddAccessory(const std::string& key, bool includeBuckets = true, bool overwrite = true);
    void RemoveAccessory(const std::string& key);
    void ResetAccessories() { mountedItems.RemoveAll(); }
    void RestRims();
    void ResetDecals();
    void SetDecal(const AssetPtr<Decal>& decal, const Color& color);
    void RemoveDecal();
    bool HasAccessoryOn(const std::string& mount) const { return mountedItems.IsTaken(mount); }
    // By its name, switched on or not; none when there is none.
    Object* GetAccessoryPlacementTransform(const std::string& name) const;

    void InstantiateDefaultWheels(bool shouldInstantiateMaterials);
    bool WheelsInstantiated() const { return _wheelsInstantiated; }
    std::vector<Object*> GetAllWheels() const;
    // Its height. It is measured once, until it is reset.
    float WheelSize();
    void ResetWheelSize() { _wheelSize = -1; }

    Renderer& GetCarBodyRenderer() const { return *renders.at(0); }
    std::vector<Object*> GetCarLights() const;

    void CarJump(bool withSound) { pose.Jump(withSound); }
    void CarShake(float time, float delay) { pose.Shake(time, delay); }
    void SetCarPose(int newPose) { pose.Set(newPose); }
    void ReturnToOriginalRotation() { pose.Return(); }
    void AddRotationToWheels(float speed) { pose.TurnWheels(speed); }
    void RemoveRotationFromWheels() { pose.StopWheels(); }
    void AddRotationOffset(float offset) { pose.SteerWheels(offset); }
    void RemoveRandomCarMovement();
    void RemoveWheelSmoke();

    void SetRotateWheelsBasedOnDistance(bool set) { _rotateWheels = set; }
    void SetListenForRotation(bool set) { _listenForRotation = set; }
    // What is mounted on the car sways with it.
    void SetCarRotation(float f) { mountedItems.SetCarRotation(f); }
    void SetCarVelocityAndAcceleration(const Vec3& velocity, const Vec3& acceleration) {
        mountedItems.SetCarVelocityAndAcceleration(velocity, acceleration);
    }

    // Other looks.
    void SetGhostColor(const AssetPtr<Material>& body, const AssetPtr<Material>& detail,
                       const AssetPtr<Material>& glass, const AssetPtr<Material>& accessory,
                       const AssetPtr<Material>& wheelGrip);
    static void SetGhostOpacity(float newOpacity); // of all ghosts
    void OverrideMaterialsToColor(const Color& color);
    static void ReplaceMaterials(Renderer& renderer, const std::vector<MaterialStringPair>& materialsToUse);
    void SetCarMaterialRenderQueue(int order);
    void SetShadowCastersEnabled(bool set);
    void SetToLayer(int layer);
    void ScaleBy(float scale);
    void CreateShadow(bool setToYZero);
    Object* AddTagBackground(const CarTag* carTag, const Transform* lookAtTransform);

    // Puts it on springs.
    void AddSuspensionPhysics();
    void AddSuspensionPhysicsv2();

    RealtimeCarLights& AddRealtimeCarLights();
    void SetShouldCheckTrackVariant(bool set) override;
    void SetLensFlairCameraTransform(Object& cameraTransform) override;
    Object& GetParentTransform() override { return *GetCarBodyRenderer().object; }
    void AddLights(const MVCarHandler* carHandler = nullptr) override;
    void RemoveLights(bool immediate) override;
    void ShowLights(bool set) override;

    void OnStarted() override;
    void OnUpdate() override;
    void OnDestroyed() override;

private:
    void InstantiateMaterials();
    void CreateDefaultWheel(Object& slot, bool rotated);
    void AssignFlippedMaterials(const Object& slot, ModularWheel& wheel);
    void Mount(const AccessoryInventoryItem& item, bool overwrite);
    void SetWheels(const WheelInventoryItem& item);
    void RotateWheels();

    std::vector<Ref<Object>> _extraVisualsWheels; // they only show a wheel
    std::vector<Ref<ModularWheel>> _defaultWheelList;
    Ref<Object> accessoryParent; // its children are the mount points
    std::vector<Ref<DecalProjector>> decalProjectors;
    Ref<RealtimeCarLights> _realtimeLights;

    AssetPtr<Material> carBodyMaterial, carDetailMaterial, carGlassMaterial, wheelsRight, wheelsLeft;
    MountedItems mountedItems;

    bool _materialsInstantiated = false, _wheelsInstantiated = false;
    CarPose pose{*this};
    float _wheelSize = -1;
    int _thisDecalLayer = 0; // 0: none
    bool hasDecal = false;
    bool _rotateWheels = false, _listenForRotation = true;
    Vec3 lastPosition{0, 0, 0};
    float _lastRotationY = 0;

    SCENE_FIELDS(defaultWheels, renders, carWheels, _extraVisualsWheels, wheelParticles, plates,
                 shadowTransform, largeCar, accessoryParent, decalProjectors, extraLength, _realtimeLights)
};
