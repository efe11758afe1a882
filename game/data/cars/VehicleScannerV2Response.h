#pragma once
#include "engine/core/Fields.h"
#include "engine/core/Ptr.h"

class Json;

// In pixels, as the next one.
struct VehicleScannerV2ResponseMatchPlateArea {
    int Width = 0, Height = 0;

    template <class V> void VisitFields(V& visit) {
        visit("w", Width);
        visit("h", Height);
    }
};

struct VehicleScannerV2ResponseMatchArea {
    int XMin = 0, YMin = 0, XMax = 0, YMax = 0;

    template <class V> void VisitFields(V& visit) {
        visit("xmin", XMin);
        visit("ymin", YMin);
        visit("xmax", XMax);
        visit("ymax", YMax);
    }
};

// A vehicle that the recognition has found in a picture. Confidences are shares of 1.
struct VehicleScannerV2ResponseMatch {
    std::string Plate, Country, Brand, Model, Color, Body;
    std::optional<double> BrandModelConfidence; // of both together
    std::optional<double> PlateTextConfidence, PlateDetectionConfidence, VehicleConfidence, CountryConfidence,
        ColorConfidence;
    Ptr<VehicleScannerV2ResponseMatchPlateArea> PlateArea;
    Ptr<VehicleScannerV2ResponseMatchArea> VehicleBox;

    float CalculatePlateArea() const {
        return PlateArea ? float(PlateArea->Width) * float(PlateArea->Height) : 0;
    }
    // "RRGGBB" of the palette. From then on Color is the palette's name too.
    std::string ColorHex();

    template <class V> void VisitFields(V& visit) {
        visit("Plate", Plate);
        visit("plate_text_confidence", PlateTextConfidence);
        visit("plate_detection_confidence", PlateDetectionConfidence);
        visit("plate_area", PlateArea);
        visit("vehicle_box", VehicleBox);
        visit("vehicle_confidence", VehicleConfidence);
        visit("vehicle_type", Body);
        visit("Country", Country);
        visit("country_confidence", CountryConfidence);
        visit("brand", Brand);
        visit("model", Model);
        visit("brandmodel_confidence", BrandModelConfidence);
        visit("color", Color);
        visit("color_confidence", ColorConfidence);
    }
};

struct VehicleScannerV2Response {
    bool HasError = false;
    std::vector<Ptr<VehicleScannerV2ResponseMatch>> Matches;

    // The one with the largest plate, which is the nearest; none without matches.
    Ptr<VehicleScannerV2ResponseMatch> GetBestMatch() const;
    // As the image store keeps it.
    Json ToJson() const;

    template <class V> void VisitFields(V& visit) {
        visit("hasError", HasError);
        visit("matches", Matches);
    }
};
