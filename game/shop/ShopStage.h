#pragma once
#include "engine/render/pictures/RenderTexture.h"
#include "engine/scene/Component.h"

class AccessoryCard;
class Camera;
class Particles;
class Template;

// Films what a question of the shop is about: a tool cabinet, or a single 3D card.
class ShopStage : public Component {
public:
    const AssetPtr<RenderTexture>& GetRenderTexture();
    void ReleaseRenderTexture();

    // -1 is none.
    void ShowToolboxGraphics(int toolboxID);
    void SpawnAccessoryObj(const std::string& accessory);
    // A pack has the picture of its card, which goes by the card's place in its section.
    void SpawnToolsObj(int childIndex);
    void SpawnSlotsObj(int childIndex);
    void SpawnGreensObj(int childIndex);
    // Also the stage on which popups show cars.
    void Hide3DGraphicsAndCamera();
    // Once its panel has shrunk.
    void HideWithQuestion();

    void OnCreated() override;
    void OnDestroyed() override;

private:
    AccessoryCard& SpawnCard(const Template& card);
    void ClearRenderTexture();

    AssetPtr<RenderTexture> toolboxRenderTexture;
    std::vector<Vec3> toolboxSizes;
    Ref<Object> _currentAccessoryObj;

    Ref<Camera> toolboxCamera;            // it films while its object is active
    std::vector<Ref<Object>> toolboxObjs; // by id
    Ref<Particles> _toolboxParticles;
    Ref<Object> _accessoryParent;

    SCENE_FIELDS(toolboxCamera, toolboxObjs, _toolboxParticles, _accessoryParent)
};
