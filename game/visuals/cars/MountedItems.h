#pragma once
#include "engine/core/OrderedMap.h"
#include "engine/scene/Object.h"

class AccessoryInventoryItem;
class BaseAddLightsObj;
class BaseCarAccessory;
class IAccessoryMovement;
class Renderer;

// What is mounted on a car: one item at each mount point. It sways with the car, and some of it shines.
class MountedItems {
public:
    bool IsTaken(const std::string& mount) const { return items.contains(mount); }
    // The car still has to dress it, and to tell it that it stands.
    BaseCarAccessory& Add(const AccessoryInventoryItem& item, Object& place, bool checksTrackVariant);
    void Remove(const std::string& mount);
    void RemoveAll();
    std::vector<Renderer*> Renderers() const;

    void SetCarRotation(float rotation) const;
    void SetCarVelocityAndAcceleration(const Vec3& velocity, const Vec3& acceleration) const;
    void SetShouldCheckTrackVariant(bool set) const;
    void SetLensFlairCameraTransform(Object& cameraTransform) const;
    void ShowLights(bool set) const;

private:
    struct Item {
        Ref<Object> object;
        Ref<BaseCarAccessory> accessory;
        Ref<IAccessoryMovement> movement; // most have none, and no lights
        Ref<BaseAddLightsObj> lights;
    };
    OrderedMap<std::string, Item> items; // by mount point
};
