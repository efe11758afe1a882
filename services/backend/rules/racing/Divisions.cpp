#include "services/backend/rules/racing/Divisions.h"
#include "services/backend/Values.h"
#include <algorithm>

static const Json::List& AllOf(const Content& content) {
    return content.settings["settings_backend"]["Divisions"]["Divisions"].Items();
}

int64_t Divisions::NumberForRivals(const Content& content, const Json& player) {
    double points = Real(player, "divisionPoints"), size = 1;
    int64_t division = 0;
    for (const Json& entry : AllOf(content)) {
        size = Real(entry, "DivisionPoints");
        if (points < size) return division;
        points -= size;
        ++division;
    }
    return division + int64_t(points / size);
}

int64_t Divisions::NumberOf(const Content& content, const Json& player) {
    return std::min(NumberForRivals(content, player), std::ssize(AllOf(content)) - 1);
}

Json Divisions::Performance(const Content& content, const Json& player) {
    double points = Real(player, "divisionPoints");
    int64_t division = NumberOf(content, player);
    return {{"rank", division}, {"score", points}, {"p_score", points}, {"score_rank", division}};
}
