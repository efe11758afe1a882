#pragma once
#include "engine/physics/Collision.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "tests/EngineTest.h"
#include <functional>

// Notes what touches its object, and may answer.
class Toucher : public Component {
public:
    void OnCollisionEnter(const Collision& collision) override {
        Note("hit", *collision.object);
        hardest = std::max(hardest, glm::length(collision.relativeVelocity));
        if (collision.contacts.size()) normal = collision.contacts[0].normal;
        if (answer) answer(*collision.object);
    }
    void OnCollisionExit(const Collision& collision) override { Note("left", *collision.object); }
    void OnTriggerEnter(Object& other) override {
        Note("in", other);
        if (answer) answer(other);
    }
    void OnTriggerStay(Object&) override { ++stays; }
    void OnTriggerExit(Object& other) override { Note("out", other); }

    std::vector<std::string> notes;
    int stays = 0;
    float hardest = 0;
    Vec3 normal{0, 0, 0};
    std::function<void(Object&)> answer;

private:
    void Note(const char* what, const Object& other) {
        notes.push_back(std::string(what) + " " + other.name);
    }
};

class PhysicsTest : public EngineTest {
protected:
    // The object element alone.
    Object& Put(const std::string& object) { return Place("<template>" + object + "</template>"); }
    Object& PutGround() {
        return Put(
            R"(<object name="Ground" tag="RaceRoad"><BoxCollider center="0 -5 0" size="2000 10 2000"/></object>)");
    }
    // Three corners a triangle.
    static AssetPtr<Mesh> MakeMesh(const std::vector<Vec3>& points, const std::vector<uint32_t>& corners) {
        auto mesh = MakeAsset<Mesh>();
        for (const Vec3& point : points) mesh->vertices.push_back({point});
        for (size_t i = 0; i < corners.size(); i += 3)
            mesh->AddTriangle(corners[i], corners[i + 1], corners[i + 2]);
        mesh->FitBounds();
        return mesh;
    }
    using Notes = std::vector<std::string>;
};
