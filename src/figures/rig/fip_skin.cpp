#include "figures/rig/fip_skin.h"

#include <utility>

#include "art/light.h"

namespace tuft {

namespace {

constexpr double LEG = 14.4;          // from the shoulder to the middle of the paw
constexpr Vec2 MIDDLE = {0, -16}, HIPS_AT = {-11, -16}, CHEST_AT = {11, -16};  // of the trunk, as it stands
constexpr double NECK = 16;           // as long as it is when it shows at all
constexpr size_t MOST_HEADS = 80;     // faces that are kept: all that a day brings, and then some

void trunk_path(Ctx& c) {
    constexpr int POINTS = 60;
    const auto blunt = [](double v) { return std::copysign(std::pow(std::abs(v), 2 / 2.35), v); };
    for (int i = 0; i < POINTS; i++) {
        const double a = i * TAU / POINTS;
        c.lineTo(MIDDLE.x + 20 * blunt(std::cos(a)), MIDDLE.y + 11.6 * blunt(std::sin(a)));
    }
    c.closePath();
}

void thigh_path(Ctx& c) { c.ellipse(-13, -14, 8.5, 8.2, 0, 0, TAU); }

// The line of what lies on the body. On a dark coat ink isn't seen: haunch and legs would be one shape with it.
Colour limb_line(const Coat& coat, Colour fur) { return is_dark(coat.base) && is_dark(fur) ? mix(fur, PALETTE.cream, 0.12) : outline_colour(fur); }

void leg_marks(Ctx& c, const Coat& coat, double w) {
    if (coat.pattern == Pattern::points) {
        c.fillStyle = vertical_gradient(0, LEG, {{0, coat.leg.with_alpha(0)}, {0.7, coat.leg}, {1, coat.leg}});
        c.fillRect(-2 * w, -w, 4 * w, LEG + 3 * w);
    }
    if (coat.pattern == Pattern::tabby)
        for (const double y : {4.5, 9.0}) line(c, coat.mark, 2.4, {{-0.6 * w, y - 1}, {-0.15 * w, y + 1.2}, {0.1 * w, y}});
    if (coat.pattern == Pattern::spots) {
        fill_disc(c, coat.mark, {-0.15 * w, 5}, 1.6);
        fill_disc(c, coat.mark, {0.2 * w, 10}, 1.4);
    }
    if (coat.socks) fill_oval(c, coat.mark, {0, LEG + 1}, 1.3 * w, 4.2);
    for (const double x : {-0.6, 1.9}) line(c, outline_colour(coat.leg), 1, {{x, LEG + 0.6}, {x, LEG + 2.4}});
}

}  // namespace

FipSkin::FipSkin(Ctx& c, const FipLook& who, double fine) : look(who), coat_(who), fine_(std::clamp(fine, 0.25, 24.0)) {
    auto kept = c.scoped_save();
    c.set_device_transform(Transform::scaling(fine_));
    const DrawFunction marks = [&](Ctx& c) { standing_marks(c, coat_, 1); };
    trunk_ = make_soft_part(c, coat_.base, [&](Ctx& c) { fur_path(c, coat_, trunk_path); }, marks, HIPS_AT, CHEST_AT, coat_.fluffy ? 40 : 20);
    thigh_ = make_soft_part(c, coat_.base, thigh_path, marks, {-13, -13}, {-13, -15}, 10);
    neck_ = make_soft_part(c, coat_.base, [](Ctx& c) { c.ellipse(NECK / 2, 0, NECK / 2 + 7, 8, 0, 0, TAU); }, [&](Ctx& c) {
        // Above dark legs a white throat would be a bandage.
        if (coat_.pattern == Pattern::bicolour) fill_oval(c, coat_.mark, {4, 8}, 18, 10);
    }, {}, {NECK, 0}, 12);

    const double w = 7.2 * std::sqrt(coat_.build_width);
    // Its top grows out of the body and has its colour; white legs come from a white chest.
    const Colour colour = coat_.pattern == Pattern::bicolour ? coat_.leg : coat_.base;
    leg_ = make_soft_part(c, colour, [&](Ctx& c) { leg_path(c, LEG, w); }, [&](Ctx& c) { leg_marks(c, coat_, w); }, {0, 0}, {0, LEG}, 13);

    // The marks from the front are painted as they show, and led back to the straight trunk.
    front_low_ = record_marks(c, trunk_.sides, [&](Ctx& c) {
        c.transform({1 / 0.625, 0, 0, 1 / 0.95, 0, MIDDLE.y + 19 / 0.95});
        front_marks(c, coat_, 12.5, -30, -8);
    });
    front_up_ = record_marks(c, trunk_.sides, [&](Ctx& c) {
        c.transform({0, 1 / 0.9, -1 / 0.875, 0, -17.3 / 0.875, MIDDLE.y});
        front_marks(c, coat_, 12, -35, 0);
    });
}

void FipSkin::draw_trunk(Ctx& c, const FipFrame& s) {
    auto kept = c.scoped_save();
    c.scale(coat_.build_width, 1);
    const BonePose &hips = s.bones[RUMP], &chest = s.bones[CHEST];
    const Bend bend({HIPS_AT, hips.at(), hips.angle, hips.scale_x, hips.scale_y}, {CHEST_AT, chest.at(), chest.angle, chest.scale_x, chest.scale_y});
    draw_soft_part(c, trunk_, bend, {.thickness = 24, .paint_marks = [&] {
        const double from_front = smoothstep((s.front_share - 0.4) / 0.3);
        if (from_front < 1) draw_marks(c, trunk_.marks, bend, (1 - from_front) * (1 - s.belly_up));
        if (s.belly_up > 0) draw_marks(c, trunk_.marks, bend, s.belly_up, 2 * MIDDLE.y);
        if (from_front > 0) draw_marks(c, hips.angle < -0.8 ? front_up_ : front_low_, bend, from_front);
    }});
}

// Mostly the head sits on the shoulders. Where it reaches forward, a neck leads there.
std::optional<Bend> FipSkin::neck(const FipFrame& s, double larger) const {
    const BonePose &chest = s.bones[CHEST], &head = s.bones[HEAD];
    const Vec2 shoulders = chest.at() + Transform::rotation(chest.angle) * Vec2{3, -1}, from{shoulders.x * coat_.build_width, shoulders.y};
    const Vec2 to = head.at() + Vec2{-2, 3}, way = to - from;
    if (way.length() < NECK) return {};
    const double angle = std::atan2(way.y, way.x), longer = way.length() / NECK;
    return Bend({{0, 0}, from, angle, longer, larger}, {{NECK, 0}, to, angle, longer, larger});
}

static Bend thigh_bend(const BonePose& bone, double larger = 1) {
    const double along = larger * bone.scale_x, across = larger * bone.scale_y;
    const Vec2 ahead = Transform::rotation(bone.angle) * Vec2{along, 0};
    return {{{-14, -14}, bone.at() - ahead, bone.angle, along, across}, {{-12, -14}, bone.at() + ahead, bone.angle, along, across}};
}

void FipSkin::draw_thigh(Ctx& c, const FipFrame& s, const BonePose& bone, bool far) {
    auto kept = c.scoped_save();
    c.scale(coat_.build_width, 1);
    draw_soft_part(c, thigh_, thigh_bend(bone), {.thickness = 17, .shade = far ? 0.18 * (1 - s.front_share) : 0, .highlight = is_dark(coat_.base) ? 1 : 0.35,
                                           .line_colour = limb_line(coat_, coat_.base), .line_from = far ? 0 : 0.56 * (1 - s.front_share)});
}

void FipSkin::draw_leg(Ctx& c, const FipFrame& s, const BonePose& top, const BonePose& paw, bool far, bool paw_only) {
    const Vec2 from{top.x * coat_.build_width, top.y}, to{paw.x * coat_.build_width, paw.y}, way = to - from;
    const double angle = std::atan2(-way.x, way.y);  // 0: straight down
    // On the floor the paw lies flat.
    const double flat = std::clamp((paw.y + 7) / 5, 0.0, 1.0) * std::clamp(angle, -0.6, 0.6) * 0.6;
    const double thick = std::clamp(std::sqrt(LEG / std::max(1.0, way.length())), 0.9, 1.08);
    const Bend bend({{0, 0}, from, angle + top.angle, top.scale_x, top.scale_y}, {{0, LEG}, to, angle - flat + paw.angle, paw.scale_x, thick * paw.scale_y});
    // Its top is one with the body.
    FurStyle style{.thickness = 14, .shade = far ? 0.18 * (1 - s.front_share) : 0, .line_colour = limb_line(coat_, coat_.leg), .line_from = 0.17, .line_to = 0.83};
    if (paw_only) style.visible_from = 0.45, style.line_from = 0, style.line_to = 1;
    draw_soft_part(c, leg_, bend, style);
}

void FipSkin::draw_tail(Ctx& c, const FipFrame& s) {
    if (s.tail.size() < 2) return;
    struct Widths { double root, tip, fluff_root, fluff_tip; };
    constexpr Widths WIDTHS[] = {{7.5, 4.6, 3, 2.5}, {7.6, 8.6, 1.8, 1.6}, {8, 7, 3, 2.5}};  // long, plume, bob
    const Widths& w = WIDTHS[look.tail.index()];
    const double root = (w.root + (coat_.fluffy ? w.fluff_root : 0)) * s.tail_thickness, tip = (w.tip + (coat_.fluffy ? w.fluff_tip : 0)) * s.tail_thickness;

    const bool plume = look.tail == Tail::plume;
    const int pieces = plume ? 4 : 3;
    thread_local Sides sides;
    build_tube(s.tail, pieces, [&](double t) {
        const double half = tube_half_width(root, tip, t);
        return plume ? plume_half_widths(t, root) : Vec2{half, half};
    }, sides);
    // Bent, as it goes round the tail.
    const auto ring = [&](size_t from, size_t count) {
        const size_t to = from + count - 1;
        const auto across = [&](size_t i, const std::vector<Vec2>& near, const std::vector<Vec2>& far) {
            const Vec2 width = sides.left[i] - sides.right[i], back = Vec2{width.y, -width.x} * 0.14;
            for (const double t : {0.0, 0.3, 0.7, 1.0}) {
                const Vec2 p = near[i] + (far[i] - near[i]) * t + (t > 0 && t < 1 ? back : Vec2{});
                c.lineTo(p.x, p.y);
            }
        };
        c.beginPath();
        across(from, sides.right, sides.left);
        for (size_t i = from + 1; i < to; i++) c.lineTo(sides.left[i].x, sides.left[i].y);
        across(to, sides.left, sides.right);
        for (size_t i = to; i-- > from + 1;) c.lineTo(sides.right[i].x, sides.right[i].y);
        c.fill();
    };
    paint_fur(c, sides, coat_.tail, {.thickness = 30, .paint_marks = [&] {
        const size_t n = sides.left.size(), wide = size_t(pieces);
        if (coat_.pattern == Pattern::tabby && plume) return plume_bands(c, sides, coat_.mark);
        c.fillStyle = coat_.mark;
        if (coat_.pattern == Pattern::tuxedo) ring(n - 7, 7);
        if (coat_.pattern == Pattern::tabby)
            for (size_t i = 6; i + wide < n; i += wide + 1) ring(i, wide);
    }});
}

void FipSkin::draw_face(Ctx& c, const FipFrame& s) {
    const Transform in_figure = c.device_transform();
    if (heads_.size() > MOST_HEADS) heads_.clear();
    Head& head = heads_[s.face.head.key()];
    auto kept = c.scoped_save();
    if (head.skull.empty()) {
        c.set_device_transform(Transform::scaling(fine_ * FIP_HEAD));
        c.lineWidth = PALETTE.line_width / FIP_HEAD;
        head.ears = record_in_current_units(c, [&](Ctx& c) { draw_ears(c, coat_, look, s.face.head); });
        head.skull = record_in_current_units(c, [&](Ctx& c) { draw_skull(c, coat_, look, s.face.head); });
    }
    c.set_device_transform(in_figure * s.bones[HEAD].transform());
    c.translate(0, 1.6);
    c.scale(s.looks_back ? -FIP_HEAD : FIP_HEAD, FIP_HEAD);
    // Pupils move in their eyes, and features over the round face: most in the middle, not at all at the edge.
    constexpr double FINE = 1 / 64.;  // units: it comes to rest
    const Vec2 slide = {snapped(s.face.feature_offset().x, FINE), snapped(s.face.feature_offset().y, FINE)};
    const std::array<FipEye, 2> eyes = eyes_of(s.face.head);
    const auto inside = [](Vec2 p, const FipEye& oval) {  // 1 in its middle, 0 at its edge and beyond
        const double x = (p.x - oval.at.x) / oval.rx, y = (p.y - oval.at.y) / oval.ry;
        return std::max(0.0, 1 - x * x - y * y);
    };
    const auto move = [&](Vec2& p) {
        constexpr FipEye FACE{{0.5, -0.5}, 14.5, 12.5};
        const double on_face = inside(p, FACE);
        double by = on_face * (2 - on_face);
        if (s.face.head.eyes_are_open()) by += 0.55 * (inside(p, eyes[0]) + inside(p, eyes[1]));
        p += slide * by;
    };
    const Transform near_ear = Transform::rotation(s.face.near_ear_angle()), far_ear = Transform::rotation(s.face.far_ear_angle());
    c.draw_bent(head.ears, [&](std::span<Vec2> points) {
        for (Vec2& p : points) {
            const Vec2 root{p.x > 0 ? 7.0 : -7.0, -8};
            p = root + (p.x > 0 ? near_ear : far_ear) * (p - root);
        }
    });
    const auto skull = [&](Ctx& c) {
        c.draw_bent(head.skull, [&](std::span<Vec2> points) {
            for (Vec2& p : points)
                if (p.y > -11) move(p);
        });
    };
    // Bending so many points is dear: while its gaze rests, they are kept as they are.
    if (std::exchange(head.slide, slide) != slide || c.is_recording()) {
        head.seen = {};
        return skull(c);
    }
    if (head.seen.empty()) head.seen = record_in_current_units(c, [&](Ctx& c) {
        c.globalAlpha = 1;
        skull(c);
    });
    c.drawImage(head.seen);
}

void FipSkin::draw(Ctx& c, const FipFrame& s) {
    auto kept = c.scoped_save();
    c.lineWidth = PALETTE.line_width;
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    const BodyPose& b = s.bones;
    const bool from_side = s.front_share < 0.5;
    const auto near_hind = [&] {
        draw_leg(c, s, b[HIP], b[HIND_PAW], false);
        draw_thigh(c, s, b[THIGH], false);
    };
    const auto far_fore = [&](bool paw_only) { draw_leg(c, s, b[FAR_SHOULDER], b[FAR_FOREPAW], true, paw_only); };
    const auto near_fore = [&](bool paw_only) { draw_leg(c, s, b[SHOULDER], b[FOREPAW], false, paw_only); };

    if (!s.tail_wrapped) draw_tail(c, s);
    draw_leg(c, s, b[FAR_HIP], b[FAR_HIND_PAW], true);
    if (from_side) {
        far_fore(false);
    } else {
        near_hind();
        draw_thigh(c, s, b[FAR_THIGH], true);
    }
    const std::optional<Bend> neck_bend = from_side ? neck(s) : std::nullopt;
    if (from_side) {
        constexpr double WITH_LINE = 1.2;  // for what is some 8 units thick to each side
        if (neck_bend) draw_outline_behind(c, neck_, *neck(s, WITH_LINE));
        auto kept = c.scoped_save();
        c.scale(coat_.build_width, 1);
        draw_outline_behind(c, thigh_, thigh_bend(b[THIGH], WITH_LINE));
    }
    draw_trunk(c, s);
    if (neck_bend) draw_soft_part(c, neck_, *neck_bend, {.thickness = 16, .line_to = 0});
    if (from_side) near_hind();
    else far_fore(false);
    if (s.tail_wrapped) draw_tail(c, s);
    near_fore(false);
    const double sits_up = smoothstep((-b[CHEST].angle - 0.5) / 0.4) * (1 - s.belly_up);
    if (coat_.pattern == Pattern::tuxedo && sits_up > 0) {
        const Vec2 chest = (b[SHOULDER].at() + b[FAR_SHOULDER].at()) * 0.5;
        const auto kept = c.scoped_save();
        c.translate(coat_.build_width * chest.x, chest.y + 1.5);
        c.scale(sits_up);
        draw_cached(c, hash_of("shirt", look.mark_colour.index()), [&] { tuxedo_shirt(c, coat_, {}); });
    }
    draw_face(c, s);
    if (!s.paw_over_head) return;
    if (!from_side) far_fore(true);
    near_fore(true);
}

}  // namespace tuft
