#include "game/ui/buttons/PressedByKey.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/input/HitTest.h"
#include "engine/ui/widgets/Button.h"
#include "game/ui/buttons/MVButton.h"

void PressedByKey::OnUpdate() {
    if (!IsKeyWanted() || !CanBeTouched()) return;
    UseKey();
    auto* button = Get<MVButton>();
    (button ? button->OnAnimateUpCompleted : Get<Button>()->OnClick).Raise();
}

bool PressedByKey::CanBeTouched() const {
    if (!Get<Button>()->IsInteractable()) return false;
    const Rect& rect = object->rect->GetRect();
    Vec3 middle = object->transform.PointToWorld(Vec3(rect.min + rect.size / 2.0f, 0));
    if (const Camera* camera = object->GetInParents<Canvas>()->Outermost().GetCamera())
        middle = camera->ToPixels(middle);
    const Object* touched = HitTest(Vec2(middle)).Run();
    while (touched && touched != object) touched = touched->Parent();
    return touched;
}
