#include "game/data/collections/MVTrackManager.h"
#include "game/core/settings/GameVersionHelper.h"
#include <algorithm>

MVTrackManager::MVTrackManager()
    : VersionedCollection({"Tracks", "tracks_filename", "tracks.dat", "serverfiles/tracks.json",
                           GameVersionHelper::GetVersionHelper().TracksVersion}) {
    Load();
}

void MVTrackManager::SetTracks(int newVersion, std::vector<MetadataCollectionTrack> tracks) {
    if (!tracks.empty()) Set(newVersion, std::move(tracks));
}

const MetadataCollectionTrack* MVTrackManager::GetTrackByKey(const std::string& trackKey) const {
    auto found = std::ranges::find(content, trackKey, &MetadataCollectionTrack::Key);
    if (found == content.end()) return nullptr;
    auto& build = GameVersionHelper::GetVersionHelper();
    std::pair required(found->RequiredVersionMajor.value_or(0), found->RequiredVersionMinor.value_or(0));
    return std::pair(build.gameVersionMajor, build.gameVersionMinor) >= required ? &*found : nullptr;
}
