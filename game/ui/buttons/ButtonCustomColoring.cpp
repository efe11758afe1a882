#include "game/ui/buttons/ButtonCustomColoring.h"
#include "engine/ui/widgets/Image.h"
#include "game/data/colors/ButtonColor.h"

REGISTER_COMPONENT(ButtonCustomColoring);

void ButtonCustomColoring::SetUp() {
    if (std::exchange(_instantiated, true)) return;
    _color_Buttom = _button_Buttom->GetColor();
    _color_Top = _button_Top->GetColor();
}

void ButtonCustomColoring::SetCustomButtonColors(const ButtonColor& colors) {
    SetCustomButtonColors(colors.baseColor, colors.buttomColor);
}

void ButtonCustomColoring::SetCustomButtonColors(const Color& top, const Color& bottom) {
    SetUp();
    _button_Top->SetColor(top);
    _button_Buttom->SetColor(bottom);
}

void ButtonCustomColoring::ResetCustomButton() {
    SetUp();
    SetCustomButtonColors(_color_Top, _color_Buttom);
}
