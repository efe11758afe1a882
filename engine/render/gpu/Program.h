#pragma once
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/Properties.h"

class Fingerprint;
struct Draw;

// Code for the graphics chip, from assets/shaders/. There are few; shaders are variants of them.
class Program {
public:
    // The texture unit of the shadows, which come with the view.
    static constexpr int ShadowUnit = 7;

    // A file and, after "+", the parts of it that are switched on: "lit+GHOST". It lives to the end.
    static Program& Get(const std::string& name);
    explicit Program(const std::string& name);
    // The variant for surfaces that lamps shine on; the same one when it is that, or knows nothing of lamps.
    Program& ForLamps() { return Variant(forLamps, "LAMPS"); }
    // Likewise where there is a light map.
    Program& ForLightMap() { return Variant(forLightMap, "LIGHTMAP"); }

    void Use();
    // What its code reads by name: from the draw's overrides, its material, the shader, the global values.
    void SendProperties(const Draw& draw);
    // These values; the time too, where it moves something.
    void AddTo(Fingerprint& print, const Draw& draw);

    // Places of the values that come with each draw; -1 when the code doesn't read them.
    int model = -1, normals = -1, isMask = -1, lamps = -1;

private:
    struct Uniform {
        PropertyName name;
        int place, size; // size 0 is a texture
        int unit = 0;
        Vec4 fallback, sent;
        bool wasSent = false;
    };
    Program& Variant(Program*& known, const char* part);
    void Build();
    void Link();
    void FindUniforms();
    void Send(Uniform& uniform, const Vec4& value);
    static const Vec4& ValueOf(const Uniform& uniform, const Draw& draw);
    // None: a white one.
    static const Texture* TextureOf(const Uniform& uniform, const Draw& draw);

    std::string name, code;
    Program *forLamps = nullptr, *forLightMap = nullptr;
    GpuObject gpu{GpuObject::Kind::Program};
    std::vector<Uniform> uniforms;
};
