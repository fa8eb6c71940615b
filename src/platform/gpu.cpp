#include "platform/internal/gpu.h"

#include <algorithm>
#include <cstddef>

#include "platform/atlas_store.h"
#include "platform/draw_list.h"

namespace tuft::gpu {

Surface::Surface(int w, int h) : w_(w), h_(h) {
    if (!generation || w <= 0 || h <= 0) return;
    texture_ = Name(Name::texture);
    glBindTexture(GL_TEXTURE_2D, *texture_);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, w, h);
}

void Surface::update(const Image& image) {
    if (!texture_ || image.w != w_ || image.h != h_ || image.rgba.size() != size_t(w_) * h_ * 4) return;
    glBindTexture(GL_TEXTURE_2D, *texture_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, w_, h_, GL_RGBA, GL_UNSIGNED_BYTE, premultiplied(image).data());
}

GLuint Surface::framebuffer() const {
    if (!framebuffer_ && texture_) {
        framebuffer_ = Name(Name::framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, *framebuffer_);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, *texture_, 0);
    }
    return *framebuffer_;
}

void Mesh::upload(const void* vertices, size_t vertex_bytes, const void* indices, size_t index_bytes, bool once) {
    if (!array_) {
        array_ = Name(Name::vertex_array);
        vertices_ = Name(Name::buffer);
        indices_ = Name(Name::buffer);
        vertex_room_ = index_room_ = 0;
        glBindVertexArray(*array_);
        glBindBuffer(GL_ARRAY_BUFFER, *vertices_);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, *indices_);
        auto field = [](GLuint place, GLint count, GLenum type, size_t offset) {
            glEnableVertexAttribArray(place);
            glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex), reinterpret_cast<const void*>(offset));
        };
        field(0, 2, GL_FLOAT, offsetof(Vertex, x));
        field(1, 2, GL_FLOAT, offsetof(Vertex, u));
        field(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, colour));
    }
    glBindVertexArray(*array_);
    glBindBuffer(GL_ARRAY_BUFFER, *vertices_);
    auto fill = [once](GLenum target, size_t& room, const void* data, size_t bytes) {
        if (once) {
            glBufferData(target, GLsizeiptr(bytes), data, GL_STATIC_DRAW);
            return;
        }
        if (bytes > room) {
            room = std::max(bytes + bytes / 2, size_t(1) << 16);
            glBufferData(target, GLsizeiptr(room), nullptr, GL_DYNAMIC_DRAW);
        }
        glBufferSubData(target, 0, GLsizeiptr(bytes), data);
    };
    fill(GL_ARRAY_BUFFER, vertex_room_, vertices, vertex_bytes);
    fill(GL_ELEMENT_ARRAY_BUFFER, index_room_, indices, index_bytes);
}

}  // namespace tuft::gpu
