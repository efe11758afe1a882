#pragma once
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/pictures/Picture.h"
#include "engine/scene/assets/Asset.h"

// A picture that can be drawn. It is sent to the graphics chip when it is first shown.
class Texture : public Asset {
public:
    enum class Filter { Nearest, Linear, Mipmaps };

    explicit Texture(Picture picture = {}, Filter filter = Filter::Mipmaps);
    // A PNG or JPEG below assets/.
    static std::shared_ptr<Asset> Load(const std::string& name);

    virtual int Width() const { return picture.width; }
    virtual int Height() const { return picture.height; }
    // The pixels stay readable after they were drawn.
    virtual Picture Read() const;
    void Write(Picture newPicture);
    void Scale(int width, int height) { Write(Read().Scaled(width, height)); }

    // For drawing: binds it to a texture unit.
    void Bind(int unit, bool repeats) const;

protected:
    // Makes the texture ready and tells its id; 0 stands for "nothing to see".
    virtual uint32_t Prepare() const;

    Filter filter;

private:
    virtual Picture Rows(int first, int count) const;
    void Send() const;

    std::string file; // has the pixels while the graphics chip keeps them
    mutable Picture picture;
    mutable GpuObject gpu{GpuObject::Kind::Texture};
    mutable bool isSent = false, repeatsNow = false;
};
