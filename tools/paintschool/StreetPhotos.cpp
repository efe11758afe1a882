#include "tools/paintschool/StreetPhotos.h"
#include "engine/render/pictures/Photo.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Object.h"
#include "services/street/Street.h"
#include "tools/paintschool/Chance.h"
#include <algorithm>
#include <cmath>

std::vector<StreetPhotos::Photo> StreetPhotos::Take(const std::vector<std::string>& types,
                                                    const std::vector<std::string>& paints, int each, Chance& chance) {
    std::vector<Photo> photos;
    Window::OpenOffscreen({180, 320});
    Street& street = Street::Open([&] { return SeenCar{types[0], paints[0], ""}; }, [] { return glm::ivec2(180, 320); });
    for (const std::string& type : types)
        for (const std::string& paint : paints)
            for (int i = 0; i < each; ++i) {
                street.Park({type, paint, "AB 12345"});
                street.Aim(chance.Between(0.9f, 1.7f), chance.Between(-6, 6));
                for (int frame = 0; frame < 8; ++frame) Loop::Frame(0.25);
                photos.push_back({::Photo::Middle(street.Shoot(), 180, 200), paint});
            }
    street.object->DestroyNow();
    return photos;
}

Picture StreetPhotos::Varied(const Picture& photo, Chance& chance) {
    const int width = int(float(photo.width) * chance.Between(0.7f, 1));
    Picture part = ::Photo::Middle(photo, width, int(float(width) * chance.Between(0.75f, 1.1f)));
    const Vec3 gain = chance.Between(Vec3(0.97f), Vec3(1.03f)) * chance.Between(0.9f, 1.08f);
    for (size_t i = 0; i < part.pixels.size(); ++i)
        if (i % 4 < 3) part.pixels[i] = uint8_t(std::min(float(part.pixels[i]) * gain[int(i % 4)], 255.0f));
    return part;
}
