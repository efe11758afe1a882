#include "game/track/DizivUzerTrack.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Log.h"
#include "engine/scene/assets/Template.h"
#include "engine/splines/SplineRoad.h"
#include "game/race/SpecialRaceBase.h"
#include <algorithm>

REGISTER_COMPONENT(DizivUzerTrack);

void DizivUzerTrack::OnCreated() {
    RebuildLevel();
    CalculateCenter();
}

void DizivUzerTrack::RebuildLevel() {
    if (pathGenerator) pathGenerator->Rebuild();
}

void DizivUzerTrack::CalculateCenter() {
    if (!forwardPath) return;
    Vec3 low(std::numeric_limits<float>::max()), high = -low;
    for (const Vec3& point : forwardPath->WorldPoints()) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    mapCenter = (low + high) / 2.0f * Vec3(1, 0, 1);
}

void DizivUzerTrack::InstantiateExtraRace(const Template& special, const std::string& key) {
    currentExtraRace = special.Instantiate(object).Get<SpecialRaceBase>();
    SetToSpecial(key);
}

void DizivUzerTrack::SetToSpecial(const std::string& type) {
    for (auto& group : disableOnSpecials) {
        bool isListed = std::ranges::find(group.specials, type) != group.specials.end();
        for (auto& scenery : group.disableOnSpecials) scenery->SetActive(!isListed);
    }
}

Vec3 DizivUzerTrack::StartPosition(bool reversed) const {
    double line = raceStartPercent, back = raceStartOffsetPercent;
    Vec3 start = roadPath->PositionAt(reversed ? line + back : line - back);
    start.y = raceStartPositionYOffset;
    return start;
}

Vec3 DizivUzerTrack::StartDirection(bool reversed) const {
    double line = raceStartPercent;
    Vec3 way = roadPath->PositionAt(line - 0.01) - roadPath->PositionAt(line - 0.011);
    return Normalized(way * Vec3(1, 0, 1)) * (reversed ? -1.0f : 1.0f);
}

void DizivUzerTrack::SetPathDirection(bool reversed) {
    currentPath = reversed ? reveresedPath : forwardPath;
    if (!currentPath) currentPath = roadPath;
}

void DizivUzerTrack::SetLevelColliders(bool reversed) {
    if (!colliders_forward || !colliders_reversed) return;
    colliders_forward->SetActive(!reversed);
    colliders_reversed->SetActive(reversed);
}

void DizivUzerTrack::FlipObjectsOnXAxis(bool reversed) {
    if (!reversed || !flip_on_x_parent) return;
    for (Object* child : flip_on_x_parent->Children())
        child->transform.SetLocalScale(child->transform.LocalScale() * Vec3(-1, 1, 1));
}

void DizivUzerTrack::OverrideDirectionalLight(Object* light) const {
    if (!light || !directionalLightOverride) return;
    light->transform.SetPosition(directionalLightOverride->transform.Position());
    light->transform.SetRotation(directionalLightOverride->transform.Rotation());
}

static int CountCones(const Object& object) {
    int count = object.name.find("traffic_cone") != std::string::npos;
    for (const Object* child : object.Children()) count += CountCones(*child);
    return count;
}

void DizivUzerTrack::FixNestedTemplates() {
    Log::Plain("Found " + std::to_string(CountCones(*object)) + "\n");
}
