#include "game/visuals/decoration/movers/CamLookAt.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(CamLookAt);

void CamLookAt::OnUpdate() { GetTransform().SetPosition(target->transform.Position()); }
