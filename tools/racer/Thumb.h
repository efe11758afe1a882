#pragma once

// A player's finger on the race that is running: it is down, but for the moments before a bend that is too
// sharp for the car's speed.
class Thumb {
public:
    static constexpr float GoodTrust = 12;

    // The sideways acceleration that the tyres are trusted to bear.
    explicit Thumb(float trust = GoodTrust) : trust(trust) {}
    ~Thumb() { Touch(false); }
    Thumb(const Thumb&) = delete;

    // Before each frame.
    void Move();

private:
    bool MustLift() const;
    void Touch(bool set);

    float trust;
    bool isTouching = false;
    double lastChange = 0; // in real seconds
};
