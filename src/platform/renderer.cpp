#include "platform/renderer.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "platform/atlas_store.h"
#include "platform/atlas_texture.h"
#include "platform/files.h"
#include "platform/internal/batch.h"
#include "platform/internal/gpu.h"
#include "platform/internal/shaders.h"
#include "platform/window.h"

namespace tuft {
namespace {

using gpu::Surface;
using gpu::Name;

constexpr int KEEP_IDLE = 120;   // frames after which an unused group buffer is freed
constexpr int SMALL_STEP = 64, LARGE_STEP = 256;  // group buffers come in whole steps, so that they fit again
constexpr int LARGE_BUFFER = 512;
constexpr double WIDE_BLUR = 3;  // sigmas above this are drawn at half the size

// Where drawing goes: a framebuffer and the part of the world it shows.
struct Target {
    GLuint framebuffer = 0;
    Rect area;             // device pixels
    bool upright = false;  // the window's own rows run from the bottom
};

// A finished group: the part w × h of a buffer.
struct Layer {
    std::shared_ptr<Surface> surface;
    double w = 0, h = 0;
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
    void await_last_frame();
    void replay(Scene& scene, const Target& target, Colour ground);
    void prepare(Scene& scene, size_t from, size_t to);  // the groups among these steps
    void run(Scene& scene, size_t from, size_t to);
    void draw(const Batch::Step& step, Scene& scene);
    Layer group(Scene& scene, size_t open);
    void show(const Layer& layer, const Batch::Step& close, Scene& scene);
    Layer blurred(Layer layer, double sigma);
    Layer pass(const Layer& from, double w, double h, const Program& program);

    void aim(const Target& target);  // from here on everything is drawn there
    void clear(Colour ground);
    void blend(Blend blend);
    void use(const Program& program, const Transform& place, const Tint& tint, float reach_x, float reach_y);
    void use_cut(int cut, Scene& scene, const Transform& place, const Tint& tint, float reach_x, float reach_y);
    void bind(GLuint texture);
    void rectangle();
    std::shared_ptr<Surface> buffer(int w, int h);
    void sweep();

    Program plain_, cut_, blur_;
    Name linear_, atlas_;
    int atlas_rows_ = 0;
    gpu::Mesh unit_;  // the square 0..1
    Scene shown_, baked_;
    Colour ground_;
    std::shared_ptr<Surface> screen_;  // what the window would show, where there is none
    bool to_texture_ = false;
    GLsync last_frame_ = nullptr, awaited_ = nullptr;  // where there is no window: they go with the GPU's context

    Target target_;
    std::vector<Layer> ready_;  // the groups of this replay, the last one first
    struct Idle {
        std::shared_ptr<Surface> surface;
        int frames = 0;
    };
    std::vector<Idle> buffers_;
};

std::unique_ptr<Renderer> renderer;
FrameCost cost_without_gpu;

bool Renderer::open(bool to_texture) {
    to_texture_ = to_texture;
    if (!build(plain_, "") || !build(cut_, "#define CUT\n")) return false;
    auto sampler = [](GLint filter) {
        Name name(Name::sampler);
        glSamplerParameteri(*name, GL_TEXTURE_MIN_FILTER, filter);
        glSamplerParameteri(*name, GL_TEXTURE_MAG_FILTER, filter);
        glSamplerParameteri(*name, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glSamplerParameteri(*name, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        return name;
    };
    linear_ = sampler(GL_LINEAR);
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
    cost = {0, int(shown_.batch.vertices.size())};
    if (is_window_hidden()) return;
    upload(shown_);
    Target target{0, {0, 0, double(w), double(h)}, true};
    if (to_texture_) {
        if (!screen_ || screen_->width() != w || screen_->height() != h) screen_ = std::make_shared<Surface>(w, h);
        target = {screen_->framebuffer(), target.area};
    }
    replay(shown_, target, ground);
    if (to_texture_) await_last_frame();
    sweep();
}

// Presenting a window holds the game back when the GPU falls behind. Without one, frames that wait to be drawn would pile up in memory.
void Renderer::await_last_frame() {
    const GLsync drawn = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    glFlush();
    if (last_frame_) glClientWaitSync(last_frame_, 0, 1'000'000'000);
    if (awaited_) glDeleteSync(awaited_);  // a frame late: a driver's thread may still be at the one that has just been reached
    awaited_ = std::exchange(last_frame_, drawn);
}

void Renderer::repeat() {
    upload(shown_);  // while the window was hidden this was left out
    replay(shown_, {0, {0, 0, double(window_width()), double(window_height())}, true}, ground_);
}

TexturePtr Renderer::bake(const DrawList& list, int w, int h) {
    auto surface = std::make_shared<Surface>(w, h);
    baked_.batch.begin({0, 0, double(w), double(h)});
    baked_.batch.add(list);
    upload(baked_);
    replay(baked_, {surface->framebuffer(), {0, 0, double(w), double(h)}}, {0, 0, 0, 0});
    baked_.batch.begin({});  // lets go of its pictures
    return surface;
}

Image Renderer::screenshot() {
    if (screen_) return read_back(*screen_);
    // The window's own picture is gone once it was presented; its commands are still here.
    const int w = window_width(), h = window_height();
    auto surface = std::make_shared<Surface>(w, h);
    upload(shown_);
    replay(shown_, {surface->framebuffer(), {0, 0, double(w), double(h)}}, ground_);
    return read_back(*surface);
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
}

// Groups come first, each in a buffer of its own. Then the target is drawn in one go: phones hate to leave one and come back to it.
void Renderer::replay(Scene& scene, const Target& target, Colour ground) {
    glEnable(GL_BLEND);
    prepare(scene, 0, scene.batch.steps.size());
    aim(target);
    clear(ground);
    run(scene, 0, scene.batch.steps.size());
}

void Renderer::prepare(Scene& scene, size_t from, size_t to) {
    const auto& steps = scene.batch.steps;
    const size_t outside = ready_.size();
    for (size_t i = from; i < to; i++) {
        if (steps[i].kind != Batch::Step::open) continue;
        ready_.push_back(group(scene, i));
        i = steps[i].first;
    }
    std::reverse(ready_.begin() + long(outside), ready_.end());
}

void Renderer::run(Scene& scene, size_t from, size_t to) {
    const auto& steps = scene.batch.steps;
    for (size_t i = from; i < to; i++) {
        if (steps[i].kind == Batch::Step::draw) {
            draw(steps[i], scene);
            continue;
        }
        show(ready_.back(), steps[steps[i].first], scene);
        ready_.pop_back();
        i = steps[i].first;
    }
}

void Renderer::draw(const Batch::Step& step, Scene& scene) {
    GLuint texture = *atlas_;
    float reach = float(ATLAS_HEIGHT) / float(atlas_rows_);
    if (step.texture) {
        texture = static_cast<const Surface&>(*step.texture).texture();
        reach = 1;
        if (!texture) return;  // made while no GPU was open
    }
    blend(step.blend);
    bind(texture);
    use_cut(step.cut, scene, step.place, step.tint, 1, reach);
    glBindVertexArray(step.large ? static_cast<const gpu::Mesh*>(step.large->gpu.get())->array() : scene.mesh().array());
    glDrawElements(GL_TRIANGLES, GLsizei(step.count), GL_UNSIGNED_INT, reinterpret_cast<const void*>(size_t(step.first) * sizeof(uint32_t)));
    cost.draw_calls++;
}

// What lies between a group's open and its close, in a buffer.
Layer Renderer::group(Scene& scene, size_t open) {
    const size_t close = scene.batch.steps[open].first;
    prepare(scene, open + 1, close);
    const DrawList::Group& group = scene.batch.steps[open].group;
    const Rect& area = group.bounds;
    const Layer layer{buffer(int(area.w), int(area.h)), area.w, area.h};
    aim({layer.surface->framebuffer(), area});
    clear({0, 0, 0, 0});
    run(scene, open + 1, close);
    return group.sigma > 0 ? blurred(layer, group.sigma) : layer;
}

void Renderer::show(const Layer& layer, const Batch::Step& close, Scene& scene) {
    const DrawList::Group& group = close.group;
    const Rect& area = group.bounds;
    const bool masks = group.mode == DrawList::Group::mask;
    if (masks) glBlendFunc(GL_ZERO, GL_SRC_ALPHA);
    else blend(close.blend);
    const float alpha = masks ? 1 : float(group.alpha);
    bind(layer.surface->texture());
    use_cut(close.cut, scene, {area.w, 0, 0, area.h, area.x, area.y}, {alpha, alpha, alpha, alpha}, float(layer.w / layer.surface->width()),
           float(layer.h / layer.surface->height()));
    rectangle();
}

// The picture at half the size as often as the blur is wide enough to hide it, then across and down after each other:
// the same as one pass over the square of samples.
Layer Renderer::blurred(Layer layer, double sigma) {
    if (!blur_.name && !build(blur_, "#define BLUR\n")) return layer;  // built late: most frames have no use for it
    for (; sigma > WIDE_BLUR; sigma /= 2) layer = pass(layer, layer.w / 2, layer.h / 2, plain_);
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
    glUniform2f(blur_.stride, float(stride / layer.surface->width()), 0);
    layer = pass(layer, layer.w, layer.h, blur_);
    glUniform2f(blur_.stride, 0, float(stride / layer.surface->height()));
    return pass(layer, layer.w, layer.h, blur_);
}

// Draws a layer into another one of w × h.
Layer Renderer::pass(const Layer& from, double w, double h, const Program& program) {
    Layer to{buffer(int(std::ceil(w)), int(std::ceil(h))), w, h};
    aim({to.surface->framebuffer(), {0, 0, double(to.surface->width()), double(to.surface->height())}});
    clear({0, 0, 0, 0});
    glDisable(GL_BLEND);
    bind(from.surface->texture());
    use(program, Transform::scaling(w, h), {}, float(from.w / from.surface->width()), float(from.h / from.surface->height()));
    rectangle();
    glEnable(GL_BLEND);
    return to;
}

void Renderer::aim(const Target& target) {
    target_ = target;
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
    const float x = float(2 / target_.area.w), y = float(2 / target_.area.h);
    const float x0 = float(-1 - target_.area.x * 2 / target_.area.w), y0 = float(-1 - target_.area.y * 2 / target_.area.h);
    glUseProgram(p.name);
    glUniform4f(p.view, x, target_.upright ? -y : y, x0, target_.upright ? -y0 : y0);
    const float m[] = {float(place.a), float(place.b), float(place.c), float(place.d), float(place.e), float(place.f)};
    glUniformMatrix3x2fv(p.place, 1, GL_FALSE, m);
    glUniform4f(p.tint, tint.r, tint.g, tint.b, tint.a);
    glUniform2f(p.reach, reach_x, reach_y);
}

// The program for what is drawn next: the plain one, or the one that cuts to a rounded frame.
void Renderer::use_cut(int cut, Scene& scene, const Transform& place, const Tint& tint, float reach_x, float reach_y) {
    use(cut < 0 ? plain_ : cut_, place, tint, reach_x, reach_y);
    if (cut < 0) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    const Batch::Cut& by = scene.batch.cuts[size_t(cut)];
    const Rect& box = by.frame.box;
    const Rect& area = target_.area;
    const Transform from_below{1, 0, 0, -1, area.x, area.bottom()};
    const Transform to_device = target_.upright ? from_below : Transform::translation(area.x, area.y);
    const Transform t = Transform::translation(-box.centre().x, -box.centre().y) * by.place.inverse() * to_device;
    const float m[] = {float(t.a), float(t.b), float(t.c), float(t.d), float(t.e), float(t.f)};
    glUniformMatrix3x2fv(cut_.to_frame, 1, GL_FALSE, m);
    const double radius = std::clamp(by.frame.radius, 0.0, std::max(0.0, std::min(box.w, box.h) / 2));
    glUniform4f(cut_.frame, float(box.w / 2), float(box.h / 2), float(radius), float(by.place.scale_factor()));

    const Rect seen = intersection(by.bounds, target_.area);
    const int left = int(std::floor(seen.x - target_.area.x)), right = int(std::ceil(seen.right() - target_.area.x));
    const int top = int(std::floor(seen.y - target_.area.y)), bottom = int(std::ceil(seen.bottom() - target_.area.y));
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, target_.upright ? int(target_.area.h) - bottom : top, right - left, bottom - top);
}

void Renderer::bind(GLuint texture) {
    glBindTexture(GL_TEXTURE_2D, texture);
    glBindSampler(0, *linear_);
}

void Renderer::rectangle() {
    glBindVertexArray(unit_.array());
    glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr);
    cost.draw_calls++;
}

// A group's buffer, at least w × h: the smallest that nobody holds any more, or a new one. A new one replaces one that is free and smaller, so
// that a group which grows leaves nothing behind. All of a buffer is cleared: much too large ones don't serve.
std::shared_ptr<Surface> Renderer::buffer(int w, int h) {
    auto stepped = [](int size) {
        const int step = size > LARGE_BUFFER ? LARGE_STEP : SMALL_STEP;
        return (size + step - 1) / step * step;
    };
    w = stepped(w);
    h = stepped(h);
    auto pixels = [](const Idle& idle) { return int64_t(idle.surface->width()) * idle.surface->height(); };
    Idle *fits = nullptr, *outgrown = nullptr;
    for (Idle& idle : buffers_) {
        if (idle.surface.use_count() > 1) continue;
        const int bw = idle.surface->width(), bh = idle.surface->height();
        if (bw >= w && bh >= h && pixels(idle) <= 4 * int64_t(w) * h && (!fits || pixels(idle) < pixels(*fits))) fits = &idle;
        else if (bw <= w && bh <= h) outgrown = &idle;
    }
    if (!fits) {
        fits = outgrown ? outgrown : &buffers_.emplace_back();
        fits->surface = std::make_shared<Surface>(w, h);
    }
    fits->frames = 0;
    return fits->surface;
}

void Renderer::sweep() {
    std::erase_if(buffers_, [](Idle& idle) { return idle.surface.use_count() == 1 && ++idle.frames > KEEP_IDLE; });
}

}  // namespace

bool open_renderer(bool to_texture) {
    static int last_generation = 0;
    gpu::generation = ++last_generation;
    renderer = std::make_unique<Renderer>();
    if (renderer->open(to_texture)) return true;
    close_renderer();
    return false;
}

void close_renderer() {
    renderer.reset();
    gpu::generation = 0;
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
    cost_without_gpu = {int(batch.steps.size()), int(batch.vertices.size())};
}

FrameCost last_frame_cost() { return renderer ? renderer->cost : cost_without_gpu; }
Image screenshot() { return renderer ? renderer->screenshot() : Image(); }
int gpu_generation() { return gpu::generation; }
int gpu_object_count() { return gpu::objects; }

TexturePtr make_texture(const Image& image) {
    auto texture = std::make_shared<Surface>(image.w, image.h);
    texture->update(image);
    return texture;
}

TexturePtr render_texture(const DrawList& list, int w, int h) {
    if (!renderer || w <= 0 || h <= 0) return nullptr;
    return renderer->bake(list, w, h);
}

Image read_back(const Texture& texture) {
    if (atlas_region_of(&texture)) return {};
    const auto& surface = static_cast<const Surface&>(texture);
    if (!renderer || !surface.texture()) return {};
    Image image(surface.width(), surface.height());
    glBindFramebuffer(GL_FRAMEBUFFER, surface.framebuffer());
    glReadPixels(0, 0, image.w, image.h, GL_RGBA, GL_UNSIGNED_BYTE, image.rgba.data());
    for (size_t i = 0; i < image.rgba.size(); i += 4) {
        const unsigned a = image.rgba[i + 3];
        if (a == 255) continue;
        for (size_t k = i; k < i + 3; k++) image.rgba[k] = uint8_t(a ? std::min(255u, (image.rgba[k] * 255u + a / 2) / a) : 0);
    }
    return image;
}

}  // namespace tuft
