#pragma once
#include "engine/scene/Component.h"

class Text;
enum class RessourcesIcons;

// The three counters of a player: cars and places for them, tools, greens. Each label stands in a counter of
// its own, beside the icon.
class PlayerRessources : public Component {
public:
    void SetToAmount(int greens, int tools, int cars, int carsTotal);
    void Show(bool cars, bool tools, bool greens);
    // That of the cars stands in for kinds without a counter.
    Object& IconOf(RessourcesIcons kind) const;

private:
    Ref<Text> cars_text, tools_text, greens_text;

    SCENE_FIELDS(cars_text, tools_text, greens_text)
};
