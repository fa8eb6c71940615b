// Prepares draw lists for the GPU: copies their vertices, and those of the lists stored in them, into one array, and
// joins their draw calls where possible. It makes no GL calls itself.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "platform/draw_list.h"

namespace tuft {

// Factors for the channels of premultiplied colours.
struct Tint {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Tint&) const = default;
};

// Stored lists with more vertices than this keep a buffer of their own on the GPU, because copying them in each frame
// takes too long.
inline constexpr size_t LARGE_LIST_VERTICES = 5000;

struct Batch {
    static constexpr int NO_CLIP = -1;

    // The GPU clips by one rounded rectangle, with smooth edges, and by one upright rectangle of whole pixels.
    struct Clip {
        RoundedClip shape;    // the rounded rectangle, in its own coordinates
        Transform to_pixels;  // from the coordinates of `shape` to device pixels
        Rect bounds;          // the upright rectangle, in device pixels
    };
    struct Step {
        enum Kind : uint8_t { draw, begin_group, end_group } kind = draw;
        Blend blend = Blend::normal;  // used by draw and end_group
        int clip = NO_CLIP;           // index into `clips`; used by draw and end_group

        // For draw.
        std::shared_ptr<const Texture> texture;  // null if the triangles show parts of the atlas
        uint32_t first = 0, count = 0;           // range of this batch's indices, or of those of large_list
        // A large list that is drawn from its own buffer, or null. The GPU transforms and tints its vertices by the two
        // fields below. All other vertices are already transformed and tinted.
        std::shared_ptr<const StoredList> large_list;
        Transform to_pixels;
        Tint tint;

        // For begin_group and end_group.
        DrawList::Group group;  // the group's bounds are whole pixels, and include the blur
        size_t group_end = 0;   // for begin_group: index of its end_group
    };

    Buffer<Vertex> vertices;
    Buffer<uint32_t> indices;
    std::vector<Step> steps;
    std::vector<Clip> clips;

    // Empties the batch, and begins a new picture that shows this area.
    void begin(const Rect& view);
    void add(const DrawList& list);

private:
    // How a stored list is drawn.
    struct Style {
        Transform to_pixels;
        Tint tint;
        std::optional<Blend> blend;  // replaces Blend::normal in the list, if set
    };
    // A group whose commands are being added. The first entry of open_groups_ isn't a group, but the whole view.
    struct OpenGroup {
        Rect area;  // in whole device pixels
        DrawList::Group group;
        int clip = NO_CLIP;     // applies to the group as a whole
        size_t begin_step = 0;  // index into `steps`
    };
    using ListPtr = std::shared_ptr<const StoredList>;

    void add_list(const DrawList& list, const Style& style, const ListPtr& large_list);
    void add_triangles(const DrawList::Triangles& triangles, const DrawList& list, uint32_t first_vertex,
                       const Style& style);
    void add_large_triangles(const DrawList::Triangles& triangles, const Style& style, const ListPtr& large_list);
    void add_stored(const DrawList::Stored& stored, const Style& outer);
    uint32_t copy_vertices(const DrawList& list, const Style& style);
    void begin_group(DrawList::Group group, const Transform& to_pixels);
    void end_group();
    void narrow_clip(Clip inner);
    bool is_fully_visible(const Rect& area, int clip) const;
    int clip_for_joining(const Rect& bounds) const;
    Rect visible_area() const;

    std::vector<OpenGroup> open_groups_;
    int clip_ = NO_CLIP;      // index of the clip for the next steps
    int skipped_groups_ = 0;  // how many nested groups are being skipped, because the outermost one is out of sight
};

}  // namespace tuft
