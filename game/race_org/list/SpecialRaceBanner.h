#pragma once
#include "engine/core/math/Color.h"
#include "engine/core/time/DateTime.h"
#include "engine/scene/Component.h"
#include <optional>

class CarSpecialRace;
class Image;
class Text;
class TextureImage;
class TimeUpdateUIText;

// The special races of a list, summed up.
struct SpecialRaces {
    bool isUnlocked = false;
    int started = 0;
    std::string current; // the kind of the one that is shown and open
    std::optional<DateTime> nextStart;
};

// Stands over the special race: its cars while it runs, and else when the next one comes.
class SpecialRaceBanner : public Component {
public:
    void SetTo(const SpecialRaces& specials);
    void SetCountdownColor(const Color& color);
    // Its stage draws in every frame, so it rests while nobody can see the banner.
    void SetFilmed(bool set);

private:
    void ShowNext(const SpecialRaces& specials);
    void SetToSpecialRace(const CarSpecialRace& special);

    Ref<Object> nextSpecialObj, foreground, background;
    Ref<Text> nextSpecialText;
    Ref<TimeUpdateUIText> timeLeftUpdateUI;
    Ref<Image> groundImage1, groundImage2, shadowImage;
    Ref<TextureImage> stageImage;

    const CarSpecialRace* shown = nullptr;
    Ref<Object> _layoutInstance;
    bool isFilmed = true;

    SCENE_FIELDS(nextSpecialObj, foreground, background, nextSpecialText, timeLeftUpdateUI, groundImage1,
                 groundImage2, shadowImage, stageImage)
};
