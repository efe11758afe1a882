#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/assets/Asset.h"

class Texture;

// The name of a value that shaders read, such as "_Color".
class PropertyName {
public:
    PropertyName(const char* text) : PropertyName(std::string_view(text)) {}
    PropertyName(std::string_view text);
    PropertyName(const std::string& text) : PropertyName(std::string_view(text)) {}

    friend bool operator==(const PropertyName&, const PropertyName&) = default;

private:
    int id;
};

// Values that shaders read by name. Materials hold them, and renderers may override them.
class Properties {
public:
    void SetVector(PropertyName name, const Vec4& value);
    void SetColor(PropertyName name, const Color& color) { SetVector(name, color); }
    void SetFloat(PropertyName name, float value) { SetVector(name, Vec4(value)); }
    void SetTexture(PropertyName name, AssetPtr<Texture> texture);
    // Where the texture lies on the surface.
    void SetTextureScale(std::string_view name, Vec2 scale);
    void SetTextureOffset(std::string_view name, Vec2 offset);

    // White, 1 and none when it was never set.
    Vec4 GetVector(PropertyName name) const;
    Color GetColor(PropertyName name) const { return Color(GetVector(name)); }
    float GetFloat(PropertyName name) const { return GetVector(name).x; }
    AssetPtr<Texture> GetTexture(PropertyName name) const;
    Vec2 GetTextureScale(std::string_view name) const;
    Vec2 GetTextureOffset(std::string_view name) const;

    const Vec4* FindVector(PropertyName name) const;
    const AssetPtr<Texture>* FindTexture(PropertyName name) const;

    // What every shader reads that finds no value closer by.
    static Properties& Global();

protected:
    // As attributes of an asset file: _Color="#FF8800" _MainTex="textures/gradient" _MainTex_ST="2 2 0 0".
    void VisitProperties(Visitor& visit);

private:
    template <class T> void VisitVector(Visitor& visit, const char* name);

    std::vector<std::pair<PropertyName, Vec4>> vectors;
    std::vector<std::pair<PropertyName, AssetPtr<Texture>>> textures;
};
