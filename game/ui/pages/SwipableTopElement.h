#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

class Text;

// A tab over pages that are swiped.
class SwipableTopElement : public Component {
public:
    void SetTextColor(const Color& color, bool instant);
    void SetColor(const Color& color);

private:
    std::vector<Ref<Text>> texts;

    SCENE_FIELDS(texts)
};
