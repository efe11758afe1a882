#include "engine/render/gpu/Properties.h"
#include "engine/render/pictures/Texture.h"
#include <algorithm>
#include <cmath>
#include <limits>
#include <unordered_map>

PropertyName::PropertyName(std::string_view text) {
    static std::unordered_map<std::string, int> ids;
    id = ids.try_emplace(std::string(text), int(ids.size())).first->second;
}

static PropertyName PlaceOf(std::string_view texture) { return std::string(texture) + "_ST"; }

template <class List> static auto* Find(List& list, PropertyName name) {
    auto found = std::ranges::find(list, name, [](auto& entry) { return entry.first; });
    return found == list.end() ? nullptr : &found->second;
}

void Properties::SetVector(PropertyName name, const Vec4& value) {
    if (Vec4* old = Find(vectors, name))
        *old = value;
    else
        vectors.emplace_back(name, value);
}

void Properties::SetTexture(PropertyName name, AssetPtr<Texture> texture) {
    if (AssetPtr<Texture>* old = Find(textures, name))
        *old = std::move(texture);
    else
        textures.emplace_back(name, std::move(texture));
}

void Properties::SetTextureScale(std::string_view name, Vec2 scale) {
    SetVector(PlaceOf(name), Vec4(scale, GetTextureOffset(name)));
}

void Properties::SetTextureOffset(std::string_view name, Vec2 offset) {
    SetVector(PlaceOf(name), Vec4(GetTextureScale(name), offset));
}

Vec4 Properties::GetVector(PropertyName name) const {
    const Vec4* value = FindVector(name);
    return value ? *value : Vec4(1);
}

AssetPtr<Texture> Properties::GetTexture(PropertyName name) const {
    const AssetPtr<Texture>* texture = FindTexture(name);
    return texture ? *texture : nullptr;
}

Vec2 Properties::GetTextureScale(std::string_view name) const {
    const Vec4* place = FindVector(PlaceOf(name));
    return place ? Vec2(*place) : Vec2(1);
}

Vec2 Properties::GetTextureOffset(std::string_view name) const {
    const Vec4* place = FindVector(PlaceOf(name));
    return place ? Vec2(place->z, place->w) : Vec2(0);
}

const Vec4* Properties::FindVector(PropertyName name) const { return Find(vectors, name); }
const AssetPtr<Texture>* Properties::FindTexture(PropertyName name) const { return Find(textures, name); }

Properties& Properties::Global() {
    static Properties& global = *[] {
        auto* values = new Properties;
        values->SetColor("_ShadowColor", Color(0.6f, 0.65f, 0.78f));
        values->SetColor("_HighLightColor", Color(1, 1, 1));
        values->SetColor("_LightConeColor", Color(1, 0.95f, 0.8f, 0.5f));
        values->SetFloat("_Opacity", 0.5f);
        return values;
    }();
    return global;
}

template <class T> void Properties::VisitVector(Visitor& visit, const char* name) {
    const Vec4* present = FindVector(name);
    if (!present && !visit.isReading) return;
    T value(present ? *present : Vec4(std::numeric_limits<float>::quiet_NaN()));
    visit(name, value);
    if (Vec4 vector(value); !std::isnan(vector.x)) SetVector(name, vector);
}

void Properties::VisitProperties(Visitor& visit) {
    for (const char* name : {"_Color", "_ColorDark", "_TintColor", "_Tint", "_base_color", "_grip_color"})
        VisitVector<Color>(visit, name);
    // One number stands for all four.
    for (const char* name : {"_MainTex_ST", "_DitherTexture_ST", "_ScrollSpeed", "_isFlipped", "isTwoTone",
                             "isTinted", "isSolid", "isCone", "facesCamera", "shine", "softness",
                             "ignoresHaze", "tone", "grey", "lightness", "overlay"})
        VisitVector<Vec4>(visit, name);
    for (const char* name : {"_MainTex", "_MainTexDark", "_grip_texture", "_DitherTexture", "_ShadowTex"}) {
        AssetPtr<Texture> texture = GetTexture(name);
        visit(name, texture);
        if (texture) SetTexture(name, texture);
    }
}
