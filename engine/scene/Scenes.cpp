#include "engine/scene/Scenes.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/Template.h"

namespace {

struct {
    std::string current, wanted, failure;
    float progress = 0;
    AssetPtr<Template> next;
} state;

}

const std::string& Scenes::Current() { return state.current; }
bool Scenes::IsLoading() { return !state.wanted.empty(); }
float Scenes::Progress() { return state.progress; }
const std::string& Scenes::Failure() { return state.failure; }

void Scenes::Load(const std::string& name) {
    state.wanted = name;
    state.next = nullptr;
    state.progress = 0;
    state.failure.clear();
}

void Scenes::Swap() {
    if (!IsLoading()) return;
    // Frames between the steps let a loading bar move.
    if (state.progress == 0) {
        state.progress = 0.1f;
        return;
    }
    if (!state.next) {
        try {
            state.next = Assets::Load<Template>("scenes/" + state.wanted);
            state.progress = 0.9f;
        } catch (const std::exception& error) {
            state.failure = error.what();
            state.wanted.clear();
            Log::Report(error, "scene");
        }
        return;
    }
    std::vector<Object*> old;
    for (Object* root : Lifecycle::Roots())
        if (!root->IsPersistent()) old.push_back(root);
    Lifecycle::DestroyNow(old);
    Lifecycle::RunDestruction();
    Clock::SetStepLength(0.02f);
    state.current = std::exchange(state.wanted, {});
    state.progress = 1;
    Object::CopyAll(std::exchange(state.next, nullptr)->roots);
}

void Scenes::DestroyAll() {
    Lifecycle::DestroyNow(std::vector(Lifecycle::Roots()));
    Lifecycle::RunDestruction();
    state = {};
}
