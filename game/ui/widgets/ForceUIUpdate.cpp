#include "game/ui/widgets/ForceUIUpdate.h"
#include "engine/ui/layout/Layout.h"

REGISTER_COMPONENT(ForceUIUpdate);

void ForceUIUpdate::OnEnabled() { Layout::Rebuild(*object); }
