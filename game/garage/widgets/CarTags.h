#pragma once
#include "engine/core/Fields.h"
#include "engine/scene/Component.h"

class Button;
class Text;
struct UniCar;

// What a car type is good at, in a row of words. A tap on one explains it.
class CarTags : public Component {
public:
    struct TagButton {
        Ref<Text> tagText;
        Ref<Button> tagButton;

        FIELDS(tagText, tagButton)
    };

    // Tags for which there is no button are left out.
    void SetToUnicar(const UniCar& unicar);
    static void Bttn_TagTooltip(Object& target, const std::string& tag);

private:
    std::vector<TagButton> _tagButtons; // the first is the primary tag's
    std::vector<Ref<Object>> _spacers;  // between them

    SCENE_FIELDS(_tagButtons, _spacers)
};
