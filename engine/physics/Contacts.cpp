#include "engine/physics/Contacts.h"
#include "engine/physics/BulletMath.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/Collider.h"
#include "engine/scene/Lifecycle.h"
#include <algorithm>
#include <btBulletDynamicsCommon.h>

Contacts::Pair& Contacts::Find(Collider& a, Collider& b) {
    uint64_t key = uint64_t(a.order) << 32 | b.order;
    auto found = std::ranges::lower_bound(pairs, key, {}, &Pair::key);
    if (found == pairs.end() || found->key != key) {
        found = pairs.insert(found, Pair());
        found->key = key;
    }
    found->a = &a;
    found->b = &b;
    return *found;
}

void Contacts::Update(btDispatcher& dispatcher) {
    std::erase_if(pairs, [](const Pair& pair) { return !pair.a; });
    for (Pair& pair : pairs) {
        pair.isTouching = pair.isAwake = false;
        pair.contactCount = 0;
    }
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        const btCollisionObject &one = *manifold.getBody0(), &two = *manifold.getBody1();
        for (int n = 0; n < manifold.getNumContacts(); ++n) {
            const btManifoldPoint& point = manifold.getContactPoint(n);
            Collider* a = PhysicsWorld::ColliderOf(one, point.m_index0);
            Collider* b = PhysicsWorld::ColliderOf(two, point.m_index1);
            bool isSwapped = a->order > b->order;
            if (isSwapped) std::swap(a, b);
            Pair& pair = Find(*a, *b);
            pair.isTouching = true;
            pair.isAwake = one.isActive() || two.isActive();
            if (pair.contactCount == int(pair.contacts.size())) continue;
            Vec3 awayFromTwo = FromBullet(point.m_normalWorldOnB);
            pair.contacts[size_t(pair.contactCount++)] = {FromBullet(point.getPositionWorldOnB()),
                                                          isSwapped ? -awayFromTwo : awayFromTwo};
        }
    }
}

void Contacts::Tell() {
    for (bool areTriggers : {false, true})
        for (Pair& pair : pairs) {
            if (!pair.a || (pair.a->isTrigger || pair.b->isTrigger) != areTriggers) continue;
            if (pair.isTouching && !pair.wasTold) {
                pair.wasTold = true;
                TellBoth(pair, Phase::Enter);
            } else if (pair.isTouching) {
                if (pair.isAwake) TellBoth(pair, Phase::Stay);
            } else {
                Pair over = pair;
                pair.a = nullptr;
                if (over.wasTold) TellBoth(over, Phase::Exit);
            }
        }
}

void Contacts::Forget(const Collider& collider) {
    for (Pair& pair : pairs) {
        if (!pair.a || (pair.a != &collider && pair.b != &collider)) continue;
        Pair over = pair;
        pair.a = nullptr;
        if (!over.wasTold) continue;
        if (over.a == &collider)
            Tell(*over.b, *over.a, over, Phase::Exit);
        else
            Tell(*over.a, *over.b, over, Phase::Exit);
    }
}

void Contacts::TellBoth(const Pair& told, Phase phase) {
    Pair pair = told; // a callback may end it
    Tell(*pair.a, *pair.b, pair, phase);
    Tell(*pair.b, *pair.a, pair, phase);
}

void Contacts::Tell(Collider& listener, Collider& other, const Pair& pair, Phase phase) {
    RigidBody *own = listener.body, *others = other.body;
    auto tell = [&](Object& object) {
        if (listener.isTrigger || other.isTrigger) {
            static constexpr void (Component::* calls[])(Object&) = {
                &Component::OnTriggerEnter, &Component::OnTriggerStay, &Component::OnTriggerExit};
            Lifecycle::Tell(object, calls[int(phase)], *other.object);
            return;
        }
        Vec3 velocity = (others ? others->velocityBefore : Vec3(0)) - (own ? own->velocityBefore : Vec3(0));
        auto contacts = pair.contacts;
        if (&listener == pair.b)
            for (Collision::Contact& contact : contacts) contact.normal = -contact.normal;
        Collision collision{
            &other, other.object, others, velocity, {contacts.data(), size_t(pair.contactCount)}};
        static constexpr void (Component::* calls[])(const Collision&) = {
            &Component::OnCollisionEnter, &Component::OnCollisionStay, &Component::OnCollisionExit};
        Lifecycle::Tell(object, calls[int(phase)], collision);
    };
    Object* bodyObject = own ? own->object : nullptr;
    tell(*listener.object);
    if (bodyObject && bodyObject != listener.object) tell(*bodyObject);
}
