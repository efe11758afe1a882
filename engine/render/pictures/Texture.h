#pragma once
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/Refillable.h"
#include "engine/render/pictures/Picture.h"
#include "engine/scene/assets/Asset.h"
#include <atomic>

// A picture that can be drawn. It is sent to the graphics chip when it is first shown.
class Texture : public Asset, public Refillable {
public:
    enum class Filter { Nearest, Linear, Mipmaps };

    explicit Texture(Picture picture = {}, Filter filter = Filter::Mipmaps);
    // A PNG below assets/. Its pixels are read when it is first shown.
    static std::shared_ptr<Asset> Load(const std::string& name);

    virtual int Width() const { return picture.width; }
    virtual int Height() const { return picture.height; }
    // The pixels stay readable after they were drawn.
    virtual Picture Read() const;
    void Write(Picture newPicture);
    // A number for what it shows, which no other picture has.
    uint64_t Content() const { return content; }

    // For drawing: binds it to a texture unit.
    void Bind(int unit, bool repeats) const;

protected:
    // Makes the texture ready and tells its id; 0 stands for "nothing to see".
    virtual uint32_t Prepare() const;
    void FreeMemory() const override { gpu.Free(); }

    void HasChanged() { content = ++contents; }
    void MustBeSent() { isSent = false, HasChanged(); }

    Filter filter;
    uint64_t content = ++contents;

private:
    virtual Picture Rows(int first, int count) const;
    void Send() const;

    static inline std::atomic<uint64_t> contents = 0;
    std::string file; // has the pixels while the graphics chip keeps them
    mutable Picture picture;
    mutable GpuObject gpu{GpuObject::Kind::Texture};
    mutable bool isSent = false;
};
