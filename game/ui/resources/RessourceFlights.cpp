#include "game/ui/resources/RessourceFlights.h"
#include "engine/core/Log.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/screen/Quality.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/TopMargin.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/BaseInventoryItem.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/items/AccessoryCard.h"
#include "game/visuals/CameraExtensions.h"
#include <algorithm>

REGISTER_COMPONENT(RessourceFlights);

static constexpr float Distance = 10; // from the camera
static constexpr int MostIcons = 50;

void RessourceFlights::DisableMoveUpRessourcesAfter(float seconds) {
    disableAfter = Clock::Time() + seconds;
    Camera& camera = *_moveUpRessourcesCamera;
    if (!camera.target)
        camera.target = MakeAsset<RenderTexture>(RenderTexture::Settings{
            .depthBits = 16, .samples = Quality::samples, .name = "MVResources", .sizeFrom = Screen::Size});
    camera.object->SetActive(true);
    CameraExtensions::SetHorizontalFOV(camera, 17);
    _moveUpRessourcesRawImage->SetTexture(camera.target.Shared());
    _moveUpRessourcesRawImage->object->SetActive(true);
}

void RessourceFlights::OnUpdate() {
    if (Clock::Time() > disableAfter) EndFlights();
    // It shows the whole screen.
    _moveUpRessourcesRawImage->object->GetRect().SetTopInset(-TopMargin::Total());
}

void RessourceFlights::EndFlights() {
    if (!_moveUpRessourcesRawImage->object->IsActive()) return;
    _moveUpRessourcesRawImage->object->SetActive(false);
    _moveUpRessourcesCamera->object->SetActive(false);
    _moveUpRessourcesCamera->target->Release();
    for (auto& icon : std::exchange(_currentRessourceObjects, {}))
        if (icon && icon->IsActive()) icon->Destroy();
}

void RessourceFlights::SpawnCustom3DObj(Object& thing) {
    DisableMoveUpRessourcesAfter(6);
    thing.SetParent(_moveUpRessourceParent.Get());
}

Vec3 RessourceFlights::InWorld(const Object* thing, float yOffset) const {
    Vec2 place = Vec2(Screen::Size()) / 2.0f + Vec2(0, 100);
    if (thing) place = Vec2(thing->transform.Position()) + Vec2(0, yOffset);
    return _moveUpRessourcesCamera->FromPixels(Vec3(place, Distance));
}

static float SizeOnScreen() {
    return std::min(MVscreenresolutionHelper::AspectRatioOfsettFromCanvas(), 1.0f);
}

void RessourceFlights::Spawn3DRessource(const Flight& flight) {
    DisableMoveUpRessourcesAfter(flight.delayMax + 2);
    for (int i = std::clamp(flight.amount, 0, MostIcons); i > 0; --i) {
        Object& icon = TakeIcon(flight.type, flight.extra);
        _currentRessourceObjects.emplace_back(&icon);
        Place(icon, flight);
        Fly(icon, flight);
    }
}

const AssetPtr<Template>& RessourceFlights::TemplateOf(RessourcesIcons type) const {
    switch (type) {
    case RessourcesIcons::GREENS:
        return Random::Of(greens);
    case RessourcesIcons::TOOLS:
        return Random::Of(tools);
    case RessourcesIcons::PARTS:
        return Random::Of(parts);
    case RessourcesIcons::ITEM:
        return item;
    case RessourcesIcons::CARS:
        return parking;
    default:
        Log::Failure("The fall-back icon flies for " + std::string(NameOf(type)) +
                     ", which should have its own");
        return fallback;
    }
}

Object& RessourceFlights::TakeIcon(RessourcesIcons type, const std::string& extra) {
    auto& idle = _ressourcesObjects.at(size_t(type));
    std::erase_if(idle, [](auto& icon) { return !icon; });
    Object* icon =
        idle.empty() ? &TemplateOf(type)->Instantiate(_moveUpRessourceParent.Get()) : idle.front().Get();
    if (!idle.empty()) idle.erase(idle.begin());
    icon->SetActive(true);
    bool isItem = type == RessourcesIcons::ITEM && !extra.empty();
    auto* known = isItem ? MVManagers::instance->mvPlayerinventory->GetAccessory(extra) : nullptr;
    if (known) icon->GetInChildren<AccessoryCard>()->SetToAccessory(*known);
    return *icon;
}

void RessourceFlights::Place(Object& icon, const Flight& flight) const {
    float size = SizeOnScreen();
    Vec3 place = InWorld(flight.from.Get(), flight.yOffset);
    Tweens::Cancel(icon);
    if (flight.type == RessourcesIcons::ITEM) {
        icon.transform.SetLocalScale(0.6f * size);
        icon.transform.SetLocalRotation(NoRotation);
    } else {
        icon.transform.SetLocalScale(size);
        place += Random::InsideSphere() * (0.1f * size);
        icon.transform.SetLocalRotation(LookRotation(Random::Direction()));
    }
    icon.transform.SetPosition(place);
}

// A burst out of the source, then up to the counter.
void RessourceFlights::Fly(Object& icon, const Flight& flight) {
    float delay = Random::Range(flight.delayMin, flight.delayMax), time = Random::Range(0.4f, 0.6f);
    Vec3 burst = Random::InsideSphere() * (0.6f * flight.randomPositionMultiplier);
    Vec3 offset = Random::InsideSphere() * (0.25f * flight.randomPositionMultiplier) * Vec3(1, 0, 1);
    Tweens::MoveLocal(icon, icon.transform.LocalPosition() + burst, time)
        .With(Ease::QuadOut)
        .Unscaled()
        .OnComplete([=, this, &icon] {
            const Object& target = flight.overwriteMoveTo
                                       ? *flight.overwriteMoveTo
                                       : MVResources::instance->GetRessourcesTransform(flight.type);
            Tweens::Move(icon, InWorld(&target, 0) + offset, time)
                .Delay(delay)
                .With(Ease::QuadInOut)
                .Unscaled();
            Tweens::Scale(icon, 0.05f, 0.15f)
                .Delay(delay + time - 0.1f)
                .Unscaled()
                .OnComplete([=, this, &icon] { Arrive(icon, flight); });
        });
}

void RessourceFlights::Arrive(Object& icon, const Flight& flight) {
    MVResources::instance->PopRessource(flight.type);
    _ressourcesObjects.at(size_t(flight.type)).emplace_back(&icon);
    icon.SetActive(false);
    if (flight.onDone) flight.onDone();
}

Object& RessourceFlights::SpawnModel(const Template& model, const Object& at, float yOffset, float size) {
    Object& made = model.Instantiate(_moveUpRessourceParent.Get());
    made.transform.SetPosition(InWorld(&at, yOffset));
    made.transform.SetLocalScale(size * SizeOnScreen());
    return made;
}
