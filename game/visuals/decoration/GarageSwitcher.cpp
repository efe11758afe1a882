#include "game/visuals/decoration/GarageSwitcher.h"
#include "engine/scene/assets/Template.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/text/TextLabel.h"

REGISTER_COMPONENT(GarageSwitcher);

void GarageSwitcher::OnStarted() {
    const Transform& place = GetTransform();
    for (auto& model : garageBackgroundModels) {
        Object& garage = model->InstantiateAt(place.Position(), place.Rotation(), object);
        garage.SetActive(false);
        instancedGarages.emplace_back(&garage);
    }
    Current().SetActive(true);
    garageLevel = levelObject->Find("level-text");
    UpdateGarageLevel();
}

void GarageSwitcher::UpdateGarageLevel() {
    std::string digits = Current().name;
    std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
    garageLevel->Get<TextLabel>()->SetText(digits);
}

void GarageSwitcher::Step(int way) {
    Current().SetActive(false);
    int count = int(instancedGarages.size());
    index = (index + way + count) % count;
    UpdateGarageLevel();
    Current().SetActive(true);
}

void GarageSwitcher::OnUpdate() {
    if (Input::WentDown(Key::Right))
        ShowNextGarage();
    else if (Input::WentDown(Key::Left))
        ShowPreviousGarage();
}
