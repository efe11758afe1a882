#pragma once
#include <utility>

// Room along the screen's upper edge, in units, that all canvases leave free for whoever has one of these: it
// hangs a part above its canvas.
class TopMargin {
public:
    TopMargin() = default;
    TopMargin(const TopMargin&) = delete;
    ~TopMargin() { Set(0); }

    void Set(float units) { total += units - std::exchange(own, units); }
    float Own() const { return own; }
    static float Total() { return total; }

private:
    float own = 0;
    static inline float total = 0;
};
