#include "game/garage/widgets/StatsRating.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/data/colors/ColorHandler.h"
#include <algorithm>

REGISTER_COMPONENT(StatsRating);

void StatsRating::SetArrows(int value) {
    HideArrows();
    static constexpr size_t Places[] = {1, 0, 2, 3, 4};
    if (auto& arrow = _arrows.at(Places[std::clamp(value, -2, 2) + 2])) arrow->SetActive(true);
}

void StatsRating::HideArrows() {
    for (auto& arrow : _arrows)
        if (arrow) arrow->SetActive(false);
}

void StatsRating::SetGrayedOut(bool set) {
    auto paint = [&](const Object& part) {
        if (auto* image = part.Get<Image>())
            image->SetMaterial(set ? MVManagers::instance->colorHandler->grayScaleMaterial : nullptr);
    };
    for (auto& arrow : _arrows) {
        if (!arrow) continue;
        paint(*arrow);
        if (arrow->ChildCount() > 0) paint(arrow->Child(0));
    }
}
