#include "game/backend/CarRequests.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/data/MVCarHandler.h"
#include "game/garage/CarCatalogue.h"
#include "game/shell/MVLobby.h"

static void SaveCarCatalogue(const Json& data) {
    if (auto catalogue = Records::FromJson<PlayerCarCatalogue>(data))
        CarCatalogue::playerCarCatalogue = std::move(*catalogue);
}

void CarRequests::GetCarList(Callback<> onComplete) {
    backend.Send(
        {.request = BackendEvents::get_cars(), .operation = "GetCarList", .onSuccess = [=](auto& answer) {
             const Json& data = answer.ScriptData();
             MVCarHandler::playerCarlist.clear();
             for (const Json& car : data["data"].Items())
                 if (auto record = Car::GetCarFromGSData(car)) MVCarHandler::playerCarlist.push_back(record);
             MVCarHandler::SetFavoriteCars();
             MVCarHandler::SetUpDictionary();
             MVCarHandler::updateCarlist = false;
             if (MVLobby::instance) MVLobby::instance->SetFavCar();
             SaveCarCatalogue(data["catalogue"]);
             CarCatalogue::SetHighestWorkshopAchievement();
             onComplete();
         }});
}
