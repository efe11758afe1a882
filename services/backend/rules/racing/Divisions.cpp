#include "services/backend/rules/racing/Divisions.h"
#include "services/backend/Values.h"

int64_t Divisions::NumberAt(const Content& content, double points) {
    int64_t division = 0;
    double sum = 0;
    for (const Json& entry : content.settings["settings_backend"]["Divisions"]["Divisions"].Items()) {
        division = Whole(entry, "Number");
        sum += Real(entry, "DivisionPoints");
        if (points < sum) break;
    }
    return division;
}

int64_t Divisions::NumberOf(const Content& content, const Json& player) {
    return NumberAt(content, Real(player, "divisionPoints"));
}

Json Divisions::Performance(const Content& content, const Json& player) {
    double points = Real(player, "divisionPoints");
    int64_t division = NumberAt(content, points);
    return {{"rank", division}, {"score", points}, {"p_score", points}, {"score_rank", division}};
}
