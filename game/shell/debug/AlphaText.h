#pragma once
#include "engine/scene/Component.h"

class Text;
enum class SCENES;

// The badge that tells which build this is. It moves to where each scene has room for it.
class AlphaText : public Component {
public:
    static inline Ref<AlphaText> instance;

    void OnChangeScene(SCENES scene);

    void OnCreated() override;
    void OnStarted() override;

private:
    Ref<Object> _alphaTextTransform;
    Ref<Text> label;

    SCENE_FIELDS(_alphaTextTransform, label)
};
