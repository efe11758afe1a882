#pragma once
#include "game/data/collections/CollectionRecords.h"
#include "game/data/collections/VersionedCollection.h"

// The tracks that races are driven on.
class MVTrackManager : public VersionedCollection<std::vector<MetadataCollectionTrack>> {
public:
    MVTrackManager();

    void SetTracks(int newVersion, std::vector<MetadataCollectionTrack> tracks);
    const std::vector<MetadataCollectionTrack>& Tracks() const { return content; }
    // None when it is unknown or needs a newer game.
    const MetadataCollectionTrack* GetTrackByKey(const std::string& trackKey) const;
};
