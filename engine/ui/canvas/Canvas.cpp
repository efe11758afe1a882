#include "engine/ui/canvas/Canvas.h"
#include "engine/render/Camera.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/CanvasPainter.h"
#include "engine/ui/canvas/CanvasScaler.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/canvas/RectMask.h"
#include "engine/ui/canvas/ScreenParts.h"
#include "engine/ui/canvas/TopMargin.h"
#include "engine/ui/widgets/Graphic.h"
#include <glm/gtc/matrix_inverse.hpp>

REGISTER_COMPONENT(Canvas, Drawable);

static std::vector<Canvas*> canvases;

const std::vector<Canvas*>& Canvas::All() { return canvases; }

void Canvas::OnCreated() { Fit(); }
void Canvas::OnEnabled() {
    Drawable::OnEnabled();
    canvases.push_back(this);
    Fit();
}
void Canvas::OnDisabled() {
    Drawable::OnDisabled();
    std::erase(canvases, this);
}

Vec2 Canvas::Size() const { return object->GetRect().Size(); }
float Canvas::Scale() const { return object->transform.LocalScale().x; }

void Canvas::SetCamera(::Camera* newCamera) {
    camera = newCamera;
    Fit();
}

Canvas& Canvas::Outermost() const {
    auto* outermost = const_cast<Canvas*>(this);
    for (Object* parent = object->Parent(); parent && parent->rect; parent = parent->Parent())
        if (Canvas* canvas = ScreenParts::Of(*parent).canvas.Get()) outermost = canvas;
    return *outermost;
}

void Canvas::FitAll() {
    for (Canvas* canvas : canvases) canvas->Fit();
}

void Canvas::Fit() {
    if (kind == Kind::World || &Outermost() != this) return;
    if (kind == Kind::Camera && camera)
        FitBeforeCamera();
    else
        FitOverlay();
}

static float ScaleFor(const Canvas& canvas, Vec2 pixels) {
    auto* scaler = canvas.Get<CanvasScaler>();
    return scaler ? scaler->ScaleFor(pixels) : 1;
}

void Canvas::FitOverlay() {
    Vec2 pixels = Screen::Size();
    float scale = ScaleFor(*this, pixels);
    RectTransform& rect = object->GetRect();
    pixels.y -= TopMargin::Total() * scale;
    rect.SetSizeDelta(pixels / scale);
    object->transform.SetLocalScale(scale);
    object->transform.SetPosition(Vec3(pixels * rect.Pivot(), 0));
}

void Canvas::FitBeforeCamera() {
    View view = camera->GetView();
    Vec2 pixels = view.viewport.size;
    float scale = ScaleFor(*this, pixels);
    RectTransform& rect = object->GetRect();
    rect.SetSizeDelta(pixels / scale);
    // Of the camera's picture at that distance, in the world.
    float height = 2 * (camera->isOrthographic ? 1 : distance) / view.projection[1][1];
    float unit = height / pixels.y;
    Vec2 fromCenter = (rect.Pivot() - 0.5f) * pixels * unit;
    object->transform.SetPosition(camera->CameraToWorld(Vec3(fromCenter, -distance)));
    object->transform.SetRotation(camera->GetTransform().Rotation());
    object->transform.SetLocalScale(unit * scale);
}

bool Canvas::IsSeenBy(const View& view) const {
    if (view.isShadow) return false;
    Canvas& outermost = Outermost();
    if (!outermost.IsActiveAndEnabled()) return false;
    switch (outermost.kind) {
    case Kind::World:
        return Drawable::IsSeenBy(view);
    case Kind::Camera:
        if (outermost.camera) return view.camera == outermost.camera.Get();
        [[fallthrough]];
    case Kind::Overlay:
        return !view.camera;
    }
    return false;
}

void Canvas::AddDraws(const View& view, DrawList& list) {
    Canvas& outermost = Outermost();
    outermost.Batch();
    Draw shared;
    shared.matrix = outermost.GetTransform().Matrix();
    shared.order = order;
    mesh.AddDraws(view, list, shared);
}

void Canvas::Batch() {
    const Object* top = object;
    while (top->Parent() && top->Parent()->rect) top = top->Parent();
    if (top->rect->Changes() == drawnChanges) return;
    drawnChanges = top->rect->Changes();
    const Mat4& matrix = GetTransform().Matrix();
    // Also the inner ones, which may be passed over.
    for (Canvas* canvas : canvases)
        if (&canvas->Outermost() == this) canvas->mesh.Begin();
    mesh.Begin();
    if (std::abs(glm::determinant(matrix)) < 1e-30f) return; // shrunk to nothing
    DrawObject(*object, glm::affineInverse(matrix), CanvasPainter(mesh));
    mesh.End();
}

static Rect AreaOf(const Rect& area, const Mat4& matrix) {
    Vec2 min(INFINITY), max(-INFINITY);
    for (Vec2 share : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
        Vec2 point(matrix * Vec4(area.min + area.size * share, 0, 1));
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    return {min, max - min};
}

static void Clip(CanvasPainter& painter, const Rect& area, const Vec4& fade) {
    Rect outer = AreaOf(area, painter.matrix);
    painter.clip = painter.clip ? Intersection(*painter.clip, outer) : outer;
    if (fade == Vec4(0)) return;
    Vec2 low(fade.x, fade.y), high(fade.z, fade.w);
    painter.fade = {outer, AreaOf({area.min + low, area.size - low - high}, painter.matrix)};
}

// Where the rows of a clipped list are worth drawing, in the list's own space: their parts may stick out.
static std::optional<Rect> RoomForRows(const Object& object, const CanvasPainter& painter) {
    if (!painter.clip || object.ChildCount() < 8 || !object.Parent() || glm::determinant(painter.matrix) == 0)
        return {};
    if (!ScreenParts::Of(object).layout && !ScreenParts::Of(*object.Parent()).rectMask) return {};
    Rect seen = AreaOf(*painter.clip, glm::affineInverse(painter.matrix));
    Vec2 margin(std::max(seen.size.x, seen.size.y) / 2);
    return Rect{seen.min - margin, seen.size + 2.0f * margin};
}

static bool LiesOutside(const Object& row, const Rect& room) {
    Rect area = row.rect->GetRect();
    area.min += Vec2(row.transform.LocalPosition());
    return area.min.x > room.Max().x || area.Max().x < room.min.x || area.min.y > room.Max().y ||
           area.Max().y < room.min.y;
}

void Canvas::DrawObject(const Object& object, const Mat4& toCanvas, CanvasPainter painter) {
    const ScreenParts& parts = ScreenParts::Of(object);
    Canvas* inner = parts.canvas.Get();
    if (object.Children().empty() && !parts.graphic && !inner) return; // long lists have thousands of these
    bool hasOwnMesh = inner && &inner->mesh != painter.mesh;
    if (hasOwnMesh) {
        if (!inner->IsEnabled()) return;
        painter.mesh = &inner->mesh;
        inner->mesh.Begin();
    }
    if (auto* group = IfOn(parts.group)) painter.alpha *= Clamp01(group->Alpha());
    if (painter.alpha > 0) {
        painter.matrix = toCanvas * object.transform.Matrix();
        Graphic* graphic = parts.graphic.Get();
        if (graphic && graphic->IsEnabled() && graphic->GetColor().a > 0) {
            CanvasPainter own = painter;
            if (!graphic->IsMasked()) own.masks = 0, own.clip.reset(), own.fade.reset();
            graphic->Draw(own);
        }
        bool isMask = graphic && IfOn(parts.mask);
        CanvasPainter shape = painter;
        if (isMask) {
            shape.alpha = 1;
            shape.masking = Draw::Masking::Begin;
            graphic->Draw(shape);
            ++painter.masks;
        }
        if (auto* rectMask = IfOn(parts.rectMask)) Clip(painter, object.rect->GetRect(), rectMask->Fade());
        auto room = RoomForRows(object, painter);
        for (const Object* child : object.Children())
            if (child->rect && child->IsActive() && !(room && LiesOutside(*child, *room)))
                DrawObject(*child, toCanvas, painter);
        if (isMask) {
            shape.masks = painter.masks;
            shape.masking = Draw::Masking::End;
            graphic->Draw(shape);
        }
    }
    if (hasOwnMesh) inner->mesh.End();
}
