#pragma once
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"

// The player's cars.
class CarRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // All of them anew, with the catalogue of car types.
    void GetCarList(Callback<> onComplete = {});
};
