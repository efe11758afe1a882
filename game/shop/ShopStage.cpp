#include "game/shop/ShopStage.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/Particles.h"
#include "engine/render/screen/Quality.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/progression/toolbox/stage/ToolboxGraphics.h"
#include "game/shop/ShopArt.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/items/AccessoryCard.h"
#include "game/ui/items/ItemLook.h"
#include "game/visuals/stages/MVRenderTexture.h"

REGISTER_COMPONENT(ShopStage);

void ShopStage::OnCreated() {
    for (auto& toolbox : toolboxObjs) toolboxSizes.push_back(toolbox->transform.LocalScale());
}

void ShopStage::OnDestroyed() {
    if (toolboxRenderTexture) toolboxRenderTexture->Destroy();
}

const AssetPtr<RenderTexture>& ShopStage::GetRenderTexture() {
    if (toolboxRenderTexture) return toolboxRenderTexture;
    toolboxRenderTexture = MakeAsset<RenderTexture>(RenderTexture::Settings{
        .samples = Quality::samples, .name = "ShopToolbox", .sizeFrom = MVscreenresolutionHelper::StageSize});
    toolboxCamera->target = toolboxRenderTexture;
    return toolboxRenderTexture;
}

void ShopStage::ReleaseRenderTexture() {
    if (toolboxRenderTexture) toolboxRenderTexture->Release();
}

void ShopStage::ShowToolboxGraphics(int toolboxID) {
    if (toolboxID == -1) return Hide3DGraphicsAndCamera();
    for (size_t id = 0; id < toolboxObjs.size(); ++id) {
        Object& toolbox = *toolboxObjs[id];
        toolbox.SetActive(int(id) == toolboxID);
        if (!toolbox.IsActive()) continue;
        Tweens::Cancel(toolbox);
        toolbox.transform.SetLocalScale(0);
        Tweens::Scale(toolbox, toolboxSizes[id], 0.25f).Delay(0.1f).With(Ease::QuadOut).Unscaled();
        toolbox.Get<ToolboxGraphics>()->StartShopAnimation();
    }
    GetRenderTexture();
    toolboxCamera->object->SetActive(true);
    _toolboxParticles->startColor.color = ItemLook::RarityColor(toolboxID + 1);
    _toolboxParticles->Play();
}

AccessoryCard& ShopStage::SpawnCard(const Template& card) {
    if (_currentAccessoryObj) _currentAccessoryObj->Destroy();
    _currentAccessoryObj = &card.Instantiate(_accessoryParent.Get());
    GetRenderTexture();
    toolboxCamera->object->SetActive(true);
    AccessoryCard& made = *_currentAccessoryObj->Get<AccessoryCard>();
    made.SetShopOnStart();
    return made;
}

void ShopStage::SpawnAccessoryObj(const std::string& accessory) {
    if (auto* item = MVManagers::instance->mvPlayerinventory->GetAccessory(accessory))
        SpawnCard(*ShopArt::Get()->accessoryPrefab).SetToAccessory(*item);
}

void ShopStage::SpawnToolsObj(int childIndex) {
    AssetPtr<ShopArt> art = ShopArt::Get();
    SpawnCard(*art->otherPrefab)
        .SetToOther(ShopArt::Cycle(art->toolsSprites, childIndex),
                    MVManagers::instance->colorHandler->toolsRedColor, "", 0.75f, true);
}

void ShopStage::SpawnSlotsObj(int childIndex) {
    AssetPtr<ShopArt> art = ShopArt::Get();
    SpawnCard(*art->otherPrefab)
        .SetToOther(ShopArt::Cycle(art->workshopSprites, childIndex), art->workshopBlue, "", 0.77f, false);
}

void ShopStage::SpawnGreensObj(int childIndex) {
    AssetPtr<ShopArt> art = ShopArt::Get();
    SpawnCard(*art->otherPrefab)
        .SetToOther(ShopArt::Cycle(art->greensSprites, childIndex + 3),
                    MVManagers::instance->colorHandler->greensGreenColor, "", 0.75f, true);
}

void ShopStage::HideWithQuestion() {
    // As long as MVMessage takes to put its panel away.
    Tweens::Call(this, 0.1f, [this] { Hide3DGraphicsAndCamera(); }).Unscaled();
}

void ShopStage::Hide3DGraphicsAndCamera() {
    Tweens::Cancel(*this); // else it would hide what the next question shows
    TooltipsHandler::HideTooltips();
    for (auto& toolbox : toolboxObjs) toolbox->SetActive(false);
    if (_currentAccessoryObj) _currentAccessoryObj->Destroy();
    MVManagers::instance->mvCarhandler->MVRenderTexture->DisableAfter(250);
    _toolboxParticles->StopEmitting();
    _toolboxParticles->Clear();
    ClearRenderTexture();
}

// A question may show the picture while nothing is filmed.
void ShopStage::ClearRenderTexture() {
    GetRenderTexture()->Release();
    toolboxCamera->object->SetActive(false);
}
