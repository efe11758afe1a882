#include "engine/render/pictures/RenderTexture.h"
#include "engine/core/Error.h"
#include "engine/render/pictures/RenderTextureFile.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/assets/Assets.h"
#include <GLES3/gl3.h>
#include <algorithm>

REGISTER_ASSET(RenderTexture);
REGISTER_ASSET(RenderTextureFile);

std::shared_ptr<Asset> RenderTexture::Load(const std::string& name) {
    auto file = Assets::Load<RenderTextureFile>(name);
    return std::make_shared<RenderTexture>(Settings{.width = file->width, .height = file->height});
}

RenderTexture::RenderTexture() : RenderTexture(Settings{}) {}

RenderTexture::RenderTexture(const Settings& settings) : Texture({}, settings.filter), settings(settings) {
    name = settings.name;
    FollowSize();
}

void RenderTexture::FollowSize() {
    if (!settings.sizeFrom) return;
    glm::ivec2 size = settings.sizeFrom();
    SetSize(std::max(size.x, 1), std::max(size.y, 1), settings.samples);
}

void RenderTexture::SetSize(int width, int height, int samples) {
    if (width == settings.width && height == settings.height && samples == settings.samples) return;
    settings.samples = samples;
    settings.width = width;
    settings.height = height;
    Release();
}

void RenderTexture::Release() {
    for (GpuObject* object : {&texture, &framebuffer, &depth, &colorFramebuffer, &samplesBuffer,
                              &samplesDepth, &samplesFramebuffer})
        object->Free();
    isResolved = true;
    HasChanged();
}

bool RenderTexture::HasSamples() const {
    // Drawing in software makes one sample four, which cost as much as all the rest.
    return settings.samples > (Window::IsSoftware() ? 1 : 0);
}

void RenderTexture::MakeMemory() {
    int most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    int samples = HasSamples() ? std::min(settings.samples, most) : 0;
    auto attach = [&](GpuObject& buffer, GLenum format, GLenum place) {
        buffer.Make();
        glBindRenderbuffer(GL_RENDERBUFFER, buffer.Id());
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, settings.width, settings.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer.Id());
    };

    texture.Make();
    glBindTexture(GL_TEXTURE_2D, texture.Id());
    int levels = 1;
    if (filter == Filter::Mipmaps)
        for (int side = std::max(settings.width, settings.height); side > 1; side /= 2) ++levels;
    glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, settings.width, settings.height);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer.Id());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.Id(), 0);
    if (samples > 0) {
        samplesFramebuffer.Make();
        glBindFramebuffer(GL_FRAMEBUFFER, samplesFramebuffer.Id());
        attach(samplesBuffer, GL_RGBA8, GL_COLOR_ATTACHMENT0);
        if (settings.depthBits > 0) attach(samplesDepth, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
    } else if (settings.depthBits > 0) {
        depth.Make();
        glBindTexture(GL_TEXTURE_2D, depth.Id());
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH24_STENCIL8, settings.width, settings.height);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, depth.Id(), 0);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw Error("there is no memory to draw " + name);
    Clear(Color(0, 0, 0, 0), {{0, 0}, {settings.width, settings.height}});
}

static void LimitTo(const Rect& area) {
    glEnable(GL_SCISSOR_TEST);
    glScissor(int(area.min.x), int(area.min.y), int(area.size.x), int(area.size.y));
}

void RenderTexture::Clear(const Color& color, const Rect& area) {
    LimitTo(area);
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void RenderTexture::ClearDepth(const Rect& area) {
    LimitTo(area);
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void RenderTexture::Begin() {
    Window::NeedContext();
    HasChanged();
    if (framebuffer.Make()) MakeMemory();
    bool hasSamples = samplesFramebuffer.IsThere();
    glBindFramebuffer(GL_FRAMEBUFFER, (hasSamples ? samplesFramebuffer : framebuffer).Id());
    isResolved = !hasSamples && filter != Filter::Mipmaps;
}

void RenderTexture::BeginOver() {
    Begin();
    if (!depth.IsThere()) return; // what is read is a copy
    bool isNew = colorFramebuffer.Make();
    glBindFramebuffer(GL_FRAMEBUFFER, colorFramebuffer.Id());
    if (isNew) glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.Id(), 0);
}

void RenderTexture::Resolve() const {
    if (isResolved) return;
    isResolved = true;
    if (samplesFramebuffer.IsThere()) {
        int target = 0; // another one may be half drawn
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, samplesFramebuffer.Id());
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer.Id());
        glDisable(GL_SCISSOR_TEST);
        glBlitFramebuffer(0, 0, settings.width, settings.height, 0, 0, settings.width, settings.height,
                          GL_COLOR_BUFFER_BIT, GL_NEAREST);
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(target));
        glEnable(GL_SCISSOR_TEST); // for what is half drawn
    }
    if (filter == Filter::Mipmaps) {
        glBindTexture(GL_TEXTURE_2D, texture.Id());
        glGenerateMipmap(GL_TEXTURE_2D);
    }
}

uint32_t RenderTexture::Prepare() const {
    if (!framebuffer.IsThere()) return 0;
    Resolve();
    return texture.Id();
}

void RenderTexture::CopyTo(uint32_t target, int width, int height) const {
    if (!Prepare()) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer.Id());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
    glDisable(GL_SCISSOR_TEST);
    bool isSameSize = width == settings.width && height == settings.height;
    glBlitFramebuffer(0, 0, settings.width, settings.height, 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                      isSameSize ? GL_NEAREST : GL_LINEAR);
}

Picture RenderTexture::Read() const {
    Picture picture(settings.width, settings.height);
    if (!Prepare()) return picture;
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer.Id());
    glReadPixels(0, 0, settings.width, settings.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    // On the chip, colours are multiplied by their alpha.
    for (size_t i = 0; i < picture.pixels.size(); i += 4) {
        unsigned alpha = picture.pixels[i + 3];
        if (alpha == 0 || alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c)
            picture.pixels[c] = uint8_t(std::min(255u, (picture.pixels[c] * 255u + alpha / 2) / alpha));
    }
    return picture;
}

namespace {

class DepthTexture : public Texture {
public:
    DepthTexture() : Texture({}, Filter::Nearest) {}

    void Show(uint32_t depth) { shown = depth; }
    // From the target that is bound.
    void Take(int newWidth, int newHeight) {
        bool isNew = texture.Make();
        shown = texture.Id();
        glBindTexture(GL_TEXTURE_2D, texture.Id());
        if (isNew || newWidth != width || newHeight != height) {
            width = newWidth;
            height = newHeight;
            framebuffer.Make();
            glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH24_STENCIL8, width, height, 0, GL_DEPTH_STENCIL,
                         GL_UNSIGNED_INT_24_8, nullptr);
            glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer.Id());
            glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D,
                                   texture.Id(), 0);
        }
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer.Id());
        glDisable(GL_SCISSOR_TEST);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    }

protected:
    uint32_t Prepare() const override { return shown; }

private:
    GpuObject texture{GpuObject::Kind::Texture}, framebuffer{GpuObject::Kind::Framebuffer};
    int width = 0, height = 0;
    uint32_t shown = 0;
};

}

AssetPtr<Texture> RenderTexture::Depth() const {
    static const AssetPtr<DepthTexture> copy = MakeAsset<DepthTexture>();
    if (samplesFramebuffer.IsThere()) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, samplesFramebuffer.Id());
        copy->Take(settings.width, settings.height);
    } else {
        copy->Show(depth.Id());
    }
    return copy.Shared();
}

AssetPtr<Texture> RenderTexture::Still() const { return MakeAsset<Texture>(Read(), filter); }
