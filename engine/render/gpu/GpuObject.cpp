#include "engine/render/gpu/GpuObject.h"
#include <GLES3/gl3.h>

static uint32_t currentContext = 0, contexts = 0;

uint32_t GpuObject::CurrentContext() { return currentContext; }
void GpuObject::ContextWasMade() { currentContext = ++contexts; }
void GpuObject::ContextWasLost() { currentContext = 0; }

bool GpuObject::Make() {
    if (IsThere()) return false;
    switch (kind) {
    case Kind::Buffer:
        glGenBuffers(1, &id);
        break;
    case Kind::VertexArray:
        glGenVertexArrays(1, &id);
        break;
    case Kind::Texture:
        glGenTextures(1, &id);
        break;
    case Kind::Framebuffer:
        glGenFramebuffers(1, &id);
        break;
    case Kind::Renderbuffer:
        glGenRenderbuffers(1, &id);
        break;
    case Kind::Program:
        id = glCreateProgram();
        break;
    }
    context = currentContext;
    return true;
}

void GpuObject::Free() {
    if (IsThere()) {
        switch (kind) {
        case Kind::Buffer:
            glDeleteBuffers(1, &id);
            break;
        case Kind::VertexArray:
            glDeleteVertexArrays(1, &id);
            break;
        case Kind::Texture:
            glDeleteTextures(1, &id);
            break;
        case Kind::Framebuffer:
            glDeleteFramebuffers(1, &id);
            break;
        case Kind::Renderbuffer:
            glDeleteRenderbuffers(1, &id);
            break;
        case Kind::Program:
            glDeleteProgram(id);
            break;
        }
    }
    id = 0;
}
