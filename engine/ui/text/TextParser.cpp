#include "engine/ui/text/TextParser.h"
#include "engine/core/text/Utf8.h"
#include <charconv>

namespace {

class Parser {
public:
    Parser(const TextStyle& style, bool hasTags) : hasTags(hasTags), fonts{&style} {}

    std::vector<TextCharacter> Parse(std::string_view text) {
        characters.reserve(text.size());
        while (!text.empty()) {
            size_t end = hasTags && text[0] == '<' ? text.find('>') : std::string_view::npos;
            if (end != std::string_view::npos && TakeTag(text.substr(1, end - 1)))
                text.remove_prefix(end + 1);
            else
                Add(Utf8::Next(text));
        }
        return std::move(characters);
    }

private:
    TextCharacter& Add(char32_t code) {
        TextCharacter& added = characters.emplace_back();
        added.code = code;
        added.style = fonts.back();
        added.cut = added.style->cut;
        if (bold > 0 && added.cut == Letters::Cut::Label) added.cut = Letters::Cut::Bold;
        added.isItalic = italic > 0;
        if (!colors.empty()) added.color = colors.back();
        if (!raises.empty()) added.raise = raises.back();
        if (!scripts.empty()) {
            added.scale = 0.6f;
            added.raise += scripts.back();
        }
        return added;
    }

    template <class T> static bool Close(std::vector<T>& open, size_t least = 0) {
        if (open.size() > least) open.pop_back();
        return true;
    }
    static bool Count(int& open, bool isClosing) {
        open = std::max(0, open + (isClosing ? -1 : 1));
        return true;
    }
    template <class T> static bool Open(std::vector<T>& open, std::optional<T> value) {
        if (value) open.push_back(*value);
        return value.has_value();
    }

    static std::optional<float> Ems(std::string_view text) {
        float number = 0;
        auto end = std::from_chars(text.data(), text.data() + text.size(), number);
        if (end.ec != std::errc() || std::string_view(end.ptr, text.data() + text.size()) != "em") return {};
        return number;
    }

    bool TakeTag(std::string_view tag) {
        bool isClosing = tag.starts_with('/');
        if (isClosing) tag.remove_prefix(1);
        if (tag.starts_with('#')) return !isClosing && Open(colors, Color::Parse(tag));
        size_t nameEnd = std::min(tag.find_first_of("= "), tag.size());
        std::string_view name = tag.substr(0, nameEnd);
        std::string_view value = tag.substr(std::min(nameEnd + 1, tag.size()));
        if (value.size() > 1 && value.front() == '"' && value.back() == '"')
            value = value.substr(1, value.size() - 2);

        if (name == "sprite" && !isClosing) return TakeSprite(value);
        if (name == "color") return isClosing ? Close(colors) : Open(colors, Color::Parse(value));
        if (name == "voffset") return isClosing ? Close(raises) : Open(raises, Ems(value));
        if (name == "font") {
            if (isClosing) return Close(fonts, 1);
            fonts.push_back(TextStyle::Find(std::string(value)).Get());
            return true;
        }
        if (name == "space" && !isClosing) {
            auto width = Ems(value);
            if (width) Add(0).gap = *width;
            return width.has_value();
        }
        if (nameEnd < tag.size()) return false;
        if (name == "b") return Count(bold, isClosing);
        if (name == "i") return Count(italic, isClosing);
        if (name == "sup") return isClosing ? Close(scripts) : Open(scripts, std::optional(0.3f));
        if (name == "sub") return isClosing ? Close(scripts) : Open(scripts, std::optional(-0.1f));
        if (name == "br" || name == "lt" || name == "LT") { // headlines are put in capitals
            Add(name == "br" ? '\n' : '<');
            return true;
        }
        return false;
    }

    // "10", "10 tint=1", "index=10"
    bool TakeSprite(std::string_view value) {
        if (value.starts_with("index=")) value.remove_prefix(6);
        int index = 0;
        auto end = std::from_chars(value.data(), value.data() + value.size(), index);
        std::string_view rest(end.ptr, value.data() + value.size());
        if (end.ec != std::errc() || index < 0 || (!rest.empty() && rest != " tint=1" && rest != " tint=0"))
            return false;
        TextCharacter& added = Add(0);
        added.sprite = index;
        added.isTinted = rest == " tint=1";
        return true;
    }

    const bool hasTags;
    std::vector<TextCharacter> characters;
    int bold = 0, italic = 0;
    std::vector<Color> colors;
    std::vector<float> raises, scripts;
    std::vector<const TextStyle*> fonts;
};

}

std::vector<TextCharacter> ParseText(std::string_view text, const TextStyle& style, bool hasTags) {
    return Parser(style, hasTags).Parse(text);
}

std::string PlainText(std::string_view text) {
    std::u32string plain;
    for (const TextCharacter& character : ParseText(text, *TextStyle::Find("label"), true))
        if (character.code) plain += character.code;
    return Utf8::Encode(plain);
}

std::string Verbatim(std::string_view name) {
    std::string safe;
    for (char letter : name) safe += letter == '<' ? "<lt>" : std::string(1, letter);
    return safe;
}
