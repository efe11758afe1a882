#include "game/data/cars/CarTag.h"
#include "engine/core/text/Culture.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/ColorHandler.h"

REGISTER_ASSET(CarTag);

GameVehicleTag CarTag::ParseString(const std::string& text) {
    std::string wanted = Culture::Invariant().ToLower(text);
    for (const EnumName& entry : NamesOf(GameVehicleTag()))
        if (Culture::Invariant().ToLower(entry.name) == wanted) return GameVehicleTag(entry.value);
    MVDebug::Log("Could not parse GameVehicleTag from " + text, MVLogType::ERROR, true);
    return GameVehicleTag::General;
}

std::string CarTag::GetTagFontIcon() const {
    return "<sprite=" + std::to_string(tagFontIndex) + (tintColors ? " tint=1>" : ">");
}

std::string CarTag::GetLocalizedTag(const std::string& text, bool withLogo) {
    Culture culture = Culture::Current();
    std::string name = Localized("tag_" + Culture::Invariant().ToLower(text));
    std::string icon = withLogo ? MVManagers::instance->mvCarhandler->GetCarTag(text).GetTagFontIcon() : "";
    return icon + culture.ToUpper(name);
}

std::string CarTag::GetLocalizedTag(GameVehicleTag tag, bool withLogo) {
    return GetLocalizedTag(std::string(NameOf(tag)), withLogo);
}

std::string CarTag::GetLocalizedTagDescription(const std::string& text) {
    return Localized("tag_" + text + "_desc");
}

std::string CarTag::GetColoredLocalizedTag(const std::string& text, bool withLogo) {
    const Color& color = MVManagers::instance->mvCarhandler->GetCarTag(text).tagColor;
    return ColorHandler::GetColoredString(color, GetLocalizedTag(text, withLogo));
}
