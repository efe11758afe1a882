#include "game/race/DizivUzerUI.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/Slider.h"
#include "game/race/ShowRaceOpponent.h"

REGISTER_COMPONENT(DizivUzerUI);
