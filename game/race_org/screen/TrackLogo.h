#pragma once
#include "engine/scene/Component.h"

class Image;
class Text;
struct MVRace;

// The title of a race, with its track's logo and the kind of cars that the track suits.
class TrackLogo : public Component {
public:
    // The second line is the race's name, unless one is given.
    void SetToRace(const MVRace& race, const std::string& subString = "");
    static std::string GetName(const MVRace& race, const std::string& subString);

private:
    Ref<Image> _trackLogo, _trackType;
    Ref<Text> raceName, raceNameBG; // the same, behind it

    SCENE_FIELDS(_trackLogo, _trackType, raceName, raceNameBG)
};
