#pragma once
#include "engine/scene/Component.h"

// On an object that lies over a screen while it is active: a panel, a message, the reveal of a car; also on a
// screen that is full of things to read. Whoever has something else to show there, or leads elsewhere, asks
// here whether the player is free for it. A new cover needs no line anywhere else.
class Cover : public Component {
public:
    enum class Kind {
        PANEL,    // is read, or chosen from
        MENU,     // opens panels
        TASK,     // is worked at: typed into, chosen on, spread
        QUESTION, // waits for an answer
        SHOW      // is to be seen to its end, like a prize, or ends elsewhere, like a search
    };
    // What a cover says of the strip of counters. The latest one that says something is right.
    enum class Counters { KEEP, SHOW, HIDE };

    Kind kind = Kind::PANEL;
    Counters counters = Counters::KEEP;

    // For medals, gains of XP and all that leads away from the screen.
    static bool IsAny();
    static bool IsAny(Kind kind);
    static bool IsFreeForNews() { return !IsAny(Kind::SHOW) && !IsAny(Kind::TASK); }
    static Counters WantedCounters();
    // Of all that have come so far, the latest one's number.
    static unsigned Latest() { return latest; }
    // Whether a cover keeps the player from that thing. Only what is on the latest one is free.
    static bool LiesOver(const Object& thing);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    static inline unsigned latest = 0;

    SCENE_FIELDS(kind, counters)
};
ENUM_NAMES(Cover::Kind, PANEL, MENU, TASK, QUESTION, SHOW)
ENUM_NAMES(Cover::Counters, KEEP, SHOW, HIDE)
