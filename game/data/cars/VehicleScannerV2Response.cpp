#include "game/data/cars/VehicleScannerV2Response.h"
#include "engine/files/Records.h"
#include "game/core/MVManagers.h"
#include "game/data/colors/ColorHandler.h"

std::string VehicleScannerV2ResponseMatch::ColorHex() {
    static constexpr std::pair<const char*, const char*> paletteNames[] = {
        {"golden", "gold"}, {"violet", "purple"}, {"missing", "white"}, {"grey", "gray"}};
    for (auto& [word, name] : paletteNames)
        if (Color == word) Color = name;
    return MVManagers::instance->colorHandler->GetColorFromName(Color).ToHex();
}

Ptr<VehicleScannerV2ResponseMatch> VehicleScannerV2Response::GetBestMatch() const {
    if (Matches.size() == 1) return Matches[0];
    Ptr<VehicleScannerV2ResponseMatch> best;
    for (auto& match : Matches)
        if (match && match->CalculatePlateArea() > (best ? best->CalculatePlateArea() : -1)) best = match;
    return best;
}

Json VehicleScannerV2Response::ToJson() const {
    Json matches = Json::MakeList();
    for (auto& match : Matches) {
        if (!match) continue;
        Json written = Records::ToJson(*match);
        for (auto& [key, value] : written.EditMembers())
            if (value == Json("")) value = nullptr;
        written["ColorHex"] = match->ColorHex();
        matches.Add(std::move(written));
    }
    return {{"hasError", HasError}, {"matches", std::move(matches)}};
}
