#pragma once
#include "engine/scene/Component.h"

class Text;

// A gain that pops in and counts down to nothing, while something else counts up.
class BonusPopup : public Component {
public:
    // {0} in the text stands for the amount.
    void SetText(const std::string& text, int amount);
    void PopIn(float delay);
    void StartCountDown();

protected:
    Ref<Text> _popup_TMP;

private:
    Routine CountDown();

    std::string popip_text;
    int popup_amount = 0;

    SCENE_FIELDS(_popup_TMP)
};
