#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/TextBlock.h"

// A label: text with tags (see TextParser.h), in one of the styles of assets/text.xml.
class Text : public Graphic {
public:
    using Character = TextBlock::Character;

    Text() : Graphic(false) {}

    const std::string& GetText() const { return text; }
    void SetText(const std::string& newText);
    // For texts from outside: shown as they are.
    void SetHasTags(bool has);
    void SetAlign(Align newAlign);
    void SetWraps(bool newWraps);

    // 0: the style's. A text that fits takes the largest size, up to this one, at which it lies in its
    // rectangle.
    void SetSize(float newSize);
    void SetFits(bool newFits);
    // What it is shown in now.
    float ShownSize() const;

    // Sizes and characters are final on return; who asks for them gets the final ones anyhow.
    void Rebuild();
    const std::vector<Character>& Characters() const;
    // Until the text, its colour or its rectangle changes. Clockwise from the lower left corner.
    std::array<Color, 4> CharacterColors(int index) const;
    void SetCharacterColors(int index, const std::array<Color, 4>& colors);
    void SetCharacterColor(int index, const Color& newColor);

    float PreferredSize(int axis) const override;
    void Draw(const CanvasPainter& painter) const override;
    void OnFieldAnimated() override;

private:
    const TextBlock& Parsed() const;
    const TextBlock& Placed() const;
    float LargestSize() const;
    void Changed();

    std::string text;
    AssetPtr<TextStyle> style;
    float size = 0, smallest = 10;
    bool fit = false, wrap = true, justify = false, tags = true;
    Align align = Align::Center;

    mutable TextBlock block;
    mutable TextBlock::Setting setting; // in which the block was set
    mutable bool isParsed = false, isPlaced = false;

    SCENE_FIELDS(text, style, size, smallest, fit, wrap, justify, tags, align)
};
