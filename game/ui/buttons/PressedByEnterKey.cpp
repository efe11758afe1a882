#include "game/ui/buttons/PressedByEnterKey.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/widgets/InputField.h"

REGISTER_COMPONENT(PressedByEnterKey);

bool PressedByEnterKey::IsKeyWanted() const { return Input::WasConfirmed() && !InputField::Focused(); }
void PressedByEnterKey::UseKey() { Input::UseConfirmation(); }
