#pragma once
#include <cstdint>

// What a Ref can point to: its identity outlives its memory, so that a reference to it reads as none
// from the moment it is destroyed.
class Entity {
public:
    struct Identity {
        uint32_t index = 0, generation = 0;

        friend bool operator==(const Identity&, const Identity&) = default;
    };

    Entity();
    virtual ~Entity();
    Entity(const Entity&) = delete;
    Entity& operator=(const Entity&) = delete;

    Identity GetIdentity() const { return identity; }
    static bool IsAlive(Identity identity);

    // What is marked dead by one batch still reaches itself while that batch says good-bye.
    static uint32_t currentBatch;

protected:
    void MarkDead(uint32_t batch);

private:
    Identity identity;
};
