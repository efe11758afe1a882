#include "services/street/OwnPhotos.h"
#include "engine/core/Log.h"
#include "engine/core/math/Random.h"
#include "engine/core/threads/Background.h"
#include "engine/files/Files.h"
#include "engine/render/pictures/Photo.h"
#include "services/backend/Values.h"
#include "services/street/PhotoFrame.h"
#include <tuple>

namespace {

constexpr const char* ShotPhotos = "shot_photos.json";
constexpr uintmax_t LargestPhotoFile = 256 << 20;
constexpr int SmallestPhotoSide = 32;
constexpr size_t MostTold = 10; // a phone's whole album would push all else out of the log

// The last day on which each was shot, by its key.
Json ReadDays(const std::filesystem::path& notes) {
    return Json::Parse(Files::ReadText(ShotPhotos, notes).value_or("")).value_or(Json());
}

}

Picture OwnPhotos::Read(const std::string& name, const std::filesystem::path& folder, int enough) {
    auto read = [&](size_t most) {
        std::optional<std::string> bytes = Files::ReadBytes(name, folder, most);
        if (!bytes) throw Error("it may not be read");
        return std::move(*bytes);
    };
    Photo::RequireKind(read(4)); // the rest of a video would take seconds
    if (std::filesystem::file_size(folder / name) > LargestPhotoFile) throw Error("it is too large");
    Picture photo = Photo::Decode(read(LargestPhotoFile), enough);
    if (std::min(photo.width, photo.height) < SmallestPhotoSide) throw Error("it is too small");
    return photo;
}

OwnPhotos::OwnPhotos(const std::filesystem::path& home) : folder(home / "photos"), notes(home / "backend") {
    std::error_code ignored; // there is still the street
    if (std::filesystem::create_directories(folder, ignored))
        std::filesystem::permissions(folder, std::filesystem::perms::owner_all, ignored);
}

Task<OwnPhotos::Found> OwnPhotos::FindNext(int64_t day, glm::ivec2 frame, glm::ivec2 shown) const {
    return Background::Run([=, *this]() -> std::optional<Found> {
        const Json days = ReadDays(notes);
        std::set<std::tuple<int64_t, std::string, std::string>> photos; // last day, name, key
        for (const std::string& name : Files::List("", "*", Files::Depth::Nested, folder)) {
            // Another file under an old name is a new photo.
            int64_t written = Files::WriteTime(name, folder).value_or(DateTime()).ticks;
            std::string key = std::to_string(StableHash(name)) + " " + std::to_string(written);
            int64_t lastDay = Whole(days, key, -1);
            if (lastDay != day && !unreadable.contains(key)) photos.emplace(lastDay, name, key);
        }
        Found found;
        for (const auto& [lastDay, name, key] : photos) {
            try {
                found.picture =
                    PhotoFrame::Around(Read(name, folder, std::min(shown.x, shown.y)), frame, shown);
                found.key = key;
                break;
            } catch (const std::exception& error) {
                found.unreadable.insert(key);
                if (found.unreadable.size() <= MostTold)
                    Log::Warning("The photo " + name + " is passed over: " + error.what());
            }
        }
        if (found.unreadable.size() > MostTold)
            Log::Warning(std::to_string(found.unreadable.size()) + " photos are passed over in all");
        return found;
    });
}

void OwnPhotos::MarkShot(const std::string& key, int64_t day) const {
    Json days = ReadDays(notes);
    days[key] = day;
    Files::WriteAside(ShotPhotos, days.ToText(), notes);
}
