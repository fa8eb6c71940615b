/*
 * Puts images and triangles into OpenGL objects. A surface reserves its storage once, takes
 * premultiplied pixels afterwards, and gets a framebuffer only when one is asked for. A mesh
 * creates its buffers at the first upload, and again after the GPU was reopened, because its array
 * then tests as false. The GL bindings changed on the way aren't restored.
 */
#include "platform/internal/gpu.h"

#include <algorithm>
#include <cstddef>

#include "platform/atlas_store.h"

namespace tuft::gpu {

Surface::Surface(int w, int h) : w_(w), h_(h) {
    if (!generation || w <= 0 || h <= 0) return;
    texture_ = Object(Object::texture);
    glBindTexture(GL_TEXTURE_2D, *texture_);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, w, h);
}

void Surface::update(const Image& image) {
    // OpenGL reads w_ × h_ pixels of four bytes without knowing where the image ends, so a surface
    // of 10 × 5 needs exactly 200 bytes.
    if (!texture_ || image.w != w_ || image.h != h_ || image.rgba.size() != size_t(w_) * h_ * 4) return;
    glBindTexture(GL_TEXTURE_2D, *texture_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, w_, h_, GL_RGBA, GL_UNSIGNED_BYTE, premultiplied_pixels(image).data());
}

GLuint Surface::framebuffer() const {
    if (!framebuffer_ && texture_) {
        framebuffer_ = Object(Object::framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, *framebuffer_);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, *texture_, 0);
    }
    // Without a living texture this is 0, which OpenGL takes as the default framebuffer.
    return *framebuffer_;
}

// Creates the buffers, and describes the fields of a vertex to the shaders.
void Mesh::create() {
    array_ = Object(Object::vertex_array);
    vertices_ = Object(Object::buffer);
    indices_ = Object(Object::buffer);
    // New buffers have no storage yet, so capacities from an earlier generation mustn't carry
    // over.
    vertex_capacity_ = index_capacity_ = 0;
    glBindVertexArray(*array_);
    glBindBuffer(GL_ARRAY_BUFFER, *vertices_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, *indices_);
    const auto add_field = [](GLuint location, GLint count, GLenum type, size_t offset) {
        const GLboolean is_normalised = type == GL_UNSIGNED_BYTE;  // shaders read the bytes 0 to 255 as 0 to 1
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location, count, type, is_normalised, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    add_field(0, 2, GL_FLOAT, offsetof(Vertex, x));
    add_field(1, 2, GL_FLOAT, offsetof(Vertex, u));
    add_field(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, colour));
}

static void upload_buffer(GLenum target, std::span<const std::byte> data, Mesh::Usage usage, size_t& capacity) {
    if (usage == Mesh::keep) {
        glBufferData(target, GLsizeiptr(data.size()), data.data(), GL_STATIC_DRAW);
        return;
    }
    if (data.size() > capacity) {
        // Half as much again leaves room to grow, with 64 KiB as the minimum: 100,000 bytes
        // reserve 150,000, but 20,000 reserve 65,536.
        capacity = std::max(data.size() + data.size() / 2, size_t(1) << 16);
        glBufferData(target, GLsizeiptr(capacity), nullptr, GL_DYNAMIC_DRAW);
    }
    glBufferSubData(target, 0, GLsizeiptr(data.size()), data.data());
}

void Mesh::upload(std::span<const Vertex> vertices, std::span<const uint32_t> indices, Usage usage) {
    if (!array_) create();
    glBindVertexArray(*array_);
    // The vertex array remembers its index buffer, but not the GL_ARRAY_BUFFER binding, so only
    // this one has to be bound again.
    glBindBuffer(GL_ARRAY_BUFFER, *vertices_);
    upload_buffer(GL_ARRAY_BUFFER, std::as_bytes(vertices), usage, vertex_capacity_);
    upload_buffer(GL_ELEMENT_ARRAY_BUFFER, std::as_bytes(indices), usage, index_capacity_);
}

}  // namespace tuft::gpu
