#pragma once
#include "engine/scene/Component.h"

class DrawList;
struct View;

// What can be seen. Every picture asks those that it may show for their draws.
class Drawable : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

    // In the 3D world by default: on the view's layers and stage.
    virtual bool IsSeenBy(const View& view) const;
    virtual void AddDraws(const View& view, DrawList& list) = 0;

    // Those that are switched on.
    static const std::vector<Drawable*>& All();
};
