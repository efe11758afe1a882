#include "game/track/BrakeMarks.h"
#include "game/data/races/MVRace.h"
#include "game/race/DizivUzerController.h"
#include "game/track/Course.h"
#include "game/track/DizivUzerTrack.h"
#include "game/track/MeshGrid.h"
#include <array>

REGISTER_COMPONENT(BrakeMarks);

static constexpr float LeastStraight = 10; // before a bend that is not driven as one with the last

void BrakeMarks::OnCreated() {
    auto& drive = DizivUzerController::instance;
    if (!drive) return; // behind a menu
    course = object->GetInParents<Course>();
    auto& race = DizivUzerController::currentRace;
    float ahead = race && race->special == "monster" ? monsterDistance : distance;
    int length = int(course->Road().Length());
    double unit = (drive->reverseRun ? -1.0 : 1.0) / length;
    double line = object->GetInParents<DizivUzerTrack>()->raceStartPercent;
    float free = 0; // so far behind the last bend or the start line
    for (int i = -length; i < length; ++i, ++free) {
        bool isSharp = course->IsSharpAt(i * unit);
        if (isSharp && i >= 0 && free > LeastStraight)
            Paint(float(i) - std::min(ahead, free - 5 * width), unit);
        bool isLine = std::abs(std::remainder(i * unit - line, 1)) <= std::abs(unit) / 2;
        if (isSharp || isLine) free = 0;
    }
}

void BrakeMarks::Paint(float middle, double unit) {
    constexpr int Strips = 7;
    MeshGrid paint;
    for (int i = 0; i < Strips; ++i) {
        float from = middle + (float(i) - Strips / 2.0f) * width, to = from + width;
        auto corner = [&](float place, float side) {
            Course::Slice slice = course->At(double(place) * unit);
            return slice.At(std::copysign(slice.halfWidth - margin, side * float(unit)), height);
        };
        paint.AddFace(std::array{corner(from, -1), corner(to, -1), corner(to, 1), corner(from, 1)},
                      i % 2 == 0 ? ground : color);
    }
    paint.castsShadows = false;
    paint.Place(*object, material);
}
