#pragma once
#include "engine/render/Mesh.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/TextParser.h"

class Sprite;

// A text broken into lines and set into a box; for labels on canvases and in the world.
class TextBlock {
public:
    struct Setting {
        Rect box;
        float size = 32;
        bool wraps = true, justifies = false;
        bool cuts = false; // a line that is too long ends in "…"
        Align align = Align::Center;
        Color color;
    };
    struct Character {
        bool isVisible = false;
        int firstVertex = 0; // of four
        float start = 0, advance = 0;
    };
    struct Picture {
        const Sprite* sprite;
        Rect place;
        Color32 color;
    };

    void SetText(const std::string& text, const AssetPtr<TextStyle>& newStyle, bool hasTags);

    float Width(float size) const;
    float Height(float size, float width) const;
    // The largest size, in steps of a half, at which all of it lies in the room.
    float SizeThatFits(Vec2 room, bool wraps, float smallest, float largest) const;

    void Set(const Setting& setting);

    // Corners of each letter, clockwise from the lower left one.
    std::vector<Vertex> vertices;
    // The outlines of the same letters, which lie below all of them; empty without any.
    std::vector<Vertex> outlines;
    std::vector<Picture> pictures;
    std::vector<Character> characters;

private:
    struct Line {
        size_t first, end; // without the blanks that it was broken at
        float width;       // in em
        bool isBroken;     // goes on in the next one
        bool isCut = false;
    };

    // Lengths are in em here.
    void BreakLines(float width) const;
    void PlaceLine(const Line& line, Vec2 pen, float stretch, const Setting& setting);
    // Leaves room for the sign of the cut, which counts to its width.
    void Shorten(Line& line, float width) const;
    TextCharacter CutSign(const Line& line) const;
    void PlaceLetter(const TextCharacter& character, size_t index, Vec2 pen, const Setting& setting);
    float LineHeight() const { return style->lineHeight; }

    AssetPtr<TextStyle> style;
    std::vector<TextCharacter> parsed;
    std::vector<float> advances;
    mutable std::vector<Line> lines;
    mutable float linesWidth = -1; // for which the lines were broken
};
