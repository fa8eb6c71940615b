#include "house/page/frame.h"

#include <algorithm>

#include "house/art/furniture.h"
#include "house/art/rooms.h"

namespace tuft::house {

// Floor and furniture as pictures, as large as they are shown now.
void Frame::record(Ctx& c, int level) {
    recorded_ = level, recorded_scale_ = camera_.scale();
    const auto kept = c.scope();
    c.setTransform(Transform::scaled(recorded_scale_));
    floor_ = c.record([&](Ctx& c) { paint_rooms(c, map_, level); });
    pieces_.clear();
    for (const Room& room : map_.plan.rooms)
        for (const Piece& piece : room.furniture) {
            if (room.level != level || !stands(piece)) continue;
            const auto part = [&](PieceShow::Part part) {
                return c.record([&](Ctx& c) { paint_piece(c, piece, {.room = &room, .seed = map_.plan.seed, .part = part}); });
            };
            using enum PieceShow::Part;
            if (has_seat(piece.kind)) pieces_.push_back({&piece, part(behind), part(before)});
            else pieces_.push_back({&piece, part(whole), {}});
        }
    std::ranges::stable_sort(pieces_, {}, [](const Standing& s) { return s.piece->y + s.piece->h; });
}

void Frame::draw(Ctx& c, Vec2 view, int level, std::span<const Figure> figures) {
    paint_ground(c, {0, 0, view.x, view.y}, level);
    const auto kept = c.scope();
    c.transform(camera_.to_view());
    if (recorded_ != level || camera_.scale() > 1.5 * recorded_scale_ || camera_.scale() < 0.5 * recorded_scale_) record(c, level);

    const auto place = [&](const Picture& picture) {
        const auto as_recorded = c.scope();
        c.scale(1 / recorded_scale_);
        c.drawImage(picture);
    };
    auto all_before = [&, next = figures.begin()](double front) mutable {
        for (; next != figures.end() && next->feet < front; ++next)
            if (!next->in && !next->on) next->draw(c);
    };
    place(floor_);
    for (const auto& [piece, behind, before] : pieces_) {
        all_before(piece->y + piece->h);
        place(behind);
        for (const Figure& figure : figures)
            if (figure.in == piece) figure.draw(c);
        place(before);
        for (const Figure& figure : figures)
            if (figure.on == piece) figure.draw(c);
    }
    all_before(1e9);
}

}  // namespace tuft::house
