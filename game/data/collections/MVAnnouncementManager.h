#pragma once
#include "game/data/collections/AnnouncementsFile.h"
#include <memory>

struct MetadataCollectionSettingsBackend;

// The news for everyone. The file comes from the delivery service; a copy ships with the game.
class MVAnnouncementManager {
public:
    MVAnnouncementManager();

    // Fetches a newer file when the document names one, and tells all IAnnouncementsChanged.
    void CheckBackendAnnouncementJsonVersion(const MetadataCollectionSettingsBackend& settings);

    // Those to be shown now, in the player's language. Newest first; to a new player the welcome comes
    // before.
    std::vector<Announcement> GetAnnouncements() const;
    int GetNumberOfUnseenAnnoucements(std::optional<DateTime> startTime) const;
    void MarkAllAnnouncementsAsSeen();
    static std::string GetCdnImagePath(const std::string& filename) {
        return "announcements/images/" + filename;
    }

private:
    bool IsCurrent(int includedVersion) const;
    void LoadIncluded();

    Ptr<AnnouncementsFile> current;
    std::shared_ptr<char> life = std::make_shared<char>();
};
