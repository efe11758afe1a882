#pragma once
#include "engine/scene/Component.h"

class Material;
class Renderer;
template <class T> class AssetPtr;

// Something that is mounted on a car.
class BaseCarAccessory : public Component {
public:
    const std::vector<Ref<Renderer>>& Renderes() const { return _renderes; }
    // All that it is made of, in place of those that its file names.
    void FindRenderes();
    // Name tags float above it.
    virtual float Height() const;
    // Its painted parts take the car's colour.
    void SetMaterials(const AssetPtr<Material>& carBodyMaterial, const AssetPtr<Material>& carDetailMaterial);
    // Once it stands on its mount point.
    virtual void Instantiate() {}

private:
    std::vector<Ref<Renderer>> _renderes;

    SCENE_FIELDS(_renderes)
};

// Accessories that follow the car's motion.
class IAccessoryMovement {
public:
    virtual ~IAccessoryMovement() = default;
    virtual void UpdateCarVelocity(const Vec3& velocity) = 0;
    virtual void UpdateCarAcceleration(const Vec3& acceleration) = 0;
    virtual void UpdateCarRotation(float rotation) = 0;
};
