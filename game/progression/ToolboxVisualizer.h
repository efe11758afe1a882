#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

struct Toolbox;

// Shows how toolboxes are opened. Without a stage they open unseen.
class ToolboxVisualizer : public Component {
public:
    void ShowAToolbox(const Ptr<Toolbox>&);
    void AdvanceToolbox() {}
    void DoubleToolbox() {}
    void ShowDoubleToolboxVisuals(const Ptr<Toolbox>&) {}
    bool ShouldShowRessources() const { return false; }
    void DestroyGarageInstance() {}
    void CleanUpToolboxVisuals() {}
};
