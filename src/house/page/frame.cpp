#include "house/page/frame.h"

#include "house/art/rooms.h"

namespace tuft::house {

// Floor and furniture as pictures, as large as they are shown now.
void Frame::record(Ctx& c, int level) {
    recorded_ = level, recorded_scale_ = camera_.scale();
    const auto kept = c.scope();
    c.setTransform(Transform::scaled(recorded_scale_));
    floor_ = c.record([&](Ctx& c) { paint_rooms(c, map_, level); });
    things_.clear();
    for (const Standing& thing : standing_on(map_, level)) {
        using enum PieceShow::Part;
        const auto part = [&](PieceShow::Part part) { return c.record([&](Ctx& c) { thing.paint(c, map_, part); }); };
        if (thing.piece && has_seat(thing.piece->kind)) things_.push_back({thing, part(behind), part(before)});
        else things_.push_back({thing, part(whole), {}});
    }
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
    for (const auto& [thing, behind, before] : things_) {
        all_before(thing.front);
        place(behind);
        for (const Figure& figure : figures)
            if (figure.in && figure.in == thing.piece) figure.draw(c);
        place(before);
        for (const Figure& figure : figures)
            if (figure.on && figure.on == thing.piece) figure.draw(c);
    }
    all_before(1e9);
}

}  // namespace tuft::house
