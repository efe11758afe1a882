#pragma once
#include "engine/render/pictures/RenderTexture.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"
#include "game/ui/MVResources.h"

class Camera;
class TextureImage;

// Rewards that fly out of a thing on the screen and into the counters. They are things of a 3D world of their
// own, whose picture lies over all menus while something flies.
class RessourceFlights : public Component {
public:
    struct Flight {
        RessourcesIcons type = RessourcesIcons::GREENS;
        int amount = 1;    // 50 at most
        Ref<Object> from;  // none: a little above the middle of the screen
        float yOffset = 0; // pixels
        std::string extra; // key of an item
        float delayMin = 0, delayMax = 0.2f, randomPositionMultiplier = 1;
        Ref<Object> overwriteMoveTo;  // none: the kind's counter
        std::function<void()> onDone; // for each one that arrives
    };
    void Spawn3DRessource(const Flight& flight);
    // Something to fly out of, where a thing on the screen lies.
    Object& SpawnModel(const Template& model, const Object& at, float yOffset, float size);
    // Something made elsewhere, for six seconds.
    void SpawnCustom3DObj(Object& thing);

    // Ends all that still flies then; the last call counts.
    void DisableMoveUpRessourcesAfter(float seconds);
    void EndFlights();
    Object& GetMoveUpRessourceParent() const { return *_moveUpRessourceParent; }
    Camera& GetMoveUpRessourcesCamera() const { return *_moveUpRessourcesCamera; }

    void OnUpdate() override;

private:
    Object& TakeIcon(RessourcesIcons type, const std::string& extra);
    const AssetPtr<Template>& TemplateOf(RessourcesIcons type) const;
    void Place(Object& icon, const Flight& flight) const;
    void Fly(Object& icon, const Flight& flight);
    void Arrive(Object& icon, const Flight& flight);
    Vec3 InWorld(const Object* thing, float yOffset) const;

    std::array<std::vector<Ref<Object>>, 9> _ressourcesObjects; // idle ones, by kind
    std::vector<Ref<Object>> _currentRessourceObjects;
    double disableAfter = 0;

    Ref<TextureImage> _moveUpRessourcesRawImage;
    Ref<Camera> _moveUpRessourcesCamera;
    Ref<Object> _moveUpRessourceParent;
    std::vector<AssetPtr<Template>> greens, tools, parts; // variants
    AssetPtr<Template> item, parking, fallback;

    SCENE_FIELDS(_moveUpRessourcesRawImage, _moveUpRessourcesCamera, _moveUpRessourceParent, greens, tools,
                 parts, item, parking, fallback)
};
