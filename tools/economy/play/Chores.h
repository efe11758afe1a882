#pragma once
#include "tools/economy/play/Session.h"
#include "tools/economy/play/Temper.h"

// What a player does on the game's screens, each as far as it goes at the moment.
namespace Chores {

// Prizes, missions, driver rewards, achievements, messages and friends.
void Collect(Session& session, const Temper& temper);
void Scan(Session& session, const Temper& temper);
void Race(Session& session, const Temper& temper);
// Builds, levels up, names and scraps.
void Tinker(Session& session);
void Shop(Session& session, const Temper& temper);

// Frees or buys a place in the garage, unless there is one.
void MakeRoom(Session& session);
// The garage, the fastest car first.
Json::List CarsByPace(const Session& session);
bool HasOwned(const Session& session, const Json& type);
bool IsAtTopLevel(const Session& session, const Json& car);
int64_t LevelOf(const Session& session);

}
