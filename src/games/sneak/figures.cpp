// The Fip and its human: their poses, what the human holds, and what it says.
#include <algorithm>

#include "figures/fip.h"
#include "games/sneak/picture.h"

namespace tuft::sneak {

// HUMAN_SCALE also scales the hair allowance in draw_human_speech, so the speech bubble follows a
// change of the figure's size.
static constexpr double FIP_SCALE = 0.8, HUMAN_SCALE = 0.6;
static constexpr double MIN_VISIBLE_SUSPICION = 0.08;  // smallest suspicion at which the human looks suspicious

// ---- the Fip ----

static void pose_caught_fip(FipOptions& options, double caught_t) {
    options.pose = FipPose::front;
    options.eyes = FipEyes::wide;
    options.ears = FipEars::flat;
    // The jumps shrink steadily and end at caught_t = 1 / 1.4, about 0.71. At 0.157 the sine is
    // about 1 and the fade is 0.78, so the Fip is about 4.7 units up.
    const double jump_height = 6 * std::abs(std::sin(10 * caught_t)) * std::max(0.0, 1 - 1.4 * caught_t);
    options.y -= jump_height;
}

static void pose_flying_fip(FipOptions& options, const Fip::Flight& flight) {
    options.pose = FipPose::air;
    // Negative squash stretches the body: nothing at take-off and landing, −0.3 halfway. It
    // replaces the value that fip_options took from fip.squash.
    options.squash = -0.3 * std::sin(PI * flight.progress);
    options.eyes = FipEyes::wide;
    options.ears = FipEars::flat;
}

// Makes the hopping Fip crouch, then stretch as it leaves the ground, and then return to its normal shape.
static void pose_hopping_fip(FipOptions& options, double progress) {
    if (progress < 0.15) {
        options.pose = FipPose::crouch;
        options.squash = 0.4;
        return;
    }
    options.pose = FipPose::air;
    // The stretch starts at its strongest and fades out by 0.6: progress 0.15 gives −0.34, 0.3
    // gives −0.225, and from 0.6 on the shape is normal.
    options.squash = progress < 0.6 ? -0.45 * (1 - progress / 0.6) : 0;
}

static void pose_sneaking_fip(FipOptions& options) {
    options.pose = FipPose::skulk;
    options.ears = FipEars::flat;
    options.tail = FipTail::low;
}

static void pose_eating_fip(FipOptions& options, double seconds_in_state) {
    // The Fip can still be in the state `eats` after the meal is over; from then on it sits
    // happily and is no longer shifted towards the plate.
    if (seconds_in_state >= Fip::MEAL_SECONDS) {
        options.pose = FipPose::sit;
        options.happy = true;
        return;
    }
    options.pose = FipPose::crouch;
    options.happy = false;
    options.eyes = FipEyes::closed;
    // Moves the mouth over the plate.
    options.x -= 19 * options.dir;
    // Both shifts build on the x, y and dir that fip_options has set, so those must be filled in
    // before this pose is applied.
    options.y -= 5;
}

// The kind of cell is tested before suspicion, so a Fip on a table, cupboard or bin cell keeps its
// relaxed pose however suspicious the human is.
static void pose_resting_fip(FipOptions& options, const SneakRun& run) {
    const CellKind kind = run.kitchen.at(run.fip.last_cell);
    if (kind == CellKind::table || kind == CellKind::cupboard) {
        options.pose = FipPose::loaf;
        options.eyes = FipEyes::half_closed;
    } else if (kind == CellKind::bin) {
        options.pose = FipPose::front;  // narrow enough to fit behind the bin
        options.ears = FipEars::forward;
    } else if (run.suspicion > 0.3) {
        // This limit is well above MIN_VISIBLE_SUSPICION, so the human looks suspicious before the
        // Fip shows fear.
        options.pose = FipPose::crouch;
        options.eyes = FipEyes::wide;
        options.ears = FipEars::flat;
    } else {
        options.pose = run.phase == Run::Phase::play ? FipPose::crouch : FipPose::sit;
        options.tail = FipTail::swish;
    }
}

// Fills in what all poses share, then lets one pose function overwrite parts of it. The figure's y
// is raised both by the height of the surface under the Fip and by its height in the air.
static FipOptions fip_options(const SneakRun& run) {
    const Fip& fip = run.fip;
    const auto [feet, height, air] = fip.place(run.kitchen);
    const Turn turn = turn_for_figure(fip.turn);
    FipOptions options{.look = run.options.fip_look,
                    .x = feet.x,
                    .y = feet.y - height - air,
                    .scale = FIP_SCALE,
                    .t = run.t};
    options.dir = turn.dir;
    options.turn = turn.turn;
    options.walk_phase = fip.walk_phase;
    options.blink = fip.blink.shut();
    options.gaze = fip.gaze;
    options.squash = std::clamp(fip.squash.value, -1.0, 1.0);
    // draw_fip_figure paints the shadow itself, because it must stay on the surface while the Fip
    // is in the air.
    options.shadow = false;
    // The first match wins, so a flight hides the caught pose, and being caught hides steps, swats
    // and meals.
    if (fip.flight) {
        pose_flying_fip(options, *fip.flight);
    } else if (run.caught_t) {
        pose_caught_fip(options, *run.caught_t);
    } else if (fip.step && fip.step->is_hop) {
        pose_hopping_fip(options, fip.step->progress);
    } else if (fip.step) {
        pose_sneaking_fip(options);
    } else if (fip.state == Fip::bats) {
        options.pose = FipPose::swat;
        options.pose_progress = std::clamp(fip.seconds_in_state / Fip::BAT_SECONDS, 0.0, 1.0);
    } else if (fip.state == Fip::eats) {
        pose_eating_fip(options, fip.seconds_in_state);
    } else {
        pose_resting_fip(options, run);
    }
    // last_cell tells where the Fip is only while it stands still, so steps and flights are left
    // out. A caught Fip behind a bin is still raised.
    const bool is_behind_bin = !fip.step && !fip.flight && run.kitchen.at(fip.last_cell) == CellKind::bin;
    if (is_behind_bin) options.y -= 13;  // so that it looks over the lid
    return options;
}

void draw_fip_figure(Ctx& c, const SneakRun& run) {
    const auto [feet, height, air] = run.fip.place(run.kitchen);
    const bool is_in_air = air > 0 || run.fip.flight;
    // The shadow narrows as the Fip rises: with air = 30 its width is 15 * 0.75 = 11.25. It is
    // also fainter than on the ground.
    const double shadow_width = is_in_air ? 15 * (1 - air / 120) : 17;
    soft_shadow(c, feet.x, feet.y - height + 1, shadow_width, 3.6, is_in_air ? 0.16 : 0.22);
    draw_fip(c, fip_options(run));
}

// Returns how far above the middle of its cell the label of a hidden Fip is.
static double hidden_label_height(CellKind kind) {
    if (kind == CellKind::table) return 46;
    return kind == CellKind::cupboard ? 22 : 40;
}

// Draws the Fip a second time, faintly, over the furniture that covers it. It must therefore run
// after the things sorted by depth have been painted.
void draw_hidden_fip(Ctx& c, const SneakRun& run) {
    const Fip& fip = run.fip;
    const CellKind kind = run.kitchen.at(fip.last_cell);
    // A mat is left out because it lies under the Fip and does not cover it.
    const bool is_covered = hides_fip(kind) && kind != CellKind::mat;
    const bool rests = !fip.step && !fip.flight && !run.caught_t;
    if (run.phase == Run::Phase::end || !rests || !is_covered) return;
    c.draw_group(0.42, [&] { draw_fip(c, fip_options(run)); });

    const Vec2 label = middle_of(fip.last_cell) + Vec2{29, -hidden_label_height(kind)};
    const auto place = c.scoped_save();
    c.translate(label.x, label.y);
    // The label is painted around (0, 0) and moved into place by the translation, so one cached
    // picture serves every cell.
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

// ---- the human ----

// Returns the pose for a step. `dx` is the step's direction: −1 left, 1 right, 0 up or down the screen.
static HumanPose walking_pose(int dx, bool has_back_turned, bool carries) {
    // A sideways step takes priority over a turned back, so has_back_turned matters only for steps
    // up or down the screen.
    if (dx) return carries ? HumanPose::walk_side_carry : HumanPose::walk_side;
    if (has_back_turned) return carries ? HumanPose::walk_back_carry : HumanPose::walk_back;
    return carries ? HumanPose::walk_carry : HumanPose::walk;
}

// Returns whether the human holds a tool for its chore: it stirs a pot or washes up.
static bool uses_tool(const SneakRun& run) {
    const Human& human = run.human;
    const Work work = run.level.chores[human.chore_index].work;
    const bool is_working = !human.distraction && !human.step && human.has_back_turned();
    return is_working && (work == Work::stir || work == Work::wash);
}

static HumanPose standing_pose(const SneakRun& run) {
    // This must come first: uses_tool requires a turned back, so the next test would otherwise
    // catch every working human.
    if (uses_tool(run)) return HumanPose::stir;
    if (run.human.has_back_turned()) return HumanPose::stand_back;
    return run.human.carry_seconds_left > 0 ? HumanPose::stand_carry : HumanPose::stand;
}

static void pose_distracted_human(HumanFigureOptions& options, const Distraction& distraction) {
    switch (distraction.kind) {
        case Distraction::laugh:
        case Distraction::watch_meal: options.mood = HumanMood::bliss; return;
        case Distraction::curious: options.mood = HumanMood::wide_eyed; return;
        case Distraction::fetch_spoon:
            // Until the human starts to bend for the spoon, it keeps the pose from standing_pose.
            if (distraction.bend_t <= 0) return;
            options.pose = HumanPose::bend;
            options.pose_time = distraction.bend_t;
            return;
    }
}

HumanFigureOptions human_options(const SneakRun& run) {
    const Human& human = run.human;
    const Vec2 feet = human.feet();
    HumanFigureOptions options{.look = run.options.human_look,
                            .x = feet.x,
                            .y = feet.y,
                            .scale = HUMAN_SCALE,
                            .wears_apron = true,
                            .shows_hearts = false};
    // Looking right gives 1, left −1, and straight up or down 0. The factor 1.2 makes the gaze
    // reach its limit within about 34 degrees of the horizontal.
    options.gaze = std::clamp(1.2 * std::cos(human.angle), -1.0, 1.0);
    // A walking human returns early, so neither a distraction nor suspicion changes its mood here.
    if (human.step) {
        const int dx = human.step->to.x - human.step->from.x;
        options.pose = walking_pose(dx, human.has_back_turned(), human.carry_seconds_left > 0);
        options.facing = dx < 0 ? -1 : 1;
        options.pose_time = human.walk_phase;
        return options;
    }
    options.pose = standing_pose(run);
    // This comes after standing_pose because bending replaces the pose. A distraction also
    // suppresses the suspicious look.
    if (human.distraction) pose_distracted_human(options, *human.distraction);
    else if (run.suspicion > MIN_VISIBLE_SUSPICION) options.mood = HumanMood::suspicious;
    return options;
}

void draw_thing_in_hand(Ctx& c, const SneakRun& run, const HumanFigure& figure) {
    const Human& human = run.human;
    const Vec2 hand = figure.hand();
    if (human.carry_seconds_left > 0 || human.has_grasped_spoon()) {
        // Matches `facing` in human_options: left only for a step to the left. The side mirrors
        // both the spoon's offset and its tilt.
        const int side = human.step && human.step->to.x < human.step->from.x ? -1 : 1;
        return draw_spoon(c, hand + Vec2{3.0 * side, -8}, -PI / 2 + 0.47 * side, 0.7);
    }
    if (!uses_tool(run)) return;
    // the handle of a cooking spoon or a washing-up brush
    const bool stirs = run.level.chores[human.chore_index].work == Work::stir;
    const Colour colour = stirs ? DARK_WOOD : Colour("#BFE3F5");
    const Vec2 top = hand + Vec2{4, -24};
    // The wider line goes first, so that 0.9 units of outline remain visible on each side of the
    // handle.
    line(c, outline_colour(colour), 4.6, {hand, top});
    line(c, colour, 2.8, {hand, top});
}

// ---- speech ----

static void draw_meal_comment(Ctx& c, const SneakRun& run, Vec2 head) {
    const std::string_view word = run.since_end < 1.2 ? "Oi!" : "Go on then!";
    const bool is_at_counter = run.human.cell().y <= 1;
    if (!is_at_counter) return draw_speech_bubble(c, head, word, {.colour = PALETTE.rose_deep});
    // A bubble above the human would cover the Fip with its treat.
    const int side = head.x > 200 ? -1 : 1;
    const Vec2 tip = run.human.feet() + Vec2{20.0 * side, -60};
    draw_speech_bubble(c, tip, word, {.colour = PALETTE.rose_deep, .side = side});
}

void draw_human_speech(Ctx& c, const SneakRun& run) {
    if (run.phase == Run::Phase::intro) return;
    const double hair_height = HUMAN_SCALE * extra_hair_height(run.options.human_look);
    const Vec2 head = run.human.feet() - Vec2{-6, 84 + hair_height};
    // Each kind of distraction returns, so the question mark and the dots below appear only when
    // the human is not distracted.
    if (const auto& distraction = run.human.distraction) {
        switch (distraction->kind) {
            case Distraction::laugh: return draw_speech_bubble(c, head, "Oi, you!", {.colour = PALETTE.rose_deep});
            case Distraction::watch_meal: return draw_meal_comment(c, run, head);
            case Distraction::fetch_spoon:
                return draw_speech_bubble(c, head, distraction->bend_t > 0 ? "Oops!" : "Ooh?");
            case Distraction::curious: return draw_speech_bubble(c, head, "Hm?");
        }
    }
    if (run.suspicion > MIN_VISIBLE_SUSPICION) {
        const Colour colour = mix(PALETTE.butter_deep, PALETTE.rose_deep, run.suspicion);
        // The question mark grows with suspicion, from about 0.74 when it first appears to 1.2 at
        // full suspicion, while its colour shifts from butter to rose.
        const double size = 0.7 + 0.5 * run.suspicion;
        return draw_speech_bubble(c, head, "?", {.colour = colour, .size = size, .fill = run.suspicion});
    }
    // The warning before a turn has the lowest priority: visible suspicion replaces it with the
    // question mark.
    if (run.is_human_about_to_turn()) draw_speech_bubble(c, head, "…");
}

}  // namespace tuft::sneak
