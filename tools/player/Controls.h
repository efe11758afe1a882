#pragma once
#include "engine/core/Ref.h"
#include "engine/core/math/Math.h"
#include <optional>
#include <set>
#include <string>
#include <vector>

class Canvas;
class Object;

// What a player sees of the screen: its objects, from the lowest to the topmost.
class Controls {
public:
    struct Control {
        Object* object;
        Rect area; // the visible part, in pixels
    };

    Controls();

    // The topmost one of that name. It may also be an operation that is bound to the object ("Bttn_Play",
    // "MVSignin.Bttn_Play"), the class of one of its components, or its visible text in quotes.
    const Control* Find(const std::string& name) const;
    // All texts on the object and in it, in the order in which they are drawn.
    std::string TextOf(const Object& object) const;
    // Where a touch reaches the object and nothing above it; none when it is covered.
    std::optional<Vec2> PlaceToTouch(const Control& control) const;
    // Those that hear of presses or drags, covered or not.
    std::vector<Control> Reacting() const;
    // What its events are bound to, as "MVSignin.Bttn_Play".
    static std::set<std::string> OperationsOf(const Object& object);
    // For a message: what can be read and pressed.
    std::string Describe() const;

private:
    void Visit(Object& object, const Canvas& canvas, float alpha, Rect clip);
    static bool Matches(const Object& object, const std::string& name);

    std::vector<Control> all;
};
