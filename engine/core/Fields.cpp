#include "engine/core/Fields.h"

void Visitor::Value(float& value) {
    double number = value;
    Value(number);
    if (isReading) value = float(number);
}

static void Refuse(const char* kind) { throw FieldError(std::string("this file cannot hold ") + kind); }

void Visitor::Value(Json&) { Refuse("free JSON"); }
void Visitor::Value(Curve&) { Refuse("a curve"); }
void Visitor::Value(Gradient&) { Refuse("a gradient"); }
void Visitor::Value(SceneEvent&) { Refuse("an event"); }
void Visitor::Reference(RefBase&, const SceneClass*) { Refuse("a reference"); }
void Visitor::Asset(AssetPtrBase&, const SceneClass*) { Refuse("an asset"); }
void Visitor::Link(AssetLinkBase&, const SceneClass*) { Refuse("an asset"); }
