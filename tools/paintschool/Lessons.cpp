#include "tools/paintschool/Lessons.h"
#include "engine/render/pictures/Photo.h"
#include "services/backend/Content.h"
#include "services/backend/Values.h"
#include "tools/paintschool/Chance.h"
#include "tools/paintschool/Film.h"
#include "tools/paintschool/Place.h"
#include "tools/paintschool/Snapshot.h"
#include "tools/paintschool/StreetPhotos.h"

static constexpr int Places = 4, PicturesOfAPlace = 4;

Lessons::Lessons(const Content& content, const Json& recipes) {
    std::vector<std::string> types;
    for (const Json& car : content.seenCars.Items()) types.push_back(TextOf(car, "unicar"));
    for (const std::string& type : types) bodies.push_back(CarBody::Load(type));
    for (auto& [name, recipe] : recipes.Members()) paints.emplace_back(name, recipe);

    Chance chance(0);
    constexpr int Each = 6;
    StreetPhotos camera;
    for (size_t paint = 0; paint < paints.size(); ++paint)
        for (const std::string& type : types)
            for (int i = 0; i < Each; ++i)
                (i ? street : exam).push_back({camera.Take(type, paints[paint].texture, chance), paint});
    for (Example& photo : exam) photo.picture = StreetPhotos::Varied(photo.picture, chance);
}

std::vector<std::string> Lessons::Paints() const {
    std::vector<std::string> names;
    for (const PaintName& paint : paints) names.push_back(paint.name);
    return names;
}

std::vector<Lessons::Example> Lessons::MakeUp(const std::vector<size_t>& wanted, Chance& chance) const {
    const Place place(chance);
    Snapshot snapshot(place, chance);
    CarBody body = chance.Of(bodies).Varied(chance);
    snapshot.Aim(body, chance);
    std::vector<Paint> coats;
    for (size_t paint : wanted) coats.push_back(paints[paint].Mix(chance));
    snapshot.Add(std::move(body), coats.at(0));
    for (int others = chance.Happens(0.35f) ? 1 + chance.Below(2) : 0; others > 0 && !place.backdrop;
         --others)
        snapshot.AddBehind(chance.Of(bodies), chance.Of(paints).Mix(chance), chance);
    std::vector<Example> examples;
    for (auto& light : snapshot.Develop(coats))
        examples.push_back({Film::Expose(snapshot, light, chance), wanted[examples.size()]});
    return examples;
}

size_t Lessons::MeetPaint(Chance& chance) const {
    const auto paint = size_t(chance.Below(int(paints.size())));
    return chance.Happens(paints[paint].share) ? paint : MeetPaint(chance);
}

// Seen by a small camera, or with an unsteady hand.
static Picture Blurred(const Picture& photo, Chance& chance) {
    const int width = 19 + chance.Below(33), height = width * photo.height / photo.width;
    return Photo::Shrunk(photo, width, height).Scaled(width * 4, height * 4);
}

std::vector<Lessons::Example> Lessons::Prepare(Chance& chance, float streetShare) const {
    std::vector<Example> examples;
    for (int place = 0; place < Places; ++place) {
        std::vector<size_t> wanted;
        for (int i = 0; i < PicturesOfAPlace; ++i) {
            if (chance.Happens(streetShare)) {
                const Example& photo = chance.Of(street);
                examples.push_back({StreetPhotos::Varied(photo.picture, chance), photo.paint});
            } else {
                wanted.push_back(MeetPaint(chance));
            }
        }
        if (!wanted.empty())
            for (Example& example : MakeUp(wanted, chance)) examples.push_back(std::move(example));
    }
    for (Example& example : examples)
        if (chance.Happens(0.5f)) example.picture = Blurred(example.picture, chance);
    return examples;
}
