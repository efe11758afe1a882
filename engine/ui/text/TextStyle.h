#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/SceneClass.h"
#include "engine/ui/text/Letters.h"

// How a kind of text looks. Lengths are shares of the text's size.
class TextStyle : public Asset {
public:
    Letters::Cut cut = Letters::Cut::Label;
    float size = 32;
    float lineHeight = 1.2f, spacing = 0; // spacing: between letters
    float outline = 0;
    float drop =
        0; // how far the outline reaches down, as the edge of a thick letter; both together: 0.14 at most
    Color outlineColor{0, 0, 0};
    bool fit = false, wrap = true; // unless a text says otherwise

    // By the names that <font> tags use; the usual style for unknown ones.
    static const AssetPtr<TextStyle>& Find(const std::string& name);

private:
    SCENE_FIELDS(cut, size, lineHeight, spacing, outline, drop, outlineColor, fit, wrap)
};
