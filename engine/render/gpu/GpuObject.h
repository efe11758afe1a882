#pragma once
#include <cstdint>

// Something that lives on the graphics chip. It is gone when its context is lost; whoever uses it fills it
// anew then. Copies start without one. Main thread only.
class GpuObject {
public:
    enum class Kind { Buffer, VertexArray, Texture, Framebuffer, Renderbuffer, Program };

    explicit GpuObject(Kind kind) : kind(kind) {}
    GpuObject(const GpuObject& other) : kind(other.kind) {}
    GpuObject& operator=(const GpuObject&) { return *this; }
    ~GpuObject() { Free(); }

    // True when it was made just now, and is still empty.
    bool Make();
    void Free();
    bool IsThere() const { return id && context == CurrentContext(); }
    uint32_t Id() const { return id; }

    // A new number whenever the context is a new one; 0 without one.
    static uint32_t CurrentContext();
    static void ContextWasMade();
    static void ContextWasLost();

private:
    Kind kind;
    uint32_t id = 0, context = 0;
};
