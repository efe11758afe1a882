#pragma once
#include "services/backend/Call.h"

// Scanned cars, the scanner's charges and the streak of days with a scan.
namespace Scanner {

// The charges as they stand now; the account keeps them as they stood at "scannerTime".
Json Slots(const Content& content, const Json& player, int64_t now);
void SetCharge(Call& call, double charge);
// "scanstreak" of the account details.
Json Streak(const Json& player, int64_t now);

Json AddCar(Call& call);
Json GetSlots(Call& call);
Json Recharge(Call& call);

}
