#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/render/pictures/Photo.h"
#include "engine/scene/Loop.h"
#include "services/backend/Content.h"
#include "services/backend/Values.h"
#include "tools/paintschool/CarBody.h"
#include "tools/paintschool/Chance.h"
#include "tools/paintschool/Film.h"
#include "tools/paintschool/Paint.h"
#include "tools/paintschool/Place.h"
#include "tools/paintschool/Pupil.h"
#include "tools/paintschool/Snapshot.h"
#include "tools/paintschool/StreetPhotos.h"
#include <chrono>
#include <cmath>
#include <fstream>
#include <iostream>
#include <malloc.h>
#include <map>
#include <sstream>
#include <thread>

static int threads = 4;
static std::vector<std::string> types;
static std::vector<CarBody> bodies;
static std::vector<PaintName> paints;

static const std::map<std::string, std::string> Textures = {
    {"black", "black"},   {"gray", "grey"},     {"silver", "silver"}, {"white", "white"},
    {"red", "red"},       {"orange", "orange"}, {"brown", "brown"},   {"gold", "golden"},
    {"yellow", "yellow"}, {"green", "green"},   {"blue", "blue"},     {"purple", "violet"}};

static std::string ReadText(const std::string& name) {
    std::ifstream file(name);
    std::stringstream text;
    text << file.rdbuf();
    return text.str();
}

static std::vector<Picture> TakePictures(const std::vector<size_t>& wanted, Chance& chance, const std::vector<CarBody>& bodies) {
    Place place(chance);
    Snapshot snapshot(place, chance);
    CarBody body = chance.Of(bodies).Varied(chance);
    snapshot.Aim(body, chance);
    std::vector<Paint> coats;
    for (size_t paint : wanted) coats.push_back(paints[paint].Mix(chance));
    snapshot.Add(std::move(body), coats[0]);
    std::vector<Picture> pictures;
    for (auto& light : snapshot.Develop(coats)) pictures.push_back(Film::Expose(snapshot, light, chance));
    return pictures;
}

static void SaveSheet(const std::string& name, const std::vector<Picture>& pictures, int columns) {
    int rows = (int(pictures.size()) + columns - 1) / columns, w = pictures[0].width, h = pictures[0].height;
    Picture sheet(columns * w, rows * h);
    for (int i = 0; i < int(pictures.size()); ++i)
        for (int y = 0; y < h; ++y)
            std::copy_n(pictures[size_t(i)].At(0, y), w * 4, sheet.At(i % columns * w, (rows - 1 - i / columns) * h + y));
    std::ofstream(name) << sheet.EncodePng();
}

struct Example {
    Picture picture;
    std::string paint;
};

static void Judge(const char* title, const PaintNetwork& network, const std::vector<Example>& examples, bool details) {
    std::map<std::string, std::map<std::string, int>> answers;
    int right = 0;
    for (const Example& example : examples) {
        std::string answer = network.FindPaint(example.picture);
        right += answer == example.paint;
        ++answers[example.paint][answer];
    }
    std::cout << title << ": " << right << " of " << examples.size() << " (" << 100.0 * right / double(examples.size()) << " %)\n";
    if (!details) return;
    for (auto& [paint, given] : answers) {
        std::cout << "  " << paint << ":";
        for (auto& [answer, count] : given) std::cout << " " << answer << " " << count;
        std::cout << "\n";
    }
}

static std::vector<Example> ReadFolder(const std::filesystem::path& folder) {
    std::vector<Example> examples;
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        std::string name = std::filesystem::relative(entry.path(), folder);
        for (const PaintName& paint : paints)
            if (entry.is_regular_file() && name.starts_with(paint.name)) examples.push_back({Photo::Decode(ReadText(entry.path()), 360), paint.name});
    }
    return examples;
}

static std::vector<Example> ReadTestSheet() {
    std::vector<Example> examples;
    const Picture sheet = Photo::Decode(ReadText("tests/services/platform/painted_cars.jpg"), 360);
    const int width = sheet.width / 4, height = sheet.height / 3;
    for (int place = 0; place < 12; ++place) {
        Picture photo(width, height);
        for (int y = 0; y < height; ++y)
            std::copy_n(sheet.At(place % 4 * width, (2 - place / 4) * height + y), width * 4, photo.At(0, y));
        examples.push_back({photo, paints[size_t(place)].name});
    }
    return examples;
}

template <class Work> static void InParallel(int count, Work work) {
    std::atomic<int> next = 0;
    std::vector<std::jthread> workers;
    for (int i = 0; i < threads; ++i)
        workers.emplace_back([&] {
            for (int item; (item = next++) < count;) work(item);
        });
}

int main(int count, char** arguments) try {
    mallopt(M_MMAP_THRESHOLD, 1 << 30), mallopt(M_TRIM_THRESHOLD, 1 << 30); // pictures come and go
    std::vector<std::string> words(arguments, arguments + count);
    std::map<std::string, std::string> options;
    for (int i = 2; i + 1 < count; i += 2) options[arguments[i]] = arguments[i + 1];
    auto number = [&](const char* name, double usual) { return options.contains(name) ? std::stod(options[name]) : usual; };
    const std::string command = count > 1 ? words[1] : "";
    threads = int(number("threads", 4));
    Clock::UseVirtualTime(1800000000000);
    const Content content(Folders::BuiltIn());
    std::string text = ReadText("tools/paintschool/paints.json");
    const Json recipes = Json::Parse(text).value();
    for (auto& [name, samples] : recipes.Members()) paints.emplace_back(name, samples);
    std::vector<CarBody> heldOut;
    int index = 0;
    for (const Json& car : content.seenCars.Items()) {
        types.push_back(TextOf(car, "unicar"));
        CarBody body = CarBody::Load(types.back());
        (index++ % 5 == 2 ? heldOut : bodies).push_back(body);
    }
    if (command == "export") {
        for (int i = 0; i < int(number("count", 60)); ++i) {
            Chance chance(777 + i);
            std::vector<CarBody> all = heldOut;
            all.insert(all.end(), bodies.begin(), bodies.end());
            CarBody body = all[size_t(i) % all.size()].Varied(chance);
            std::ofstream obj(options["out"] + "/car" + std::to_string(i) + ".obj");
            for (auto& corner : body.corners) obj << "v " << -corner.place.x << " " << corner.place.y << " " << corner.place.z << "\n";
            for (auto& corner : body.corners) obj << "vn " << -corner.outwards.x << " " << corner.outwards.y << " " << corner.outwards.z << "\n";
            std::map<std::string, std::vector<const CarBody::Facet*>> parts;
            for (auto& facet : body.facets) {
                std::ostringstream name;
                name << int(facet.stuff) << "_" << int(facet.color.r * 1000) << "_" << int(facet.color.g * 1000) << "_" << int(facet.color.b * 1000);
                parts[name.str()].push_back(&facet);
            }
            for (auto& [name, facets] : parts) {
                obj << "usemtl " << name << "\n";
                for (auto* facet : facets) {
                    obj << "f";
                    for (uint32_t corner : facet->corners) obj << " " << corner + 1 << "//" << corner + 1;
                    obj << "\n";
                }
            }
        }
        Loop::Quit();
        return 0;
    }
    if (command == "sheet") {
        std::vector<Picture> pictures;
        auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < 144; ++i) {
            Chance chance(i + 1000 * int(number("seed", 1)));
            pictures.push_back(TakePictures({size_t(i % 12)}, chance, bodies)[0]);
        }
        std::cerr << std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() / 144 * 1000 << " ms each\n";
        SaveSheet(options["out"], pictures, 12);
    }
    std::vector<Example> made(1200);
    InParallel(int(made.size()), [&](int i) {
        Chance chance(-1 - i);
        made[size_t(i)] = {TakePictures({size_t(i % 12)}, chance, heldOut)[0], paints[size_t(i % 12)].name};
    });
    std::vector<std::string> textures;
    for (auto& [texture, name] : Textures) textures.push_back(texture);
    Chance streetChance(5);
    std::vector<StreetPhotos::Photo> street;
    if (command != "sheet") street = StreetPhotos::Take(types, textures, int(number("street", 3)), streetChance);
    std::vector<Example> streetExam;
    for (size_t i = 0; i < street.size(); ++i)
        if (i % 3 == 0) streetExam.push_back({StreetPhotos::Varied(street[i].picture, streetChance), Textures.at(street[i].paint)});
    if (options.contains("streetsheet")) {
        std::vector<Picture> pictures;
        for (size_t i = 0; i < street.size() && i < 144; ++i) pictures.push_back(street[i].picture);
        SaveSheet(options["streetsheet"], pictures, 24);
    }
    std::vector<std::pair<std::string, std::vector<Example>>> exams = {{"made up", made}, {"street", streetExam}, {"test's sheet", ReadTestSheet()}};
    if (options.contains("photos")) exams.emplace_back("photos", ReadFolder(options["photos"]));
    if (command == "judge") {
        PaintNetwork network(*Json::Parse(ReadText(options.contains("network") ? options["network"] : "assets/backend/paints.json")));
        for (auto& [title, examples] : exams) Judge(title.c_str(), network, examples, true);
    }
    if (command == "teach") {
        std::vector<std::string> names;
        for (auto& paint : paints) names.push_back(paint.name);
        Pupil pupil(names, {16, 24, 24, 32, 32}, int64_t(number("seed", 1)));
        const int lessons = int(number("lessons", 2000)), groups = 32, size = int(number("batch", 128)) / groups;
        const auto pace = float(number("pace", 0.002));
        std::vector<Pupil::Correction> corrections(groups);
        const int64_t first = int64_t(number("seed", 1)) << 32;
        auto start = std::chrono::steady_clock::now();
        auto startClock = std::clock();
        for (int lesson = 0; lesson < lessons; ++lesson) {
            InParallel(groups, [&](int group) {
                corrections[size_t(group)] = pupil.NoCorrection();
                Chance chance(first + int64_t(lesson) * groups + group);
                // The same place and car in several paints: only the paint can tell them apart.
                std::vector<size_t> wanted;
                for (int i = 0; i < size; ++i) {
                    if (chance.Happens(float(number("streetshare", 0.15)))) {
                        size_t photo = size_t(chance.Below(int(street.size())));
                        if (photo % 3 == 0) continue;
                        std::string name = Textures.at(street[photo].paint);
                        size_t paint = size_t(std::ranges::find(names, name) - names.begin());
                        pupil.Study(PaintNetwork::Look(StreetPhotos::Varied(street[photo].picture, chance)), paint, corrections[size_t(group)]);
                    } else {
                        wanted.push_back(size_t(chance.Below(int(paints.size()))));
                    }
                }
                if (wanted.empty()) return;
                const std::vector<Picture> pictures = TakePictures(wanted, chance, bodies);
                for (size_t i = 0; i < wanted.size(); ++i) pupil.Study(PaintNetwork::Look(pictures[i]), wanted[i], corrections[size_t(group)]);
            });
            Pupil::Correction sum = pupil.NoCorrection();
            for (auto& correction : corrections)
                for (size_t part = 0; part < sum.size(); ++part)
                    for (size_t i = 0; i < sum[part].size(); ++i) sum[part][i] += correction[part][i] / float(groups * size);
            float done = float(lesson) / float(lessons);
            pupil.Learn(sum, pace * std::min(1.0f, float(lesson + 1) / 100) * (0.01f + 0.99f * 0.5f * (1 + std::cos(done * Pi))));
            if ((lesson + 1) % std::max(1, lessons / 10) == 0) {
                std::cout << "-- " << lesson + 1 << " after " << std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() << " s, processor " << double(std::clock() - startClock) / CLOCKS_PER_SEC << "\n";
                for (auto& [title, examples] : exams) Judge(title.c_str(), pupil.Network(), examples, lesson + 1 == lessons);
                std::cout.flush();
                std::ofstream(options["out"]) << pupil.Network().ToJson().ToText();
            }
        }
    }
    Loop::Quit();
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
