#pragma once
#include "engine/scene/assets/Template.h"
#include <functional>

class Camera;
class Material;
class ToolboxCamera;
class ToolboxCard;
class ToolboxGraphics;
class ToolboxVisualizer;
enum class RessourcesIcons;
struct Toolbox;

// The little garage in which one toolbox is opened, with the box and the cards that come out of it.
class ToolboxVisualHandler : public Component {
public:
    static constexpr int CallbackOrder = 1000; // after all that moves the camera

    void SpawnToolbox(ToolboxVisualizer& owner, const Toolbox& toolbox, const Template& model);
    // Cards come out in the order in which they were added.
    void AddPart(const std::string& unikey, int amount);
    void AddAccessory(const std::string& accessory);
    void AddRessource(RessourcesIcons type, int amount, std::optional<int> boostAmount);

    void OpenToolbox(std::function<void()> onOpen);
    void SkipOpenToolbox();
    // Answers its kind.
    RessourcesIcons ShowNextCard();
    // True when the card in front was still on its way, and has jumped to its place.
    bool HurryCard();
    void HideCard();

    Camera& GetToolboxCamera() const;
    // Camera and room stop moving: what stands still is not drawn again.
    void HoldStill();
    void FadeToolboxCameraBackground(float time, float delay);

    void OnStarted() override;
    void OnLateUpdate() override;

private:
    void BuildRoom(const Toolbox& toolbox);
    ToolboxCard& AddCard(RessourcesIcons type);

    Ref<ToolboxCamera> _ToolboxCamera;
    Ref<Camera> stationaryCamera; // cards rest before it; it takes no pictures
    Ref<Object> accessorySpawn;
    AssetPtr<Material> environmentMaterial;    // its texture has a column of colours for each toolbox
    std::vector<AssetPtr<Template>> sceneries; // from plain to grand

    Ref<ToolboxVisualizer> visualizer;
    Ref<ToolboxGraphics> toolboxGraphics;
    std::vector<Ref<ToolboxCard>> graphicsInstances;
    size_t currentGraphicsIndex = 0;
    Ref<ToolboxCard> cardInFront;

    SCENE_FIELDS(_ToolboxCamera, stationaryCamera, accessorySpawn, environmentMaterial, sceneries)
};
