#include "engine/ui/text/Text3D.h"
#include "engine/render/View.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/CanvasPainter.h"
#include <glm/gtc/matrix_transform.hpp>

REGISTER_COMPONENT(Text3D, Drawable);

static constexpr float SizePerUnit = 100;

Rect Text3D::TextBox() const { return {box * (-SizePerUnit / 2), box * SizePerUnit}; }

void Text3D::AddDraws(const View& view, DrawList& list) {
    if (view.isShadow) return;
    if (!isDrawn || color != drawnColor) {
        mesh.Begin();
        CanvasPainter(mesh).DrawText(material, Placed());
        mesh.End();
        isDrawn = true;
        drawnColor = color;
    }
    Draw shared;
    shared.matrix = glm::scale(GetTransform().Matrix(), Vec3(1 / SizePerUnit));
    shared.order = sortingOrder;
    mesh.AddDraws(view, list, shared);
}
