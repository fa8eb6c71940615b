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

using gpu::Mesh;
using gpu::Object;
using gpu::Surface;

constexpr int MAX_IDLE_FRAMES = 120;      // a group buffer that is unused for longer is freed
constexpr double MAX_FULL_SIZE_BLUR = 3;  // sigma in pixels; a wider blur is computed at half the size

// A framebuffer, and the part of the picture that is drawn into it.
struct Target {
    GLuint framebuffer = 0;     // OpenGL's name of the framebuffer; 0 is the window
    Rect area;                  // in device pixels
    bool is_bottom_up = false;  // rows are counted from the bottom, as in the window
};

// How much of a texture's width and height is in use, 0 to 1.
struct UsedPart {
    float w = 1, h = 1;
};

// A finished group. It fills the upper left part of a buffer that may be larger.
struct Layer {
    std::shared_ptr<Surface> buffer;
    double w = 0, h = 0;

    UsedPart used_part() const { return {float(w / buffer->width()), float(h / buffer->height())}; }
};

// A batch, and its vertices on the GPU. Each upload takes the next of three meshes, because the GPU may still draw the
// earlier ones.
struct Scene {
    Batch batch;
    std::array<Mesh, 3> meshes;
    size_t current_mesh = 0;
    Mesh& mesh() { return meshes[current_mesh]; }
};

// Returns the vertex array of a large list, or 0 if the list has to be uploaded first.
GLuint vertex_array_of(const StoredList& large_list) {
    const auto* const mesh = static_cast<const Mesh*>(large_list.gpu.get());
    return mesh ? mesh->array() : 0;
}

class Renderer {
public:
    bool open(bool to_texture);
    void draw_frame(std::span<const DrawList* const> lists, Colour ground);
    TexturePtr draw_texture(const DrawList& list, int w, int h);
    Image screenshot();
    void repeat_frame();

    FrameCost cost;

private:
    void upload(Scene& scene);
    void upload_atlas();
    void wait_for_previous_frame();

    // Drawing a batch. Ranges of steps include `from`, but not `to`.
    void draw_scene(Scene& scene, const Target& target, Colour ground);
    void draw_groups(Scene& scene, size_t from, size_t to);
    Layer draw_group(Scene& scene, size_t begin);
    void draw_steps(Scene& scene, size_t from, size_t to);
    void draw_triangles(const Batch::Step& step, Scene& scene);
    void draw_layer(const Layer& layer, const Batch::Step& group_end, Scene& scene);
    Layer blurred(Layer layer, double sigma);
    Layer redraw(const Layer& layer, double w, double h, const Program& program);

    // Setting up the GPU's state for the next draw call.
    void set_target(const Target& target);
    void clear(Colour ground);
    void set_blend(Blend blend);
    void set_texture(GLuint texture);
    void set_program(const Program& program, const Transform& to_pixels, const Tint& tint, UsedPart used_part);
    void set_clipping_program(const Batch::Clip* clip, const Transform& to_pixels, const Tint& tint,
                              UsedPart used_part);
    void set_clip(const Batch::Clip& clip);
    void set_scissor(const Rect& bounds);
    void draw_unit_square();

    std::shared_ptr<Surface> group_buffer(int w, int h);
    void free_idle_buffers();

    Program plain_, clip_, blur_;
    Object linear_sampler_, atlas_;
    int atlas_rows_ = 0;
    Mesh unit_square_;  // from (0, 0) to (1, 1)
    Scene frame_, texture_scene_;
    Colour ground_;
    Target target_;

    // For drawing frames into a texture, if there is no screen.
    bool to_texture_ = false;
    std::shared_ptr<Surface> screen_;
    // Fences that the GPU reaches when it has drawn the last frame, and the one before. The GL context frees them.
    GLsync last_frame_ = nullptr, finished_frame_ = nullptr;

    std::vector<Layer> finished_groups_;  // not shown yet; draw_steps takes them from the end
    struct GroupBuffer {
        std::shared_ptr<Surface> surface;
        int idle_frames = 0;
        bool is_free() const { return surface.use_count() == 1; }
        int64_t pixels() const { return int64_t(surface->width()) * surface->height(); }
    };
    std::vector<GroupBuffer> group_buffers_;
};

std::unique_ptr<Renderer> renderer;
FrameCost cost_without_gpu;

bool Renderer::open(bool to_texture) {
    to_texture_ = to_texture;
    if (!build(plain_, ProgramKind::plain) || !build(clip_, ProgramKind::clip)) return false;
    linear_sampler_ = Object(Object::sampler);
    glSamplerParameteri(*linear_sampler_, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glSamplerParameteri(*linear_sampler_, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glSamplerParameteri(*linear_sampler_, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glSamplerParameteri(*linear_sampler_, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    constexpr uint32_t WHITE = 0xFFFFFFFF;
    const Vertex corners[] = {{0, 0, 0, 0, WHITE}, {1, 0, 1, 0, WHITE}, {1, 1, 1, 1, WHITE}, {0, 1, 0, 1, WHITE}};
    const uint32_t indices[] = {0, 1, 2, 0, 2, 3};
    unit_square_.upload(corners, indices, Mesh::keep);
    return true;
}

void Renderer::draw_frame(std::span<const DrawList* const> lists, Colour ground) {
    const int w = window_width(), h = window_height();
    const Rect view{0, 0, double(w), double(h)};
    frame_.batch.begin(view);
    for (const DrawList* list : lists) frame_.batch.add(*list);
    ground_ = ground;
    cost = {0, int(frame_.batch.vertices.size())};
    if (is_window_hidden()) return;
    upload(frame_);
    if (to_texture_) {
        const bool fits = screen_ && screen_->width() == w && screen_->height() == h;
        if (!fits) screen_ = std::make_shared<Surface>(w, h);
        draw_scene(frame_, {.framebuffer = screen_->framebuffer(), .area = view}, ground);
        wait_for_previous_frame();
    } else {
        draw_scene(frame_, {.area = view, .is_bottom_up = true}, ground);
    }
    free_idle_buffers();
}

// Waits until the GPU has drawn the frame before this one. A window does this when it presents a frame. Without one,
// the game would send frames faster than the GPU draws them, and they would pile up in memory.
void Renderer::wait_for_previous_frame() {
    const GLsync this_frame = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    glFlush();
    constexpr GLuint64 MAX_WAIT_NS = 1'000'000'000;
    if (last_frame_) glClientWaitSync(last_frame_, 0, MAX_WAIT_NS);
    // The fence that was just reached is freed one frame later: a thread of the driver may still use it.
    if (finished_frame_) glDeleteSync(finished_frame_);
    finished_frame_ = last_frame_;
    last_frame_ = this_frame;
}

void Renderer::repeat_frame() {
    upload(frame_);  // draw_frame leaves this out while the window is hidden
    const Rect view{0, 0, double(window_width()), double(window_height())};
    draw_scene(frame_, {.area = view, .is_bottom_up = true}, ground_);
}

TexturePtr Renderer::draw_texture(const DrawList& list, int w, int h) {
    auto surface = std::make_shared<Surface>(w, h);
    const Rect view{0, 0, double(w), double(h)};
    texture_scene_.batch.begin(view);
    texture_scene_.batch.add(list);
    upload(texture_scene_);
    draw_scene(texture_scene_, {.framebuffer = surface->framebuffer(), .area = view}, {0, 0, 0, 0});
    texture_scene_.batch.begin({});  // frees the textures and lists that it holds
    return surface;
}

Image Renderer::screenshot() {
    if (screen_) return read_back(*screen_);
    // A window's picture can't be read after it was presented, so draw it again.
    const int w = window_width(), h = window_height();
    auto surface = std::make_shared<Surface>(w, h);
    upload(frame_);
    draw_scene(frame_, {.framebuffer = surface->framebuffer(), .area = {0, 0, double(w), double(h)}}, ground_);
    return read_back(*surface);
}

// ---- Uploads ----

void Renderer::upload(Scene& scene) {
    upload_atlas();
    const Batch& batch = scene.batch;
    scene.current_mesh = (scene.current_mesh + 1) % scene.meshes.size();
    scene.mesh().upload(batch.vertices, batch.indices, Mesh::replace);
    for (const Batch::Step& step : batch.steps) {
        if (!step.large_list || vertex_array_of(*step.large_list)) continue;
        const DrawList& list = step.large_list->list;
        auto mesh = std::make_shared<Mesh>();
        mesh->upload(list.vertices, list.indices, Mesh::keep);
        step.large_list->gpu = mesh;
    }
}

void Renderer::upload_atlas() {
    const AtlasChanges changes = take_atlas_changes(atlas_rows_);
    if (changes.parts.empty()) return;
    if (atlas_rows_ != changes.rows) {
        atlas_ = Object(Object::texture);
        glBindTexture(GL_TEXTURE_2D, *atlas_);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, ATLAS_WIDTH, changes.rows);
        atlas_rows_ = changes.rows;
    }
    glBindTexture(GL_TEXTURE_2D, *atlas_);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, ATLAS_WIDTH);
    for (const AtlasChanges::Part& part : changes.parts) {
        const uint32_t* const pixels = changes.pixels + size_t(part.y) * ATLAS_WIDTH + part.x;
        glTexSubImage2D(GL_TEXTURE_2D, 0, part.x, part.y, part.w, part.h, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    }
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

// ---- Drawing a batch ----

// Draws all groups first, each into its own buffer, and then everything else. So each target is finished before the
// next one begins: on phones, returning to an unfinished target is slow.
void Renderer::draw_scene(Scene& scene, const Target& target, Colour ground) {
    const size_t step_count = scene.batch.steps.size();
    glEnable(GL_BLEND);
    draw_groups(scene, 0, step_count);
    set_target(target);
    clear(ground);
    draw_steps(scene, 0, step_count);
}

// Draws the groups that begin among these steps, and puts them on top of finished_groups_, in the order in which
// draw_steps takes them off.
void Renderer::draw_groups(Scene& scene, size_t from, size_t to) {
    const auto& steps = scene.batch.steps;
    const size_t already_there = finished_groups_.size();
    for (size_t i = from; i < to; i++) {
        if (steps[i].kind != Batch::Step::begin_group) continue;
        finished_groups_.push_back(draw_group(scene, i));
        i = steps[i].group_end;
    }
    std::reverse(finished_groups_.begin() + long(already_there), finished_groups_.end());
}

// Draws the steps of one group into a buffer. `begin` is the index of its first step.
Layer Renderer::draw_group(Scene& scene, size_t begin) {
    const size_t end = scene.batch.steps[begin].group_end;
    draw_groups(scene, begin + 1, end);
    const DrawList::Group& group = scene.batch.steps[begin].group;
    const Rect& area = group.bounds;
    const Layer layer{group_buffer(int(area.w), int(area.h)), area.w, area.h};
    set_target({.framebuffer = layer.buffer->framebuffer(), .area = area});
    clear({0, 0, 0, 0});
    draw_steps(scene, begin + 1, end);
    return group.sigma > 0 ? blurred(layer, group.sigma) : layer;
}

// Draws the triangles and the finished groups among these steps into the current target.
void Renderer::draw_steps(Scene& scene, size_t from, size_t to) {
    const auto& steps = scene.batch.steps;
    for (size_t i = from; i < to; i++) {
        if (steps[i].kind == Batch::Step::draw) {
            draw_triangles(steps[i], scene);
            continue;
        }
        // A group begins here. Its steps are drawn already, so skip to its end.
        i = steps[i].group_end;
        draw_layer(finished_groups_.back(), steps[i], scene);
        finished_groups_.pop_back();
    }
}

const Batch::Clip* clip_of(const Batch::Step& step, const Scene& scene) {
    return step.clip == Batch::NO_CLIP ? nullptr : &scene.batch.clips[size_t(step.clip)];
}

void Renderer::draw_triangles(const Batch::Step& step, Scene& scene) {
    GLuint texture = *atlas_;
    UsedPart used_part{1, float(ATLAS_HEIGHT) / float(atlas_rows_)};
    if (step.texture) {
        texture = static_cast<const Surface&>(*step.texture).texture();
        used_part = {1, 1};
        if (!texture) return;  // the texture was made while no GPU was open
    }
    set_blend(step.blend);
    set_texture(texture);
    set_clipping_program(clip_of(step, scene), step.to_pixels, step.tint, used_part);
    glBindVertexArray(step.large_list ? vertex_array_of(*step.large_list) : scene.mesh().array());
    const size_t offset = size_t(step.first) * sizeof(uint32_t);
    glDrawElements(GL_TRIANGLES, GLsizei(step.count), GL_UNSIGNED_INT, reinterpret_cast<const void*>(offset));
    cost.draw_calls++;
}

// Draws a finished group into the current target.
void Renderer::draw_layer(const Layer& layer, const Batch::Step& group_end, Scene& scene) {
    const DrawList::Group& group = group_end.group;
    const bool is_mask = group.mode == DrawList::Group::mask;
    if (is_mask) glBlendFunc(GL_ZERO, GL_SRC_ALPHA);  // multiplies the target by the mask's alpha
    else set_blend(group_end.blend);
    const float alpha = is_mask ? 1 : float(group.alpha);
    const Rect& area = group.bounds;
    const Transform to_pixels{area.w, 0, 0, area.h, area.x, area.y};
    set_texture(layer.buffer->texture());
    set_clipping_program(clip_of(group_end, scene), to_pixels, {alpha, alpha, alpha, alpha}, layer.used_part());
    draw_unit_square();
}

// Returns the layer with a Gaussian blur. A wide blur starts by halving the layer's size, as often as the blur hides
// the difference. The blur itself is computed horizontally and then vertically: that gives the same result as both at
// once, with far fewer samples.
Layer Renderer::blurred(Layer layer, double sigma) {
    // The program is built when it is first needed, because most frames don't blur.
    const bool can_blur = blur_.name || build(blur_, ProgramKind::blur);
    if (!can_blur) return layer;
    for (; sigma > MAX_FULL_SIZE_BLUR; sigma /= 2) layer = redraw(layer, layer.w / 2, layer.h / 2, plain_);
    const double sample_step = std::max(0.75, sigma / 3);  // pixels
    std::array<float, 10> weights;
    double sum = 0;
    for (int i = 0; i < 10; i++) {
        const double distance = i * sample_step;  // from the middle sample
        weights[size_t(i)] = float(std::exp(-distance * distance / (2 * sigma * sigma)));
        sum += weights[size_t(i)] * (i ? 2 : 1);  // all but the middle one are used on both sides
    }
    for (float& weight : weights) weight = float(weight / sum);
    glUseProgram(blur_.name);
    glUniform1fv(blur_.weights, 10, weights.data());
    glUniform2f(blur_.sample_step, float(sample_step / layer.buffer->width()), 0);
    layer = redraw(layer, layer.w, layer.h, blur_);
    glUniform2f(blur_.sample_step, 0, float(sample_step / layer.buffer->height()));
    return redraw(layer, layer.w, layer.h, blur_);
}

// Draws a layer into a new one of w × h pixels, by the given program.
Layer Renderer::redraw(const Layer& layer, double w, double h, const Program& program) {
    Layer result{group_buffer(int(std::ceil(w)), int(std::ceil(h))), w, h};
    const Rect whole_buffer{0, 0, double(result.buffer->width()), double(result.buffer->height())};
    set_target({.framebuffer = result.buffer->framebuffer(), .area = whole_buffer});
    clear({0, 0, 0, 0});
    glDisable(GL_BLEND);
    set_texture(layer.buffer->texture());
    set_program(program, Transform::scaling(w, h), {}, layer.used_part());
    draw_unit_square();
    glEnable(GL_BLEND);
    return result;
}

// ---- The GPU's state ----

void Renderer::set_target(const Target& target) {
    target_ = target;
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glViewport(0, 0, GLsizei(target.area.w), GLsizei(target.area.h));
}

void Renderer::clear(Colour ground) {
    glClearColor(ground.r * ground.a, ground.g * ground.a, ground.b * ground.a, ground.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::set_blend(Blend blend) {
    switch (blend) {
        case Blend::normal: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
        // `add` and `multiply` leave the alpha as it is, so that a glow looks the same within a group and without one.
        case Blend::add: glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE); break;
        case Blend::multiply: glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE); break;
        case Blend::erase: glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA); break;
    }
}

void Renderer::set_texture(GLuint texture) {
    glBindTexture(GL_TEXTURE_2D, texture);
    glBindSampler(0, *linear_sampler_);
}

void set_matrix(GLint uniform, const Transform& t) {
    const float m[] = {float(t.a), float(t.b), float(t.c), float(t.d), float(t.e), float(t.f)};
    glUniformMatrix3x2fv(uniform, 1, GL_FALSE, m);
}

void Renderer::set_program(const Program& program, const Transform& to_pixels, const Tint& tint, UsedPart used_part) {
    // The target's coordinates run from -1 to 1.
    const Rect& area = target_.area;
    const float scale_x = float(2 / area.w), scale_y = float(2 / area.h);
    const float offset_x = float(-1 - area.x * 2 / area.w), offset_y = float(-1 - area.y * 2 / area.h);
    glUseProgram(program.name);
    if (target_.is_bottom_up) glUniform4f(program.to_target, scale_x, -scale_y, offset_x, -offset_y);
    else glUniform4f(program.to_target, scale_x, scale_y, offset_x, offset_y);
    set_matrix(program.to_pixels, to_pixels);
    glUniform4f(program.tint, tint.r, tint.g, tint.b, tint.a);
    glUniform2f(program.used_part, used_part.w, used_part.h);
}

// Sets the program for drawing within a clip, or the plain one if `clip` is null.
void Renderer::set_clipping_program(const Batch::Clip* clip, const Transform& to_pixels, const Tint& tint,
                                    UsedPart used_part) {
    set_program(clip ? clip_ : plain_, to_pixels, tint, used_part);
    if (clip) set_clip(*clip);
    else glDisable(GL_SCISSOR_TEST);
}

// Sets the rounded shape that the clipping program clips to, and the scissor rectangle.
void Renderer::set_clip(const Batch::Clip& clip) {
    const Rect &box = clip.shape.box, &area = target_.area;
    const Transform from_bottom{1, 0, 0, -1, area.x, area.bottom()}, from_top = Transform::translation(area.x, area.y);
    const Transform target_to_device = target_.is_bottom_up ? from_bottom : from_top;
    const Transform to_centre = Transform::translation(-box.centre().x, -box.centre().y);
    set_matrix(clip_.to_clip, to_centre * clip.to_pixels.inverse() * target_to_device);
    const double largest_radius = std::max(0.0, std::min(box.w, box.h) / 2);
    const double radius = std::clamp(clip.shape.radius, 0.0, largest_radius);
    const double scale = clip.to_pixels.scale_factor();
    glUniform4f(clip_.clip_shape, float(box.w / 2), float(box.h / 2), float(radius), float(scale));
    set_scissor(clip.bounds);
}

// Limits drawing to an area in device pixels. Pixels of the target that are only partly within the area are included.
void Renderer::set_scissor(const Rect& bounds) {
    const Rect& area = target_.area;
    const Rect visible = intersection(bounds, area);
    const int left = int(std::floor(visible.x - area.x)), right = int(std::ceil(visible.right() - area.x));
    const int top = int(std::floor(visible.y - area.y)), bottom = int(std::ceil(visible.bottom() - area.y));
    const int first_row = target_.is_bottom_up ? int(area.h) - bottom : top;
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, first_row, right - left, bottom - top);
}

void Renderer::draw_unit_square() {
    glBindVertexArray(unit_square_.array());
    glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr);
    cost.draw_calls++;
}

// ---- Buffers for groups ----

// Returns the width or height of a new buffer. It is rounded up, so that the buffer also fits groups of similar sizes.
int buffer_size(int size) {
    const int step = size > 512 ? 256 : 64;
    return (size + step - 1) / step * step;
}

// Returns a buffer of at least w × h pixels: the smallest free one, or a new one if none fits. Buffers with more than
// four times as many pixels don't fit, because clearing them takes too long. A new buffer replaces a smaller free one,
// so that a growing group doesn't leave a buffer of each size behind.
std::shared_ptr<Surface> Renderer::group_buffer(int w, int h) {
    w = buffer_size(w);
    h = buffer_size(h);
    const int64_t max_pixels = 4 * int64_t(w) * h;
    GroupBuffer *best = nullptr, *too_small = nullptr;
    for (GroupBuffer& buffer : group_buffers_) {
        if (!buffer.is_free()) continue;
        const int buffer_w = buffer.surface->width(), buffer_h = buffer.surface->height();
        const bool fits = buffer_w >= w && buffer_h >= h && buffer.pixels() <= max_pixels;
        if (fits && (!best || buffer.pixels() < best->pixels())) best = &buffer;
        else if (buffer_w <= w && buffer_h <= h) too_small = &buffer;
    }
    if (!best) {
        best = too_small ? too_small : &group_buffers_.emplace_back();
        best->surface = std::make_shared<Surface>(w, h);
    }
    best->idle_frames = 0;
    return best->surface;
}

void Renderer::free_idle_buffers() {
    std::erase_if(group_buffers_, [](GroupBuffer& buffer) {
        if (!buffer.is_free()) return false;
        buffer.idle_frames++;
        return buffer.idle_frames > MAX_IDLE_FRAMES;
    });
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
    gpu::object_count = 0;
}

void repeat_frame() {
    if (renderer) renderer->repeat_frame();
}

void render_frame(std::span<const DrawList* const> lists, Colour ground) {
    if (renderer) {
        renderer->draw_frame(lists, ground);
        return;
    }
    // Prepares the batch all the same, because benchmarks measure this part without a GPU.
    static Batch batch;
    batch.begin({0, 0, double(window_width()), double(window_height())});
    for (const DrawList* list : lists) batch.add(*list);
    cost_without_gpu = {int(batch.steps.size()), int(batch.vertices.size())};
}

FrameCost last_frame_cost() { return renderer ? renderer->cost : cost_without_gpu; }
Image screenshot() { return renderer ? renderer->screenshot() : Image(); }
int gpu_generation() { return gpu::generation; }
int gpu_object_count() { return gpu::object_count; }

TexturePtr make_texture(const Image& image) {
    auto texture = std::make_shared<Surface>(image.w, image.h);
    texture->update(image);
    return texture;
}

TexturePtr render_texture(const DrawList& list, int w, int h) {
    if (!renderer || w <= 0 || h <= 0) return nullptr;
    return renderer->draw_texture(list, w, h);
}

// Divides the colours by their alpha.
static void unpremultiply(Image& image) {
    for (size_t i = 0; i < image.rgba.size(); i += 4) {
        const unsigned alpha = image.rgba[i + 3];
        if (alpha == 255) continue;
        for (size_t k = i; k < i + 3; k++) {
            const unsigned channel = alpha ? (image.rgba[k] * 255u + alpha / 2) / alpha : 0;
            image.rgba[k] = uint8_t(std::min(255u, channel));
        }
    }
}

Image read_back(const Texture& texture) {
    if (atlas_region_of(&texture)) return {};
    const auto& surface = static_cast<const Surface&>(texture);
    if (!renderer || !surface.texture()) return {};
    Image image(surface.width(), surface.height());
    glBindFramebuffer(GL_FRAMEBUFFER, surface.framebuffer());
    glReadPixels(0, 0, image.w, image.h, GL_RGBA, GL_UNSIGNED_BYTE, image.rgba.data());
    unpremultiply(image);
    return image;
}

}  // namespace tuft
