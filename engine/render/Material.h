#pragma once
#include "engine/render/gpu/Shader.h"

// A shader with the values for one look. Renderers share it until they ask for a copy of their own.
class Material : public Asset, public Properties {
public:
    // May be changed at any time: the values stay.
    AssetPtr<Shader> shader;
    int queue = 0; // 0: the shader's

    Material() = default;
    explicit Material(AssetPtr<Shader> shader) : shader(std::move(shader)) {}
    // Keeps the name.
    AssetPtr<Material> Copy() const;

    int Queue() const { return queue || !shader ? queue : shader->queue; }
    // Not where one looks through it, or where it has almost faded.
    bool CastsShadow() const;

    Color GetColor() const { return Properties::GetColor("_Color"); }
    void SetColor(const Color& color) { Properties::SetColor("_Color", color); }
    AssetPtr<Texture> GetTexture() const { return Properties::GetTexture("_MainTex"); }
    void SetTexture(AssetPtr<Texture> texture) { Properties::SetTexture("_MainTex", std::move(texture)); }
    using Properties::GetColor, Properties::SetColor, Properties::GetTexture, Properties::SetTexture;

private:
    template <class, class> friend class SceneClassOf;
    template <class V> void VisitSceneFields(V& visit) {
        FOR_EACH(VISIT_FIELD, shader, queue)
        VisitProperties(visit);
    }
};
