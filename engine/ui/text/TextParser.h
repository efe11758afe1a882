#pragma once
#include "engine/ui/text/TextStyle.h"
#include <optional>

// A character of a text with everything that its tags say about it.
struct TextCharacter {
    char32_t code = 0;
    int sprite = -1; // shown in place of a letter
    float gap = 0;   // in em; takes the place of a letter too
    bool isTinted = false, isItalic = false;
    float scale = 1, raise = 0; // raise: in em of the whole text
    Letters::Cut cut = Letters::Cut::Label;
    const TextStyle* style = nullptr;
    std::optional<Color> color;
};

// Reads tags: <b> <i> <sup> <sub> <color=red> <#RRGGBBAA> <sprite=10 tint=1> <space=1em> <voffset=0.5em>
// <font="headline"> <br> <lt>. A tag that is never closed goes on to the end, a closing one without a
// beginning is passed over, and what is no tag is text.
std::vector<TextCharacter> ParseText(std::string_view text, const TextStyle& style, bool hasTags);
// The text without its tags.
std::string PlainText(std::string_view text);
// For a name from outside within a text with tags: it is shown as it is.
std::string Verbatim(std::string_view name);
