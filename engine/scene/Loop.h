#pragma once

// The frame loop: what happens in a frame, and in which order.
class Loop {
public:
    // One frame, so many real seconds after the one before.
    static void Frame(double realFrameTime);

    // Last callbacks of everything, then an empty engine.
    static void Quit();

private:
    static void RunPhysics();
};
