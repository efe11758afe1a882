#pragma once
#include "engine/core/math/Curve.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Asset.h"

// A movement of an object and its parts, played by an Animator:
//
//     <Clip id="open" next="idle">
//       <move what="lid.rot.x" keys="0 0, 0.4 -95, 0.5 -90"/>
//       <move what="lamp.color" colors="#FFFFFF 0, #FF0000 0.5"/>
//       <call at="0.4" operation="Animation_Open"/>
//     </Clip>
//
// What is moved: a part by its path ("lid/hinge.pos"; without one the animated object itself), then pos, rot,
// scale, active, at, size, alpha, shape, or any scene field of its components, then one axis, colour channel
// or blend shape ("shape.0"), or none for all of them. Flags keep a key's value up to the next key.
class Clip : public Asset {
public:
    struct Move {
        std::string what;
        Curve keys;
        Gradient colors; // in place of keys

        FIELDS(what, keys, colors)
    };
    struct Call {
        float at = 0; // seconds
        std::string operation;

        FIELDS(at, operation)
    };

    // "open" for the asset "toolbox/box#open".
    std::string_view Id() const;
    // In seconds; up to the last key or call unless the file says otherwise.
    float Length() const;

    float length = 0;
    bool loop = false;
    std::string next; // clip that follows at the end
    // The movement passes over into that of another clip as the animator's float goes from 0 to 1.
    std::string towards, by;
    std::vector<Move> move;
    std::vector<Call> call;

private:
    SCENE_FIELDS(length, loop, next, towards, by, move, call)
};
