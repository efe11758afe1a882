#pragma once
#include "engine/core/Entity.h"
#include <functional>
#include <vector>

// Tells its listeners, in the order in which they were added. What comes or goes while it is raised counts
// from the next time on.
template <class... Args> class Event {
public:
    using Listener = std::function<void(Args...)>;

    void Add(Listener listener) { listeners.push_back({nullptr, {}, std::move(listener)}); }
    // Ends with its owner, at the latest.
    void Add(const Entity* owner, Listener listener) {
        std::erase_if(listeners, [](const Entry& entry) { return !entry.IsAlive(); });
        listeners.push_back({owner, owner->GetIdentity(), std::move(listener)});
    }
    void Remove(const Entity* owner) {
        std::erase_if(listeners, [&](const Entry& entry) { return entry.owner == owner; });
    }
    void RemoveAll() { listeners.clear(); }
    // Leaves this one listener, or none.
    void Replace(Listener listener) {
        RemoveAll();
        if (listener) Add(std::move(listener));
    }

    void Raise(Args... args) const {
        auto copies = listeners;
        for (auto& entry : copies)
            if (entry.IsAlive()) entry.listener(args...);
    }

private:
    struct Entry {
        const Entity* owner;
        Entity::Identity identity;
        Listener listener;

        bool IsAlive() const { return !owner || Entity::IsAlive(identity); }
    };
    std::vector<Entry> listeners;
};
