#include "engine/render/Texture.h"
#include "engine/core/Error.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneClass.h"
#include <GLES3/gl3.h>
#include <filesystem>

REGISTER_ASSET(Texture);

Texture::Texture(Picture picture, Filter filter) : filter(filter), picture(std::move(picture)) {}

std::shared_ptr<Asset> Texture::Load(const std::string& name) {
    std::string file = name + (std::filesystem::exists(Assets::Path(name + ".png")) ? ".png" : ".jpg");
    auto picture = Picture::Decode(Assets::Read(file));
    if (!picture) throw Error(file + " is not a picture that can be shown");
    return std::make_shared<Texture>(std::move(*picture));
}

void Texture::Write(Picture newPicture) {
    picture = std::move(newPicture);
    isSent = false;
}

static void Premultiply(Picture& picture) {
    for (size_t i = 0; i < picture.pixels.size(); i += 4) {
        unsigned alpha = picture.pixels[i + 3];
        if (alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c)
            picture.pixels[c] = uint8_t((picture.pixels[c] * alpha + 127) / 255);
    }
}

uint32_t Texture::Prepare() const {
    if (picture.IsEmpty()) return 0;
    if (!gpu.Make() && isSent) return gpu.Id();
    isSent = true;
    glBindTexture(GL_TEXTURE_2D, gpu.Id());
    Picture sent = picture;
    Premultiply(sent);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, sent.width, sent.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 sent.pixels.data());
    if (filter == Filter::Mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    return gpu.Id();
}

void Texture::Bind(int unit, bool repeats) const {
    glActiveTexture(GLenum(GL_TEXTURE0 + unit)); // first, since sending the picture binds it too
    uint32_t id = Prepare();
    glBindTexture(GL_TEXTURE_2D, id);
    if (id == 0) return;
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
