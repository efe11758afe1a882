#pragma once
#include "engine/ui/text/TextBlock.h"

// What labels on canvases and in the world have in common: text with tags (see TextParser.h), in one of the
// styles of assets/text.xml.
class TextLabel {
public:
    using Character = TextBlock::Character;

    virtual ~TextLabel() = default;

    const std::string& GetText() const { return text; }
    void SetText(const std::string& newText) { Change(text, newText); }
    // For texts from outside: without tags they are shown as they are. One that fits in a single line shrinks
    // only a little, and is then cut with "…".
    void SetHasTags(bool has) { Change(tags, has); }
    void SetAlign(Align newAlign) { Change(align, newAlign); }
    void SetJustifies(bool justifies) { Change(justify, justifies); }
    void SetWraps(bool wraps) { Change(wrap, std::optional(wraps)); }
    bool Wraps() const { return wrap.value_or(Style().wrap); }

    // 0: the style's. A text that fits takes the largest size, up to this one, at which it lies in its box.
    void SetSize(float newSize) { Change(size, newSize); }
    void SetFits(bool fits) { Change(fit, std::optional(fits)); }
    bool Fits() const { return fit.value_or(Style().fit); }
    float SmallestSize() const { return smallest > 0 ? smallest : IsCutToFit() ? LargestSize() * 0.75f : 10; }
    float LargestSize() const { return size > 0 ? size : Style().size; }
    // What it is shown in now.
    float ShownSize() const;

    // Sizes and characters are final on return. Who asks for them gets the final ones anyhow.
    void Rebuild() { Placed(); }
    const std::vector<Character>& Characters() const { return Placed().characters; }
    // Until the text, its colour or its box changes. Clockwise from the lower left corner.
    std::array<Color, 4> CharacterColors(int index) const;
    void SetCharacterColors(int index, const std::array<Color, 4>& colors);
    void SetCharacterColor(int index, const Color& color) {
        SetCharacterColors(index, {color, color, color, color});
    }

    float TextWidth() const;
    float TextHeight(float width) const;

protected:
    virtual Rect TextBox() const = 0;
    virtual const Color& TextColor() const = 0;
    virtual void TextChanged() = 0;

    void MarkTextChanged();
    const TextBlock& Placed() const;

    std::string text;
    AssetPtr<TextStyle> style;
    float size = 0, smallest = 0;
    std::optional<bool> fit, wrap; // none: as the style says
    bool justify = false, tags = true;
    Align align = Align::Center;

private:
    template <class T> void Change(T& field, const T& value) {
        if (field == value) return;
        field = value;
        MarkTextChanged();
    }
    const TextStyle& Style() const { return style ? *style : *TextStyle::Find("label"); }
    bool IsCutToFit() const { return !tags && Fits() && !Wraps(); }
    const TextBlock& Parsed() const;

    mutable TextBlock block;
    mutable TextBlock::Setting setting; // in which the block was set
    mutable bool isParsed = false, isPlaced = false;
};
