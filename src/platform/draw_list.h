// A draw list: triangles in device pixels, and the commands that draw them in order. The canvas builds them, and the
// renderer replays them.
//
// All colours are premultiplied: red, green and blue are already multiplied by alpha, in vertices and in textures.
// Plain, gradient and text triangles all read the shared atlas (platform/atlas.h), so that neighbouring ones join into
// one draw call.
#pragma once
#include <algorithm>
#include <cstdint>
#include <memory>
#include <new>
#include <optional>
#include <variant>
#include <vector>

#include "base/colour.h"
#include "base/geometry.h"

namespace tuft {

class Texture;

// How a drawn colour s with alpha a is combined with the colour d that is already there. Both are premultiplied. `add`
// and `multiply` change only red, green and blue, not the alpha that is already there.
enum class Blend : uint8_t {
    normal,    // s + d·(1 − a)
    add,       // s + d
    multiply,  // d·(1 − a + s)
    erase,     // d·(1 − a), in all four channels
};

struct Vertex {
    float x, y;       // device pixels
    float u, v;       // texture coordinates, 0 to 1
    uint32_t colour;  // premultiplied; red in the lowest byte, alpha in the highest
};

// Converts a colour to the format of Vertex::colour.
constexpr uint32_t pack_premultiplied(Colour c) {
    const auto r = uint32_t(channel_byte(c.r * c.a)), g = uint32_t(channel_byte(c.g * c.a));
    const auto b = uint32_t(channel_byte(c.b * c.a)), a = uint32_t(channel_byte(c.a));
    return r | g << 8 | b << 16 | a << 24;
}
// Multiplies each channel of a packed colour by a factor.
constexpr uint32_t tinted(uint32_t colour, float r, float g, float b, float a) {
    const auto scaled_channel = [colour](int shift, float factor) {
        const float value = float(colour >> shift & 255) * factor + 0.5f;
        return uint32_t(std::min(value, 255.0f)) << shift;
    };
    return scaled_channel(0, r) | scaled_channel(8, g) | scaled_channel(16, b) | scaled_channel(24, a);
}
// Makes a packed colour more transparent. Factors above 1 change nothing.
constexpr uint32_t with_scaled_alpha(uint32_t colour, float factor) {
    return factor >= 1 ? colour : tinted(colour, factor, factor, factor, factor);
}

// A rectangle with rounded corners that limits where things are drawn, in device pixels.
struct RoundedClip {
    Rect box;
    double radius = 0;
    bool operator==(const RoundedClip&) const = default;
};

struct StoredList;

inline constexpr double BLUR_REACH = 3.2;  // how far blurred colours spread, in multiples of sigma

// An allocator that doesn't set new numbers and vertices to zero when a vector is resized. That saves time if all of
// them are overwritten anyway.
template <class T>
struct UninitializedAllocator : std::allocator<T> {
    template <class U>
    struct rebind { using other = UninitializedAllocator<U>; };
    UninitializedAllocator() = default;
    template <class U>
    UninitializedAllocator(const UninitializedAllocator<U>&) {}
    template <class U>
    void construct(U* at) { ::new (static_cast<void*>(at)) U; }
};
template <class T>
using Buffer = std::vector<T, UninitializedAllocator<T>>;

struct DrawList {
    // Draws the triangles of indices[first] to indices[first + count - 1].
    struct Triangles {
        std::shared_ptr<const Texture> texture;  // null if the triangles show parts of the atlas
        Blend blend = Blend::normal;
        uint32_t first = 0, count = 0;
    };
    // Draws a stored list. Its tint and opacity apply to the finished drawing, so that overlapping parts don't shine
    // through each other.
    struct Stored {
        std::shared_ptr<const StoredList> list;
        Transform to_pixels{};  // from the stored list's pixels to this list's
        Colour tint{1, 1, 1, 1};
        std::optional<Blend> blend{};  // replaces Blend::normal in the stored list
    };
    // Draws the commands up to the matching End into a separate buffer, and then draws that buffer as a whole.
    struct Group {
        enum Mode : uint8_t {
            // Draws the buffer with the opacity `alpha`.
            fade,
            // Blurs the buffer by `sigma` pixels, and then draws it with the opacity `alpha`.
            blur,
            // Doesn't draw the buffer. Instead, everything drawn so far in the enclosing group is multiplied by the
            // buffer's alpha, which erases it where the buffer is transparent.
            mask,
        } mode = fade;
        Blend blend = Blend::normal;
        double alpha = 1, sigma = 0;
        Rect bounds{};  // area that the commands cover before any blur, in device pixels; if empty, the whole view
    };
    struct End {};
    // Clips the following commands of this list, up to the next Clip, to the area within both rectangles. A rectangle
    // that isn't set clips nothing, so an empty Clip ends the clipping.
    struct Clip {
        std::optional<RoundedClip> inner{};
        std::optional<RoundedClip> outer{};
    };
    using Command = std::variant<Triangles, Stored, Group, End, Clip>;

    Buffer<Vertex> vertices;
    Buffer<uint32_t> indices;  // into `vertices`, three for each triangle
    std::vector<Command> commands;

    void clear() {
        vertices.clear();
        indices.clear();
        commands.clear();
    }
    bool empty() const { return commands.empty(); }

    // Adds a command that draws the next `count` indices. Call this before you append them.
    void draw_next_indices(uint32_t count, Blend blend = Blend::normal,
                           const std::shared_ptr<const Texture>& texture = nullptr) {
        draw_indices(uint32_t(indices.size()), count, blend, texture);
    }
    // Adds a command that draws `count` indices from `first` on. If the last command is of the same kind and ends
    // there, extends it instead.
    void draw_indices(uint32_t first, uint32_t count, Blend blend = Blend::normal,
                      const std::shared_ptr<const Texture>& texture = nullptr) {
        if (!count) return;
        auto* const last = commands.empty() ? nullptr : std::get_if<Triangles>(&commands.back());
        if (last && last->blend == blend && last->texture == texture && last->first + last->count == first) {
            last->count += count;
            return;
        }
        commands.push_back(Triangles{texture, blend, first, count});
    }
};

// A draw list that is kept, to be drawn again in later frames without building it anew.
struct StoredList {
    DrawList list;
    Rect bounds;                                         // area that the list covers, in its pixels; empty if unknown
    std::vector<std::shared_ptr<const void>> resources;  // glyphs, gradients and textures that the list needs
    mutable std::shared_ptr<void> gpu;                   // used by the renderer: a large list's buffer on the GPU
};

}  // namespace tuft
