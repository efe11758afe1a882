#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class Text;
class ToolboxContent;
struct Car;
struct CarData;
struct UniCar;

// What there is to tell of a car's type, and what the car itself has been through.
class CarInformation : public Component {
public:
    void SetToCar(const Ptr<Car>& car);
    void SetToUnicar(const UniCar& unicar);

    void Bttn_ProductionPeriodTooltip();
    void Bttn_BodyTypeTooltip();
    void Bttn_SizeTooltip();
    void Bttn_WeightTooltip();

private:
    void SetUnicar(const UniCar& unicar);
    void SetHistory(const CarData& car);

    Ref<Text> _carName, _description, _productionPeriod, _bodyType, _size, _weight;
    Ref<Text> _totalScansHeadline, _totalScans, _scannedHeadline, _scanned;
    Ref<Object> _descriptionObj;
    // Of a car, not of a type.
    Ref<Object> _unicarDisables, _wasAObj;
    Ref<Text> _wasA, _racesDriven, _quickRacesDriven, _distanceDriven, _pos0, _pos1, _pos2;
    Ref<ToolboxContent> _toolboxContent; // what is fitted to it

    std::string _bodyTypeTooltip, _sizeTooltip, _weightTooltip;

    SCENE_FIELDS(_carName, _description, _productionPeriod, _bodyType, _size, _weight, _totalScansHeadline,
                 _totalScans, _scannedHeadline, _scanned, _descriptionObj, _unicarDisables, _wasAObj, _wasA,
                 _racesDriven, _quickRacesDriven, _distanceDriven, _pos0, _pos1, _pos2, _toolboxContent)
    SCENE_OPERATIONS(Bttn_ProductionPeriodTooltip, Bttn_BodyTypeTooltip, Bttn_SizeTooltip, Bttn_WeightTooltip)
};
