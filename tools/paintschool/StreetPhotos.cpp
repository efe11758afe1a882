#include "tools/paintschool/StreetPhotos.h"
#include "engine/render/pictures/Photo.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Object.h"
#include "services/street/Street.h"
#include "tools/paintschool/Chance.h"
#include <algorithm>

StreetPhotos::StreetPhotos() {
    Window::OpenOffscreen(Size);
    street = &Street::Open([] { return SeenCar{"pebble", "red", ""}; }, [] { return Size; });
}

StreetPhotos::~StreetPhotos() { street->object->DestroyNow(); }

Picture StreetPhotos::Take(const std::string& type, const std::string& paint, Chance& chance) {
    street->Park({type, paint, "AB 12345"});
    street->Aim(chance.Between(0.9f, 1.7f), chance.Between(-6, 6));
    Loop::Frame(0.4); // who holds the camera steps back from a long car
    return Photo::Middle(street->Shoot(), Size.x, Size.x + 20);
}

Picture StreetPhotos::Varied(const Picture& photo, Chance& chance) {
    const float width = float(photo.width) * chance.Between(0.7f, 1);
    Picture part = Photo::Middle(photo, int(width), int(width * chance.Between(0.75f, 1.1f)));
    const Vec3 gain = chance.Between(Vec3(0.97f), Vec3(1.03f)) * chance.Between(0.9f, 1.08f);
    for (size_t i = 0; i < part.pixels.size(); ++i)
        if (i % 4 < 3) part.pixels[i] = uint8_t(std::min(float(part.pixels[i]) * gain[int(i % 4)], 255.0f));
    return part;
}
