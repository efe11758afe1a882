#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Assets.h"

class Template;

// Waits for a tester's sign: four fingers or the Space key. Most players never see the panel, so it is made
// when it is first asked for.
class DebugPanelOpener : public Component {
public:
    // Players whom the backend allows it, and everybody in a preview build.
    static bool MayOpen();

    void OnUpdate() override;

private:
    AssetLink<Template> panelTemplate;

    SCENE_FIELDS(panelTemplate)
};
