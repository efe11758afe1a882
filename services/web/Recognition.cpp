#include "services/web/Recognition.h"
#include "engine/core/math/Random.h"
#include "services/backend/Content.h"
#include "services/backend/Values.h"

static std::string MakePlate(SeededRandom& random) {
    std::string plate;
    for (int i = 0; i < 2; ++i) plate += "ABCDEHKLMNPRSTUVXYZ"[random.Next(19)];
    plate += ' ';
    for (int i = 0; i < 5; ++i) plate += char('0' + random.Next(10));
    return plate;
}

Json Recognise(const Content& content, std::string_view picture, int64_t day, int vehicles) {
    SeededRandom random(int64_t(StableHash(picture)) << 32 | day);
    std::vector<std::string> colors;
    for (const Json& accessory : content.accessories["data"].Items())
        if (std::string key = TextOf(accessory, "Key"); key.starts_with("color_"))
            colors.push_back(key.substr(6));

    Json matches = Json::MakeList();
    for (int i = 0; i < vehicles; ++i) {
        const Json& seen = content.seenCars.Items().at(size_t(random.Next(int(content.seenCars.Size()))));
        const Json* unicar = content.FindUnicar(TextOf(seen, "unicar"));
        matches.Add({{"plate", MakePlate(random)},
                     {"plate_text_confidence", 0.93},
                     {"plate_detection_confidence", 0.97},
                     {"plate_area", {{"w", 180 - 40 * i}, {"h", 40 - 8 * i}}}, // the nearest car comes first
                     {"vehicle_box", {{"xmin", 90}, {"ymin", 420}, {"xmax", 630}, {"ymax", 880}}},
                     {"vehicle_confidence", 0.98},
                     {"vehicle_type", unicar ? TextOf(*unicar, "Body_type") : ""},
                     {"country", "eu"},
                     {"country_confidence", 0.8},
                     {"brand", seen["make"]},
                     {"model", seen["model"]},
                     {"brandmodel_confidence", 0.6 + 0.01 * random.Next(40)},
                     {"color", colors.at(size_t(random.Next(int(colors.size()))))},
                     {"color_confidence", 0.9}});
    }
    return {{"hasError", false}, {"matches", std::move(matches)}};
}
