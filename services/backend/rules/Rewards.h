#pragma once
#include "services/backend/Call.h"

// What players gain and pay.
namespace Rewards {

// Takes "greens" or "tools"; refuses with the key when there are too few.
void Pay(Call& call, const char* currency, int64_t amount, const char* refusal);
void AddParts(Call& call, const std::string& unicar, int64_t amount);
void AddItem(Call& call, const std::string& accessory);
bool TakeItem(Call& call, const std::string& accessory);
// Some items come by chance only from a division on.
bool IsUnlocked(const Call& call, const Json& accessory);

// Draws the content, credits it and answers it. Higher divisions get more tools.
Json OpenToolbox(Call& call, int64_t id, int64_t toolsBoostPercent = 0);
Json OpenCabinet(Call& call, int64_t id);
// The same content again, of the latest toolbox with that id that was not doubled. No id: of any kind.
Json DoubleToolbox(Call& call, const std::string& id);

// Credits any of "greens", "tools", "xp", "toolboxId", "accessoryKey" and "unicarKey", as the game reads
// rewards, the car in "color". The answer has them too, and with them the contents as "toolbox" and the car
// as "unicar".
Json Grant(Call& call, const Json& reward);

}
