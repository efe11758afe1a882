#include "engine/render/gpu/DrawList.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "engine/render/Material.h"
#include "engine/render/View.h"
#include "engine/render/gpu/Fingerprint.h"
#include "engine/render/gpu/Program.h"
#include "engine/render/light/Illumination.h"
#include "engine/render/light/LightMap.h"
#include "engine/render/screen/Raster.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <bit>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_inverse.hpp>
#include <glm/gtc/type_ptr.hpp>

static const Texture* PictureOn(const Draw& draw) {
    return draw.texture ? draw.texture : draw.material->GetTexture().Get();
}

void DrawList::Gather(const View& view) {
    Clear(); // an error may have left some from the last picture
    for (Drawable* drawable : Drawable::All())
        if (Entity::IsAlive(drawable->GetIdentity()) && drawable->IsSeenBy(view))
            Log::Guarded(drawable->Class().name.c_str(), [&] { drawable->AddDraws(view, *this); });
    // No graphics chip reads what it draws into, as a television before its own camera would have it.
    const Texture* target = view.camera ? view.camera->target.Get() : nullptr;
    if (target) std::erase_if(draws, [&](const Draw& draw) { return PictureOn(draw) == target; });
}

// Upright and solid, from corner to corner of the view. A plain colour comes from one point of a texture.
static bool HidesAll(const Vertex* corners, const Draw& draw, const View& view) {
    const Vertex &low = corners[0], &high = corners[2];
    if (low.uv != high.uv || low.uv != corners[1].uv) return false;
    for (int i = 0; i < 4; ++i)
        if (corners[i].color.a < 255) return false;
    if (low.position.x != corners[1].position.x || high.position.y != corners[1].position.y) return false;
    Vec2 min(draw.matrix * Vec4(low.position, 1)), max(draw.matrix * Vec4(high.position, 1));
    Vec2 end = view.viewport.Max() / view.scale;
    constexpr float HalfPixel = 0.49f;
    return min.x < HalfPixel && min.y < HalfPixel && max.x > end.x - HalfPixel && max.y > end.y - HalfPixel;
}

// How much of a draw comes before its last rectangle that does; none does: nothing.
static std::optional<uint32_t> HiddenCount(const Draw& draw, const View& view) {
    if (draw.material->shader->program != "image" || draw.masks > 0 || draw.clip ||
        draw.masking != Draw::Masking::None)
        return {};
    const uint32_t* indices = draw.mesh->indices.data() + draw.part.first;
    for (uint32_t end = draw.part.count / 6 * 6; end > 0; end -= 6) {
        const uint32_t* corners = indices + end - 6;
        if (corners[5] == corners[0] + 3 && HidesAll(&draw.mesh->vertices[corners[0]], draw, view))
            return end - 6;
    }
    return {};
}

bool DrawList::Hides(const View& view) const {
    return std::ranges::any_of(draws, [&](const Draw& draw) { return HiddenCount(draw, view).has_value(); });
}

void DrawList::DropHidden(const View& view) {
    Sort(view);
    for (size_t i = order.size(); i-- > 0;) {
        auto hidden = HiddenCount(draws[order[i].second], view);
        if (!hidden) continue;
        std::vector<Draw> seen;
        for (; i < order.size(); ++i) seen.push_back(draws[order[i].second]);
        seen[0].part.first += *hidden;
        seen[0].part.count -= *hidden;
        draws = std::move(seen);
        return;
    }
}

bool DrawList::Shows(const Texture& texture) const {
    return std::ranges::any_of(draws, [&](const Draw& draw) { return PictureOn(draw) == &texture; });
}

// All but its shape.
static void AddLook(Fingerprint& print, const Draw& draw, const View& view, const LightMap* lightMap) {
    print.Add(draw.matrix);
    print.Add(draw.order);
    print.Add(draw.clip.value_or(Rect{}));
    print.Add(draw.masks);
    print.Add(draw.masking);
    print.Add(draw.material->shader.Get());
    print.Add(draw.material->Queue());
    if (view.isShadow) return;
    Program& program = Program::Get(draw.material->shader->program);
    (lightMap ? program.ForLightMap() : program).AddTo(print, draw);
}

void DrawList::AddTo(Fingerprint& print, const View& view) const {
    const LightMap* lightMap = view.camera ? LightMap::For(view) : nullptr;
    for (const Draw& draw : draws) {
        print.Add(draw.mesh);
        print.Add(draw.mesh->vertices.data());
        print.Add(draw.mesh->Version());
        print.Add(draw.part);
        AddLook(print, draw, view, lightMap);
    }
}

// In pixels of the target.
static Rect AreaOf(const Draw& draw, const View& view) {
    return draw.clip ? Rect{draw.clip->min * view.scale, draw.clip->size * view.scale} : view.viewport;
}

void DrawList::AddTo(Raster& raster, const View& view) const {
    for (const Draw& draw : draws) {
        Fingerprint look;
        AddLook(look, draw, view, nullptr);
        Rect most = AreaOf(draw, view);
        for (uint32_t i = draw.part.first; i < draw.part.first + draw.part.count; i += 3) {
            Fingerprint triangle = look;
            Vec2 min(INFINITY), max(-INFINITY);
            for (uint32_t corner = i; corner < i + 3; ++corner) {
                const Vertex& vertex = draw.mesh->vertices[draw.mesh->indices[corner]];
                triangle.Add(vertex);
                Vec2 place = Vec2(draw.matrix * Vec4(vertex.position, 1)) * view.scale;
                min = glm::min(min, place);
                max = glm::max(max, place);
            }
            Rect area = Intersection({min, max - min}, most);
            if (area.size.x > 0 && area.size.y > 0) raster.Add(area, triangle.Number());
        }
    }
}

void DrawList::Sort(const View& view) {
    order.clear();
    for (const Draw& draw : draws) {
        Vec3 center = draw.center ? *draw.center : Vec3(draw.matrix[3]);
        float distance = view.camera ? glm::distance(center, view.position) : 0;
        int queue = draw.material->Queue();
        bool isSolid = queue <= Shader::LastSolidQueue;
        // Near ones first where depth hides what lies behind: less is drawn twice. Else far ones first.
        uint32_t depth = isSolid ? std::bit_cast<uint32_t>(distance) : ~std::bit_cast<uint32_t>(distance);
        uint64_t key = uint64_t(!isSolid) << 63 | uint64_t((draw.order + 0x4000) & 0x7fff) << 48 |
                       uint64_t(queue & 0xffff) << 32 | depth;
        order.emplace_back(key, uint32_t(order.size()));
    }
    std::ranges::sort(order);
}

static void Switch(GLenum feature, bool isOn) { isOn ? glEnable(feature) : glDisable(feature); }

static void SetSides(const Draw& draw) {
    Switch(GL_CULL_FACE, draw.material->shader->sides == Shader::Sides::Front);
    glFrontFace(glm::determinant(Mat3(draw.matrix)) < 0 ? GL_CCW : GL_CW); // mirrored ones are inside out
}

static void LimitTo(const Rect& area) {
    Vec2 max = glm::ceil(area.Max());
    glScissor(int(area.min.x), int(area.min.y), int(max.x) - int(area.min.x), int(max.y) - int(area.min.y));
}

static void SetState(const Draw& draw, const Shader& shader, const View& view) {
    Switch(GL_BLEND, shader.blend != Shader::Blend::None);
    if (shader.blend == Shader::Blend::Add)
        glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
    else
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); // colours come multiplied by their alpha
    Switch(GL_DEPTH_TEST, shader.testsDepth && view.camera);
    glDepthMask(shader.writesDepth);
    SetSides(draw);

    bool isMask = draw.masking != Draw::Masking::None;
    Switch(GL_STENCIL_TEST, isMask || draw.masks > 0);
    glStencilFunc(GL_EQUAL, draw.masks, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP,
                !isMask                                ? GL_KEEP
                : draw.masking == Draw::Masking::Begin ? GL_INCR
                                                       : GL_DECR);
    glColorMask(!isMask, !isMask, !isMask, !isMask);
}

static void SetView(const View& view) {
    glViewport(int(view.viewport.min.x), int(view.viewport.min.y), int(view.viewport.size.x),
               int(view.viewport.size.y));
}

static void Paint(const Draw& draw) {
    glDrawElements(GL_TRIANGLES, int(draw.part.count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(size_t(draw.part.first) * sizeof(uint32_t)));
}

static void Send(const Draw& draw, const Program& program, const View& view) {
    Mat4 matrix = draw.matrix;
    matrix[3] -= Vec4(view.position, 0);
    glUniformMatrix4fv(program.model, 1, false, glm::value_ptr(matrix));
    if (program.normals >= 0)
        glUniformMatrix3fv(program.normals, 1, false, glm::value_ptr(glm::inverseTranspose(Mat3(matrix))));
    draw.mesh->Bind();
}

void DrawList::Run(const View& view, Illumination& light, std::span<const Rect> areas) {
    if (areas.empty()) areas = {&view.viewport, 1};
    Sort(view);
    SetView(view);
    light.Send(view);
    const LightMap* lightMap = view.camera ? LightMap::For(view) : nullptr;
    if (lightMap) lightMap->Send(view);
    glEnable(GL_SCISSOR_TEST);
    glDepthFunc(GL_LEQUAL);
    for (auto& [key, index] : order) {
        const Draw& draw = draws[index];
        const Shader& shader = *draw.material->shader;
        SetState(draw, shader, view);
        auto lamps = light.LampsOn(draw, view);
        Program* program = &Program::Get(shader.program);
        if (lightMap) program = &program->ForLightMap();
        if (lamps[0].Shines()) program = &program->ForLamps();
        program->Use();
        program->SendProperties(draw);
        glUniform1f(program->isMask, draw.masking != Draw::Masking::None);
        glUniform4fv(program->lamps, int(sizeof lamps / sizeof(Vec4)), &lamps[0].place.x);
        Send(draw, *program, view);
        for (const Rect& area : areas) {
            Rect part = Intersection(AreaOf(draw, view), area);
            if (part.size.x <= 0 || part.size.y <= 0) continue;
            LimitTo(part);
            Paint(draw);
        }
    }
    draws.clear();
    glDepthMask(true);
    glColorMask(true, true, true, true);
    glDisable(GL_STENCIL_TEST);
}

void DrawList::RunShadows(const View& view, const View& picture, float ground) const {
    SetView(view);
    Illumination().Send(view);
    // The outermost pixels stay free: all beyond them is lit.
    glEnable(GL_SCISSOR_TEST);
    glScissor(int(view.viewport.min.x) + 2, 2, int(view.viewport.size.x) - 4, int(view.viewport.size.y) - 4);
    glDisable(GL_BLEND);
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(2, 4); // else surfaces would shade themselves
    Program& program = Program::Get("shadow");
    program.Use();
    Vec3 sunlight = Vec3(0, 0, -1) * view.turn;
    for (const Draw& draw : draws) {
        Bounds box{draw.center.value_or(Vec3(draw.matrix[3])), draw.extents};
        if (!view.MaySee(box)) continue;
        // With all that its shadow meets on the way down to the ground.
        Vec3 way = sunlight * ((box.Max().y - ground) / std::max(-sunlight.y, 0.01f));
        box.Include({box.center + way, box.extents});
        if (!picture.MaySee(box)) continue;
        SetSides(draw);
        Send(draw, program, view);
        Paint(draw);
    }
    glDisable(GL_POLYGON_OFFSET_FILL);
}

std::optional<Bounds> DrawList::BoundsIn(const View& view) const {
    std::optional<Bounds> all;
    for (const Draw& draw : draws) {
        Bounds own{view.FromWorld(draw.center.value_or(Vec3(draw.matrix[3]))), {}};
        for (int axis = 0; axis < 3; ++axis) own.extents += glm::abs(view.turn[axis]) * draw.extents[axis];
        all ? all->Include(own) : void(all = own);
    }
    return all;
}
