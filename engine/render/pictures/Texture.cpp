#include "engine/render/pictures/Texture.h"
#include "engine/core/Error.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Assets.h"
#include <GLES3/gl3.h>
#include <algorithm>

REGISTER_ASSET(Texture);

Texture::Texture(Picture picture, Filter filter) : filter(filter), picture(std::move(picture)) {}

static Picture PictureIn(const std::string& file) {
    auto picture = Picture::Decode(Assets::Read(file));
    if (!picture) throw Error(file + " is not a picture that can be shown");
    return std::move(*picture);
}

std::shared_ptr<Asset> Texture::Load(const std::string& name) {
    std::string file = name + ".png";
    auto texture = std::make_shared<Texture>(Picture::Outline(Assets::Read(file)));
    texture->file = file;
    return texture;
}

Picture Texture::Read() const { return picture.IsEmpty() && !file.empty() ? PictureIn(file) : picture; }

void Texture::Write(Picture newPicture) {
    picture = std::move(newPicture);
    file.clear();
    MustBeSent();
}

static void Premultiply(std::vector<uint8_t>& pixels) {
    for (size_t i = 0; i < pixels.size(); i += 4) {
        unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c) pixels[c] = uint8_t((pixels[c] * alpha + 127) / 255);
    }
}

Picture Texture::Rows(int first, int count) const {
    Picture rows(picture.width, count);
    std::copy_n(picture.At(0, first), rows.pixels.size(), rows.pixels.data());
    return rows;
}

// Some rows at a time: a second copy of a large picture would cost time and memory.
void Texture::Send() const {
    constexpr int BandHeight = 64;
    // Told first, so that the room for the smaller sizes is taken at once.
    if (filter == Filter::Mipmaps)
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, Width(), Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    for (int y = 0; y < Height(); y += BandHeight) {
        Picture band = Rows(y, std::min(BandHeight, Height() - y));
        Premultiply(band.pixels);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, y, band.width, band.height, GL_RGBA, GL_UNSIGNED_BYTE,
                        band.pixels.data());
    }
}

uint32_t Texture::Prepare() const {
    if (Width() == 0 || Height() == 0) return 0;
    if (!gpu.Make() && isSent) return gpu.Id();
    isSent = true;
    glBindTexture(GL_TEXTURE_2D, gpu.Id());
    if (picture.IsEmpty() && !file.empty()) picture = PictureIn(file);
    Send();
    if (!file.empty()) picture.pixels = std::vector<uint8_t>(); // just {} would keep the memory
    if (filter == Filter::Mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    return gpu.Id();
}

void Texture::Bind(int unit, bool repeats) const {
    static const Texture& nothing = *new Texture(Picture(1, 1), Filter::Nearest);
    NoteShown();
    glActiveTexture(GLenum(GL_TEXTURE0 + unit)); // first, since sending the picture binds it too
    uint32_t id = Prepare();
    if (id == 0) return nothing.Bind(unit, repeats); // without a texture, the chip shows black
    glBindTexture(GL_TEXTURE_2D, id);
    bool isNearest = filter == Filter::Nearest;
    GLint shrinking = isNearest                   ? GL_NEAREST
                      : filter == Filter::Mipmaps ? GL_LINEAR_MIPMAP_NEAREST
                                                  : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, shrinking);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isNearest ? GL_NEAREST : GL_LINEAR);
    GLint edge = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
}
