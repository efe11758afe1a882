#include "tools/paintschool/Paint.h"
#include "engine/core/Error.h"
#include "engine/core/math/Color.h"
#include "engine/files/Json.h"
#include "services/backend/Values.h"
#include "tools/paintschool/CarBody.h"
#include "tools/paintschool/Chance.h"
#include <glm/common.hpp>

PaintName::PaintName(const std::string& name, const Json& recipe)
    : name(name), texture(TextOf(recipe, "texture")), share(float(recipe["share"].Number().value_or(1))) {
    for (const char* kind : {"solid", "metallic"})
        for (const Json& text : recipe[kind].Items()) {
            std::optional<Color> color = Color::Parse(text.Text().value_or(""));
            if (!color) throw Error(name + ": " + text.ToText() + " is no colour");
            samples.push_back({Vec3(Vec4(*color)), kind[0] == 'm'});
        }
}

Paint PaintName::Mix(Chance& chance) const {
    const Sample &one = chance.Of(samples), &other = chance.Of(samples);
    Vec3 color =
        one.isMetal == other.isMetal ? glm::mix(one.color, other.color, chance.Between(0, 0.5f)) : one.color;
    color = glm::clamp(color + chance.Between(Vec3(-0.012f), Vec3(0.012f)), 0.01f, 1.0f);
    return {ToLight(color), one.isMetal ? chance.Between(0.5f, 1) : 0.0f,
            chance.Happens(0.05f) ? 0.2f : chance.Between(0.7f, 1)};
}
