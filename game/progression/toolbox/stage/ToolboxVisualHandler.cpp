/*
 * Builds the room, box and cards for one opening and moves them when the visualizer asks.
 * SpawnToolbox has to come first, because the cards need the visualizer and the spawn place it
 * sets. Cards are created hidden and kept in a list, which ShowNextCard walks with an index that
 * only goes forward. A second camera follows the real one and is what the cards are aligned to.
 */
#include "game/progression/toolbox/stage/ToolboxVisualHandler.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/rig/Director.h"
#include "engine/scene/motion/Tween.h"
#include "game/data/cars/CarData.h"
#include "game/progression/toolbox/cards/ToolboxCard.h"
#include "game/progression/toolbox/opening/ToolboxVisualizer.h"
#include "game/progression/toolbox/stage/ToolboxAnimator.h"
#include "game/progression/toolbox/stage/ToolboxCamera.h"
#include "game/progression/toolbox/stage/ToolboxGraphics.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/visuals/decoration/movers/LoopMovement.h"
#include <algorithm>

REGISTER_COMPONENT(ToolboxVisualHandler);

void ToolboxVisualHandler::SpawnToolbox(ToolboxVisualizer& owner, const Toolbox& toolbox,
                                        const Template& model) {
    visualizer = &owner;
    toolboxGraphics = model.Instantiate(object).Get<ToolboxGraphics>();
    // A model may bring its own camera rig. It must replace the old one before the look-at place
    // is set, or that would go to the destroyed rig.
    if (auto& rig = toolboxGraphics->overwriteCameraPrefab) {
        _ToolboxCamera->object->Destroy();
        _ToolboxCamera = rig->Instantiate(object).Get<ToolboxCamera>();
    }
    if (auto& place = toolboxGraphics->cameraLookAtPos) _ToolboxCamera->SetLookAtTransform(*place);
    if (auto& place = toolboxGraphics->itemSpasnPos)
        accessorySpawn->transform.SetPosition(place->transform.Position());
    BuildRoom(toolbox);
}

void ToolboxVisualHandler::BuildRoom(const Toolbox& toolbox) {
    size_t grandest = sceneries.size() - 1;
    // Two ids share a room, through whole-number division. With 4 sceneries, id 5 gives 2, while
    // id 9 gives 4 and is held at 3. At least one scenery is needed.
    size_t rank = toolbox.isToolcabinet ? grandest : std::min(size_t(toolbox.toolbox_id / 2), grandest);
    Object& room = sceneries.at(rank)->Instantiate(object);
    // A copy, so that the offset does not alter the shared material. Each id moves it by an eighth
    // of the texture: id 3 gives 0.375.
    AssetPtr<Material> paint = environmentMaterial->Copy();
    paint->SetTextureOffset("_MainTex", {float(toolbox.toolbox_id) * 0.125f, 0});
    for (Renderer* part : room.GetAllInChildren<Renderer>())
        if (part->SharedMaterials().at(0) == environmentMaterial) part->SetMaterial(paint);
}

ToolboxCard& ToolboxVisualHandler::AddCard(RessourcesIcons type) {
    auto& card = *visualizer->GetToolboxCardPrefab(type).Instantiate(accessorySpawn.Get()).Get<ToolboxCard>();
    card.object->SetActive(false);
    card.SetPositionCamera(*stationaryCamera, visualizer->GetMove3DElementsTo());
    // The place in this list decides when the card comes out.
    graphicsInstances.emplace_back(&card);
    return card;
}

void ToolboxVisualHandler::AddPart(const std::string& unikey, int amount) {
    AddCard(RessourcesIcons::PARTS).SetToParts(unikey, amount);
}

void ToolboxVisualHandler::AddAccessory(const std::string& accessory) {
    AddCard(RessourcesIcons::ITEM).SetToAccessory(accessory);
}

void ToolboxVisualHandler::AddRessource(RessourcesIcons type, int amount, std::optional<int> boostAmount) {
    AddCard(type).SetToRessource(type, amount, boostAmount);
}

void ToolboxVisualHandler::OpenToolbox(std::function<void()> onOpen) {
    _ToolboxCamera->LookUp();
    toolboxGraphics->OpenToolbox(std::move(onOpen));
}

void ToolboxVisualHandler::SkipOpenToolbox() {
    // Without its callback the lid still opens, but no longer reports it.
    toolboxGraphics->toolboxAnimator->onOpen = nullptr;
    _ToolboxCamera->LookAtPosition();
}

RessourcesIcons ToolboxVisualHandler::ShowNextCard() {
    // Must not be called more often than cards were added, or at() throws.
    cardInFront = graphicsInstances.at(currentGraphicsIndex++);
    // Narrow screens see less at the sides.
    float size = 1 / std::clamp(MVscreenresolutionHelper::AspectRatioOfsettFromCanvas(), 1.0f, 10.0f);
    // The size is at most 1: a ratio of 1.25 gives 0.8, and one below 1 is raised to 1.
    cardInFront->SetToToolbox();
    cardInFront->object->SetActive(true);
    cardInFront->ScaleUp(size);
    cardInFront->MoveUp(*GetToolboxCamera().object);
    return cardInFront->cardType;
}

bool ToolboxVisualHandler::HurryCard() { return cardInFront && cardInFront->Hurry(); }

void ToolboxVisualHandler::HideCard() {
    if (cardInFront) cardInFront->MoveOut();
}

Camera& ToolboxVisualHandler::GetToolboxCamera() const { return *_ToolboxCamera->toolboxCamera; }

// Nothing here sets them moving again; the next toolbox gets a new garage.
void ToolboxVisualHandler::HoldStill() {
    GetToolboxCamera().Get<Director>()->SetEnabled(false);
    for (auto* cloud : object->GetAllInChildren<LoopMovement>()) cloud->SetEnabled(false);
}

void ToolboxVisualHandler::FadeToolboxCameraBackground(float time, float delay) {
    _ToolboxCamera->FadeIn(time, delay);
}

void ToolboxVisualHandler::OnStarted() {
    // The rig is looked up when the call runs, so one exchanged by SpawnToolbox meanwhile is the
    // one that starts.
    Tweens::Call(this, 0.1f, [this] { _ToolboxCamera->StartUp(); });
}

void ToolboxVisualHandler::OnLateUpdate() {
    const Camera& camera = GetToolboxCamera();
    // Copied after the camera has moved in this frame, or the cards would trail behind the
    // picture.
    stationaryCamera->GetTransform().SetPosition(camera.GetTransform().Position());
    stationaryCamera->GetTransform().SetRotation(camera.GetTransform().Rotation());
    stationaryCamera->fieldOfView = camera.fieldOfView;
}
