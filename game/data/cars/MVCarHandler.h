#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Assets.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/PlayerCarCatalogue.h"
#include "game/data/cars/StatsModifierList.h"

class CaptureCarImages;
class CarTag;
class MVRenderTexture;
class Mesh;
class Sprite;
class Track;

// The player's cars, and everything that cars are shown with. CarSpawner makes them, and CaptureCarImages
// their pictures.
class MVCarHandler : public Component {
public:
    // Car lists sort it in place. Scrapped cars stay until the next load.
    static inline std::vector<Ptr<Car>> playerCarlist;
    static inline std::unordered_map<std::string, Ptr<Car>> playerCarDictionary; // by backend id
    static inline std::vector<std::string> favoriteCars; // ids, in the favourites' order
    static inline std::vector<std::string> newCars;      // ids of cars that were not opened yet
    static inline PlayerCarCatalogue playerCarCatalogue;

    static void AddANewCarToCarList(const Ptr<Car>& car);
    static void SetUpDictionary();
    static void SetFavoriteCars();
    // For showing a car: the first one stands in for an unknown id. Code that changes a car uses
    // Car::GetCarFromID.
    static Ptr<Car> GetCar(const std::string& carID);
    // Those that take a place in the garage.
    static int GetCarListCount();
    static int GetCarListIncludingFreeCount();

    Ptr<Car> currentCar; // that the present question or screen is about

    // A made-up car of a static type, for catalogues and rewards.
    static Ptr<CarData> GetUnicarCarData(const std::string& uni_key);

    // In any letter case. The first model stands in for a missing one, with a line in the log.
    bool Has3DModelRefrence(const std::string& key) const;
    const AssetLink<Template>& Get3DModelRefrence(const std::string& key) const;
    const AssetLink<Template>& Get3DModelRefrence(const BaseCarData& car) const;

    // The first one stands in for a kind that has none.
    const AssetLink<Template>& GetLamp(CarLightShape shape) const;
    const AssetPtr<Material>& GetLampMaterial(CarLightType type) const;

    const CarTag& GetCarTag(GameVehicleTag tag) const;
    const CarTag& GetCarTag(const std::string& text) const;
    const CarTag& GetCarTagFromUniKey(const std::string& uni_key) const;
    // The first one stands in for an unknown key; so it is with logos and tracks.
    const CarSounds& GetCarSound(const std::string& key) const;
    const AssetPtr<Sprite>& GetUnicarNameSprite(const std::string& uni_key) const;
    const Track& GetTrackVisuals(int index) const;
    const Track& GetTrackVisuals(const std::string& key) const;
    int GetTrackIndex(const std::string& key) const;
    bool HasSpecialRace(const std::string& key) const { return GetSpecialRace(key) != nullptr; }
    const CarSpecialRace* GetSpecialRace(const std::string& key) const;
    const AssetPtr<Sprite>& GetWorkshopIcon(int level, bool large) const;
    // The index is the rarity's value less 1.
    std::string GetRarenessName(int rareness, bool colored) const;
    std::string GetCarRarenessString(const UniCar& unicar) const;
    static std::string GetWorkshopLevelString(int level);
    // What its hall brings.
    static std::string ExplainWorkshopLevel(int level);

    struct CarLightTemplate {
        AssetLink<Template> carLightTemplate;
        CarLightShape lightShape = CarLightShape::NOTSET;

        FIELDS(carLightTemplate, lightShape)
    };
    struct CarLightColor {
        AssetPtr<Material> lightMaterial;
        CarLightType lightType = CarLightType::NOTSET;

        FIELDS(lightMaterial, lightType)
    };

    std::vector<AssetPtr<CarVisuals>> carVisuals;
    std::vector<AssetPtr<CarTag>> carTags;
    std::vector<AssetPtr<CarSounds>> carSounds;
    std::vector<AssetPtr<Sprite>> uniCarLogos; // named as the types
    std::vector<AssetPtr<Track>> trackVisuals; // in the order in which test drives go through them
    std::vector<AssetPtr<CarSpecialRace>> specialRaces;
    std::vector<std::string> rarenessNames; // text keys
    std::vector<AssetPtr<Sprite>> workshopIcons, workshopIconsSmall;
    StatsModifierList statsModifierList;
    AssetPtr<Sprite> unknownCarLogo;
    Ref<CaptureCarImages> captureCarImages;
    Ref<::MVRenderTexture> MVRenderTexture; // the stage that popups share

    std::vector<CarLightTemplate> carLightTemplates;
    std::vector<CarLightColor> carLightColors;
    AssetLink<Template> carLightConeTemplate, realtimeCarLightsTemplate;
    AssetLink<Template> frontWheelParticles, backWheelParticles, carShadowTemplate, showACarTemplate;
    AssetLink<Template> physicsSuspensionTemplate, monsterSuspensionTemplate, monsterSuspensionAxle;
    AssetPtr<Mesh> monsterWheelMesh;
    AssetPtr<Texture> monsterGripTexture;
    AssetPtr<Material> monsterTruckTireMaterial, monsterTruckGhostTireMaterial;
    AssetPtr<CarMaterials> ghostMaterials;
    AssetPtr<Material> nightPropsMaterial, nightAccessoriesMaterial;

private:
    const CarVisuals* FindVisuals(const std::string& key) const;

    SCENE_FIELDS(carVisuals, carTags, carSounds, uniCarLogos, trackVisuals, specialRaces, rarenessNames,
                 workshopIcons, workshopIconsSmall, statsModifierList, unknownCarLogo, captureCarImages,
                 MVRenderTexture, carLightTemplates, carLightColors, carLightConeTemplate,
                 realtimeCarLightsTemplate, frontWheelParticles, backWheelParticles, carShadowTemplate,
                 showACarTemplate, physicsSuspensionTemplate, monsterSuspensionTemplate,
                 monsterSuspensionAxle, monsterWheelMesh, monsterGripTexture, monsterTruckTireMaterial,
                 monsterTruckGhostTireMaterial, ghostMaterials, nightPropsMaterial, nightAccessoriesMaterial)
};
