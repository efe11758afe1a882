#include "game/data/colors/ColorHandler.h"
#include "engine/core/Device.h"
#include "engine/core/Log.h"
#include "engine/core/math/Random.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Records.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/data/cars/Car.h"
#include "game/data/colors/CarColor.h"
#include "game/data/colors/CieDe2000Comparison.h"
#include "game/data/colors/ColorExtension.h"
#include <algorithm>

REGISTER_COMPONENT(ColorHandler);

void ColorHandler::OnCreated() {
    if (carColors.empty()) throw Error("the palette of car colours is empty");
    for (auto& entry : carColors) {
        colorDictionary.emplace(Culture::Invariant().ToLower(entry->colorName), entry->color);
        auto [hue, saturation, value] = ColorExtension::ColorToHSV(entry->color);
        entry->h = std::max(hue, 0.0f) / 360;
        entry->s = saturation;
        entry->v = value;
    }
}

size_t ColorHandler::FindCarColor(const Color& color) const {
    size_t best = 0;
    double bestDistance = 500;
    for (size_t i = 0; i < carColors.size(); ++i) {
        double distance = CieDe2000Comparison::Compare(color, carColors[i]->color);
        if (distance == 0) return i;
        if (distance >= bestDistance) continue;
        best = i;
        bestDistance = distance;
    }
    return best;
}

const CarColor& ColorHandler::GetCarColorLAB(const Color& color) const {
    return *carColors.at(FindCarColor(color));
}

const CarColor& ColorHandler::GetCarColor(const BaseCarData& car) const {
    return GetCarColor(GetColorFromString(car.color));
}

const CarColor& ColorHandler::GetCarColor(Car& car) const {
    if (car.carColorIndex < 0) car.carColorIndex = int(FindCarColor(GetColorFromString(car.carData->color)));
    return *carColors.at(size_t(car.carColorIndex));
}

Color ColorHandler::GetColorFromName(const std::string& name) const {
    auto found = colorDictionary.find(name);
    return found == colorDictionary.end() ? Color() : found->second;
}

Color ColorHandler::GetColorFromString(const std::string& colorString) {
    return Color::Parse("#" + colorString + "FF").value_or(Color());
}

std::string ColorHandler::GetColoredString(const Color& color, const std::string& text) {
    return "<color=#" + color.ToHex() + ">" + text + "</color>";
}

std::string ColorHandler::ColoredTooltip(const Color& color, const std::string& text) {
    return "<font=\"Futura-PT-Demi SDF Outline\">" + GetColoredString(color, text) + "</font>";
}

const Color& ColorHandler::GetRarityColor(int index) const {
    return rarityColors.at(size_t(std::clamp(index, 0, std::max(int(rarityColors.size()) - 1, 0))));
}

const ColorHandler::LanguageVisuals* ColorHandler::GetLanguageVisuals(Language language) const {
    auto found = std::ranges::find(_languageVisuals, language, &LanguageVisuals::language);
    return found == _languageVisuals.end() ? nullptr : &*found;
}

const AssetPtr<Sprite>& ColorHandler::GetPlayerIcon(const std::string& playerID) const {
    return playerIcons.at(StableHash(playerID) % 4);
}

const ColorHandler::VehicleColorIcon& ColorHandler::GetVehicleColorIcon(VehicleColor color) const {
    auto found = std::ranges::find(vehicleColorIcons, color, &VehicleColorIcon::vehicleColor);
    return found == vehicleColorIcons.end() ? vehicleColorIcons.at(0) : *found;
}

namespace {
struct PaletteEntry {
    std::string colorName, color;
    float h = 0, s = 0, v = 0;

    FIELDS(colorName, color, h, s, v)
};
struct DataClass {
    std::vector<PaletteEntry> carColors;

    FIELDS(carColors)
};
}

void ColorHandler::OutputClassOfCarColors() const {
    DataClass data;
    for (auto& entry : carColors)
        data.carColors.push_back({entry->colorName, entry->color.ToHex(), entry->h, entry->s, entry->v});
    std::string text = Records::ToJson(data).ToText();
    Device::SetClipboard(text);
    Log::Plain(text);
}

// They film from the first time on that somebody looks.
AssetPtr<Texture> ColorHandler::Film(Camera& camera, int size) {
    if (!camera.target)
        camera.target = MakeAsset<RenderTexture>(RenderTexture::Settings{
            .width = size, .height = size, .depthBits = 16, .name = "Particles_" + std::to_string(size)});
    camera.object->SetActive(true);
    return camera.target.Shared();
}

void ColorHandler::SetUpgradeParticle(TextureImage& image) {
    bool isLarge = image.object->GetRect().SizeDelta().x > 100;
    image.SetTexture(isLarge ? Film(*_particlesCamera256, 256) : Film(*_particlesCamera64, 64));
}
