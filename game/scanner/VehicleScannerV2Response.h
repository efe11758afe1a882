#pragma once
#include "engine/core/Fields.h"

// A vehicle that the recognition has found in a picture. Confidences are shares of 1.
struct VehicleScannerV2ResponseMatch {
    std::string Plate, Country, Brand, Model, Color;
    std::optional<double> BrandModelConfidence; // of both together

    template <class V> void VisitFields(V& visit) {
        visit("Plate", Plate);
        visit("Country", Country);
        visit("brand", Brand);
        visit("model", Model);
        visit("brandmodel_confidence", BrandModelConfidence);
        visit("color", Color);
    }
};
