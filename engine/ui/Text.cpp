#include "engine/ui/Text.h"
#include "engine/scene/Object.h"
#include "engine/ui/CanvasPainter.h"

REGISTER_COMPONENT(Text, Graphic);

void Text::Changed() {
    isParsed = isPlaced = false;
    object->GetRect().MarkForLayout();
}

void Text::OnFieldAnimated() { Changed(); }

void Text::SetText(const std::string& newText) {
    if (newText == text) return;
    text = newText;
    Changed();
}

void Text::SetHasTags(bool has) {
    if (has == tags) return;
    tags = has;
    Changed();
}

void Text::SetAlign(Align newAlign) {
    if (newAlign == align) return;
    align = newAlign;
    Changed();
}

void Text::SetWraps(bool newWraps) {
    if (newWraps == wrap) return;
    wrap = newWraps;
    Changed();
}

void Text::SetSize(float newSize) {
    if (newSize == size) return;
    size = newSize;
    Changed();
}

void Text::SetFits(bool newFits) {
    if (newFits == fit) return;
    fit = newFits;
    Changed();
}

const TextBlock& Text::Parsed() const {
    if (!isParsed) {
        block.SetText(text, style ? style : TextStyle::Find("label"), tags);
        isParsed = true;
        isPlaced = false;
    }
    return block;
}

float Text::LargestSize() const { return size > 0 ? size : (style ? style : TextStyle::Find("label"))->size; }

const TextBlock& Text::Placed() const {
    Parsed();
    Rect box = object->GetRect().GetRect();
    if (isPlaced && box == setting.box && color == setting.color) return block;
    if (!isPlaced || box.size != setting.box.size)
        setting.size = fit ? block.SizeThatFits(box.size, wrap, smallest, LargestSize()) : LargestSize();
    setting.box = box;
    setting.wraps = wrap;
    setting.justifies = justify;
    setting.align = align;
    setting.color = color;
    block.Set(setting);
    isPlaced = true;
    return block;
}

float Text::ShownSize() const {
    Placed();
    return setting.size;
}

void Text::Rebuild() { Placed(); }

float Text::PreferredSize(int axis) const {
    float largest = LargestSize();
    if (axis == 0) return Parsed().Width(largest);
    return Parsed().Height(largest, wrap ? object->GetRect().Size().x : INFINITY);
}

const std::vector<Text::Character>& Text::Characters() const { return Placed().characters; }

std::array<Color, 4> Text::CharacterColors(int index) const {
    const Character& character = Characters().at(size_t(index));
    std::array<Color, 4> colors;
    for (size_t i = 0; character.isVisible && i < 4; ++i)
        colors[i] = block.vertices[size_t(character.firstVertex) + i].color;
    return colors;
}

void Text::SetCharacterColors(int index, const std::array<Color, 4>& colors) {
    const Character& character = Characters().at(size_t(index));
    if (!character.isVisible) return;
    for (size_t i = 0; i < 4; ++i) {
        size_t corner = size_t(character.firstVertex) + i;
        block.vertices[corner].color = colors[i];
        if (!block.outlines.empty()) block.outlines[corner].color.a = block.vertices[corner].color.a;
    }
    MarkForDrawing();
}

void Text::SetCharacterColor(int index, const Color& newColor) {
    SetCharacterColors(index, {newColor, newColor, newColor, newColor});
}

void Text::Draw(const CanvasPainter& painter) const {
    Placed();
    painter.DrawLetters(material, block.outlines);
    painter.DrawLetters(material, block.vertices);
    for (const TextBlock::Picture& picture : block.pictures)
        painter.DrawSprite(nullptr, *picture.sprite, picture.place, picture.color);
}
