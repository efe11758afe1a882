#include "engine/core/Error.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/scene/Loop.h"
#include "services/backend/Content.h"
#include "services/backend/Values.h"
#include "services/platform/DeviceCamera.h"
#include "services/street/OwnPhotos.h"
#include "services/street/PhotoFrame.h"
#include "services/street/Recognition.h"
#include "tools/paintschool/Chance.h"
#include "tools/paintschool/Lessons.h"
#include "tools/paintschool/School.h"
#include <fstream>
#include <iostream>
#include <malloc.h>
#include <map>
#include <numeric>
#include <sstream>

using Examples = std::vector<Lessons::Example>;

// What each paint was taken for, where that was another one.
static void Judge(const std::string& title, const PaintNetwork& network, const Examples& examples) {
    std::map<std::string, std::map<std::string, int>> mistakes;
    size_t right = 0;
    for (const Lessons::Example& example : examples) {
        const std::string &paint = network.paints.at(example.paint),
                          answer = network.FindPaint(example.picture);
        if (answer == paint)
            ++right;
        else
            ++mistakes[paint][answer];
    }
    std::cout << title << ": " << right << " of " << examples.size() << " are right\n";
    for (auto& [paint, answers] : mistakes)
        for (auto& [answer, count] : answers)
            std::cout << "  " << paint << " taken for " << answer << ": " << count << "\n";
}

// What becomes of it when the scanner's camera shows and sends it.
static std::string Recognise(const Picture& photo, const Content& content) {
    const glm::ivec2 frame(DeviceCamera::ShortSide, DeviceCamera::LongSide);
    const std::string jpeg = PhotoFrame::Around(photo, frame, frame).EncodeJpeg();
    const Json answer = Recognition(content).Recognise(jpeg, 0, 1).value(), &car = answer["matches"][0];
    const Json* type = FindBy(content.seenCars, "model", car["model"]);
    return type ? TextOf(car, "color") + " " + TextOf(*type, "unicar") : "no car";
}

// Tells the car of each. Those whose names, or those of their folders, begin with a paint's are examples.
static Examples ReadPhotos(const std::filesystem::path& folder, const std::vector<std::string>& paints,
                           const Content& content) {
    Examples photos;
    for (const std::string& name : Files::List("", "*", Files::Depth::Nested, folder)) {
        std::cout << name << ": ";
        Picture photo;
        try {
            photo = OwnPhotos::Read(name, folder, 360);
        } catch (const std::exception& error) {
            std::cout << error.what() << "\n";
            continue;
        }
        std::cout << Recognise(photo, content) << "\n";
        for (size_t paint = 0; paint < paints.size(); ++paint)
            if (name.starts_with(paints[paint])) photos.push_back({photo, paint});
    }
    return photos;
}

// A few of the pictures that teach, side by side.
static Picture Show(const Lessons& lessons) {
    constexpr int Rows = 10;
    std::vector<size_t> paints(lessons.Paints().size());
    std::iota(paints.begin(), paints.end(), 0);
    Picture sheet;
    for (int row = 0; row < Rows; ++row) {
        Chance chance(row);
        for (auto& [picture, paint] : lessons.MakeUp(paints, chance)) {
            if (sheet.IsEmpty()) sheet = Picture(picture.width * int(paints.size()), picture.height * Rows);
            for (int y = 0; y < picture.height; ++y)
                std::copy_n(picture.At(0, y), picture.width * 4,
                            sheet.At(int(paint) * picture.width, row * picture.height + y));
        }
    }
    return sheet;
}

static Json ReadRecipes(const char* file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    std::optional<Json> recipes = Json::Parse(text.str());
    if (!recipes) throw Error("the recipes of the paints cannot be read");
    return *recipes;
}

// A line for each neuron.
static void Save(const PaintNetwork& network) {
    std::string lines;
    for (char letter : network.ToJson().ToText()) {
        lines += letter;
        if (lines.ends_with("],")) lines += '\n';
    }
    if (!Files::Write("backend/paints.json", lines + '\n', Folders::BuiltIn()))
        throw Error("the network cannot be written");
}

// RECIPES [SEED | show FILE | judge FOLDER]
int main(int count, char** arguments) try {
    mallopt(M_MMAP_THRESHOLD, 1 << 30), mallopt(M_TRIM_THRESHOLD, 1 << 30); // pictures come and go
    Random::Seed(1); // the street too looks the same each time
    Clock::UseVirtualTime(1800000000000);
    const Content content(Folders::BuiltIn());
    if (count == 4 && arguments[2] == std::string("judge")) {
        const PaintNetwork network(content.ReadPaints());
        Judge("Photos", network, ReadPhotos(arguments[3], network.paints, content));
        return 0;
    }
    const Lessons lessons(content, ReadRecipes(arguments[1]));
    if (count == 4) {
        std::ofstream(arguments[3]) << Show(lessons).EncodePng();
    } else {
        // Only at the end: halfway it still knows less than the one that is there.
        Save(School::Teach(lessons, count == 3 ? std::stoi(arguments[2]) : 1,
                           [](int percent) { std::cerr << '\r' << percent << " %" << std::flush; }));
        std::cerr << "\r     \r";
        Judge("Cars in the game's street", PaintNetwork(content.ReadPaints()), lessons.Exam());
    }
    Loop::Quit();
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
