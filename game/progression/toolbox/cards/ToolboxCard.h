#pragma once
#include "engine/scene/Component.h"
#include "game/ui/MVResources.h"

class Animator;
class Camera;
class Text;

// One thing out of a toolbox, on a card that rises from the box and comes to rest before the camera. This
// kind shows an item.
class ToolboxCard : public Component {
public:
    RessourcesIcons cardType = RessourcesIcons::ITEM;

    // It comes to rest as high as that place of the screen.
    void SetPositionCamera(Camera& camera, Object& place);
    void SetToAccessory(const std::string& accessory);
    virtual void SetToParts(const std::string& unikey, int amount);
    virtual void SetToRessource(RessourcesIcons type, int amount, std::optional<int> boostAmount);
    void SetAmount(int amount, const std::string& preText);
    void PopAmount();

    // Small and turned away, as it lies in the box.
    void SetToToolbox();
    void ScaleUp(float scaleModifier);
    void MoveUp(Object& lookAt);
    // True when it was still on its way, and has jumped to its place.
    bool Hurry();
    void MoveOut();

    void OnUpdate() override;

protected:
    static constexpr float SKIP_TIME = 0.075f;

    virtual void OnFastForward();
    virtual void OnMovedUp() {}
    // So long, unless the player has hurried the card.
    float Hurried(float seconds) const { return _didFastForward ? SKIP_TIME : seconds; }
    void SetRarity(int rarity);

    Ref<Object> _positionRT;
    bool _didFastForward = false, _movedOut = false;

private:
    void SetColor(const Color& color);
    // In the space of the camera.
    Vec3 RestingPlace() const;
    void MoveToPosition(float time);

    Ref<Animator> _animator;
    Ref<Object> _scaler;
    Ref<Object> extraCanvasRT; // optional: rays that stay flat while the card turns
    Ref<Text> _cardName, _cardRarity;
    std::vector<Ref<Text>> _amountTMP;
    std::vector<Ref<Image>> _rarityImages;
    Ref<Image> _cardImage;

    Ref<Camera> _positionCamera;
    Ref<Object> _lookAtTransform;
    float _scaleModifier = 1;
    bool _canFastForward = true;

    SCENE_FIELDS(cardType, _animator, _scaler, extraCanvasRT, _cardName, _cardRarity, _amountTMP,
                 _rarityImages, _cardImage)
};
