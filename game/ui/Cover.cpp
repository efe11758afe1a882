#include "game/ui/Cover.h"
#include "engine/scene/Object.h"
#include <algorithm>

REGISTER_COMPONENT(Cover);

static std::vector<Cover*> covers; // the latest one is the last

void Cover::OnEnabled() {
    covers.push_back(this);
    ++latest;
}
void Cover::OnDisabled() { std::erase(covers, this); }

bool Cover::IsAny() { return !covers.empty(); }

bool Cover::IsAny(Kind kind) {
    return std::ranges::any_of(covers, [kind](const Cover* cover) { return cover->kind == kind; });
}

Cover::Counters Cover::WantedCounters() {
    auto latest = std::find_if(covers.rbegin(), covers.rend(),
                               [](const Cover* cover) { return cover->counters != Counters::KEEP; });
    return latest == covers.rend() ? Counters::KEEP : (*latest)->counters;
}

bool Cover::LiesOver(const Object& thing) {
    if (covers.empty()) return false;
    const Object* part = &thing;
    while (part && part != covers.back()->object) part = part->Parent();
    return !part;
}
