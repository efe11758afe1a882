#pragma once
#include "engine/core/math/Math.h"
#include "engine/scene/assets/Asset.h"
#include <unordered_map>

class Texture;

// The letters of one cut of the game's typeface. Measures are in em: shares of the text's size.
class Letters {
public:
    enum class Cut { Label, Bold, Headline };
    struct Letter {
        float advance = 0;
        Rect place;   // from the pen on the base line
        Rect onSheet; // in its pixels
        bool IsVisible() const { return place.size.x > 0; }
    };

    static const Letters& Of(Cut cut);
    // Of all cuts: how far each point lies from the letters' edges, a channel for each cut. It grows when
    // letters of another alphabet are first shown.
    static const AssetPtr<Texture>& Sheet();
    static void Show(const Letter& letter);
    // Pixels of the sheet in an em, and how many of them around a letter tell their distance.
    static float PixelsPerEm();
    static float Spread();

    // A question mark stands for what the sheet does not have.
    const Letter& Get(char32_t character) const;
    // What two letters move closer or apart.
    float Distance(char32_t first, char32_t second) const;

    float ascent = 0, descent = 0;

private:
    friend struct LetterSheet;
    std::unordered_map<char32_t, Letter> letters;
    std::unordered_map<uint64_t, float> distances;
};
ENUM_NAMES(Letters::Cut, Label, Bold, Headline)
