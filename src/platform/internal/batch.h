// Command lists made flat: one run of vertices and the draw calls over it, in order, ready for the GPU. Knows no GL.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "platform/draw_list.h"

namespace tuft {

// What all four channels of a drawn colour are multiplied with.
struct Tint {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Tint&) const = default;
};

struct Batch {
    // A cut to a rounded frame that was given under `place`.
    struct Cut {
        RoundedClip frame;
        Transform place;
        Rect bounds;  // nothing outside these device pixels: they also hold what the cuts around this one leave
    };
    struct Step {
        enum Kind : uint8_t { draw, open, close } kind = draw;
        Blend blend = Blend::normal;
        int cut = -1;                                // into cuts; -1: none
        std::shared_ptr<const Texture> texture;      // none: the atlas
        uint32_t first = 0, count = 0;               // of this batch's indices, or of the large list's; open: `first` is its close
        std::shared_ptr<const StoredList> large;     // drawn from its own buffer, through place and tint
        Transform place;
        Tint tint;
        DrawList::Group group;                       // open and close; its bounds are whole pixels
    };

    Buffer<Vertex> vertices;
    Buffer<uint32_t> indices;
    std::vector<Step> steps;
    std::vector<Cut> cuts;

    // Starts anew for a target that shows `view`.
    void begin(const Rect& view);
    void add(const DrawList& list);

private:
    struct Look {
        Transform place;
        Tint tint;
        std::optional<Blend> blend;  // in place of normal
    };
    struct Opened {
        Rect area;  // whole pixels
        DrawList::Group group;
        int cut = -1;  // what cuts the group as a whole
        size_t step = 0;
    };
    void add(const DrawList& list, const Look& look, const std::shared_ptr<const StoredList>& large);
    void add(const DrawList::Triangles& triangles, const DrawList& list, uint32_t base, const Look& look, const std::shared_ptr<const StoredList>& large);
    void add(const DrawList::Stored& stored, const Look& around);
    void cut_to(Cut inner);
    bool spares(int cut, const Rect& part) const;
    Rect seen() const;
    uint32_t copy_vertices(const DrawList& list, const Look& look);
    void open(DrawList::Group group, const Transform& place);
    void close();

    std::vector<Opened> open_;  // the view, then the groups
    int cut_ = -1;
    int unseen_ = 0;  // groups, one in the other, of which nothing can be seen
};

// Lists with more vertices than this keep a buffer of their own on the GPU.
inline constexpr size_t LARGE_LIST = 5000;

}  // namespace tuft
