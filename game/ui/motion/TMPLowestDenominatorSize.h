#pragma once
#include "engine/scene/Component.h"

class Text;

// Gives labels that fit themselves into their places one common size: the smallest that one of them needs.
class TMPLowestDenominatorSize : public Component {
public:
    // For new texts.
    void ForceResetLowestSize();

    void OnLateUpdate() override;

private:
    std::vector<Ref<Text>> _textList;
    std::vector<float> largestSizes;
    bool sizeSet = false;

    SCENE_FIELDS(_textList)
};
