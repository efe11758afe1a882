#include "tools/player/Controls.h"
#include "engine/render/Camera.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/IdleVisitor.h"
#include "engine/scene/Object.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/RectMask.h"
#include "engine/ui/canvas/ScreenParts.h"
#include "engine/ui/input/Pointer.h"
#include "engine/ui/text/Text.h"
#include <algorithm>
#include <set>

namespace {

// Finds the operations that the events of a component are bound to.
class BoundOperations : public IdleVisitor {
public:
    explicit BoundOperations(Component& component) { component.Class().VisitFields(component, *this); }
    using IdleVisitor::Value;

    std::set<std::string> names; // with and without the class

protected:
    void Value(SceneEvent& event) override {
        for (const SceneEvent::Call& call : event.calls) {
            names.insert(call.operation);
            if (call.target) names.insert(call.target->Class().name + "." + call.operation);
        }
    }
};

Rect PixelsOf(const Object& object, const Canvas& canvas) {
    const Canvas& outermost = canvas.Outermost();
    Camera* camera = outermost.GetKind() == Canvas::Kind::World ? Camera::Main() : outermost.GetCamera();
    Rect place = object.rect->GetRect();
    Vec2 min(INFINITY), max(-INFINITY);
    for (Vec2 share : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
        Vec3 point = object.transform.PointToWorld(Vec3(place.min + place.size * share, 0));
        if (camera) point = camera->ToPixels(point);
        min = glm::min(min, Vec2(point));
        max = glm::max(max, Vec2(point));
    }
    return {min, max - min};
}

std::string InOneLine(std::string_view text) {
    std::string line;
    for (char c : text)
        if (c != ' ' && c != '\n')
            line += c;
        else if (!line.empty() && line.back() != ' ')
            line += ' ';
    return line;
}

const Text* VisibleText(const Object& object) {
    auto* text = dynamic_cast<const Text*>(IfOn(ScreenParts::Of(object).graphic));
    return text && text->GetColor().a > 0 && !text->GetText().empty() ? text : nullptr;
}

}

Controls::Controls() {
    std::vector<Canvas*> canvases = Canvas::All();
    std::ranges::stable_sort(canvases, {}, [](const Canvas* canvas) {
        return std::pair(-int(canvas->Outermost().GetKind()), canvas->Order());
    });
    Rect screen{{0, 0}, Vec2(Screen::Size())};
    for (Canvas* canvas : canvases) Visit(*canvas->object, *canvas, 1, screen);
}

void Controls::Visit(Object& object, const Canvas& canvas, float alpha, Rect clip) {
    const ScreenParts& parts = ScreenParts::Of(object);
    // Canvases inside others are visited in their own turn.
    if (parts.canvas && parts.canvas.Get() != &canvas) return;
    if (auto* group = IfOn(parts.group)) alpha *= group->Alpha();
    if (alpha <= 0.01f) return;
    Rect area = PixelsOf(object, canvas), visible = Intersection(area, clip);
    if (visible.size.x >= 1 && visible.size.y >= 1) all.push_back({&object, visible});
    if (IfOn(parts.rectMask)) clip = visible;
    for (Object* child : object.Children())
        if (child->rect && child->IsActive()) Visit(*child, canvas, alpha, clip);
}

bool Controls::Matches(const Object& object, const std::string& name) {
    if (name.starts_with('"')) {
        const Text* text = VisibleText(object);
        return text && InOneLine(PlainText(text->GetText())).find(name.substr(1, name.size() - 2)) !=
                           std::string::npos;
    }
    if (object.name == name) return true;
    return std::ranges::any_of(object.Components(), [&](auto& component) {
        if (!component->IsActiveAndEnabled()) return false;
        return component->Class().name == name || BoundOperations(*component).names.contains(name);
    });
}

const Controls::Control* Controls::Find(const std::string& name) const {
    for (size_t i = all.size(); i-- > 0;)
        if (Matches(*all[i].object, name)) return &all[i];
    return nullptr;
}

std::string Controls::TextOf(const Object& object) const {
    std::string texts;
    for (const Control& control : all)
        if (const Text* text = VisibleText(*control.object); text && control.object->IsInside(object))
            texts += (texts.empty() ? "" : " ") + InOneLine(PlainText(text->GetText()));
    return texts;
}

std::optional<Vec2> Controls::PlaceToTouch(const Control& control) const {
    // A label is pressed through the button that it stands on.
    const Object* reacts = control.object;
    while (reacts && !reacts->Get<PressTarget>() && !reacts->Get<DragTarget>()) reacts = reacts->Parent();
    for (float y : {0.5f, 0.25f, 0.75f, 0.05f, 0.95f})
        for (float x : {0.5f, 0.25f, 0.75f, 0.05f, 0.95f}) {
            Vec2 place = control.area.min + control.area.size * Vec2(x, y);
            Object* hit = Pointer::Find(place);
            if (hit && (hit->IsInside(*control.object) || (reacts && hit->IsInside(*reacts)))) return place;
        }
    return {};
}

std::vector<Controls::Control> Controls::Reacting() const {
    std::vector<Control> reacting;
    std::ranges::copy_if(all, std::back_inserter(reacting), [](const Control& control) {
        return control.object->Get<PressTarget>() || control.object->Get<DragTarget>();
    });
    return reacting;
}

std::set<std::string> Controls::OperationsOf(const Object& object) {
    std::set<std::string> operations;
    for (auto& component : object.Components())
        for (const std::string& name : BoundOperations(*component).names)
            if (name.find('.') != std::string::npos) operations.insert(name);
    return operations;
}

std::string Controls::Describe() const {
    std::string lines;
    for (size_t i = all.size(); i-- > 0;) {
        const Object& object = *all[i].object;
        std::set<std::string> operations = OperationsOf(object);
        const Text* text = VisibleText(object);
        if (operations.empty() && !text && !object.Get<PressTarget>()) continue;
        lines += "  " + object.name;
        if (text) lines += " \"" + InOneLine(PlainText(text->GetText())) + "\"";
        for (const std::string& name : operations) lines += " -> " + name;
        lines += "\n";
    }
    return lines.empty() ? "  nothing that can be read or pressed\n" : lines;
}
