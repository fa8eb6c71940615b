// The objects that live on the GPU, for the renderer alone. Each frees itself; one that outlives its GPU just goes.
#pragma once
#include <GLES3/gl3.h>

#include <memory>
#include <utility>

#include "platform/image.h"

namespace tuft::gpu {

// Counts how often a GPU was opened; 0 while none is open. Names of an earlier generation mean nothing.
inline int generation = 0;
inline int objects = 0;  // alive

// One GL object by name.
class Name {
public:
    enum Kind : uint8_t { texture, buffer, vertex_array, framebuffer, sampler };

    Name() = default;
    explicit Name(Kind kind) : kind_(kind), generation_(generation) {
        switch (kind) {
            case texture: glGenTextures(1, &name_); break;
            case buffer: glGenBuffers(1, &name_); break;
            case vertex_array: glGenVertexArrays(1, &name_); break;
            case framebuffer: glGenFramebuffers(1, &name_); break;
            case sampler: glGenSamplers(1, &name_); break;
        }
        objects++;
    }
    Name(Name&& o) noexcept : name_(std::exchange(o.name_, 0)), kind_(o.kind_), generation_(o.generation_) {}
    Name& operator=(Name&& o) noexcept {
        std::swap(name_, o.name_);
        std::swap(kind_, o.kind_);
        std::swap(generation_, o.generation_);
        return *this;
    }
    ~Name() {
        if (!*this) return;
        switch (kind_) {
            case texture: glDeleteTextures(1, &name_); break;
            case buffer: glDeleteBuffers(1, &name_); break;
            case vertex_array: glDeleteVertexArrays(1, &name_); break;
            case framebuffer: glDeleteFramebuffers(1, &name_); break;
            case sampler: glDeleteSamplers(1, &name_); break;
        }
        objects--;
    }
    explicit operator bool() const { return name_ && generation_ == generation; }
    GLuint operator*() const { return *this ? name_ : 0; }

private:
    GLuint name_ = 0;
    Kind kind_ = texture;
    int generation_ = 0;
};

// A texture of premultiplied colours that can also be drawn into. Its first row is the top one.
class Surface final : public Texture {
public:
    Surface(int w, int h);
    int width() const override { return w_; }
    int height() const override { return h_; }
    void update(const Image& image) override;

    GLuint texture() const { return *texture_; }
    GLuint framebuffer() const;  // made when first asked for

private:
    int w_, h_;
    Name texture_;
    mutable Name framebuffer_;
};

// Vertices and indices in GPU memory. Uploading more than before makes it grow; it never shrinks.
class Mesh {
public:
    void upload(const void* vertices, size_t vertex_bytes, const void* indices, size_t index_bytes, bool once);
    GLuint array() const { return *array_; }
    explicit operator bool() const { return bool(array_); }

private:
    Name array_, vertices_, indices_;
    size_t vertex_room_ = 0, index_room_ = 0;
};

}  // namespace tuft::gpu

namespace tuft {

// The window's part: a GL context is current, or is about to go. `to_texture`: there is no screen, frames are kept in a texture.
bool open_renderer(bool to_texture);
void close_renderer();
void repeat_frame();  // into a window that lost its picture

}  // namespace tuft
