#pragma once
#include "engine/core/Fields.h"

// A record that the backend knows by an id: {"_id": {"$oid": "..."}}.
struct BaseGameSparksClass {
    struct Id {
        std::string oid;

        template <class V> void VisitFields(V& visit) { visit("$oid", oid); }
    };
    Id _id;

    const std::string& gsID() const { return _id.oid; }
    void SetGsID(std::string id) { _id.oid = std::move(id); }

    FIELDS(_id)
};
