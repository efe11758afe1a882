#pragma once

class Object;

// Draws what physics steps have moved between its last two places, since steps and frames come at
// different rates. Game code always reads the place that the last step left.
class StepBlend {
public:
    // Notes the place before the first move within a step.
    static void Moving(Object& object);

    // Around one physics step.
    class Step {
    public:
        Step();
        ~Step();
    };

    // Around the drawing of a frame. The share is the part of a step that has passed since the last one.
    class Drawing {
    public:
        explicit Drawing(float share);
        ~Drawing();
    };
};
