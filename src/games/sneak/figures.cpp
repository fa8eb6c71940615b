// The Fip and its human, and what floats over them.
#include <algorithm>

#include "figures/fip.h"
#include "games/sneak/picture.h"

namespace tuft::sneak {

static constexpr double FIP_SCALE = 0.8, HUMAN_SCALE = 0.6;

// ---- the Fip

static void pose_at_rest(FipOptions& o, const SneakRun& run) {
    const CellKind spot = run.kitchen.at(run.fip.last_cell);
    if (spot == CellKind::table || spot == CellKind::cupboard) {
        o.pose = FipPose::loaf;
        o.eyes = FipEyes::slow;
    } else if (spot == CellKind::bin) {
        o.pose = FipPose::front;  // upright it fits behind
        o.ears = FipEars::forward;
    } else if (run.suspicion > 0.3) {
        o.pose = FipPose::crouch;
        o.eyes = FipEyes::wide;
        o.ears = FipEars::flat;
    } else {
        o.pose = run.phase == Run::Phase::play ? FipPose::crouch : FipPose::sit;
        o.tail = FipTail::swish;
    }
}

static FipOptions fip_shown(const SneakRun& run) {
    const Fip& fip = run.fip;
    const auto [feet, height, air] = fip.place(run.kitchen);
    const Turn turn = turn_for_figure(fip.turn);
    FipOptions o{.look = run.options.fip_look, .x = feet.x, .y = feet.y - height - air, .scale = FIP_SCALE, .t = run.t};
    o.dir = turn.dir;
    o.turn = turn.turn;
    o.walk_phase = fip.walk_phase;
    o.blink = fip.blink.shut();
    o.gaze = fip.gaze;
    o.squash = std::clamp(fip.squash.value, -1.0, 1.0);
    o.shadow = false;
    if (fip.flight) {
        o.pose = FipPose::air;
        o.squash = -0.3 * std::sin(PI * fip.flight->progress);
        o.eyes = FipEyes::wide;
        o.ears = FipEars::flat;
    } else if (run.caught_t) {
        o.pose = FipPose::front;
        o.eyes = FipEyes::wide;
        o.ears = FipEars::flat;
        o.y -= 6 * std::abs(std::sin(10 * *run.caught_t)) * std::max(0.0, 1 - 1.4 * *run.caught_t);
    } else if (fip.step && fip.step->is_hop) {
        const double u = fip.step->progress;
        o.pose = u < 0.15 ? FipPose::crouch : FipPose::air;
        o.squash = u < 0.15 ? 0.4 : u < 0.6 ? -0.45 * (1 - u / 0.6) : 0;
    } else if (fip.step) {
        o.pose = FipPose::skulk;
        o.ears = FipEars::flat;
        o.tail = FipTail::low;
    } else if (fip.state == Fip::bats) {
        o.pose = FipPose::swat;
        o.pose_progress = std::clamp(fip.state_t / Fip::BAT_SECONDS, 0.0, 1.0);
    } else if (fip.state == Fip::eats) {
        const bool full = fip.state_t >= Fip::MEAL_SECONDS;
        o.pose = full ? FipPose::sit : FipPose::crouch;
        o.happy = full;
        if (!full) {
            o.eyes = FipEyes::closed;
            o.x -= 19 * turn.dir;  // its mouth is over the plate
            o.y -= 5;
        }
    } else {
        pose_at_rest(o, run);
    }
    if (!fip.step && !fip.flight && run.kitchen.at(fip.last_cell) == CellKind::bin) o.y -= 13;  // it looks over the lid
    return o;
}

void paint_fip(Ctx& c, const SneakRun& run) {
    const auto [feet, height, air] = run.fip.place(run.kitchen);
    const bool up = air > 0 || run.fip.flight;
    soft_shadow(c, feet.x, feet.y - height + 1, up ? 15 * (1 - air / 120) : 17, 3.6, up ? 0.16 : 0.22);
    draw_fip(c, fip_shown(run));
}

void paint_ghost(Ctx& c, const SneakRun& run) {
    const Fip& fip = run.fip;
    const CellKind spot = run.kitchen.at(fip.last_cell);
    if (run.phase == Run::Phase::end || fip.step || fip.flight || run.caught_t || !hides_fip(spot) || spot == CellKind::mat) return;
    c.draw_group(0.42, [&] { draw_fip(c, fip_shown(run)); });
    const Vec2 at = middle_of(fip.last_cell) + Vec2{29, spot == CellKind::table ? -46.0 : spot == CellKind::cupboard ? -22.0 : -40.0};
    const auto place = c.scoped_save();
    c.translate(at.x, at.y);
    c.draw_cached(hash_of("sneak shh"), [&] {
        const auto kept = c.scoped_save();
        cel_box(c, {-16, -8.5, 32, 17}, 8.5, PALETTE.mint, 1.3);
        c.fillStyle = "#34705A";
        c.font = "700 11px Fredoka, sans-serif";
        c.textAlign = Align::center;
        c.textBaseline = Baseline::middle;
        c.fillText("shh", 0, 0);
    });
}

// ---- the human

HumanFigureOptions human_shown(const SneakRun& run) {
    const Human& human = run.human;
    const Vec2 feet = human.feet();
    HumanFigureOptions show{.look = run.options.human_look, .x = feet.x, .y = feet.y, .scale = HUMAN_SCALE, .wears_apron = true, .shows_hearts = false};
    show.gaze = std::clamp(1.2 * std::cos(human.angle), -1.0, 1.0);
    const bool back = human.has_back_turned(), carries = human.carry_left > 0;
    if (human.step) {
        const int aside = human.step->to.x - human.step->from.x;
        show.pose = aside  ? carries ? HumanPose::walk_side_carry : HumanPose::walk_side
                     : back ? carries ? HumanPose::walk_back_carry : HumanPose::walk_back
                            : carries ? HumanPose::walk_carry : HumanPose::walk;
        show.facing = aside < 0 ? -1 : 1;
        show.pose_time = human.walk_phase;
        return show;
    }
    if (human.distraction) {
        const Distraction& mind = *human.distraction;
        if (mind.kind == Distraction::laugh || mind.kind == Distraction::watch_meal) show.mood = HumanMood::bliss;
        else if (mind.kind == Distraction::curious) show.mood = HumanMood::wide_eyed;
        if (mind.kind == Distraction::fetch_spoon && mind.bend_t > 0) {
            show.pose = HumanPose::bend;
            show.pose_time = mind.bend_t;
            return show;
        }
    } else if (run.suspicion > 0.08) {
        show.mood = HumanMood::suspicious;
    }
    const Work work = run.level.chores[human.chore_index].work;
    const bool stirs = back && !human.distraction && (work == Work::stir || work == Work::wash);
    show.pose = stirs ? HumanPose::stir : back ? HumanPose::stand_back : carries ? HumanPose::stand_carry : HumanPose::stand;
    return show;
}

void paint_in_hand(Ctx& c, const SneakRun& run, const HumanFigure& figure) {
    const Human& human = run.human;
    const Vec2 hand = figure.hand();
    if (human.carry_left > 0 || human.has_grasped_spoon()) {
        const int ahead = human.step && human.step->to.x < human.step->from.x ? -1 : 1;
        return paint_spoon(c, hand + Vec2{3.0 * ahead, -8}, -PI / 2 + 0.47 * ahead, 0.7);
    }
    if (human.distraction || human.step || !human.has_back_turned()) return;
    const Work work = run.level.chores[human.chore_index].work;
    if (work != Work::stir && work != Work::wash) return;
    const Colour colour = work == Work::stir ? WOOD_DEEP : Colour("#BFE3F5");
    const Vec2 top = hand + Vec2{4, -24};
    line(c, outline_colour(colour), 4.6, {hand, top});
    line(c, colour, 2.8, {hand, top});
}

void paint_bubble(Ctx& c, const SneakRun& run) {
    if (run.phase == Run::Phase::intro) return;
    const Vec2 head = run.human.feet() - Vec2{-6, 84 + HUMAN_SCALE * extra_hair_height(run.options.human_look)};
    const SpeechBubble shouts = {.colour = PALETTE.rose_deep};
    if (const auto& mind = run.human.distraction) {
        switch (mind->kind) {
            case Distraction::laugh: return draw_speech_bubble(c, head, "Oi, you!", shouts);
            case Distraction::watch_meal: {
                const std::string_view word = run.end_t < 1.2 ? "Oi!" : "Go on then!";
                if (run.human.cell().y > 1) return draw_speech_bubble(c, head, word, shouts);
                const int side = head.x > 200 ? -1 : 1;  // above it the Fip is at its treat
                return draw_speech_bubble(c, run.human.feet() + Vec2{20.0 * side, -60}, word, {.colour = PALETTE.rose_deep, .side = side});
            }
            case Distraction::fetch_spoon: return draw_speech_bubble(c, head, mind->bend_t > 0 ? "Oops!" : "Ooh?");
            case Distraction::curious: return draw_speech_bubble(c, head, "Hm?");
        }
    }
    if (run.suspicion > 0.08) {
        const double sure = run.suspicion;
        return draw_speech_bubble(c, head, "?", {.colour = mix(PALETTE.butter_deep, PALETTE.rose_deep, sure), .size = 0.7 + 0.5 * sure, .fill = sure});
    }
    if (run.is_human_about_to_turn()) draw_speech_bubble(c, head, "…");
}

}  // namespace tuft::sneak
