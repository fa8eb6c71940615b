// The human at its washing, and what it says.
#include "art/light.h"
#include "art/props.h"
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

static constexpr double LETS_GO = 0.2;  // of the time it takes to drop washing
static constexpr double BOWS = 34;      // until its hands are in what it searches

Vec2 drawn_feet(const Human& human) { return human.at + Vec2{0, BOWS * smoothstep(human.bow)}; }

static void draw_armful(Ctx& c, bool warm) {
    c.draw_cached(hash_of("armful", warm), [&] {
        if (warm) additive_glow(c, {0, -4}, 44, 30, "#FFD97A", 0.5);
        static constexpr struct {
            Vec2 at;
            Colour colour;
        } CLOTHS_HELD[] = {{{-14, -6}, PALETTE.sky}, {{13, -8}, PALETTE.rose}, {{-1, -14}, PALETTE.butter}, {{0, 3}, PALETTE.mint}};
        for (const auto& [at, colour] : CLOTHS_HELD) draw_cloth(c, at, 20, 11, colour, 0.02 * at.x);
    });
}

static void draw_folded_towel(Ctx& c) {
    c.draw_cached(hash_of("folded towel"), [&] {
        cel_box(c, {-29, -15, 58, 30}, 11, PALETTE.rose_deep, 1.6, [](Ctx& c) {
            fill_box(c, "rgba(255,246,236,.85)", {-30, -5, 60, 4}, 0);
            fill_box(c, "rgba(255,246,236,.85)", {-30, 3, 60, 2.5}, 0);
        });
    });
}

// What it carries grows in its arms while it gathers.
static std::function<void(Ctx&)> load(const BasketRun& run) {
    if (run.finale) return draw_folded_towel;
    return [size = 0.55 + 0.45 * run.human.load, warm = run.human.has_warm_load](Ctx& c) {
        const auto kept = c.scoped_save();
        c.scale(size);
        draw_armful(c, warm);
    };
}

// Shirts fly up at one side, then at the other, 1.4 a second.
struct Folding {
    int shirt;
    double k;  // 0 to 1: how far it is
    int side() const { return shirt % 2 ? 1 : -1; }
    bool at_hand() const { return k < 0.8; }  // the hand sinks before the other one's turn
};
static std::optional<Folding> folding(const BasketRun& run) {
    if (!run.human.is(Task::fold) || run.phase != Run::Phase::play) return {};
    const double shirts = 1.4 * run.human.t;
    return Folding{int(shirts), fraction(shirts)};
}

static HumanPose doing(const BasketRun& run, bool loaded) {
    const Human& human = run.human;
    switch (human.chore.task) {
        case Task::walk: {
            const Vec2 way = human.chore.to - human.at;
            const bool aside = std::abs(way.x) > 0.6 * std::abs(way.y);
            if (loaded) return aside ? HumanPose::walk_side_hold : HumanPose::walk_hold;
            return aside ? HumanPose::walk_side : way.y > 0 ? HumanPose::walk : HumanPose::walk_back;
        }
        case Task::fold: {
            const auto folds = folding(run);
            return folds && folds->at_hand() ? HumanPose::stir : HumanPose::stand_back;
        }
        case Task::hum: return human.chore.is_sudden ? HumanPose::stand : HumanPose::stand_back;
        case Task::beep:
        case Task::unload:
        case Task::gather: return HumanPose::stand_back;
        case Task::drop: return human.progress() < LETS_GO ? HumanPose::stand_hold : HumanPose::bend;
        case Task::rummage: return HumanPose::bend;
        default: return loaded ? HumanPose::stand_hold : HumanPose::stand;
    }
}

HumanFigureOptions human_options(const BasketRun& run) {
    const Human& human = run.human;
    const bool brings_towel = run.finale && !run.finale->since_arrival, loaded = human.load > 0 || brings_towel;
    const Vec2 at = drawn_feet(human);
    HumanFigureOptions show{.look = run.options.human_look, .x = at.x, .y = at.y, .scale = human.scale(), .pose = doing(run, loaded), .shows_hearts = false};
    if (loaded) show.draw_armful = load(run);
    if (const auto folds = folding(run)) show.facing = folds->side();
    if (human.is(Task::walk)) {
        show.pose_time = human.walk_phase;
        if (show.pose == HumanPose::walk_side || show.pose == HumanPose::walk_side_hold) show.facing = human.dir;
    } else if (human.is(Task::rummage) || human.is(Task::drop)) {
        show.pose_time = BEND_SECONDS * human.progress();
    } else if (run.finale && run.finale->since_arrival && *run.finale->since_arrival < 1) {
        show.pose = HumanPose::bend;
        show.pose_time = BEND_SECONDS * *run.finale->since_arrival;
    }
    if (const auto seen = run.watched_x()) show.gaze = std::clamp((*seen - human.at.x) / 120, -1.0, 1.0);
    else if (run.finale) show.gaze = std::clamp((run.fip_x() - human.at.x) / 60, -1.0, 1.0);
    if (human.is(Task::found_fip) || (run.finale && run.finale->has_popped_out())) show.mood = HumanMood::bliss;
    else if (run.suspicion > 0.06 || human.is_searching()) show.mood = HumanMood::suspicious;
    return show;
}

// With its back to us, it has more and more in its arms.
void draw_gathered_washing(Ctx& c, const BasketRun& run) {
    const Human& human = run.human;
    if (!human.is(Task::unload) && !human.is(Task::gather)) return;
    const auto kept = c.scoped_save();
    c.translate(human.at.x, human.at.y - 56 * human.scale());
    c.scale(human.scale() * (0.7 + 0.75 * human.load));
    draw_armful(c, human.has_warm_load);
}

void draw_folded_shirt(Ctx& c, const BasketRun& run) {
    const auto folds = folding(run);
    if (!folds) return;
    const double k = folds->k, size = run.human.scale();
    const int shirt = folds->shirt, side = folds->side();
    const auto kept = c.scoped_save();
    c.translate(run.human.at.x + 46 * side * size, run.human.at.y - (54 + 18 * std::sin(PI * k)) * size);
    c.rotate(side * (0.5 + 0.2 * std::sin(TAU * k)));
    c.scale(size * std::min({1.0, 0.4 + 5 * k, 0.4 + 5 * (1 - k)}));
    const Colour colour = CLOTHS[shirt % 5];
    c.draw_cached(hash_of("folded shirt", shirt % 5), [&] {
        cel(c, [](Ctx& c) {
            c.moveTo(-24, -10);
            c.lineTo(-10, -14);
            c.quadraticCurveTo(0, -8, 10, -14);
            for (const Vec2 at : {Vec2{24, -10}, {20, 0}, {14, -2}, {14, 16}, {-14, 16}, {-14, -2}, {-20, 0}}) c.lineTo(at.x, at.y);
            c.closePath();
        }, colour, -14, 16, 1.4, [](Ctx& c) { fill_box(c, "rgba(255,246,236,.6)", {-15, 4, 30, 4}, 0); });
    });
}

// It leaves the arms and lands on the spot.
void draw_falling_washing(Ctx& c, const BasketRun& run) {
    const Human& human = run.human;
    if (!human.is(Task::drop) || human.has_reached_spot || human.progress() < LETS_GO) return;
    const Spot& spot = run.spots[*human.chore.spot];
    const double k = (human.progress() - LETS_GO) / (0.5 - LETS_GO);
    const auto kept = c.scoped_save();
    c.translate(lerp(human.at.x, spot.x, k), lerp(human.at.y - 62 * human.scale(), spot.rim_y - 16, k * k));
    c.scale(human.scale());
    draw_armful(c, human.has_warm_load);
}

void draw_human_bubble(Ctx& c, const BasketRun& run) {
    const Human& human = run.human;
    if (run.phase == Run::Phase::intro || (run.phase == Run::Phase::end && run.end_t > 0.6)) return;
    const Vec2 head = drawn_feet(human) - Vec2{-8, 151 * human.scale()};
    if (human.is(Task::announce_search) || (human.is(Task::walk) && human.chore.spot)) {  // it says which spot it means
        const double x = std::clamp(head.x + 6, 44.0, 356.0);
        draw_empty_speech_bubble(c, {x - 37, head.y - 42, 74, 34}, head);
        draw_spot_icon(c, run.spots[*human.chore.spot].kind, {x - 11, head.y - 25}, 0.27);
        const auto kept = c.scoped_save();
        c.fillStyle = PALETTE.rose_deep;
        c.font = "700 21px Fredoka, sans-serif";
        return c.fillText("?", x + 14, head.y - 17.5);
    }
    if (human.speech_left > 0) return draw_speech_bubble(c, head, human.speech, {.colour = run.finale || human.is(Task::found_fip) ? PALETTE.rose_deep : PALETTE.plum});
    if (human.is(Task::look) && run.suspicion > 0.06) {
        const double sure = run.suspicion;
        return draw_speech_bubble(c, head, "?", {.colour = mix(PALETTE.butter_deep, PALETTE.rose_deep, sure), .size = 0.8 + 0.5 * sure, .fill = sure});
    }
    if (human.is(Task::hum) && !human.chore.is_sudden) draw_speech_bubble(c, head, "♪");
}

}  // namespace tuft::basket_case
