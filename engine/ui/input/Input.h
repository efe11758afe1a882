#pragma once
#include "engine/core/math/Math.h"
#include <string>
#include <vector>

enum class Key {
    Escape,
    Space,
    Return,
    KeypadEnter,
    Left,
    Right,
    Up,
    Down,
    X,
    Backspace,
    Delete,
    Home,
    End,
    SelectAll // Ctrl+A
};

struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended, Cancelled };

    int id = 0;
    Phase phase = Phase::Began;
    Vec2 position{0, 0}, movement{0, 0}; // pixels, from the lower left; movement: since the last frame
    int tapCount = 1;                    // touches in quick succession at one place
    bool isMouse = false;

    bool IsOver() const { return phase == Phase::Ended || phase == Phase::Cancelled; }
};

// Fingers and keys, as they are in this frame.
class Input {
public:
    // The left mouse button is touch 0 as well.
    static const std::vector<Touch>& Touches();
    // None when that finger is not on the screen.
    static const Touch* FindTouch(int id);

    // The latest touch; none since a key was pressed.
    struct Tap {
        double time = -1, endTime = -1;
        double firstTime = -1; // of the first since which the finger has not rested long enough to read
        Vec2 position{0, 0};
        int count = 0; // 2 in a double tap, 0 for none

        // Within that share of the screen's shorter side.
        bool IsNear(Vec2 place, float share) const;
    };
    static const Tap& LastTap();

    // In this frame. Within physics: since the last step, whatever frames lay between; none at time scale 0.
    static bool WentDown(Key key);
    static bool WasConfirmed() { return WentDown(Key::Return) || WentDown(Key::KeypadEnter); }
    // Takes the enter key from all that look for it later in this frame.
    static void UseConfirmation();
    static bool IsHeld(Key key);
    // -1, 0 or 1, from the arrows.
    static float Horizontal();
    static float Vertical();

    // Escape is a phone's back key. Whatever acts on it takes it from the button that leads back.
    static bool IsBackWanted();
    static void UseBack();

    // What was typed in this frame, text and editing keys in their order.
    struct Typed {
        std::string text;
        Key key = Key::Escape; // when there is no text
    };
    static const std::vector<Typed>& TypedNow();

    // How far the mouse's wheel was turned in this frame, in notches to the right and upwards.
    struct Wheel {
        Vec2 position{0, 0}, notches{0, 0};
    };
    static const Wheel& WheelNow();

    // What the system, a test or a tool tells; seen from the next frame on.
    static void Press(int finger, Vec2 position, bool isMouse = false);
    static void Move(int finger, Vec2 position);
    static void Release(int finger, bool isCancelled = false);
    static void TurnWheel(Vec2 position, Vec2 notches);
    static void PressKey(Key key, bool isRepeated = false);
    static void ReleaseKey(Key key);
    // Cancels every touch and lets go of every key: their ends will not be told.
    static void CancelAll();
    static void Type(const std::string& text);

    // A phase of the frame.
    static void BeginFrame();
    // Around the callbacks of one physics step.
    class Step {
    public:
        Step();
        ~Step();
    };
    static void Clear();
};
