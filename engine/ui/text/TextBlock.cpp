#include "engine/ui/text/TextBlock.h"
#include "engine/ui/text/TextSprites.h"
#include <algorithm>
#include <cmath>

// Boxes are often exactly as wide as the text that they were made for.
static constexpr float Tolerance = 0.01f;

static bool IsBlank(const TextCharacter& character) { return character.code == ' '; }

void TextBlock::SetText(const std::string& text, const AssetPtr<TextStyle>& newStyle, bool hasTags) {
    style = newStyle;
    parsed = ParseText(text, *style, hasTags);
    advances.clear();
    for (size_t i = 0; i < parsed.size(); ++i) {
        const TextCharacter& character = parsed[i];
        float advance = character.gap;
        if (character.sprite >= 0) {
            advance = TextSprites::Get().WidthOf(character.sprite);
        } else if (character.code && character.code != '\n') {
            const Letters& letters = Letters::Of(character.cut);
            advance = letters.Get(character.code).advance + character.style->spacing;
            if (i + 1 < parsed.size() && parsed[i + 1].cut == character.cut)
                advance += letters.Distance(character.code, parsed[i + 1].code);
        }
        advances.push_back(advance * character.scale);
    }
    linesWidth = -1;
}

void TextBlock::BreakLines(float width) const {
    if (width == linesWidth) return;
    linesWidth = width;
    lines.clear();
    size_t first = 0, breakAt = 0; // breakAt: where the next line would begin
    float used = 0;
    auto end = [&](size_t end, bool isBroken) {
        size_t visibleEnd = end;
        while (isBroken && visibleEnd > first && IsBlank(parsed[visibleEnd - 1])) --visibleEnd;
        float lineWidth = 0;
        for (size_t i = first; i < visibleEnd; ++i) lineWidth += advances[i];
        lines.push_back({first, visibleEnd, lineWidth, isBroken});
        first = breakAt = end;
    };
    for (size_t i = 0; i < parsed.size(); ++i) {
        if (parsed[i].code == '\n') {
            end(i, false);
            first = breakAt = i + 1;
            used = 0;
            continue;
        }
        used += advances[i];
        if (used > width + Tolerance && !IsBlank(parsed[i]) && i > first) {
            end(breakAt > first ? breakAt : i, true);
            used = 0;
            for (size_t k = first; k <= i; ++k) used += advances[k];
        }
        if (IsBlank(parsed[i]) || parsed[i].code == '-') breakAt = i + 1;
    }
    end(parsed.size(), false);
}

float TextBlock::Width(float size) const {
    BreakLines(INFINITY);
    float width = 0;
    for (const Line& line : lines) width = std::max(width, line.width);
    return width * size;
}

float TextBlock::Height(float size, float width) const {
    BreakLines(width / size);
    return float(lines.size()) * LineHeight() * size;
}

float TextBlock::SizeThatFits(Vec2 room, bool wraps, float smallest, float largest) const {
    auto fits = [&](float size) {
        BreakLines(wraps ? room.x / size : INFINITY);
        if (float(lines.size()) * LineHeight() * size > room.y + Tolerance * size) return false;
        return std::ranges::all_of(lines, [&](const Line& line) {
            // A word broken in the middle does not fit.
            bool isWordCut = line.isBroken && line.end < parsed.size() && !IsBlank(parsed[line.end]) &&
                             parsed[line.end - 1].code != '-';
            return !isWordCut && (line.width - Tolerance) * size <= room.x;
        });
    };
    int low = int(std::ceil(smallest * 2)), high = int(largest * 2);
    while (low < high) {
        int middle = (low + high + 1) / 2;
        if (fits(float(middle) / 2))
            low = middle;
        else
            high = middle - 1;
    }
    return float(low) / 2;
}

void TextBlock::Set(const Setting& setting) {
    vertices.clear();
    outlines.clear();
    pictures.clear();
    characters.assign(parsed.size(), {});
    float size = setting.size;
    Vec2 room = setting.box.size / size, share = ShareOf(setting.align);
    BreakLines(setting.wraps ? room.x : INFINITY);
    const Letters& letters = Letters::Of(style->cut);
    float free = room.y - float(lines.size()) * LineHeight();
    // The base line, so that what stands above and below it is centred in the line.
    float y = room.y - free * share.y - (LineHeight() + letters.ascent - letters.descent) / 2;
    for (Line line : lines) {
        if (setting.cuts && line.first < line.end && line.width > room.x + Tolerance) Shorten(line, room.x);
        float rest = room.x - line.width, stretch = 0;
        if (setting.justifies && line.isBroken) {
            auto blanks =
                std::count_if(parsed.begin() + long(line.first), parsed.begin() + long(line.end), IsBlank);
            if (blanks > 0) stretch = std::exchange(rest, 0) / float(blanks);
        }
        PlaceLine(line, {rest * (setting.justifies ? 0 : share.x), y}, stretch, setting);
        y -= LineHeight();
    }
    bool hasOutlines =
        std::ranges::any_of(vertices, [](const Vertex& corner) { return corner.uv1 != Vec2(0); });
    if (!hasOutlines) return;
    outlines = vertices;
    for (Vertex& corner : outlines) corner.color = Color(Vec4(corner.normal, Color(corner.color).a));
    for (Vertex& corner : vertices) corner.uv1 = {0, 0};
}

TextCharacter TextBlock::CutSign(const Line& line) const {
    TextCharacter sign = parsed[line.first];
    sign.code = U'…';
    return sign;
}

void TextBlock::Shorten(Line& line, float width) const {
    TextCharacter sign = CutSign(line);
    line.isCut = true;
    line.width += Letters::Of(sign.cut).Get(sign.code).advance;
    while (line.end > line.first && (line.width > width || IsBlank(parsed[line.end - 1])))
        line.width -= advances[--line.end];
}

void TextBlock::PlaceLine(const Line& line, Vec2 pen, float stretch, const Setting& setting) {
    for (size_t i = line.first; i < line.end; ++i) {
        const TextCharacter& character = parsed[i];
        Vec2 at = pen + Vec2(0, character.raise);
        characters[i].start = setting.box.min.x + pen.x * setting.size;
        characters[i].advance = advances[i] * setting.size;
        if (character.sprite >= 0) {
            Color color = character.isTinted ? character.color.value_or(setting.color) : Color();
            color.a = setting.color.a;
            if (const Sprite* sprite = TextSprites::Get().Find(character.sprite)) {
                Rect place = TextSprites::PlaceOf(*sprite);
                pictures.push_back({sprite,
                                    {setting.box.min + (at + place.min * character.scale) * setting.size,
                                     place.size * character.scale * setting.size},
                                    color});
            }
        } else if (character.code) {
            PlaceLetter(character, i, at, setting);
        }
        pen.x += advances[i] + (IsBlank(character) ? stretch : 0);
    }
    if (line.isCut) PlaceLetter(CutSign(line), line.end, pen, setting);
}

void TextBlock::PlaceLetter(const TextCharacter& character, size_t index, Vec2 pen, const Setting& setting) {
    const Letters::Letter& letter = Letters::Of(character.cut).Get(character.code);
    characters[index].firstVertex = int(vertices.size());
    if (!letter.IsVisible()) return;
    Letters::Show(letter);
    characters[index].isVisible = true;

    // The sheet has room for the thickest outline around each letter; only what is used is drawn.
    const TextStyle& look = *character.style;
    float spread = Letters::Spread() / Letters::PixelsPerEm();
    float spare = std::max(0.0f, spread - look.outline - 0.04f),
          spareBelow = std::max(0.0f, spare - look.drop);
    float pixelsPerEm = Letters::PixelsPerEm();
    Rect place{letter.place.min + Vec2(spare, spareBelow),
               letter.place.size - Vec2(2 * spare, spare + spareBelow)};
    Rect onSheet{letter.onSheet.min + (place.min - letter.place.min) * pixelsPerEm, place.size * pixelsPerEm};

    Vertex corner;
    corner.color =
        character.color ? character.color->WithAlpha(character.color->a * setting.color.a) : setting.color;
    corner.normal = Vec3(Vec4(look.outlineColor));
    corner.uv1 = {look.outline / (2 * spread), look.drop * pixelsPerEm};
    corner.uv2 = {float(character.cut), 2 * Letters::Spread()};
    for (Vec2 share : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
        Vec2 point = place.min + place.size * share;
        if (character.isItalic) point.x += point.y * 0.2f;
        corner.position = Vec3(setting.box.min + (pen + point * character.scale) * setting.size, 0);
        corner.uv = onSheet.min + onSheet.size * share;
        vertices.push_back(corner);
    }
}
