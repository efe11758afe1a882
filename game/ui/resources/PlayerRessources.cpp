#include "game/ui/resources/PlayerRessources.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "game/ui/MVResources.h"

REGISTER_COMPONENT(PlayerRessources);

void PlayerRessources::SetToAmount(int greens, int tools, int cars, int carsTotal) {
    constexpr int MostInFull = 99999;
    cars_text->SetText(std::to_string(cars) + "/" + std::to_string(carsTotal));
    tools_text->SetText(MVResources::FormatAsDigits(tools, MostInFull));
    greens_text->SetText(MVResources::FormatAsDigits(greens, MostInFull));
}

void PlayerRessources::Show(bool cars, bool tools, bool greens) {
    cars_text->object->Parent()->SetActive(cars);
    tools_text->object->Parent()->SetActive(tools);
    greens_text->object->Parent()->SetActive(greens);
}

Object& PlayerRessources::IconOf(RessourcesIcons kind) const {
    const Ref<Text>& label = kind == RessourcesIcons::GREENS  ? greens_text
                             : kind == RessourcesIcons::TOOLS ? tools_text
                                                              : cars_text;
    return *label->object->Parent()->Find("Icon");
}
