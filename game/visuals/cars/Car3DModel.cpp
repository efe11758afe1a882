#include "game/visuals/cars/Car3DModel.h"
#include "engine/core/time/Clock.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/effects/Particles.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text3D.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/CarColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/visuals/cars/CarMaterialNames.h"
#include "game/visuals/cars/motion/RandomCarMovement.h"
#include "game/visuals/cars/wheels/ModularWheel.h"
#include "game/visuals/cars/wheels/SuspensionCar.h"
#include "game/visuals/decals/DecalHandler.h"
#include "game/visuals/decals/DecalProjector.h"
#include "game/visuals/items/BaseCarAccessory.h"
#include "game/visuals/items/InventoryItems.h"
#include "game/visuals/lights/RealtimeCarLights.h"
#include <algorithm>

REGISTER_COMPONENT(Car3DModel, BaseAddLightsObj);

using ItemType = BaseInventoryItem::ItemType;

static const BaseInventoryItem* FindItem(const std::string& key) {
    return MVManagers::instance->mvPlayerinventory->GetAccessory(key);
}

const CarColor* Car3DModel::ColorOf(const BaseInventoryItem* item) {
    auto* bucket = dynamic_cast<const ColorInventoryItem*>(item);
    auto& palette = MVManagers::instance->colorHandler->carColors;
    return bucket && size_t(bucket->colorIndex) < palette.size() ? palette[size_t(bucket->colorIndex)].Get()
                                                                 : nullptr;
}

void Car3DModel::OnStarted() {
    InstantiateDefaultWheels(true);
    pose.TakeStart();
    CheckTrackVariant();
}

void Car3DModel::OnDestroyed() { DecalHandler::ReturnDecalLayer(_thisDecalLayer); }

void Car3DModel::OnUpdate() {
    if (_rotateWheels) RotateWheels();
    if (!_listenForRotation) return;
    float rotation = GetTransform().EulerAngles().y;
    SetCarRotation(DeltaAngle(rotation, _lastRotationY) * Clock::FrameTime());
    _lastRotationY = rotation;
}

void Car3DModel::RotateWheels() {
    float way = glm::distance(GetTransform().Position(), lastPosition);
    lastPosition = GetTransform().Position();
    float angle = way * 0.02f / GetTransform().LocalScale().x * Degrees;
    for (size_t i = 0; i < std::min(carWheels.size(), _defaultWheelList.size()); ++i)
        if (_defaultWheelList[i]) _defaultWheelList[i]->GetTransform().Turn(Right, angle);
}

// All painted parts share one material of this car's own, and so do all details.
void Car3DModel::InstantiateMaterials() {
    _lastRotationY = GetTransform().EulerAngles().y;
    for (auto& renderer : renders) {
        if (!renderer) continue;
        auto materials = renderer->OwnMaterials();
        for (auto& material : materials) {
            AssetPtr<Material>* shared = CarMaterialNames::IsBody(material)      ? &carBodyMaterial
                                         : CarMaterialNames::IsDetails(material) ? &carDetailMaterial
                                                                                 : nullptr;
            if (!shared) continue;
            if (!*shared) *shared = material;
            material = *shared;
        }
        renderer->SetMaterials(materials);
    }
    _materialsInstantiated = true;
}

void Car3DModel::InstantiateDefaultWheels(bool shouldInstantiateMaterials) {
    if (_wheelsInstantiated) return;
    if (shouldInstantiateMaterials && !_materialsInstantiated) InstantiateMaterials();
    _wheelsInstantiated = true;
    if (defaultWheels) {
        for (size_t i = 0; i < carWheels.size(); ++i) {
            if (carWheels[i]->ChildCount() > 0) carWheels[i]->Child(0).DestroyNow();
            CreateDefaultWheel(*carWheels[i], i % 2 == 1);
        }
        for (auto& slot : _extraVisualsWheels) CreateDefaultWheel(*slot, false);
    }
    wheelOffsets.clear();
    for (auto& wheel : carWheels) wheelOffsets.push_back(wheel->transform.LocalPosition());
    if (OnWheelsInstantiated) OnWheelsInstantiated();
}

void Car3DModel::CreateDefaultWheel(Object& slot, bool rotated) {
    Object& made = defaultWheels->inventoryPrefab.LoadNow()->Instantiate(&slot);
    made.MakeFirst();
    made.transform.SetLocalScale(1);
    made.transform.SetLocalPosition(Vec3(0));
    made.transform.SetLocalEuler({0, rotated ? 0.0f : 180.0f, 0});
    ModularWheel& wheel = *made.Get<ModularWheel>();
    AssignFlippedMaterials(slot, wheel);
    wheel.LoadFromAsset(*defaultWheels);
    wheel.ScaleWheel(slot);
    if (auto* placeholder = slot.Get<Renderer>()) placeholder->SetEnabled(false);
    _defaultWheelList.emplace_back(&wheel);
}

// The tread's pattern points forward on both sides.
void Car3DModel::AssignFlippedMaterials(const Object& slot, ModularWheel& wheel) {
    bool isRight = slot.transform.LocalPosition().x >= 0;
    AssetPtr<Material>& material = isRight ? wheelsRight : wheelsLeft;
    if (!material) {
        material = wheel.sharedTireMaterial->Copy();
        material->name = isRight ? "wheels Right" : "wheels Left";
        material->SetFloat("_isFlipped", isRight ? 1 : 0);
    }
    wheel.SetWheelmaterial(material);
}

void Car3DModel::SetWheels(const WheelInventoryItem& item) {
    for (auto& wheel : _defaultWheelList)
        if (wheel) wheel->LoadFromAsset(item);
}

std::vector<Object*> Car3DModel::GetAllWheels() const {
    std::vector<Object*> all;
    for (auto* list : {&carWheels, &_extraVisualsWheels})
        for (auto& wheel : *list) all.push_back(wheel.Get());
    return all;
}

float Car3DModel::WheelSize() {
    if (carWheels.empty()) return 0;
    const Object& wheel = *carWheels[0];
    if (_wheelSize == -1) _wheelSize = wheel.Get<MeshRenderer>()->MeshBounds().Size().y;
    if (currentSpecialCarType != SpecialCarType::Monster || wheel.ChildCount() == 0) return _wheelSize;
    return _wheelSize * wheel.Child(0).transform.LocalScale().y / 30;
}

void Car3DModel::SetCar(const Car& c, const AssetPtr<Shader>& newShader) { SetCar(*c.carData, newShader); }

const CarColor& Car3DModel::ColorOf(const BaseCarData& car) {
    for (const std::string& key : car.accessories)
        if (const CarColor* color = ColorOf(FindItem(key))) return *color;
    return MVManagers::instance->colorHandler->GetCarColor(car);
}

void Car3DModel::SetCar(const BaseCarData& c, const AssetPtr<Shader>& newShader) {
    InstantiateDefaultWheels(true);
    SetCarColor(ColorOf(c), newShader);
    SetPlate(c.custom_plate);
    ResetAccessories();
    RestRims();
    ResetDecals();
    for (const std::string& key : c.accessories) AddAccessory(key, false, true);
}

void Car3DModel::SetCarColor(const CarColor& c, const AssetPtr<Shader>& newShader) {
    if (!_materialsInstantiated) InstantiateMaterials();
    if (!c.carColorTexture || !carBodyMaterial) return;
    carBodyMaterial->SetTexture(c.carColorTexture);
    if (newShader) carBodyMaterial->shader = newShader;
}

void Car3DModel::SetPlate(const std::string& plateString) {
    for (auto& plate : plates)
        if (plate) plate->SetText(plateString);
}

void Car3DModel::SetPlateFontSize(float size) {
    for (auto& plate : plates) {
        if (!plate) continue;
        plate->SetFits(false);
        plate->SetWraps(false);
        plate->SetSize(size);
    }
}

void Car3DModel::DisablePlates() {
    for (auto& plate : plates)
        if (plate) plate->object->Parent()->SetActive(false);
}

Object* Car3DModel::GetAccessoryPlacementTransform(const std::string& name) const {
    return accessoryParent ? accessoryParent->Find(name) : nullptr;
}

void Car3DModel::AddAccessory(const std::string& key, bool includeBuckets, bool overwrite) {
    const BaseInventoryItem* item = FindItem(key);
    if (!item) return;
    if (auto* accessory = dynamic_cast<const AccessoryInventoryItem*>(item)) Mount(*accessory, overwrite);
    if (const CarColor* color = ColorOf(item); color && includeBuckets) SetCarColor(*color);
    if (auto* sticker = dynamic_cast<const StickerInventoryItem*>(item); sticker && (overwrite || !hasDecal))
        SetDecal(MVManagers::instance->decalHandler->GetDecal(sticker->stickerKey), sticker->stickerColor);
    if (auto* wheels = dynamic_cast<const WheelInventoryItem*>(item)) SetWheels(*wheels);
}

void Car3DModel::RemoveAccessory(const std::string& key) {
    const BaseInventoryItem* item = FindItem(key);
    if (!item) return;
    if (auto* accessory = dynamic_cast<const AccessoryInventoryItem*>(item))
        mountedItems.Remove(accessory->transformPlacement);
    if (item->itemType == ItemType::STICKERS) RemoveDecal();
    if (item->itemType == ItemType::WHEELS) RestRims();
}

void Car3DModel::Mount(const AccessoryInventoryItem& item, bool overwrite) {
    if (!accessoryParent || (!overwrite && HasAccessoryOn(item.transformPlacement))) return;
    mountedItems.Remove(item.transformPlacement);
    Object* place = accessoryParent->Find(item.transformPlacement, true);
    if (!place) return;
    // Some cars want an item in a size of their own.
    if (Object* scaled = place->Find("scale_" + item.key)) place = scaled;
    BaseCarAccessory& accessory = mountedItems.Add(item, *place, _shouldCheckTrackVariant);
    accessory.SetMaterials(carBodyMaterial, carDetailMaterial);
    accessory.Instantiate();
}

void Car3DModel::RestRims() {
    if (defaultWheels) SetWheels(*defaultWheels);
}

void Car3DModel::ResetDecals() {
    for (auto& projector : decalProjectors) projector->DisableDecal();
}

void Car3DModel::RemoveDecal() {
    hasDecal = false;
    ResetDecals();
}

void Car3DModel::SetDecal(const AssetPtr<Decal>& decal, const Color& color) {
    using enum Decal::DecalPlacement;
    if (!decal) return;
    hasDecal = true;
    if (_thisDecalLayer == 0) _thisDecalLayer = DecalHandler::GetDecalLayer();
    GetCarBodyRenderer().object->layer = _thisDecalLayer;
    for (auto& projector : decalProjectors) {
        projector->SetToLayer(_thisDecalLayer);
        bool fits = decal->decalPlacement == LEFTANDRIGHT ? projector->placement != TOP
                                                          : projector->placement == decal->decalPlacement;
        if (!fits)
            projector->DisableDecal();
        else if (decal->fullColor)
            projector->SetDecal(decal);
        else
            projector->SetDecal(decal, color);
    }
}

void Car3DModel::RemoveRandomCarMovement() {
    auto* movement = Get<RandomCarMovement>();
    if (!movement) return;
    Tweens::Value(movement, movement->yOffset, 0, 0.5f, [movement](float offset) {
        movement->yOffset = offset;
    }).OnComplete([movement] { movement->Destroy(); });
}

void Car3DModel::RemoveWheelSmoke() {
    for (auto& particles : wheelParticles)
        if (particles) particles->emits = false;
}

void Car3DModel::ReplaceMaterials(Renderer& renderer, const std::vector<MaterialStringPair>& materialsToUse) {
    auto materials = renderer.SharedMaterials();
    for (auto& material : materials)
        for (auto& pair : materialsToUse)
            if (CarMaterialNames::HasLower(material, pair.matchString)) material = pair.material;
    renderer.SetMaterials(materials);
}

// The car's own colours stay.
static void TakeGhostLook(Material& material, const Material& ghost) {
    material.shader = ghost.shader;
    material.SetTexture("_DitherTexture", ghost.GetTexture("_DitherTexture"));
    material.SetTextureScale("_DitherTexture", ghost.GetTextureScale("_DitherTexture"));
}

void Car3DModel::SetGhostColor(const AssetPtr<Material>& body, const AssetPtr<Material>& detail,
                               const AssetPtr<Material>& glass, const AssetPtr<Material>& accessory,
                               const AssetPtr<Material>& wheelGrip) {
    if (carBodyMaterial) TakeGhostLook(*carBodyMaterial, *body);
    if (carDetailMaterial) TakeGhostLook(*carDetailMaterial, *detail);
    auto materials = GetCarBodyRenderer().SharedMaterials();
    for (auto& material : materials) {
        if (!CarMaterialNames::IsGlass(material)) continue;
        if (!carGlassMaterial) {
            carGlassMaterial = material->Copy();
            TakeGhostLook(*carGlassMaterial, *glass);
        }
        material = carGlassMaterial;
    }
    GetCarBodyRenderer().SetMaterials(materials);
    for (Renderer* part : mountedItems.Renderers()) ReplaceMaterials(*part, {{"accessories", accessory}});
    for (Object* slot : GetAllWheels())
        if (slot->ChildCount() > 0)
            for (Renderer* part : slot->Child(0).GetAllInChildren<Renderer>(true))
                ReplaceMaterials(*part, {{"accessories", accessory}, {"wheel", wheelGrip}});
    if (_thisDecalLayer != 0)
        for (auto& projector : decalProjectors) projector->SetGhost();
}

void Car3DModel::SetGhostOpacity(float newOpacity) { Properties::Global().SetFloat("_Opacity", newOpacity); }

void Car3DModel::OverrideMaterialsToColor(const Color& color) {
    if (!_materialsInstantiated) InstantiateMaterials();
    auto& colors = *MVManagers::instance->colorHandler;
    carBodyMaterial = colors.fullColor3DMaterial->Copy();
    carBodyMaterial->SetColor(color);
    auto glass = colors.transparentColor3DMaterial->Copy();
    glass->SetColor(color.WithAlpha(0.6f));
    DisablePlates();
    for (auto& renderer : renders) {
        auto materials = renderer->SharedMaterials();
        for (auto& material : materials)
            material = CarMaterialNames::IsGlass(material) ? glass : carBodyMaterial;
        renderer->SetMaterials(materials);
    }
    for (auto& wheel : _defaultWheelList) wheel->SetOverrideMaterial(carBodyMaterial);
}

void Car3DModel::SetCarMaterialRenderQueue(int order) {
    for (auto* material : {&carBodyMaterial, &carDetailMaterial})
        if (*material) (*material)->queue = order;
}

void Car3DModel::SetShadowCastersEnabled(bool set) {
    GetCarBodyRenderer().castsShadows = set;
    for (Object* wheel : GetAllWheels()) // else four rings would be left
        for (Renderer* renderer : wheel->GetAllInChildren<Renderer>(true)) renderer->castsShadows = set;
    for (Renderer* part : mountedItems.Renderers()) part->castsShadows = set;
}

void Car3DModel::SetToLayer(int layer) {
    for (auto& renderer : renders) renderer->object->layer = layer;
    for (auto& plate : plates) plate->object->layer = layer;
    for (auto& wheel : _defaultWheelList) wheel->object->layer = wheel->RimRenderer().object->layer = layer;
}

void Car3DModel::ScaleBy(float scale) {
    GetTransform().SetLocalScale(GetTransform().LocalScale() * scale);
    for (auto& projector : decalProjectors) projector->ScaleBy(scale);
    if (_realtimeLights) _realtimeLights->PlaceOnCar(*this);
}

void Car3DModel::CreateShadow(bool setToYZero) {
    if (!MVManagers::instance) return; // the scene is run alone
    const Renderer& body = GetCarBodyRenderer();
    Vec3 extents = body.MeshBounds().extents;
    Object& shadow = MVManagers::instance->mvCarhandler->carShadowTemplate.LoadNow()->Instantiate(object);
    Transform& place = shadow.transform;
    place.SetLocalPosition({0, 0, body.GetTransform().LocalPosition().z});
    if (setToYZero) place.SetPosition({place.Position().x, 0, place.Position().z});
    place.SetLocalRotation(NoRotation);
    place.SetLocalScale(extents / 5.0f + Vec3(2, 0, 0));
}

Object* Car3DModel::AddTagBackground(const CarTag* carTag, const Transform* lookAtTransform) {
    Object* roof = GetAccessoryPlacementTransform("roof_pos");
    if (!carTag || !roof) return nullptr;
    Object& tagObject = Object::Create("Car_Tag_" + std::string(NameOf(carTag->tag)), roof);
    tagObject.transform.SetLocalPosition({0, 10, 0});
    if (lookAtTransform) tagObject.transform.LookAt(lookAtTransform->Position());
    auto& sprite = tagObject.Add<SpriteRenderer>();
    sprite.SetSprite(carTag->tagSprite);
    sprite.SetColor(carTag->tagColor);
    sprite.sortingOrder = -1;
    sprite.isFlipped = true;
    return &tagObject;
}

void Car3DModel::AddSuspensionPhysics() {
    Object& rig =
        MVManagers::instance->mvCarhandler->physicsSuspensionTemplate.LoadNow()->Instantiate(object);
    rig.SetParent(object->Parent());
    rig.transform.SetLocalScale(rig.transform.LocalScale() * 100.0f);
    float height = GetCarBodyRenderer().GetTransform().LocalPosition().y;
    object->SetParent(&rig);
    GetTransform().SetLocalPosition({0, height * 0.8f / -100, 0});
    rig.Get<SuspensionCar>()->Instantiate(*this);
}

void Car3DModel::AddSuspensionPhysicsv2() {
    Object& rig =
        MVManagers::instance->mvCarhandler->physicsSuspensionTemplate.LoadNow()->Instantiate(object);
    if (shadowTransform) shadowTransform->SetParent(nullptr);
    rig.transform.SetLocalPosition({0, 0.56f, 0});
    rig.SetParent(object->Parent());
    rig.transform.SetLocalScale(rig.transform.LocalScale() * 100.0f);
    object->SetParent(&rig);
    GetTransform().SetLocalPosition({0, -0.56f, 0});
    rig.Get<SuspensionCar>()->Instantiate(*this);
}

std::vector<Object*> Car3DModel::GetCarLights() const {
    std::vector<Object*> lights;
    for (auto& light : _carLights)
        if (light) lights.push_back(light->object);
    return lights;
}

RealtimeCarLights& Car3DModel::AddRealtimeCarLights() {
    auto prefab = MVManagers::instance->mvCarhandler->realtimeCarLightsTemplate.LoadNow();
    auto& lights = *prefab->Instantiate(object).Get<RealtimeCarLights>();
    lights.PlaceOnCar(*this);
    return lights;
}

void Car3DModel::AddLights(const MVCarHandler* carHandler) {
    BaseAddLightsObj::AddLights(carHandler);
    if (_realtimeLights) _realtimeLights->SetLights(true);
}

void Car3DModel::RemoveLights(bool immediate) {
    BaseAddLightsObj::RemoveLights(immediate);
    if (_realtimeLights) _realtimeLights->SetLights(false);
}

void Car3DModel::ShowLights(bool set) {
    BaseAddLightsObj::ShowLights(set);
    mountedItems.ShowLights(set);
}

void Car3DModel::SetShouldCheckTrackVariant(bool set) {
    BaseAddLightsObj::SetShouldCheckTrackVariant(set);
    mountedItems.SetShouldCheckTrackVariant(set);
}

void Car3DModel::SetLensFlairCameraTransform(Object& cameraTransform) {
    BaseAddLightsObj::SetLensFlairCameraTransform(cameraTransform);
    mountedItems.SetLensFlairCameraTransform(cameraTransform);
}
