#pragma once
#include "engine/core/math/Color.h"
#include "engine/render/Material.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"
#include "game/core/localization/Language.h"
#include "game/data/Enums.h"

class ButtonColor;
class Camera;
class CarColor;
class RaceGroup;
class TextureImage;
struct BaseCarData;
struct Car;

// The colours, icons and materials that screens share, and the palette that cars are painted from.
class ColorHandler : public Component {
public:
    struct VehicleColorIcon {
        VehicleColor vehicleColor = VehicleColor::Unknown;
        AssetPtr<Sprite> vehicleColorSprite;

        FIELDS(vehicleColor, vehicleColorSprite)
    };
    struct LanguageVisuals {
        Language language = Language::EN;
        std::string languageName;
        AssetPtr<Sprite> flagUpper, flagLower;

        FIELDS(language, languageName, flagUpper, flagLower)
    };

    Color UITextHighlight, UITextNormal;
    AssetPtr<ButtonColor> buttonColorHighlight, buttonColorGreen, buttonColorBlue, buttonColorDarkBlue,
        buttonColorOrange, buttonColorGray, buttonColorWhite, buttonColorFaceBook;
    Color redTimerColor; // of a countdown close to its end
    AssetPtr<Template> highlightPrefab;
    AssetPtr<Material> grayScaleMaterial_white, grayScaleMaterial;
    AssetPtr<Material> colorOverlayMaterial, spriteColorOverlayMaterial, spriteColorOverlayMaterialMaskable;
    AssetPtr<Material> fullColor3DMaterial, transparentColor3DMaterial; // cars in a single colour
    Color toolboxContentColor, toolboxContentAchievmentColor, genericRewardGray, carBackgroundColor,
        toolsRedColor, greensGreenColor;
    Color stats_TOPSPEED, stats_HANDLING, stats_ACCELERATION, stats_BONUS;
    std::vector<Color> changableColors;
    std::vector<Color> colorRainbow; // behind car types, by their place in the list
    std::vector<Color> rarityColors;
    std::vector<AssetPtr<CarColor>> carColors;
    std::vector<AssetPtr<RaceGroup>> raceGroupColors;
    std::vector<AssetPtr<Sprite>> playerIcons;

    // The palette's colour that looks most like the given one.
    const CarColor& GetCarColorLAB(const Color& color) const;
    const CarColor& GetCarColor(const Color& color) const { return GetCarColorLAB(color); }
    const CarColor& GetCarColor(const BaseCarData& car) const;
    // Looked up once for each car.
    const CarColor& GetCarColor(Car& car) const;
    // By its name in lower case; white when there is none.
    Color GetColorFromName(const std::string& name) const;
    // "RRGGBB"; white for any other text.
    static Color GetColorFromString(const std::string& colorString);

    static std::string GetColoredString(const Color& color, const std::string& text);
    // With an outline, for dark and coloured grounds.
    static std::string ColoredTooltip(const Color& color, const std::string& text);

    const Color& GetRarityColor(int index) const;
    const LanguageVisuals* GetLanguageVisuals(Language language) const;
    // Always the same one for a player.
    const AssetPtr<Sprite>& GetPlayerIcon(const std::string& playerID) const;
    const VehicleColorIcon& GetVehicleColorIcon(VehicleColor color) const;
    // Shows the sparkle of an upgrade.
    void SetUpgradeParticle(TextureImage& image);

    // For makers: the palette as JSON, on the clipboard and in the log.
    void OutputClassOfCarColors() const;

    void OnCreated() override;

private:
    size_t FindCarColor(const Color& color) const;
    static AssetPtr<Texture> Film(Camera& camera, int size);

    std::unordered_map<std::string, Color> colorDictionary;
    std::vector<VehicleColorIcon> vehicleColorIcons;
    std::vector<LanguageVisuals> _languageVisuals;
    Ref<Camera> _particlesCamera256, _particlesCamera64;

    SCENE_FIELDS(UITextHighlight, UITextNormal, buttonColorHighlight, buttonColorGreen, buttonColorBlue,
                 buttonColorDarkBlue, buttonColorOrange, buttonColorGray, buttonColorWhite,
                 buttonColorFaceBook, redTimerColor, highlightPrefab, grayScaleMaterial_white,
                 grayScaleMaterial, colorOverlayMaterial, spriteColorOverlayMaterial,
                 spriteColorOverlayMaterialMaskable, fullColor3DMaterial, transparentColor3DMaterial,
                 toolboxContentColor, toolboxContentAchievmentColor, genericRewardGray, carBackgroundColor,
                 toolsRedColor, greensGreenColor, stats_TOPSPEED, stats_HANDLING, stats_ACCELERATION,
                 stats_BONUS, changableColors, colorRainbow, rarityColors, carColors, raceGroupColors,
                 playerIcons, vehicleColorIcons, _languageVisuals, _particlesCamera256, _particlesCamera64)
};
