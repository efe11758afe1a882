#pragma once
#include "engine/render/gpu/Properties.h"

// How a kind of surface is drawn: one of the few programs, the values that make it this variant, and how it
// meets what was drawn before.
class Shader : public Asset, public Properties {
public:
    enum class Blend { None, Over, Add };
    enum class Sides { Front, Both };
    // Surfaces up to this one hide each other; later ones are drawn from back to front.
    static constexpr int LastSolidQueue = 2500;

    std::string program;
    std::string texture = "_MainTex"; // the name under which materials hold the one that is shown
    Blend blend = Blend::None;
    Sides sides = Sides::Front;
    bool testsDepth = true, writesDepth = true;
    bool fades = false; // with the global "_Opacity"
    int queue = 2000;   // lower ones are drawn first

private:
    template <class, class> friend class SceneClassOf;
    template <class V> void VisitSceneFields(V& visit) {
        FOR_EACH(VISIT_FIELD, program, texture, blend, sides, testsDepth, writesDepth, fades, queue)
        VisitProperties(visit);
    }
};
ENUM_NAMES(Shader::Blend, None, Over, Add)
ENUM_NAMES(Shader::Sides, Front, Both)
