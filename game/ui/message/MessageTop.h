#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/WhileAlive.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"
#include "game/ui/MVMessageInstance.h"

class Image;
struct Car;

// The round icon at the head of messages and popups. Several beside each other are tabs: 0 is the selected
// one's state, 1 that of one at rest.
class MessageTop : public Component {
public:
    void SetMessageTop(MessageIcons icon);
    void SetToCar(const Ptr<Car>& car);
    // In a round window, over the icon.
    void SetPicture(const AssetPtr<Sprite>& picture);
    void OverwriteSprite(const AssetPtr<Sprite>& sprite);

    void PopTopObj();
    void SetIconToValue(float value);
    void SetTopObjToValue(float value);
    // Where the tab rests.
    void SetAnchoredXValue(float x) { _anchoredXValue = x; }
    float GetAnchoredX() const { return _anchoredXValue; }

private:
    Ref<Image> _messageBackground, _messageForeground, _messageCarImage, _messageGradient;
    Ref<Object> _messageCarObj, _messageTopObj, _messageIconRT;
    Ref<Object> _messageMedal; // all that pops
    float _anchoredXValue = 152;
    Latest awaitedCar; // whose picture may still come

    SCENE_FIELDS(_messageBackground, _messageForeground, _messageCarImage, _messageGradient, _messageCarObj,
                 _messageTopObj, _messageIconRT, _messageMedal, _anchoredXValue)
};
