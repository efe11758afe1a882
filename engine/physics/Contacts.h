#pragma once
#include "engine/physics/Collision.h"
#include <array>
#include <cstdint>
#include <vector>

class btDispatcher;

// Remembers who touches whom, and tells both sides when that begins, lasts and ends: once for each pair of
// collider objects, however many shapes they have.
class Contacts {
public:
    // After a step.
    void Update(btDispatcher& dispatcher);
    void Tell();
    // It is switched off or about to die: what it touched hears of the end now.
    void Forget(const Collider& collider);

private:
    struct Pair {
        uint64_t key;
        Collider *a, *b;                            // a is none once the pair is over
        std::array<Collision::Contact, 8> contacts; // normals point away from b
        int contactCount = 0;
        bool isTouching = false, isAwake = false, wasTold = false;
    };
    enum class Phase { Enter, Stay, Exit };

    Pair& Find(Collider& a, Collider& b);
    void TellBoth(const Pair& pair, Phase phase);
    static void Tell(Collider& listener, Collider& other, const Pair& pair, Phase phase);

    std::vector<Pair> pairs; // by key
};
