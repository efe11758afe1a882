#pragma once
#include "tools/paintschool/CarBody.h"
#include "tools/paintschool/Paint.h"
#include "tools/paintschool/Reflections.h"

class Place;

// What falls through a camera's lens. Row 0 is the bottom.
class Snapshot {
public:
    static constexpr int Width = 128, Height = 96;

    Snapshot(const Place& place, Chance& chance);
    // So that this car fills the picture, more or less.
    void Aim(const CarBody& body, Chance& chance);
    void Add(CarBody body, const Paint& paint, const Vec3& at = Vec3(0), float turn = 0);
    void AddBehind(CarBody body, const Paint& paint, Chance& chance);
    // The light of each pixel, once with each paint on the car that was added first.
    std::vector<std::vector<Vec3>> Develop(const std::vector<Paint>& paints);
    // As a white car would scatter it towards the camera.
    Vec3 LightOnCar() const;
    bool IsCar(size_t pixel) const { return pixels[pixel].car >= 0; }

    const Place& place;

private:
    struct Car {
        CarBody body;
        Paint paint;
    };
    struct Light { // as it comes back from a white face, from metal flakes and from clear coat
        Vec3 scattered, glimmering, mirrored;
        float coat; // its share
    };
    struct Pixel {
        float nearness = 0;
        int car = -1;
        uint32_t facet = 0;
    };

    void Draw(size_t car);
    Vec3 ToScreen(const Vec3& at) const;
    Vec3 WayThrough(float x, float y) const;
    Light LightAt(const Pixel& pixel, const Vec3& way) const;
    static Vec3 Shade(const CarBody::Facet& facet, const Paint& paint, const Light& light);

    const Reflections reflections;
    Vec3 eye, forward, right, up;
    Vec2 zoom{1, 1}, middle{0, 0};
    std::vector<Car> cars;
    std::vector<Pixel> pixels;
    std::vector<bool> isShaded; // the ground there
};
