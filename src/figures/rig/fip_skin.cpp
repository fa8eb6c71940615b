#include "figures/rig/fip_skin.h"

#include "art/light.h"

namespace tuft {

namespace {

constexpr double LEG_LENGTH = 14.4;  // distance between the top of a leg and the middle of its paw
constexpr double NECK_LENGTH = 16;   // the neck is only drawn if it is at least this long
// The centre of the trunk and the positions of its two bones, for a standing Fip.
constexpr Vec2 TRUNK_CENTRE = {0, -16}, TRUNK_RUMP = {-11, -16}, TRUNK_CHEST = {11, -16};

void fip_trunk_path(Ctx& c) {
    constexpr int POINTS = 60;
    constexpr double HALF_LENGTH = 20, HALF_HEIGHT = 11.6;
    // The outline is a superellipse. With an exponent of 2, it would be an oval. Above 2, it is closer to a rectangle.
    constexpr double EXPONENT = 2.35;
    const auto superellipse = [](double v) { return std::copysign(std::pow(std::abs(v), 2 / EXPONENT), v); };
    for (int i = 0; i < POINTS; i++) {
        const double angle = i * TAU / POINTS;
        c.lineTo(TRUNK_CENTRE.x + HALF_LENGTH * superellipse(std::cos(angle)),
                 TRUNK_CENTRE.y + HALF_HEIGHT * superellipse(std::sin(angle)));
    }
    c.closePath();
}

void neck_path(Ctx& c) { c.ellipse(NECK_LENGTH / 2, 0, NECK_LENGTH / 2 + 7, 8, 0, 0, TAU); }

void thigh_path(Ctx& c) { c.ellipse(-13, -14, 8.5, 8.2, 0, 0, TAU); }

// Returns the colour of the lines between the limbs and the trunk. On dark fur, the lines are light, because dark lines
// wouldn't be visible.
Colour limb_line_colour(const Coat& coat, Colour fur) {
    return is_dark(coat.base) && is_dark(fur) ? mix(fur, PALETTE.cream, 0.12) : outline_colour(fur);
}

void leg_marks(Ctx& c, const Coat& coat, double width) {
    if (coat.pattern == Pattern::points) {
        c.fillStyle = vertical_gradient(0, LEG_LENGTH, {{0, coat.leg.with_alpha(0)}, {0.7, coat.leg}, {1, coat.leg}});
        c.fillRect(-2 * width, -width, 4 * width, LEG_LENGTH + 3 * width);
    }
    if (coat.pattern == Pattern::tabby)
        for (const double y : {4.5, 9.0})
            line(c, coat.mark, 2.4, {{-0.6 * width, y - 1}, {-0.15 * width, y + 1.2}, {0.1 * width, y}});
    if (coat.pattern == Pattern::spots) {
        fill_disc(c, coat.mark, {-0.15 * width, 5}, 1.6);
        fill_disc(c, coat.mark, {0.2 * width, 10}, 1.4);
    }
    if (coat.has_socks) fill_oval(c, coat.mark, {0, LEG_LENGTH + 1}, 1.3 * width, 4.2);
    // two lines between the toes
    for (const double x : {-0.6, 1.9})
        line(c, outline_colour(coat.leg), 1, {{x, LEG_LENGTH + 0.6}, {x, LEG_LENGTH + 2.4}});
}

// Returns a joint that moves the point `rest` of a straight part to a bone, and turns and stretches the part like it.
Joint joint_at(Vec2 rest, const BonePose& bone) {
    return {.rest = rest, .at = bone.at(), .angle = bone.angle,
            .length_scale = bone.scale_x, .width_scale = bone.scale_y};
}

// Returns a "bend" that moves, turns and stretches the thigh like its bone, but keeps the thigh straight. For this, one
// joint is a unit behind the middle of the thigh, and the other a unit ahead of it.
Bend thigh_bend(const BonePose& bone, double size = 1) {
    constexpr Vec2 STRAIGHT_MIDDLE = {-13, -14}, UNIT_AHEAD = {1, 0};
    const double length_scale = size * bone.scale_x, width_scale = size * bone.scale_y;
    const Vec2 bent_unit_ahead = Transform::rotation(bone.angle) * Vec2{length_scale, 0};
    Joint behind{.rest = STRAIGHT_MIDDLE - UNIT_AHEAD, .at = bone.at() - bent_unit_ahead, .angle = bone.angle,
                 .length_scale = length_scale, .width_scale = width_scale};
    Joint ahead = behind;
    ahead.rest = STRAIGHT_MIDDLE + UNIT_AHEAD;
    ahead.at = bone.at() + bent_unit_ahead;
    return {behind, ahead};
}

// Returns how much darker a part is drawn. Only parts on the far side are darker, and only in the view from the side.
double shade_of(bool is_far, const FipFrame& frame) { return is_far ? 0.18 * (1 - frame.front_share) : 0; }

}  // namespace

FipSkin::FipSkin(Ctx& c, const FipLook& fip_look, double pixels_per_unit)
    : look(fip_look), coat_(fip_look), pixels_per_unit_(std::clamp(pixels_per_unit, 0.25, 24.0)) {
    const auto kept = c.scoped_save();
    c.set_device_transform(Transform::scaling(pixels_per_unit_));

    const DrawFunction body_marks = [&](Ctx& c) { standing_marks(c, coat_, 1); };
    const auto trunk = [&](Ctx& c) { fur_path(c, coat_, fip_trunk_path); };
    trunk_ = make_soft_part(c, coat_.base, trunk, body_marks, TRUNK_RUMP, TRUNK_CHEST, coat_.is_fluffy ? 40 : 20);
    thigh_ = make_soft_part(c, coat_.base, thigh_path, body_marks, {-13, -13}, {-13, -15}, 10);

    const auto throat = [&](Ctx& c) {
        // Only the bicolour pattern has a white throat, because its legs are white, too. Above dark legs, a white
        // throat would look like a bandage.
        if (coat_.pattern == Pattern::bicolour) fill_oval(c, coat_.mark, {4, 8}, 18, 10);
    };
    neck_ = make_soft_part(c, coat_.base, neck_path, throat, {0, 0}, {NECK_LENGTH, 0}, 12);

    // The top of a leg has the colour of the body. leg_marks() paints the colours of the rest.
    const Colour leg_colour = coat_.pattern == Pattern::bicolour ? coat_.leg : coat_.base;
    const double leg_width = 7.2 * std::sqrt(coat_.build_width);
    const auto leg = [&](Ctx& c) { leg_path(c, LEG_LENGTH, leg_width); };
    leg_ = make_soft_part(c, leg_colour, leg, [&](Ctx& c) { leg_marks(c, coat_, leg_width); }, {0, 0},
                          {0, LEG_LENGTH}, 13);

    // front_marks() paints the markings of the front view as they should look in the end. But when the trunk is drawn,
    // the bones of the stances front_stand and front_sit (fip_poses.cpp) stretch and turn it. The following transforms
    // roughly undo that.
    front_marks_level_ = record_marks(c, trunk_.sides, [&](Ctx& c) {
        c.transform({1 / 0.625, 0, 0, 1 / 0.95, 0, TRUNK_CENTRE.y + 19 / 0.95});
        front_marks(c, coat_, 12.5, -30, -8);
    });
    front_marks_upright_ = record_marks(c, trunk_.sides, [&](Ctx& c) {
        c.transform({0, 1 / 0.9, -1 / 0.875, 0, -17.3 / 0.875, TRUNK_CENTRE.y});
        front_marks(c, coat_, 12, -35, 0);
    });
}

// ---- trunk and neck ----

void FipSkin::draw_trunk(Ctx& c, const FipFrame& frame) {
    const auto kept = c.scoped_save();
    c.scale(coat_.build_width, 1);
    const BonePose &rump = frame.bones[RUMP], &chest = frame.bones[CHEST];
    const Bend bend(joint_at(TRUNK_RUMP, rump), joint_at(TRUNK_CHEST, chest));
    const auto marks = [&] {
        const double front_opacity = smoothstep((frame.front_share - 0.4) / 0.3);
        const double upside_down = 2 * TRUNK_CENTRE.y;
        if (front_opacity < 1) draw_marks(c, trunk_.marks, bend, (1 - front_opacity) * (1 - frame.belly_up));
        if (frame.belly_up > 0) draw_marks(c, trunk_.marks, bend, frame.belly_up, upside_down);
        const bool is_upright = rump.angle < -0.8;
        const Picture& front = is_upright ? front_marks_upright_ : front_marks_level_;
        if (front_opacity > 0) draw_marks(c, front, bend, front_opacity);
    };
    draw_soft_part(c, trunk_, bend, {.thickness = 24, .paint_marks = marks});
}

// Returns the bend of the neck, or nullopt if the neck isn't visible. It is only visible if the Fip stretches its head
// forward.
std::optional<Bend> FipSkin::neck_bend(const FipFrame& frame, double width_scale) const {
    const BonePose &chest = frame.bones[CHEST], &head = frame.bones[HEAD];
    const Vec2 shoulders = chest.at() + Transform::rotation(chest.angle) * Vec2{3, -1};
    const Vec2 from{shoulders.x * coat_.build_width, shoulders.y}, to = head.at() + Vec2{-2, 3};
    const Vec2 along_neck = to - from;
    if (along_neck.length() < NECK_LENGTH) return {};
    const double angle = std::atan2(along_neck.y, along_neck.x), length_scale = along_neck.length() / NECK_LENGTH;
    return Bend({{0, 0}, from, angle, length_scale, width_scale},
                {{NECK_LENGTH, 0}, to, angle, length_scale, width_scale});
}

// Draws the trunk and the neck with a single outline around both. That outline also surrounds the near thigh, which
// draw_thigh draws later.
void FipSkin::draw_trunk_from_side(Ctx& c, const FipFrame& frame) {
    constexpr double WITH_OUTLINE = 1.2;  // factor for the size of neck and thigh, so that their outlines are visible
    const std::optional<Bend> neck = neck_bend(frame);
    if (neck) draw_outline_behind(c, neck_, *neck_bend(frame, WITH_OUTLINE));
    {
        const auto kept = c.scoped_save();
        c.scale(coat_.build_width, 1);
        draw_outline_behind(c, thigh_, thigh_bend(frame.bones[THIGH], WITH_OUTLINE));
    }
    draw_trunk(c, frame);
    if (neck) draw_soft_part(c, neck_, *neck, {.thickness = 16, .line_to = 0});
}

// Draws the white chest of the tuxedo pattern on a Fip that sits up.
void FipSkin::draw_shirt(Ctx& c, const FipFrame& frame) {
    const BodyPose& bones = frame.bones;
    const double size = smoothstep((-bones[CHEST].angle - 0.5) / 0.4) * (1 - frame.belly_up);
    if (coat_.pattern != Pattern::tuxedo || size <= 0) return;
    const Vec2 between_shoulders = (bones[SHOULDER].at() + bones[FAR_SHOULDER].at()) * 0.5;
    const auto kept = c.scoped_save();
    c.translate(coat_.build_width * between_shoulders.x, between_shoulders.y + 1.5);
    c.scale(size);
    draw_cached(c, hash_of("shirt", look.mark_colour.index()), [&] { tuxedo_shirt(c, coat_, {}); });
}

// ---- legs ----

void FipSkin::draw_thigh(Ctx& c, const FipFrame& frame, const BonePose& bone, bool is_far) {
    const auto kept = c.scoped_save();
    c.scale(coat_.build_width, 1);
    // Seen from the side, only the front of the near thigh has an outline. Its back merges into the rump.
    const double line_from = is_far ? 0 : 0.56 * (1 - frame.front_share);
    draw_soft_part(c, thigh_, thigh_bend(bone),
                   {.thickness = 17, .shade = shade_of(is_far, frame), .highlight = is_dark(coat_.base) ? 1 : 0.35,
                    .line_colour = limb_line_colour(coat_, coat_.base), .line_from = line_from});
}

void FipSkin::draw_leg(Ctx& c, const FipFrame& frame, const Leg& leg) {
    const Vec2 from{leg.top.x * coat_.build_width, leg.top.y}, to{leg.paw.x * coat_.build_width, leg.paw.y};
    const Vec2 along_leg = to - from;
    const double angle = std::atan2(-along_leg.x, along_leg.y);  // direction of the leg in radians; 0 is straight down
    // A paw on the floor lies flat, even if its leg leans.
    const double floor_contact = std::clamp((leg.paw.y + 7) / 5, 0.0, 1.0);
    const double flattening = floor_contact * std::clamp(angle, -0.6, 0.6) * 0.6;
    // The shorter a leg is, the thicker it is drawn.
    const double thickness = std::clamp(std::sqrt(LEG_LENGTH / std::max(1.0, along_leg.length())), 0.9, 1.08);
    const double paw_angle = angle - flattening + leg.paw.angle;
    const Bend bend({{0, 0}, from, angle + leg.top.angle, leg.top.scale_x, leg.top.scale_y},
                    {{0, LEG_LENGTH}, to, paw_angle, leg.paw.scale_x, thickness * leg.paw.scale_y});

    // The top of the leg has no outline, because it merges into the body.
    FurStyle style{.thickness = 14, .shade = shade_of(leg.is_far, frame),
                   .line_colour = limb_line_colour(coat_, coat_.leg), .line_from = 0.17, .line_to = 0.83};
    if (leg.paw_only) {
        style.visible_from = 0.45;
        style.line_from = 0;
        style.line_to = 1;
    }
    draw_soft_part(c, leg_, bend, style);
}

// ---- tail ----

void FipSkin::draw_tail(Ctx& c, const FipFrame& frame) {
    if (frame.tail.size() < 2) return;
    struct TailWidths {
        double root, tip;                // width of the tail at its root and at its tip, in units
        double fluffy_root, fluffy_tip;  // how much a fluffy coat adds to these widths
    };
    constexpr TailWidths LONG{7.5, 4.6, 3, 2.5}, PLUME{7.6, 8.6, 1.8, 1.6}, BOB{8, 7, 3, 2.5};
    constexpr TailWidths WIDTHS[] = {LONG, PLUME, BOB};  // in the order of Tail
    const TailWidths& widths = WIDTHS[look.tail.index()];
    const double root = (widths.root + (coat_.is_fluffy ? widths.fluffy_root : 0)) * frame.tail_thickness;
    const double tip = (widths.tip + (coat_.is_fluffy ? widths.fluffy_tip : 0)) * frame.tail_thickness;

    const bool is_plume = look.tail == Tail::plume;
    const int pieces_per_joint = is_plume ? 4 : 3;
    thread_local Sides sides;
    build_tube(frame.tail, pieces_per_joint, [&](double t) {
        const double half = tube_half_width(root, tip, t);
        return is_plume ? plume_half_widths(t, root) : Vec2{half, half};
    }, sides);
    draw_fur(c, sides, coat_.tail, {.thickness = 30, .paint_marks = [&] {
        draw_tail_marks(c, sides, pieces_per_joint);
    }});
}

// Fills a band around the tail, from cross section `first` to cross section `last`. Both ends of the band are curved,
// as if it went around a round tail.
static void fill_tail_band(Ctx& c, const Sides& sides, size_t first, size_t last) {
    const auto curved_end = [&](size_t i, const std::vector<Vec2>& from, const std::vector<Vec2>& to) {
        const Vec2 width = sides.left[i] - sides.right[i], bulge = Vec2{width.y, -width.x} * 0.14;
        for (const double t : {0.0, 0.3, 0.7, 1.0}) {
            const bool is_inner = t > 0 && t < 1;
            const Vec2 p = from[i] + (to[i] - from[i]) * t + (is_inner ? bulge : Vec2{});
            c.lineTo(p.x, p.y);
        }
    };
    c.beginPath();
    curved_end(first, sides.right, sides.left);
    for (size_t i = first + 1; i < last; i++) c.lineTo(sides.left[i].x, sides.left[i].y);
    curved_end(last, sides.left, sides.right);
    for (size_t i = last; i-- > first + 1;) c.lineTo(sides.right[i].x, sides.right[i].y);
    c.fill();
}

void FipSkin::draw_tail_marks(Ctx& c, const Sides& sides, int pieces_per_joint) {
    constexpr size_t TIP_SECTIONS = 7;  // number of cross sections that a white tip covers
    constexpr size_t FIRST_BAND = 6;    // index of the cross section at which the first band begins
    const size_t count = sides.left.size(), band_length = size_t(pieces_per_joint);
    c.fillStyle = coat_.mark;
    if (coat_.pattern == Pattern::tuxedo) fill_tail_band(c, sides, count - TIP_SECTIONS, count - 1);
    if (coat_.pattern != Pattern::tabby) return;
    if (look.tail == Tail::plume) return plume_bands(c, sides, coat_.mark);
    for (size_t i = FIRST_BAND; i + band_length < count; i += band_length + 1)
        fill_tail_band(c, sides, i, i + band_length - 1);
}

// ---- head ----

// Returns the recorded pictures of a head. When an expression appears for the first time, the head is painted first.
FipSkin::HeadPictures& FipSkin::pictures_of(Ctx& c, const FipHead& head) {
    constexpr size_t MAX_HEADS = 80;  // more expressions than a Fip usually shows in a day in the den
    if (heads_.size() > MAX_HEADS) heads_.clear();
    HeadPictures& pictures = heads_[head.key()];
    if (!pictures.skull.empty()) return pictures;
    const auto kept = c.scoped_save();
    c.set_device_transform(Transform::scaling(pixels_per_unit_ * FIP_HEAD));
    c.lineWidth = PALETTE.line_width / FIP_HEAD;
    pictures.ears = record_in_current_units(c, [&](Ctx& c) { draw_ears(c, coat_, look, head); });
    pictures.skull = record_in_current_units(c, [&](Ctx& c) { draw_skull(c, coat_, look, head); });
    return pictures;
}

void FipSkin::draw_head(Ctx& c, const FipFrame& frame) {
    const FipFace& face = frame.face;
    HeadPictures& pictures = pictures_of(c, face.head);
    const auto kept = c.scoped_save();
    c.transform(frame.bones[HEAD].transform());
    c.translate(0, 1.6);
    c.scale(frame.looks_back ? -FIP_HEAD : FIP_HEAD, FIP_HEAD);

    const Transform near_turn = Transform::rotation(face.near_ear_angle());
    const Transform far_turn = Transform::rotation(face.far_ear_angle());
    c.draw_bent(pictures.ears, [&](std::span<Vec2> points) {
        for (Vec2& p : points) {
            const bool is_near = p.x > 0;
            const Vec2 root{is_near ? 7.0 : -7.0, -8};
            p = root + (is_near ? near_turn : far_turn) * (p - root);
        }
    });
    draw_face(c, face, pictures);
}

// Returns 1 in the middle of an oval, and 0 at its edge and outside.
static double depth_in_oval(Vec2 p, const FipEye& oval) {
    const double x = (p.x - oval.at.x) / oval.rx, y = (p.y - oval.at.y) / oval.ry;
    return std::max(0.0, 1 - x * x - y * y);
}

// Draws the skull with eyes, nose and mouth moved by face.feature_offset(). Points in the middle of the face move most,
// and points at its edge stay in place, which makes the face look round. Within open eyes, the pupils move a little
// further.
void FipSkin::draw_face(Ctx& c, const FipFace& face, HeadPictures& pictures) {
    constexpr double OFFSET_STEP = 1 / 64.;  // units; rounded to this, the offset soon stops changing
    constexpr double SKULL_TOP = -11;        // y of the top of the face; points above it don't move
    constexpr FipEye FACE{{0.5, -0.5}, 14.5, 12.5};
    const Vec2 offset = {snapped(face.feature_offset().x, OFFSET_STEP), snapped(face.feature_offset().y, OFFSET_STEP)};
    const std::array<FipEye, 2> eyes = eyes_of(face.head);
    const bool eyes_are_open = face.head.eyes_are_open();
    const auto draw_with_offset = [&](Ctx& c) {
        c.draw_bent(pictures.skull, [&](std::span<Vec2> points) {
            for (Vec2& p : points) {
                if (p.y <= SKULL_TOP) continue;
                const double depth = depth_in_oval(p, FACE);
                double share = depth * (2 - depth);
                if (eyes_are_open) share += 0.55 * (depth_in_oval(p, eyes[0]) + depth_in_oval(p, eyes[1]));
                p += offset * share;
            }
        });
    };

    // Moving the points of the whole face is expensive, so the result is recorded as soon as the features stop moving.
    const bool is_moving = offset != pictures.feature_offset;
    pictures.feature_offset = offset;
    if (is_moving || c.is_recording()) {
        pictures.skull_with_offset = {};
        return draw_with_offset(c);
    }
    if (pictures.skull_with_offset.empty())
        pictures.skull_with_offset = record_in_current_units(c, [&](Ctx& c) {
            c.globalAlpha = 1;
            draw_with_offset(c);
        });
    c.drawImage(pictures.skull_with_offset);
}

// ---- all parts ----

void FipSkin::draw(Ctx& c, const FipFrame& frame) {
    const auto kept = c.scoped_save();
    c.lineWidth = PALETTE.line_width;
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    draw_body(c, frame);
    draw_shirt(c, frame);
    draw_head(c, frame);
    if (!frame.paw_over_head) return;
    const BodyPose& bones = frame.bones;
    const bool is_from_front = frame.front_share >= 0.5;
    if (is_from_front)
        draw_leg(c, frame, {.top = bones[FAR_SHOULDER], .paw = bones[FAR_FOREPAW], .is_far = true, .paw_only = true});
    draw_leg(c, frame, {.top = bones[SHOULDER], .paw = bones[FOREPAW], .paw_only = true});
}

// Draws everything but the head, from back to front.
void FipSkin::draw_body(Ctx& c, const FipFrame& frame) {
    constexpr bool NEAR = false, FAR = true;  // values for the argument is_far of draw_thigh
    const BodyPose& bones = frame.bones;
    const auto near_hind_leg = [&] {
        draw_leg(c, frame, {.top = bones[HIP], .paw = bones[HIND_PAW]});
        draw_thigh(c, frame, bones[THIGH], NEAR);
    };
    const auto far_foreleg = [&] {
        draw_leg(c, frame, {.top = bones[FAR_SHOULDER], .paw = bones[FAR_FOREPAW], .is_far = true});
    };

    if (!frame.tail_wrapped) draw_tail(c, frame);
    draw_leg(c, frame, {.top = bones[FAR_HIP], .paw = bones[FAR_HIND_PAW], .is_far = true});
    const bool is_from_side = frame.front_share < 0.5;
    if (is_from_side) {
        far_foreleg();
        draw_trunk_from_side(c, frame);
        near_hind_leg();
    } else {
        near_hind_leg();
        draw_thigh(c, frame, bones[FAR_THIGH], FAR);
        draw_trunk(c, frame);
        far_foreleg();
    }
    if (frame.tail_wrapped) draw_tail(c, frame);
    draw_leg(c, frame, {.top = bones[SHOULDER], .paw = bones[FOREPAW]});
}

}  // namespace tuft
