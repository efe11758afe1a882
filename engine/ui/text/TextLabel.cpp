#include "engine/ui/text/TextLabel.h"

void TextLabel::MarkTextChanged() {
    isParsed = isPlaced = false;
    TextChanged();
}

const TextBlock& TextLabel::Parsed() const {
    if (!isParsed) {
        block.SetText(text, style ? style : TextStyle::Find("label"), tags);
        isParsed = true;
        isPlaced = false;
    }
    return block;
}

const TextBlock& TextLabel::Placed() const {
    Parsed();
    Rect box = TextBox();
    const Color& color = TextColor();
    if (isPlaced && box == setting.box && color == setting.color) return block;
    if (!isPlaced || box.size != setting.box.size)
        setting.size =
            Fits() ? block.SizeThatFits(box.size, Wraps(), SmallestSize(), LargestSize()) : LargestSize();
    setting.box = box;
    setting.wraps = Wraps();
    setting.justifies = justify;
    setting.cuts = IsCutToFit();
    setting.align = align;
    setting.color = color;
    block.Set(setting);
    isPlaced = true;
    return block;
}

float TextLabel::ShownSize() const {
    Placed();
    return setting.size;
}

float TextLabel::TextWidth() const { return Parsed().Width(LargestSize()); }
float TextLabel::TextHeight(float width) const {
    return Parsed().Height(LargestSize(), Wraps() ? width : INFINITY);
}

std::array<Color, 4> TextLabel::CharacterColors(int index) const {
    const Character& character = Characters().at(size_t(index));
    std::array<Color, 4> colors;
    for (size_t i = 0; character.isVisible && i < 4; ++i)
        colors[i] = block.vertices[size_t(character.firstVertex) + i].color;
    return colors;
}

void TextLabel::SetCharacterColors(int index, const std::array<Color, 4>& colors) {
    const Character& character = Characters().at(size_t(index));
    if (!character.isVisible) return;
    for (size_t i = 0; i < 4; ++i) {
        size_t corner = size_t(character.firstVertex) + i;
        block.vertices[corner].color = colors[i];
        if (!block.outlines.empty()) block.outlines[corner].color.a = block.vertices[corner].color.a;
    }
    TextChanged();
}
