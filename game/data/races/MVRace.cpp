#include "game/data/races/MVRace.h"
#include "engine/core/math/Random.h"
#include "engine/core/text/Culture.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/StringExtensions.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/Track.h"
#include <algorithm>

static std::string LowerCase(const std::string& text) { return Culture::Invariant().ToLower(text); }

const Ptr<CarData>& MVRace::Participant::GetCar() {
    if (!fake) return car;
    if (!fakeCar)
        fakeCar = MVOnboarding::CreateFakeCar(player ? StableHash(player->player_id) : 0, requirements.Get());
    return fakeCar;
}

// --- Texts

std::string MVRace::GetRaceName() const {
    return LocalizationManager::GetLozalizedString(
        "Race names",
        StringExtensions::IsBlank(name) && !special.empty() ? "race_" + LowerCase(special) : name,
        Localized(track_key));
}

// The sentence around it sets the text in bold, and "or" stands out by not being so.
static std::string CarNames(const std::vector<std::string>& keys, const std::string& start) {
    std::string text, separator = start;
    for (const std::string& key : keys) {
        text += separator + MVManagers::instance->mvUnicarManager->GetUnicarByKey(key)->GetName();
        separator = " </b>" + Localized("or") + "<b> ";
    }
    return text;
}

static std::string TagNames(const std::vector<std::string>& primary,
                            const std::vector<std::string>& secondary, const std::string& start) {
    std::string text, separator = start;
    auto add = [&](const std::string& tag) { text += std::exchange(separator, "</b>,<b> ") + tag; };
    for (const std::string& tag : primary) add(CarTag::GetColoredLocalizedTag(LowerCase(tag), true));
    for (const std::string& tag : secondary)
        if (!std::ranges::count(primary, tag)) add(CarTag::GetLocalizedTag(LowerCase(tag), true));
    return text;
}

std::string MVRace::GetRequirementText() const {
    return unikey.empty() ? TagNames(prime_tag, secondary_tag, " ") : CarNames(unikey, " ");
}

std::string MVRace::GetMissingRequirementText() const {
    std::string text =
        excl_unikey.empty() ? TagNames(excl_prime_tag, excl_secon_tags, "<b>") : CarNames(excl_unikey, "<b>");
    return text.empty() ? "" : FillText(Localized("buy_car_that_is_not"), text + "</b>");
}

// --- Its track

GameVehicleTag MVRace::GetTag() const {
    return MVManagers::instance->mvCarhandler->GetTrackVisuals(track_key).GetTrackTag();
}

TrackVariant MVRace::GetTrackVariant() const {
    const Track& track = MVManagers::instance->mvCarhandler->GetTrackVisuals(track_key);
    return track.HasTrackVariant(track_variant) ? track_variant : TrackVariant::Normal;
}

// --- The player's place

int MVRace::MyRank() const {
    std::string id = MVManagers::Backend().GetMyPlayerGSID();
    for (size_t i = 0; i < participants.size(); ++i)
        if (participants[i]->GetPlayerID() == id) return int(i);
    return -1;
}

MVRace::Participant* MVRace::MyEntry() const {
    int rank = MyRank();
    return rank == -1 ? nullptr : participants[size_t(rank)].Get();
}

int MVRace::MyToolboxID() const {
    Participant* entry = MyEntry();
    return entry && entry->reward ? entry->reward->toolbox_id : 0;
}

bool MVRace::HasCompletedRace() const {
    Participant* entry = MyEntry();
    return entry && !entry->disqualified;
}

int MVRace::EstimatedRankChanges() const {
    int rank = MyRank();
    if (rank == -1) return 0;
    if (participants[size_t(rank)]->disqualified) return -1;
    float fifth = float(participants.size()) / 5;
    for (int k = 1; k <= 5; ++k)
        if (float(rank) <= fifth * float(k)) return 3 - k;
    return 0;
}

Ptr<MVRace::Participant> MVRace::CreatePlayerParticipant(const Ptr<Car>& playerCar, float playerTime) {
    auto entry = Make<Participant>();
    entry->player = Make<FriendPlayer>();
    if (auto me = MVManagers::MyPlayer()) {
        entry->player->displayName = me->PlayerDisplayName();
        entry->player->player_id = entry->player_id = me->player_id;
        entry->player->facebook = me->facebook;
    }
    entry->time = playerTime;
    entry->car = playerCar ? playerCar->carData : nullptr;
    entry->car_id = playerCar ? playerCar->carData->gsID() : "empty";
    entry->isMe = true;
    entry->times_participated = 1;
    entry->reward = Make<ParticipantReward>();
    entry->reward->toolbox_id = entry->reward->toolbox_2.toolbox_id = 0;
    return entry;
}

void MVRace::AddSinglePlayerParticipant(float raceTime, const Ptr<Car>& car) {
    if (Participant* entry = MyEntry()) {
        ++entry->times_participated;
        entry->time = std::min(entry->time, raceTime);
    } else {
        participants.push_back(CreatePlayerParticipant(car, raceTime));
    }
    std::ranges::stable_sort(participants, {}, [](auto& entry) { return entry->GetRaceTime(); });

    std::vector<int> toolboxes;
    if (participants.size() == 2) toolboxes = {1};
    if (participants.size() == 6) toolboxes = {2, 1, 1};
    toolboxes.resize(participants.size());
    for (size_t i = 0; i < participants.size(); ++i) {
        auto& reward = participants[i]->reward;
        if (!reward) reward = Make<ParticipantReward>();
        reward->toolbox_id = toolboxes[i];
    }
}
