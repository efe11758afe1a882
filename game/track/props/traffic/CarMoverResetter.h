#pragma once
#include "engine/scene/Component.h"

class CarMover;

// Sends scenery cars back to where they pull out from, when the player passes here.
class CarMoverResetter : public Component {
public:
    void OnTriggerEnter(Object& other) override;

private:
    std::vector<Ref<CarMover>> carmovers;

    SCENE_FIELDS(carmovers)
};
