#include "engine/ui/text/TextStyle.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Assets.h"

REGISTER_ASSET(TextStyle);

const AssetPtr<TextStyle>& TextStyle::Find(const std::string& name) {
    static auto& known = *new std::unordered_map<std::string, AssetPtr<TextStyle>>;
    auto [place, isNew] = known.try_emplace(name);
    if (isNew) {
        try {
            place->second = Assets::Load<TextStyle>("text#" + name);
        } catch (const Error&) {
            if (name != "label") return place->second = Find("label");
            throw;
        }
    }
    return place->second;
}
