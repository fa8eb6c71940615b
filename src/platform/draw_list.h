// A frame, or a stored picture, as the renderer replays it: triangles in device pixels and the commands that show them, in order.
//
// Everything is premultiplied: a vertex's colour has its alpha multiplied in, and so have all textures. Plain, gradient and glyph triangles
// all read the shared atlas (platform/atlas.h; a plain one its white region), so neighbours join into one draw call.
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

// How drawn colour s with alpha a meets what lies below, d.
enum class Blend : uint8_t {
    normal,    // s·a + d·(1 − a)
    add,       // s·a + d
    multiply,  // d·(1 − a + a·s)
    erase,     // d·(1 − a), in all four channels
};

struct Vertex {
    float x, y;       // device pixels
    float u, v;       // 0..1 in the texture
    uint32_t colour;  // premultiplied; red in the lowest byte, alpha in the highest
};

constexpr uint32_t pack_premultiplied(Colour c) {
    const auto r = uint32_t(channel_byte(c.r * c.a)), g = uint32_t(channel_byte(c.g * c.a));
    const auto b = uint32_t(channel_byte(c.b * c.a)), a = uint32_t(channel_byte(c.a));
    return r | g << 8 | b << 16 | a << 24;
}
// A packed colour whose channels are multiplied.
constexpr uint32_t tinted(uint32_t colour, float r, float g, float b, float a) {
    auto one = [colour](int shift, float by) { return uint32_t(std::min(float(colour >> shift & 255) * by + 0.5f, 255.0f)) << shift; };
    return one(0, r) | one(8, g) | one(16, b) | one(24, a);
}
constexpr uint32_t with_scaled_alpha(uint32_t colour, float by) {
    return by >= 1 ? colour : tinted(colour, by, by, by, by);
}

// A rounded frame that the shader cuts to; in device pixels.
struct RoundedClip {
    Rect box;
    double radius = 0;
    bool operator==(const RoundedClip&) const = default;
};

struct StoredList;

inline constexpr double BLUR_REACH = 3.2;  // how far a blur spreads, in sigmas

// A vector whose resize leaves new plain elements unset: whoever grows a buffer writes all of it anyway.
template <class T>
struct Unfilled : std::allocator<T> {
    template <class U>
    struct rebind { using other = Unfilled<U>; };
    Unfilled() = default;
    template <class U>
    Unfilled(const Unfilled<U>&) {}
    template <class U>
    void construct(U* at) { ::new (static_cast<void*>(at)) U; }
};
template <class T>
using Buffer = std::vector<T, Unfilled<T>>;

struct DrawList {
    // Triangles indices[first … first + count), all with one texture and blend.
    struct Triangles {
        std::shared_ptr<const Texture> texture;  // none: the atlas
        Blend blend = Blend::normal;
        uint32_t first = 0, count = 0;
    };
    // A stored list shown again: its vertices go through `to_pixels`, its colours are faded and tinted as one piece.
    struct Stored {
        std::shared_ptr<const StoredList> list;
        Transform to_pixels{};
        Colour tint{1, 1, 1, 1};
        std::optional<Blend> blend{};  // in place of the list's own
    };
    // What follows until the matching End is drawn into a buffer of its own, which is then shown as a whole.
    struct Group {
        enum Mode : uint8_t {
            fade,  // shown with `alpha`
            blur,  // softened by `sigma` pixels, then shown with `alpha`
            mask,  // not shown: what the enclosing group holds so far stays only where this one has alpha
        } mode = fade;
        Blend blend = Blend::normal;
        double alpha = 1, sigma = 0;
        Rect bounds{};  // device pixels; empty: the whole view
    };
    struct End {};
    // Cuts what follows, until the next Clip; none: no cut. Clips don't nest: whoever sets one tells what is around it, too.
    struct Clip {
        std::optional<RoundedClip> to{};
        std::optional<RoundedClip> around{};
    };
    using Command = std::variant<Triangles, Stored, Group, End, Clip>;

    Buffer<Vertex> vertices;
    Buffer<uint32_t> indices;
    std::vector<Command> commands;

    void clear() {
        vertices.clear();
        indices.clear();
        commands.clear();
    }
    bool empty() const { return commands.empty(); }

    // Makes the `count` indices that the caller appends right after this part of the draw call that fits: the last one where texture and blend match,
    // else a new one.
    void extend(uint32_t count, Blend blend = Blend::normal, const std::shared_ptr<const Texture>& texture = nullptr) {
        extend_from(uint32_t(indices.size()), count, blend, texture);
    }
    // The same for indices that may stand there already.
    void extend_from(uint32_t first, uint32_t count, Blend blend = Blend::normal, const std::shared_ptr<const Texture>& texture = nullptr) {
        if (!count) return;
        if (!commands.empty())
            if (auto* last = std::get_if<Triangles>(&commands.back());
                last && last->blend == blend && last->texture == texture && last->first + last->count == first) {
                last->count += count;
                return;
            }
        commands.push_back(Triangles{texture, blend, first, count});
    }
};

// A list that is kept and replayed. Small ones are copied into the frame's batch; large ones are uploaded once and placed by a matrix.
struct StoredList {
    DrawList list;
    Rect bounds;                                      // device pixels of the recording
    std::vector<std::shared_ptr<const void>> keeps;   // glyphs, gradients and textures that must stay while this lives
    mutable std::shared_ptr<void> gpu;                // the renderer's own: the uploaded buffer of a large list
};

}  // namespace tuft
