// Owners of objects on the GPU, for the renderer. Their destructors free the objects, unless the GPU was closed before.
#pragma once
#include <GLES3/gl3.h>

#include <memory>
#include <span>
#include <utility>

#include "platform/draw_list.h"
#include "platform/image.h"

namespace tuft::gpu {

// How often the GPU has been opened so far, or 0 while it is closed. Objects of an earlier generation no longer exist.
inline int generation = 0;
inline int object_count = 0;  // number of OpenGL objects that exist at the moment

// Owns an OpenGL object. It converts to false, and its name is 0, if it was never created or belongs to an earlier
// generation.
class Object {
public:
    enum Kind : uint8_t { texture, buffer, vertex_array, framebuffer, sampler };

    Object() = default;
    explicit Object(Kind kind) : kind_(kind), generation_(generation) {
        switch (kind) {
            case texture: glGenTextures(1, &name_); break;
            case buffer: glGenBuffers(1, &name_); break;
            case vertex_array: glGenVertexArrays(1, &name_); break;
            case framebuffer: glGenFramebuffers(1, &name_); break;
            case sampler: glGenSamplers(1, &name_); break;
        }
        object_count++;
    }
    Object(Object&& o) noexcept : name_(std::exchange(o.name_, 0)), kind_(o.kind_), generation_(o.generation_) {}
    Object& operator=(Object&& o) noexcept {
        std::swap(name_, o.name_);
        std::swap(kind_, o.kind_);
        std::swap(generation_, o.generation_);
        return *this;
    }
    ~Object() {
        if (!*this) return;
        switch (kind_) {
            case texture: glDeleteTextures(1, &name_); break;
            case buffer: glDeleteBuffers(1, &name_); break;
            case vertex_array: glDeleteVertexArrays(1, &name_); break;
            case framebuffer: glDeleteFramebuffers(1, &name_); break;
            case sampler: glDeleteSamplers(1, &name_); break;
        }
        object_count--;
    }
    explicit operator bool() const { return name_ && generation_ == generation; }
    // Returns the name that OpenGL's functions expect.
    GLuint operator*() const { return *this ? name_ : 0; }

private:
    GLuint name_ = 0;
    Kind kind_ = texture;
    int generation_ = 0;
};

// A texture that can also be drawn into.
class Surface final : public Texture {
public:
    Surface(int w, int h);
    int width() const override { return w_; }
    int height() const override { return h_; }
    void update(const Image& image) override;

    GLuint texture() const { return *texture_; }
    GLuint framebuffer() const;  // created by the first call

private:
    int w_, h_;
    Object texture_;
    mutable Object framebuffer_;
};

// Vertices and indices on the GPU.
class Mesh {
public:
    enum Usage : uint8_t {
        keep,     // uploaded once, drawn in many frames
        replace,  // uploaded often; its buffers only grow, so that most uploads don't allocate memory
    };
    void upload(std::span<const Vertex> vertices, std::span<const uint32_t> indices, Usage usage);
    GLuint array() const { return *array_; }
    explicit operator bool() const { return bool(array_); }

private:
    void create();

    Object array_, vertices_, indices_;
    size_t vertex_capacity_ = 0, index_capacity_ = 0;  // bytes; for Usage::replace
};

}  // namespace tuft::gpu

namespace tuft {

// The window calls these functions, while its GL context is current. If `to_texture`, frames are drawn into a texture,
// because there is no screen.
bool open_renderer(bool to_texture);
void close_renderer();
// Draws the last frame again, after the system has lost the window's picture.
void repeat_frame();

}  // namespace tuft
