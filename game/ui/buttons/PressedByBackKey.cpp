#include "game/ui/buttons/PressedByBackKey.h"
#include "engine/ui/input/Input.h"

REGISTER_COMPONENT(PressedByBackKey);

bool PressedByBackKey::IsKeyWanted() const { return Input::IsBackWanted(); }
void PressedByBackKey::UseKey() { Input::UseBack(); }
