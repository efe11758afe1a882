#pragma once
#include <cstdint>
#include <set>

// Takes memory of the graphics chip when it is shown, and can fill that again at any time.
class Refillable {
public:
    Refillable() = default;
    Refillable(const Refillable&) {} // a copy takes its own
    Refillable& operator=(const Refillable&) { return *this; }
    virtual ~Refillable();

    static void BeginPicture() { ++pictureCount; }
    // Takes it from all that were not in the last few pictures.
    static void FreeUnseen();

protected:
    void NoteShown() const;
    virtual void FreeMemory() const = 0;

private:
    static constexpr int64_t Never = -1;
    static inline int64_t pictureCount = 0;
    static inline auto& shown = *new std::set<const Refillable*>;

    mutable int64_t lastShown = Never; // in which picture
};
