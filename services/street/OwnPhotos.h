#pragma once
#include "engine/core/math/Math.h"
#include "engine/core/threads/Task.h"
#include "engine/render/pictures/Picture.h"
#include <filesystem>
#include <set>

// The player's folder of photos. Each is offered until it was shot once that day; what was never shot comes
// first, then what was shot longest ago.
class OwnPhotos {
public:
    struct Found {
        std::string key; // empty: there is none left
        Picture picture;
        std::set<std::string> unreadable;
    };

    // An error tells why it is no use.
    static Picture Read(const std::string& name, const std::filesystem::path& folder, int enough);

    // Makes the folder.
    explicit OwnPhotos(const std::filesystem::path& home);

    // Reads the next one beside the frames, into a picture of that size. It lies whole in the part that is
    // shown, the middle.
    Task<Found> FindNext(int64_t day, glm::ivec2 frame, glm::ivec2 shown) const;
    // For this run.
    void PassOver(const std::set<std::string>& keys) { unreadable.insert(keys.begin(), keys.end()); }
    void MarkShot(const std::string& key, int64_t day) const;

private:
    const std::filesystem::path folder, notes;
    std::set<std::string> unreadable;
};
