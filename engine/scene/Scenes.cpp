/*
 * Changes scenes in steps spread over calls of Swap. Load only notes the wanted name; the next
 * Swap shows 0.1, the one after reads the template, and a third destroys the old roots and copies
 * in the new. A name in wanted means that a load is under way.
 */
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
} loaded;

}

const std::string& Scenes::Current() { return loaded.current; }
bool Scenes::IsLoading() { return !loaded.wanted.empty(); }
float Scenes::Progress() { return loaded.progress; }
const std::string& Scenes::Failure() { return loaded.failure; }

void Scenes::Load(const std::string& name) {
    loaded.wanted = name;
    loaded.next = nullptr;
    loaded.progress = 0;
    loaded.failure.clear();
}

void Scenes::Swap() {
    if (!IsLoading()) return;
    // Frames between the steps let a loading bar move.
    if (loaded.progress == 0) {
        loaded.progress = 0.1f;
        return;
    }
    if (!loaded.next) {
        try {
            loaded.next = Assets::Load<Template>("scenes/" + loaded.wanted);
            loaded.progress = 0.9f;
        } catch (const std::exception& error) {
            loaded.failure = error.what();
            // Ends the attempt before anything was destroyed, so the current scene goes on.
            loaded.wanted.clear();
            Log::Report(error, "scene");
        }
        return;
    }
    std::vector<Object*> old;
    for (Object* root : Lifecycle::Roots())
        if (!root->IsPersistent()) old.push_back(root);
    Lifecycle::DestroyNow(old);
    Lifecycle::RunDestruction();
    Clock::SetStepLength(Clock::UsualStepLength);
    // Emptied before the copying, so that a Load called while the new objects are made stays noted
    // for the next Swap.
    loaded.current = std::exchange(loaded.wanted, {});
    loaded.progress = 1;
    Object::CopyAll(std::exchange(loaded.next, nullptr)->roots);
}

void Scenes::DestroyAll() {
    Lifecycle::DestroyNow(std::vector(Lifecycle::Roots()));
    Lifecycle::RunDestruction();
    loaded = {};
}
