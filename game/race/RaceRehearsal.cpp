#include "game/race/RaceRehearsal.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/Particles.h"
#include "engine/render/screen/Drawing.h"
#include "engine/scene/Object.h"
#include "game/race/DizivUzerCamera.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/race/car/Skidmarks.h"

static void AddFaintMark(Skidmarks& marks, const Vec3& place) {
    Color32 faint;
    faint.a = 1;
    int first = marks.AddSkidMark(place, Up, faint, 0.1f, -1);
    marks.AddSkidMark(place + Forward * 0.4f, Up, faint, 0.1f, first);
}

void RaceRehearsal::Draw() {
    const auto& race = DizivUzerController::instance;
    if (!race || !Drawing::IsOn()) return;
    std::vector<Particles*> kinds = race->carController->object->GetAllInChildren<Particles>();
    std::erase_if(kinds, &Particles::Count);
    for (Particles* kind : kinds) kind->Emit(1);
    if (Skidmarks* marks = race->GetSkidController())
        AddFaintMark(*marks, race->carController->GetTransform().Position());
    race->dizivUzerCamera->Get<Camera>()->Render();
    for (Particles* kind : kinds) kind->Clear(false);
}
