#pragma once
#include "engine/core/math/Math.h"
#include "engine/render/pictures/Texture.h"
#include <functional>

// A texture that cameras draw into. It takes its memory when it is first drawn into, and starts transparent.
class RenderTexture : public Texture {
public:
    struct Settings {
        int width = 256, height = 256;
        int depthBits = 24;
        int samples = 0; // as many as the device can, at most
        Filter filter = Filter::Linear;
        std::string name = "";
        // In place of width and height; asked before each drawing. `Screen::Size` follows the window.
        std::function<glm::ivec2()> sizeFrom = {};
    };
    RenderTexture();
    explicit RenderTexture(const Settings& settings);
    // By the name of a RenderTextureFile. All who name it share it.
    static std::shared_ptr<Asset> Load(const std::string& name);

    int Width() const override { return settings.width; }
    int Height() const override { return settings.height; }
    void SetSize(int width, int height, int samples = 0);
    // What was drawn last, transparent when nothing was.
    Picture Read() const override;
    // A texture of its own that keeps what is seen now.
    AssetPtr<Texture> Still() const;
    // Only cameras change it; a still one can be changed.
    void Write(Picture) = delete;
    // How far away everything is that was drawn; for drawing over it.
    AssetPtr<Texture> Depth() const;
    // Whether smooth edges were asked for, but not to be had by drawing alone.
    bool NeedsSmoothing() const { return settings.samples > 0 && !HasSamples(); }
    // Frees the memory until it is drawn into again.
    void Release();

    // For cameras, before they look.
    void FollowSize();
    // What a camera saw, by a number for that scene, until anything else is drawn.
    void SetContent(uint64_t scene) { content = scene; }
    // For drawing: everything goes into this one until another one begins.
    void Begin();
    // Over what was drawn, whose depth can be read meanwhile.
    void BeginOver();
    void Clear(const Color& color, const Rect& area);
    void ClearDepth(const Rect& area);
    // Into another target, over all of its area.
    void CopyTo(uint32_t framebuffer, int width, int height) const;

protected:
    uint32_t Prepare() const override;

private:
    bool HasSamples() const;
    void MakeMemory();
    void Resolve() const;

    Settings settings;
    GpuObject texture{GpuObject::Kind::Texture}, framebuffer{GpuObject::Kind::Framebuffer},
        depth{GpuObject::Kind::Texture}, colorFramebuffer{GpuObject::Kind::Framebuffer};
    // With several samples a pixel, drawing goes here first.
    GpuObject samplesBuffer{GpuObject::Kind::Renderbuffer}, samplesDepth{GpuObject::Kind::Renderbuffer},
        samplesFramebuffer{GpuObject::Kind::Framebuffer};
    mutable bool isResolved = true;
};
