#include "game/backend/account/NameRules.h"
#include "engine/core/text/Culture.h"
#include "engine/core/text/Utf8.h"
#include "engine/ui/widgets/InputField.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/localization/LocalizationManager.h"

std::string NameRules::CheckString(const std::string& text) {
    static const std::u32string allowed = [] {
        std::string letters = "abcdefghijklmnopqrstuvwxyzæøå1234567890-! äöé_'";
        return Utf8::Decode(letters + Culture::Invariant().ToUpper(letters));
    }();
    std::u32string kept;
    for (char32_t letter : Utf8::Decode(text))
        if (allowed.find(letter) != std::u32string::npos) kept += letter;
    return Utf8::Encode(kept);
}

void NameRules::FilterField(InputField& field) {
    std::string typed = field.GetText(), allowed = CheckString(typed);
    if (allowed == typed) return;
    std::string beforeCaret = Utf8::Encode(Utf8::Decode(typed).substr(0, size_t(field.Caret())));
    field.SetText(allowed);
    field.SetCaret(int(Utf8::Length(CheckString(beforeCaret))));
}

std::optional<std::string> NameRules::CheckFinalString(const std::string& text) {
    if (text.empty()) return Localized("displayname_empty");
    if (Utf8::Length(ExtensionMethods::Trim(text)) < lettersMin) return Localized("displayname_short");
    if (Utf8::Length(text) > lettersMax) return Localized("displayname_long");
    return {};
}
