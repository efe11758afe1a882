#include "services/street/SeenCar.h"
#include "engine/core/math/Random.h"
#include "services/backend/Content.h"
#include "services/backend/Values.h"

static std::string DrawPlate(SeededRandom& random) {
    std::string plate;
    for (int i = 0; i < 2; ++i) plate += "ABCDEHKLMNPRSTUVXYZ"[random.Next(19)];
    plate += ' ';
    for (int i = 0; i < 5; ++i) plate += char('0' + random.Next(10));
    return plate;
}

static std::string DrawColor(const Content& content, SeededRandom& random) {
    std::vector<std::string> colors;
    for (const Json& accessory : content.accessories["data"].Items())
        if (std::string key = TextOf(accessory, "Key"); key.starts_with("color_"))
            colors.push_back(key.substr(6));
    return colors.at(size_t(random.Next(int(colors.size()))));
}

const Json& SeenCar::DrawType(const Content& content, SeededRandom& random) {
    int64_t total = 0;
    for (const Json& type : content.seenCars.Items()) total += Whole(type, "weight");
    int64_t lot = random.Next(int(total));
    for (const Json& type : content.seenCars.Items())
        if ((lot -= Whole(type, "weight")) < 0) return type;
    return content.seenCars.Items().at(0);
}

SeenCar SeenCar::Draw(const Content& content, SeededRandom& random) {
    return {TextOf(DrawType(content, random), "unicar"), DrawColor(content, random), DrawPlate(random)};
}
