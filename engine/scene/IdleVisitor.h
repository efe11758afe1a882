#pragma once
#include "engine/core/Fields.h"

// Walks over all fields of a component and does nothing: the base for who looks for one kind of them.
class IdleVisitor : public Visitor {
public:
    IdleVisitor() : Visitor(false) {}
    using Visitor::Value;

protected:
    bool Enter(std::string_view) override { return true; }
    void Leave() override {}
    void Value(bool&) override {}
    void Value(int64_t&) override {}
    void Value(double&) override {}
    void Value(std::string&) override {}
    void Value(Color&) override {}
    void Value(Curve&) override {}
    void Value(Gradient&) override {}
    void Value(SceneEvent&) override {}
    void Enum(int64_t&, std::span<const EnumName>) override {}
    void Numbers(std::span<float>) override {}
    size_t BeginList(size_t size) override { return size; }
    void EnterElement(size_t) override {}
    void Skipped(const FieldError&) override {}
    void Asset(AssetPtrBase&, const SceneClass*) override {}
    void Link(AssetLinkBase&, const SceneClass*) override {}
    void Reference(RefBase&, const SceneClass*) override {}
};
