#include "game/visuals/cars/MountedItems.h"
#include "engine/render/Renderer.h"
#include "engine/scene/assets/Template.h"
#include "game/visuals/items/BaseCarAccessory.h"
#include "game/visuals/items/InventoryItems.h"
#include "game/visuals/lights/BaseAddLightsObj.h"

BaseCarAccessory& MountedItems::Add(const AccessoryInventoryItem& item, Object& place,
                                    bool checksTrackVariant) {
    Object& made = item.inventoryPrefab.LoadNow()->Instantiate(&place);
    made.name = item.key;
    made.transform.SetLocalScale(1);
    made.transform.SetLocalPosition(item.offsetVector);
    made.transform.SetLocalRotation(NoRotation);

    Item& mounted = items[item.transformPlacement];
    mounted = {&made, made.Get<BaseCarAccessory>(), {}, made.Get<BaseAddLightsObj>()};
    if (auto* movement = made.Get<IAccessoryMovement>())
        mounted.movement.Assign(movement, dynamic_cast<Component&>(*movement).GetIdentity());
    if (mounted.lights) mounted.lights->SetShouldCheckTrackVariant(checksTrackVariant);
    return *mounted.accessory;
}

void MountedItems::Remove(const std::string& mount) {
    Item* item = items.Find(mount);
    if (item && item->object) item->object->Destroy();
    items.erase(mount);
}

void MountedItems::RemoveAll() {
    for (auto& [mount, item] : items)
        if (item.object) item.object->Destroy();
    items.clear();
}

std::vector<Renderer*> MountedItems::Renderers() const {
    std::vector<Renderer*> all;
    for (auto& [mount, item] : items)
        for (auto& renderer : item.accessory->Renderes()) all.push_back(&*renderer);
    return all;
}

void MountedItems::SetCarRotation(float rotation) const {
    for (auto& [mount, item] : items)
        if (item.movement) item.movement->UpdateCarRotation(rotation);
}

void MountedItems::SetCarVelocityAndAcceleration(const Vec3& velocity, const Vec3& acceleration) const {
    for (auto& [mount, item] : items) {
        if (!item.movement) continue;
        item.movement->UpdateCarVelocity(velocity);
        item.movement->UpdateCarAcceleration(acceleration);
    }
}

void MountedItems::SetShouldCheckTrackVariant(bool set) const {
    for (auto& [mount, item] : items)
        if (item.lights) item.lights->SetShouldCheckTrackVariant(set);
}

void MountedItems::SetLensFlairCameraTransform(Object& cameraTransform) const {
    for (auto& [mount, item] : items)
        if (item.lights) item.lights->SetLensFlairCameraTransform(cameraTransform);
}

void MountedItems::ShowLights(bool set) const {
    for (auto& [mount, item] : items)
        if (item.lights) item.lights->ShowLights(set);
}
