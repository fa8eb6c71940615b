#include "platform/renderer.h"

#include <array>
#include <cmath>
#include <cstring>

#include "platform/atlas_store.h"
#include "platform/batch.h"
#include "platform/files.h"
#include "platform/gpu.h"
#include "platform/window.h"

namespace tuft {
namespace {

using gpu::Canvas;
using gpu::Name;

constexpr int KEEP_IDLE = 120;    // frames after which an unused group buffer is freed
constexpr int BUFFER_STEP = 64;   // group buffers come in whole steps, so that they fit again
constexpr double WIDE_BLUR = 3;   // sigmas above this are drawn at half the size

// One source for everything that is drawn; CUT and BLUR add to it.
constexpr const char* VERTEX_SHADER = R"(
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 colour;
uniform vec4 view;      // scale and offset to the target
uniform mat3x2 place;
uniform vec4 tint;
uniform vec2 reach;     // the texture's share that is in use
out vec2 texel;
out vec4 shade;
void main() {
    gl_Position = vec4((place * vec3(at, 1.0)) * view.xy + view.zw, 0.0, 1.0);
    texel = uv * reach;
    shade = colour * tint;
})";

constexpr const char* PIXEL_SHADER = R"(
precision highp float;
uniform sampler2D picture;
in vec2 texel;
in vec4 shade;
out vec4 shown;
#ifdef CUT
uniform mat3x2 to_frame;  // from the target's pixels to the frame's middle
uniform vec4 frame;       // half its size, its radius, pixels a unit
float covered() {
    vec2 q = abs(to_frame * vec3(gl_FragCoord.xy, 1.0)) - frame.xy + frame.z;
    return clamp(0.5 - (length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - frame.z) * frame.w, 0.0, 1.0);
}
#endif
#ifdef BLUR
uniform vec2 stride;      // between two samples
uniform float weights[10];
#endif
void main() {
#ifdef BLUR
    vec4 sum = texture(picture, texel) * weights[0];
    for (int i = 1; i < 10; i++)
        sum += (texture(picture, texel + stride * float(i)) + texture(picture, texel - stride * float(i))) * weights[i];
    shown = sum;
#else
    shown = texture(picture, texel) * shade;
#endif
#ifdef CUT
    shown *= covered();
#endif
})";

struct Program {
    GLuint name = 0;
    GLint view = -1, place = -1, tint = -1, reach = -1, to_frame = -1, frame = -1, stride = -1, weights = -1;
};

GLuint compile(GLenum kind, const char* define, const char* source) {
    const GLuint shader = glCreateShader(kind);
    const char* parts[] = {"#version 300 es\n", define, source};
    glShaderSource(shader, 3, parts, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (fine) return shader;
    std::string why(1000, '\0');
    GLsizei length = 0;
    glGetShaderInfoLog(shader, GLsizei(why.size()), &length, why.data());
    why.resize(size_t(length));
    log_line("The GPU refused a shader: " + why);
    glDeleteShader(shader);
    return 0;
}

bool build(Program& p, const char* define) {
    const GLuint vertex = compile(GL_VERTEX_SHADER, define, VERTEX_SHADER), pixel = compile(GL_FRAGMENT_SHADER, define, PIXEL_SHADER);
    if (!vertex || !pixel) return false;
    p.name = glCreateProgram();
    glAttachShader(p.name, vertex);
    glAttachShader(p.name, pixel);
    glLinkProgram(p.name);
    glDeleteShader(vertex);
    glDeleteShader(pixel);
    GLint fine = 0;
    glGetProgramiv(p.name, GL_LINK_STATUS, &fine);
    if (!fine) return false;
    auto at = [&p](const char* uniform) { return glGetUniformLocation(p.name, uniform); };
    p.view = at("view"), p.place = at("place"), p.tint = at("tint"), p.reach = at("reach");
    p.to_frame = at("to_frame"), p.frame = at("frame"), p.stride = at("stride"), p.weights = at("weights");
    return true;
}

// Where drawing goes: a framebuffer and the part of the world it shows.
struct Target {
    GLuint framebuffer = 0;
    Rect area;             // device pixels
    bool upright = false;  // the window's own rows run from the bottom
    std::shared_ptr<Canvas> canvas;
};

// A batch and its vertices on the GPU. They take turns among three meshes: the GPU may still be reading the last ones.
struct Scene {
    Batch batch;
    std::array<gpu::Mesh, 3> meshes;
    size_t turn = 0;
    gpu::Mesh& mesh() { return meshes[turn]; }
};

class Renderer {
public:
    bool open(bool to_texture);
    void show(std::span<const DrawList* const> lists, Colour ground);
    TexturePtr bake(const DrawList& list, int w, int h);
    Image screenshot();
    void repeat();

    FrameCost cost;

private:
    void upload(Scene& scene);
    void upload_atlas();
    void replay(Scene& scene, Target target, Colour ground);
    void draw(const Batch::Step& step, Scene& scene);
    void open_group(const Batch::Step& step);
    void close_group(const Batch::Step& step, Scene& scene);
    // The part w × h of a buffer.
    struct Soft {
        std::shared_ptr<Canvas> canvas;
        double w, h;
    };
    Soft blurred(std::shared_ptr<Canvas> canvas, double w, double h, double sigma);
    Soft pass(const Soft& from, double w, double h, const Program& program);

    void aim(const Target& target);
    void clear(Colour ground);
    void blend(Blend blend);
    void use(const Program& program, const Transform& place, const Tint& tint, float reach_x, float reach_y);
    const Program& cut_by(int cut, Scene& scene, const Transform& place, const Tint& tint, float reach_x, float reach_y);
    void bind(GLuint texture, bool nearest);
    void rectangle();
    std::shared_ptr<Canvas> buffer(int w, int h);
    void sweep();

    Program plain_, cut_, blur_;
    Name linear_, nearest_, atlas_;
    int atlas_rows_ = 0;
    gpu::Mesh unit_;  // the square 0..1
    Scene shown_, baked_;
    Colour ground_;
    std::shared_ptr<Canvas> screen_;  // what the window would show, where there is none
    bool to_texture_ = false;

    std::vector<Target> targets_;
    struct Idle {
        std::shared_ptr<Canvas> canvas;
        int frames = 0;
    };
    std::vector<Idle> buffers_;
};

std::unique_ptr<Renderer> renderer;
FrameCost cost_without_gpu;

bool Renderer::open(bool to_texture) {
    to_texture_ = to_texture;
    if (!build(plain_, "") || !build(cut_, "#define CUT\n") || !build(blur_, "#define BLUR\n")) return false;
    auto sampler = [](GLint filter) {
        Name name(Name::sampler);
        glSamplerParameteri(*name, GL_TEXTURE_MIN_FILTER, filter);
        glSamplerParameteri(*name, GL_TEXTURE_MAG_FILTER, filter);
        glSamplerParameteri(*name, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glSamplerParameteri(*name, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        return name;
    };
    linear_ = sampler(GL_LINEAR);
    nearest_ = sampler(GL_NEAREST);
    const Vertex corners[] = {{0, 0, 0, 0, ~0u}, {1, 0, 1, 0, ~0u}, {1, 1, 1, 1, ~0u}, {0, 1, 0, 1, ~0u}};
    const uint32_t order[] = {0, 1, 2, 0, 2, 3};
    unit_.upload(corners, sizeof corners, order, sizeof order, true);
    return true;
}

void Renderer::show(std::span<const DrawList* const> lists, Colour ground) {
    const int w = window_width(), h = window_height();
    shown_.batch.begin({0, 0, double(w), double(h)});
    for (const DrawList* list : lists) shown_.batch.add(*list);
    ground_ = ground;
    cost = {0, int(shown_.batch.vertices.size()), 0};
    if (window_hidden()) return;
    upload(shown_);
    Target target{0, {0, 0, double(w), double(h)}, true, nullptr};
    if (to_texture_) {
        if (!screen_ || screen_->width() != w || screen_->height() != h) screen_ = std::make_shared<Canvas>(w, h);
        target = {screen_->framebuffer(), target.area, false, screen_};
    }
    replay(shown_, target, ground);
    sweep();
}

void Renderer::repeat() {
    if (!shown_.batch.steps.empty()) replay(shown_, {0, {0, 0, double(window_width()), double(window_height())}, true, nullptr}, ground_);
}

TexturePtr Renderer::bake(const DrawList& list, int w, int h) {
    auto canvas = std::make_shared<Canvas>(w, h);
    baked_.batch.begin({0, 0, double(w), double(h)});
    baked_.batch.add(list);
    upload(baked_);
    replay(baked_, {canvas->framebuffer(), {0, 0, double(w), double(h)}, false, canvas}, {0, 0, 0, 0});
    baked_.batch.begin({});  // lets go of its pictures
    return canvas;
}

Image Renderer::screenshot() {
    if (screen_) return read_back(*screen_);
    // The window's own picture is gone once it was presented; its commands are still here.
    const int w = window_width(), h = window_height();
    auto canvas = std::make_shared<Canvas>(w, h);
    replay(shown_, {canvas->framebuffer(), {0, 0, double(w), double(h)}, false, canvas}, ground_);
    return read_back(*canvas);
}

void Renderer::upload(Scene& scene) {
    const Batch& batch = scene.batch;
    upload_atlas();
    scene.turn = (scene.turn + 1) % scene.meshes.size();
    scene.mesh().upload(batch.vertices.data(), batch.vertices.size() * sizeof(Vertex), batch.indices.data(), batch.indices.size() * sizeof(uint32_t), false);
    for (const Batch::Step& step : batch.steps) {
        if (!step.large || (step.large->gpu && *static_cast<const gpu::Mesh*>(step.large->gpu.get()))) continue;
        auto mesh = std::make_shared<gpu::Mesh>();
        const DrawList& list = step.large->list;
        mesh->upload(list.vertices.data(), list.vertices.size() * sizeof(Vertex), list.indices.data(), list.indices.size() * sizeof(uint32_t), true);
        step.large->gpu = mesh;
        cost.uploads++;
    }
}

void Renderer::upload_atlas() {
    const AtlasChanges changes = take_atlas_changes(atlas_rows_);
    if (changes.parts.empty()) return;
    if (atlas_rows_ != changes.rows) {
        atlas_ = Name(Name::texture);
        glBindTexture(GL_TEXTURE_2D, *atlas_);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, ATLAS_WIDTH, changes.rows);
        atlas_rows_ = changes.rows;
    }
    glBindTexture(GL_TEXTURE_2D, *atlas_);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, ATLAS_WIDTH);
    for (const AtlasChanges::Part& part : changes.parts)
        glTexSubImage2D(GL_TEXTURE_2D, 0, part.x, part.y, part.w, part.h, GL_RGBA, GL_UNSIGNED_BYTE,
                        changes.pixels + size_t(part.y) * ATLAS_WIDTH + part.x);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    cost.uploads += int(changes.parts.size());
}

void Renderer::replay(Scene& scene, Target target, Colour ground) {
    glEnable(GL_BLEND);
    targets_.assign(1, std::move(target));
    aim(targets_.back());
    clear(ground);
    for (const Batch::Step& step : scene.batch.steps) {
        if (step.kind == Batch::Step::draw) draw(step, scene);
        else if (step.kind == Batch::Step::open) open_group(step);
        else close_group(step, scene);
    }
    targets_.clear();
}

void Renderer::draw(const Batch::Step& step, Scene& scene) {
    GLuint texture = *atlas_;
    float reach = float(ATLAS_HEIGHT) / float(atlas_rows_);
    if (step.texture) {
        texture = static_cast<const Canvas&>(*step.texture).texture();
        reach = 1;
        if (!texture) return;  // made while no GPU was open
    }
    blend(step.blend);
    bind(texture, step.nearest);
    cut_by(step.cut, scene, step.place, step.tint, 1, reach);
    glBindVertexArray(step.large ? static_cast<const gpu::Mesh*>(step.large->gpu.get())->array() : scene.mesh().array());
    glDrawElements(GL_TRIANGLES, GLsizei(step.count), GL_UNSIGNED_INT, reinterpret_cast<const void*>(size_t(step.first) * sizeof(uint32_t)));
    cost.draw_calls++;
}

void Renderer::open_group(const Batch::Step& step) {
    const Rect& area = step.group.bounds;
    auto canvas = buffer(int(area.w), int(area.h));
    targets_.push_back({canvas->framebuffer(), area, false, canvas});
    aim(targets_.back());
    clear({0, 0, 0, 0});
}

void Renderer::close_group(const Batch::Step& step, Scene& scene) {
    const DrawList::Group& group = step.group;
    const Rect area = targets_.back().area;
    std::shared_ptr<Canvas> canvas = std::move(targets_.back().canvas);
    targets_.pop_back();
    Soft shown{std::move(canvas), area.w, area.h};
    if (group.mode == DrawList::Group::blur && group.sigma > 0) shown = blurred(std::move(shown.canvas), area.w, area.h, group.sigma);
    aim(targets_.back());
    if (group.mode == DrawList::Group::mask) glBlendFunc(GL_ZERO, GL_SRC_ALPHA);
    else blend(step.blend);
    bind(shown.canvas->texture(), false);
    const float alpha = group.mode == DrawList::Group::mask ? 1 : float(group.alpha);
    cut_by(step.cut, scene, {area.w, 0, 0, area.h, area.x, area.y}, {alpha, alpha, alpha, alpha}, float(shown.w / shown.canvas->width()),
           float(shown.h / shown.canvas->height()));
    rectangle();
}

// The picture at half the size as often as the blur is wide enough to hide it, then across and down after each other:
// the same as one pass over the square of samples.
Renderer::Soft Renderer::blurred(std::shared_ptr<Canvas> canvas, double w, double h, double sigma) {
    Soft soft{std::move(canvas), w, h};
    for (; sigma > WIDE_BLUR; sigma /= 2) {
        const Soft half{nullptr, soft.w / 2, soft.h / 2};
        soft = pass(soft, half.w, half.h, plain_);
    }
    const double stride = std::max(0.75, sigma / 3);
    std::array<float, 10> weights;
    double sum = 0;
    for (int i = 0; i < 10; i++) {
        const double d = i * stride;
        weights[size_t(i)] = float(std::exp(-d * d / (2 * sigma * sigma)));
        sum += weights[size_t(i)] * (i ? 2 : 1);
    }
    for (float& weight : weights) weight = float(weight / sum);
    glUseProgram(blur_.name);
    glUniform1fv(blur_.weights, 10, weights.data());
    glUniform2f(blur_.stride, float(stride / soft.canvas->width()), 0);
    soft = pass(soft, soft.w, soft.h, blur_);
    glUniform2f(blur_.stride, 0, float(stride / soft.canvas->height()));
    return pass(soft, soft.w, soft.h, blur_);
}

// Draws a buffer into another one of w × h.
Renderer::Soft Renderer::pass(const Soft& from, double w, double h, const Program& program) {
    auto canvas = buffer(int(std::ceil(w)), int(std::ceil(h)));
    const double all_w = canvas->width(), all_h = canvas->height();
    targets_.push_back({canvas->framebuffer(), {0, 0, all_w, all_h}, false, canvas});
    aim(targets_.back());
    clear({0, 0, 0, 0});
    glDisable(GL_BLEND);
    bind(from.canvas->texture(), false);
    use(program, Transform::scaled(w, h), {}, float(from.w / from.canvas->width()), float(from.h / from.canvas->height()));
    rectangle();
    glEnable(GL_BLEND);
    targets_.pop_back();
    return {std::move(canvas), w, h};
}

void Renderer::aim(const Target& target) {
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glViewport(0, 0, GLsizei(target.area.w), GLsizei(target.area.h));
}

void Renderer::clear(Colour ground) {
    glClearColor(ground.r * ground.a, ground.g * ground.a, ground.b * ground.a, ground.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::blend(Blend blend) {
    switch (blend) {
        case Blend::normal: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
        // Light has no body of its own: alpha stays, so that a glow in a group looks as it does without one.
        case Blend::add: glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE); break;
        case Blend::multiply: glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE); break;
        case Blend::erase: glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA); break;
    }
}

void Renderer::use(const Program& p, const Transform& place, const Tint& tint, float reach_x, float reach_y) {
    const Target& target = targets_.back();
    const float x = float(2 / target.area.w), y = float(2 / target.area.h);
    const float x0 = float(-1 - target.area.x * 2 / target.area.w), y0 = float(-1 - target.area.y * 2 / target.area.h);
    glUseProgram(p.name);
    glUniform4f(p.view, x, target.upright ? -y : y, x0, target.upright ? -y0 : y0);
    const float m[] = {float(place.a), float(place.b), float(place.c), float(place.d), float(place.e), float(place.f)};
    glUniformMatrix3x2fv(p.place, 1, GL_FALSE, m);
    glUniform4f(p.tint, tint.r, tint.g, tint.b, tint.a);
    glUniform2f(p.reach, reach_x, reach_y);
}

const Program& Renderer::cut_by(int cut, Scene& scene, const Transform& place, const Tint& tint, float reach_x, float reach_y) {
    const Program& program = cut < 0 ? plain_ : cut_;
    use(program, place, tint, reach_x, reach_y);
    if (cut < 0) {
        glDisable(GL_SCISSOR_TEST);
        return program;
    }
    const Batch::Cut& by = scene.batch.cuts[size_t(cut)];
    const Target& target = targets_.back();
    const Rect& box = by.frame.box;
    const Transform to_device = target.upright ? Transform{1, 0, 0, -1, target.area.x, target.area.bottom()} : Transform::moved(target.area.x, target.area.y);
    const Transform t = Transform::moved(-box.centre().x, -box.centre().y) * by.place.inverse() * to_device;
    const float m[] = {float(t.a), float(t.b), float(t.c), float(t.d), float(t.e), float(t.f)};
    glUniformMatrix3x2fv(program.to_frame, 1, GL_FALSE, m);
    const double radius = std::clamp(by.frame.radius, 0.0, std::max(0.0, std::min(box.w, box.h) / 2));
    glUniform4f(program.frame, float(box.w / 2), float(box.h / 2), float(radius), float(by.place.scale_factor()));

    const Rect seen = shared_part(by.bounds, target.area);
    const int x = int(std::floor(seen.x - target.area.x)), y = int(std::floor(target.upright ? target.area.bottom() - seen.bottom() : seen.y - target.area.y));
    glEnable(GL_SCISSOR_TEST);
    glScissor(x, y, int(std::ceil(seen.w)), int(std::ceil(seen.h)));
    return program;
}

void Renderer::bind(GLuint texture, bool nearest) {
    glBindTexture(GL_TEXTURE_2D, texture);
    glBindSampler(0, nearest ? *nearest_ : *linear_);
}

void Renderer::rectangle() {
    glBindVertexArray(unit_.array());
    glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr);
    cost.draw_calls++;
}

// A group's buffer, at least w × h: one that nobody holds any more, or a new one.
std::shared_ptr<Canvas> Renderer::buffer(int w, int h) {
    w = (w + BUFFER_STEP - 1) / BUFFER_STEP * BUFFER_STEP;
    h = (h + BUFFER_STEP - 1) / BUFFER_STEP * BUFFER_STEP;
    for (Idle& idle : buffers_)
        if (idle.canvas.use_count() == 1 && idle.canvas->width() == w && idle.canvas->height() == h) {
            idle.frames = 0;
            return idle.canvas;
        }
    buffers_.push_back({std::make_shared<Canvas>(w, h), 0});
    return buffers_.back().canvas;
}

void Renderer::sweep() {
    std::erase_if(buffers_, [](Idle& idle) { return idle.canvas.use_count() == 1 && ++idle.frames > KEEP_IDLE; });
}

}  // namespace

bool open_renderer(bool to_texture) {
    static int openings = 0;
    gpu::opening = ++openings;
    renderer = std::make_unique<Renderer>();
    if (renderer->open(to_texture)) return true;
    close_renderer();
    return false;
}

void close_renderer() {
    renderer.reset();
    gpu::opening = 0;
    gpu::objects = 0;
}

void repeat_frame() {
    if (renderer) renderer->repeat();
}

void render_frame(std::span<const DrawList* const> lists, Colour ground) {
    if (renderer) {
        renderer->show(lists, ground);
        return;
    }
    // The commands are finished all the same: benchmarks measure this part alone.
    static Batch batch;
    batch.begin({0, 0, double(window_width()), double(window_height())});
    for (const DrawList* list : lists) batch.add(*list);
    cost_without_gpu = {int(batch.steps.size()), int(batch.vertices.size()), 0};
}

FrameCost last_frame_cost() { return renderer ? renderer->cost : cost_without_gpu; }
Image screenshot() { return renderer ? renderer->screenshot() : Image(); }
bool can_render() { return renderer != nullptr; }
int gpu_objects() { return gpu::objects; }

TexturePtr make_texture(const Image& image) {
    auto texture = std::make_shared<Canvas>(image.w, image.h);
    texture->update(image);
    return texture;
}

TexturePtr render_texture(const DrawList& list, int w, int h) {
    if (!renderer || w <= 0 || h <= 0) return nullptr;
    return renderer->bake(list, w, h);
}

Image read_back(const Texture& texture) {
    const auto& canvas = static_cast<const Canvas&>(texture);
    if (!renderer || !canvas.texture()) return {};
    Image image(canvas.width(), canvas.height());
    glBindFramebuffer(GL_FRAMEBUFFER, canvas.framebuffer());
    glReadPixels(0, 0, image.w, image.h, GL_RGBA, GL_UNSIGNED_BYTE, image.rgba.data());
    for (size_t i = 0; i < image.rgba.size(); i += 4) {
        const unsigned a = image.rgba[i + 3];
        if (a == 255) continue;
        for (size_t k = i; k < i + 3; k++) image.rgba[k] = uint8_t(a ? std::min(255u, (image.rgba[k] * 255u + a / 2) / a) : 0);
    }
    return image;
}

}  // namespace tuft
