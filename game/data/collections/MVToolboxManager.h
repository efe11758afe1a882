#pragma once
#include "game/data/collections/CollectionRecords.h"
#include "game/data/collections/VersionedCollection.h"

struct ToolboxContentAmount;

// The definitions of toolboxes and tool cabinets.
class MVToolboxManager : public VersionedCollection<std::vector<MetadataCollectionToolbox>> {
public:
    MVToolboxManager();

    void SetToolboxes(int newVersion, std::vector<MetadataCollectionToolbox> toolboxes);
    const std::vector<MetadataCollectionToolbox>& Toolboxes() const { return content; }
    // What a tool cabinet may hold, for reading only; none when it is unknown.
    Ptr<ToolboxContentAmount> GetToolCabinetById(int toolCabinetId) const;

protected:
    void BuildTables() override;

private:
    struct Cabinet {
        std::string nameKey;
        Ptr<ToolboxContentAmount> content;
    };
    std::unordered_map<int, Cabinet> cabinets;
};
