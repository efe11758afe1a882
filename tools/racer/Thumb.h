#pragma once
#include <functional>

// A player's finger on the race that is running. It starts the race, and then goes by a habit.
class Thumb {
public:
    // Whether the finger wants to be down now.
    using Habit = std::function<bool()>;

    explicit Thumb(Habit habit) : habit(std::move(habit)) {}
    ~Thumb() { Touch(false); }
    Thumb(const Thumb&) = delete;

    // Before each frame.
    void Move();

private:
    void Touch(bool set);

    Habit habit;
    bool isTouching = false;
};
