#include "engine/animation/Property.h"
#include "engine/render/SkinnedRenderer.h"
#include <algorithm>

struct Property::Place {
    std::string_view name;
    bool (*fits)(const Object& object);
    Vec4 (*read)(const Object& object);
    void (*write)(Object& object, const Vec4& value);
};

static bool IsAny(const Object&) { return true; }
static bool HasRect(const Object& object) { return bool(object.rect); }

// The words of scene files, and the first four blend shapes.
const Property::Place Property::places[] = {
    {"pos", IsAny, [](const Object& o) { return Vec4(o.transform.LocalPosition(), 0); },
     [](Object& o, const Vec4& value) { o.transform.SetLocalPosition(Vec3(value)); }},
    {"rot", IsAny, [](const Object& o) { return Vec4(o.transform.LocalEuler(), 0); },
     [](Object& o, const Vec4& value) { o.transform.SetLocalEuler(Vec3(value)); }},
    {"scale", IsAny, [](const Object& o) { return Vec4(o.transform.LocalScale(), 0); },
     [](Object& o, const Vec4& value) { o.transform.SetLocalScale(Vec3(value)); }},
    {"active", IsAny, [](const Object& o) { return Vec4(o.IsActive()); },
     [](Object& o, const Vec4& value) { o.SetActive(value.x != 0); }},
    {"at", HasRect, [](const Object& o) { return Vec4(o.GetRect().AnchoredPosition(), 0, 0); },
     [](Object& o, const Vec4& value) { o.GetRect().SetAnchoredPosition(Vec2(value)); }},
    {"size", HasRect, [](const Object& o) { return Vec4(o.GetRect().Size(), 0, 0); },
     [](Object& o, const Vec4& value) { o.GetRect().SetSize(Vec2(value)); }},
    {"shape", [](const Object& o) { return o.Get<SkinnedRenderer>() != nullptr; },
     [](const Object& o) {
         auto* renderer = o.Get<SkinnedRenderer>();
         return Vec4(renderer->BlendShape(0), renderer->BlendShape(1), renderer->BlendShape(2),
                     renderer->BlendShape(3));
     },
     [](Object& o, const Vec4& value) {
         auto* renderer = o.Get<SkinnedRenderer>();
         for (int i = 0; i < 4; ++i)
             if (value[i] != renderer->BlendShape(size_t(i))) renderer->SetBlendShape(size_t(i), value[i]);
     }},
};

namespace {

// Reaches one field of a component: a flag, numbers or a colour.
class FieldAccess : public Visitor {
public:
    FieldAccess(std::string_view field, const Vec4* newValue) : Visitor(newValue), field(field) {
        if (newValue) value = *newValue;
    }
    using Visitor::Value;

    bool wasFound = false, isFlag = false;
    Vec4 value{0};

protected:
    bool Enter(std::string_view name) override { return name == field && !std::exchange(wasFound, true); }
    void Leave() override {}

    void Value(bool& flag) override {
        isFlag = true;
        Exchange(flag, value.x != 0);
    }
    void Value(int64_t& number) override { Exchange(number, int64_t(std::lround(value.x))); }
    void Value(double& number) override { Exchange(number, double(value.x)); }
    void Enum(int64_t& number, std::span<const EnumName>) override { Value(number); }
    void Value(Color& color) override {
        if (isReading)
            color = Color(value);
        else
            value = color;
    }
    void Numbers(std::span<float> numbers) override {
        for (size_t i = 0; i < numbers.size(); ++i)
            if (isReading)
                numbers[i] = value[int(i)];
            else
                value[int(i)] = numbers[i];
    }
    void Value(std::string&) override { Refuse(); }
    size_t BeginList(size_t) override { Refuse(); }
    void EnterElement(size_t) override {}
    void Skipped(const FieldError&) override {}
    void BeginRecord() override { Refuse(); }

private:
    template <class T> void Exchange(T& number, T newNumber) {
        if (isReading)
            number = newNumber;
        else
            value = Vec4(float(number));
    }
    [[noreturn]] void Refuse() const { throw Error("the field " + std::string(field) + " cannot be moved"); }

    std::string_view field;
};

}

Property::Property(Object& object, std::string_view name) : object(&object), field(name) {
    auto known = std::ranges::find(places, name, &Place::name);
    if (known != std::end(places) && known->fits(object)) {
        place = known;
        isFlag = name == "active";
        return;
    }
    for (auto& candidate : object.Components()) {
        FieldAccess access(field, nullptr);
        candidate->Class().VisitFields(*candidate, access);
        if (!access.wasFound) continue;
        component = candidate.get();
        isFlag = access.isFlag;
        return;
    }
    throw Error(object.name + " has no " + field + " that could be moved");
}

bool Property::IsAngle() const { return place && place->name == "rot"; }

Vec4 Property::Read() const {
    if (place) return place->read(*object);
    FieldAccess access(field, nullptr);
    component->Class().VisitFields(*component, access);
    return access.value;
}

void Property::Write(const Vec4& value) const {
    if (place) return place->write(*object, value);
    if (value == Read()) return;
    FieldAccess access(field, &value);
    component->Class().VisitFields(*component, access);
    component->OnFieldAnimated();
}
