#include "game/ui/ExtensionMethods.h"
#include "engine/core/Culture.h"
#include "engine/core/Utf8.h"

std::string ExtensionMethods::Capitalize(const std::string& text) {
    return Culture::Current().ToUpper(Utf8::Part(text, 0, 1)) + Utf8::Part(text, 1);
}
