#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class Image;
class LevelCircleLevelUp;
class Text;
class TextureImage;
struct Car;
struct UniCar;

// A ring around a car's level, which fills with the parts that are collected for the next one.
class LevelCircle : public Component {
public:
    static constexpr int FirstCost = 10; // in parts, of a type of which the player has no car

    // How much of the ring these parts fill, 0 to 1. What costs nothing is full.
    static float ShareOf(int parts, int cost);

    // With showLevelUp it sparkles when the parts suffice.
    void SetToCar(const Ptr<Car>& car, bool showLevelUp);
    // A type that the player does not own: the parts towards building one.
    void SetToUnicar(const UniCar& unicar);
    // An offer of parts; the effect ring shows how far they would go. Parts that the player's record
    // holds already are shown as still to come.
    void SetToShopCar(const std::string& uni_key, int amount, bool enableFillEffect, bool areHeld = false);

    void SetLevelFill(float amount);
    void SetFillEffect(float amount);
    void SetGrayscale(bool set);

    void ShowLevelUp();
    // The effect ring runs ahead, and the fill follows it. A lower target lies beyond the full ring.
    void ChangeXPFromTo(float from, float to, float waitTime);
    // The effect ring grows out of the fill, to where the offer has put it.
    void SetShopFillEffect();
    // The same, while the number counts up over so many real seconds.
    void SetToolboxFillEffect(float time);

    void Bttn_Press() {}

private:
    void HideSparkle();
    RoutineHandle StartFillEffect(float from, float to, float time);
    static Routine FillEffectIE(Ref<LevelCircle> ring, float from, float to, float time);
    Routine ChangeXPIE(float from, float to, float waitTime);

    Ref<Text> levelText;
    Ref<Image> levelFill;
    Ref<Object> partsObj, partsTextObj, _parentRectTransform;
    // Optional.
    Ref<Text> fractionText;
    Ref<Image> levelFillBackground, levelFillEffect;
    Ref<TextureImage> _upgradeRawImage;
    Ref<LevelCircleLevelUp> _levelCircleLevelUp;

    RoutineHandle changeXP;
    Ptr<Car> currentCar;
    int _currentParts = 0, _addedParts = 0, _nextLevelParts = 0; // of an offer

    SCENE_FIELDS(levelText, levelFill, partsObj, partsTextObj, _parentRectTransform, fractionText,
                 levelFillBackground, levelFillEffect, _upgradeRawImage, _levelCircleLevelUp)
    SCENE_OPERATIONS(Bttn_Press)
};
