#include "engine/render/gpu/Program.h"
#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Material.h"
#include "engine/render/gpu/Draw.h"
#include "engine/render/gpu/Fingerprint.h"
#include "engine/render/pictures/Texture.h"
#include "engine/scene/assets/Assets.h"
#include <GLES3/gl3.h>
#include <unordered_map>

Program& Program::Get(const std::string& name) {
    static auto& programs = *new std::unordered_map<std::string, Program>;
    return programs.try_emplace(name, name).first->second;
}

Program::Program(const std::string& name) : name(name) {
    size_t end = name.find('+');
    code = Assets::Read("shaders/common.glsl") + "#line 1\n" +
           Assets::Read("shaders/" + name.substr(0, end) + ".glsl");
    while (end != std::string::npos) {
        size_t start = end + 1;
        end = name.find('+', start);
        code = "#define " + name.substr(start, end - start) + "\n" + code;
    }
}

Program& Program::Variant(Program*& known, const char* part) {
    if (known) return *known;
    std::string ending = std::string("+") + part;
    bool isOn = name.find(ending) != std::string::npos;
    bool hasPart = code.find(std::string("#ifdef ") + part) != std::string::npos;
    known = hasPart && !isOn ? &Get(name + ending) : this;
    return *known;
}

static uint32_t Compile(uint32_t kind, const std::string& name, const std::string& code) {
    std::string text = std::string("#version 300 es\nprecision highp float;\nprecision highp int;\n") +
                       (kind == GL_VERTEX_SHADER ? "#define VERTEX\n" : "") + code;
    const char* start = text.c_str();
    uint32_t shader = glCreateShader(kind);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    int isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (isGood) return shader;
    char problems[4000] = "";
    glGetShaderInfoLog(shader, sizeof problems, nullptr, problems);
    glDeleteShader(shader);
    throw Error("the program " + name + " is faulty: " + problems);
}

void Program::Link() {
    for (uint32_t kind : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        uint32_t shader = Compile(kind, name, code);
        glAttachShader(gpu.Id(), shader);
        glDeleteShader(shader); // lives on with the program
    }
    glLinkProgram(gpu.Id());
    int isGood = 0;
    glGetProgramiv(gpu.Id(), GL_LINK_STATUS, &isGood);
    if (isGood) return;
    char problems[4000] = "";
    glGetProgramInfoLog(gpu.Id(), sizeof problems, nullptr, problems);
    throw Error("the parts of the program " + name + " do not fit: " + problems);
}

void Program::Build() {
    Link();
    glUseProgram(gpu.Id());
    uint32_t view = glGetUniformBlockIndex(gpu.Id(), "View");
    if (view != GL_INVALID_INDEX) glUniformBlockBinding(gpu.Id(), view, 0);
    model = glGetUniformLocation(gpu.Id(), "model");
    normals = glGetUniformLocation(gpu.Id(), "normals");
    isMask = glGetUniformLocation(gpu.Id(), "isMask");
    lamps = glGetUniformLocation(gpu.Id(), "lamps");
    FindUniforms();
}

// All but those that each draw sends by itself.
void Program::FindUniforms() {
    uniforms.clear();
    int nextUnit = 0, count = 0;
    glGetProgramiv(gpu.Id(), GL_ACTIVE_UNIFORMS, &count);
    for (int i = 0; i < count; ++i) {
        char text[100];
        int length = 0;
        GLenum type = 0;
        glGetActiveUniform(gpu.Id(), GLuint(i), sizeof text, nullptr, &length, &type, text);
        int place = glGetUniformLocation(gpu.Id(), text);
        if (place < 0 || place == model || place == normals || place == isMask || place == lamps) continue;
        int size = type == GL_FLOAT ? 1 : type == GL_FLOAT_VEC2 ? 2 : type == GL_FLOAT_VEC3 ? 3 : 4;
        // Colours are white unless set; what a shader or a movement may add is off.
        Vec4 fallback(text[0] == '_' && !std::string_view(text).ends_with("Speed"));
        if (std::string_view(text).ends_with("_ST")) fallback = {1, 1, 0, 0};
        Uniform uniform{text, place, size, 0, fallback, fallback};
        if (type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_SHADOW) {
            uniform.size = 0;
            uniform.unit = type == GL_SAMPLER_2D_SHADOW ? ShadowUnit : nextUnit++;
            glUniform1i(place, uniform.unit);
            if (type == GL_SAMPLER_2D_SHADOW) continue;
        }
        uniforms.push_back(uniform);
    }
}

void Program::Use() {
    if (gpu.Make()) {
        try {
            Build();
        } catch (const Error&) {
            gpu.Free();
            throw;
        }
    }
    glUseProgram(gpu.Id());
}

void Program::Send(Uniform& uniform, const Vec4& value) {
    if (uniform.wasSent && uniform.sent == value) return;
    uniform.sent = value;
    uniform.wasSent = true;
    switch (uniform.size) {
    case 1:
        return glUniform1fv(uniform.place, 1, &value.x);
    case 2:
        return glUniform2fv(uniform.place, 1, &value.x);
    case 3:
        return glUniform3fv(uniform.place, 1, &value.x);
    default:
        return glUniform4fv(uniform.place, 1, &value.x);
    }
}

// The first of a draw's sources that knows the value.
template <class LookUp> static auto FindProperty(const Draw& draw, LookUp lookUp) {
    const Properties* sources[] = {draw.overrides, draw.material, draw.material->shader.Get(),
                                   &Properties::Global()};
    for (const Properties* source : sources)
        if (auto* value = source ? lookUp(*source) : nullptr) return value;
    return decltype(lookUp(*draw.material))();
}

const Vec4& Program::ValueOf(const Uniform& uniform, const Draw& draw) {
    const Vec4* value =
        FindProperty(draw, [&](const Properties& source) { return source.FindVector(uniform.name); });
    return value ? *value : uniform.fallback;
}

const Texture* Program::TextureOf(const Uniform& uniform, const Draw& draw) {
    static const PropertyName mainTexture = "_MainTex";
    if (draw.texture && uniform.name == mainTexture) return draw.texture;
    PropertyName name =
        uniform.name == mainTexture ? PropertyName(draw.material->shader->texture) : uniform.name;
    auto* texture = FindProperty(draw, [&](const Properties& source) { return source.FindTexture(name); });
    return texture ? texture->Get() : nullptr;
}

void Program::SendProperties(const Draw& draw) {
    static const Texture& white = *[] {
        Picture pixel(1, 1);
        pixel.pixels.assign(4, 255);
        return new Texture(pixel, Texture::Filter::Nearest);
    }();
    for (Uniform& uniform : uniforms) {
        if (uniform.size > 0) {
            Send(uniform, ValueOf(uniform, draw));
        } else {
            const Texture* texture = TextureOf(uniform, draw);
            (texture ? *texture : white).Bind(uniform.unit, !texture || texture != draw.texture);
        }
    }
}

void Program::AddTo(Fingerprint& print, const Draw& draw) {
    static const PropertyName scrollSpeed = "_ScrollSpeed";
    // A variant reads the same, and may be the only one in use.
    if (!gpu.IsThere() && &ForLamps() != this) return ForLamps().AddTo(print, draw);
    for (const Uniform& uniform : uniforms) {
        if (uniform.size == 0) {
            const Texture* texture = TextureOf(uniform, draw);
            print.Add(texture ? texture->Content() : 0);
        } else {
            const Vec4& value = ValueOf(uniform, draw);
            print.Add(value);
            if (uniform.name == scrollSpeed && value != Vec4(0)) print.Add(Clock::Time());
        }
    }
}
