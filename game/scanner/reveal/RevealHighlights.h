#pragma once
#include "engine/scene/Component.h"

class FirstScanOfTheDay;
class Image;
class ScrewedLinesAnimated;
class SoundSource;
class Text;
struct CarData;

// What is celebrated when a new car has arrived: the day's first scan, and its name on a banner.
class RevealHighlights : public Component {
public:
    // With nothing shown yet.
    void SetToCar(const CarData& car);

    void ShowFirstScan(const CarData& car);
    // A type that the player has never owned.
    void ShowNewUnicar(const CarData& car);
    void ShowNoHighlight();
    void HideFirstScan();
    void HideBanner();

private:
    void ShowBanner(float logoDelay);

    Ref<Object> _screen_FirstScanOfTheDay, _screen_NewUnicar;
    Ref<FirstScanOfTheDay> firstScanOfTheDayObj;
    Ref<ScrewedLinesAnimated> _newUnicarAnimator;
    Ref<Object> title; // around the logo and the names
    Ref<Image> _newUnicarLogo;
    Ref<Text> carBrand_text, carModel_text;
    Ref<SoundSource> ss_NewUnicarScroll, ss_NewUnicar, ss_Popin;

    SCENE_FIELDS(_screen_FirstScanOfTheDay, _screen_NewUnicar, firstScanOfTheDayObj, _newUnicarAnimator,
                 title, _newUnicarLogo, carBrand_text, carModel_text, ss_NewUnicarScroll, ss_NewUnicar,
                 ss_Popin)
};
