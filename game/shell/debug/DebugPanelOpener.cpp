/*
 * Checks the input on each update and, for those allowed, opens the panel, making it from its
 * template the first time.
 */
#include "game/shell/debug/DebugPanelOpener.h"
#include "engine/scene/assets/Template.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/widgets/InputField.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include "game/shell/debug/DebugPanel.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"

REGISTER_COMPONENT(DebugPanelOpener);

bool DebugPanelOpener::MayOpen() {
    auto player = MVManagers::MyPlayer();
    return (player && player->player_debug.can_open_debug) || Services::Backend().isPreview;
}

void DebugPanelOpener::OnUpdate() {
    // Space counts only while no input field has the focus, so typing it in a text does not open
    // the panel.
    bool isWanted = Input::Touches().size() > 3 || (Input::WentDown(Key::Space) && !InputField::Focused());
    if (!isWanted || DebugPanel::IsOpen() || !MayOpen()) return;
    // Loaded on the spot, because the next line already needs the instance that the panel's
    // OnCreated sets.
    if (!DebugPanel::instance) panelTemplate.LoadNow()->Instantiate();
    DebugPanel::instance->AddBug();
}
