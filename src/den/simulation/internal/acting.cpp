#include "den/simulation/internal/acting.h"

#include "den/simulation/internal/reactions.h"
#include "den/simulation/internal/signs.h"
#include "den/simulation/internal/walking.h"
#include "rules/care.h"
#include "rules/daily/bond.h"
#include "rules/den/catalogue.h"
#include "rules/den/rooms.h"
#include "rules/den/shape.h"

namespace tuft::den {
namespace {

using enum DenFip::State;

// The minimum duration of each SelfAct, in seconds.
constexpr double SELF_ACT_SECS[] = {
    3,    // groom
    2.6,  // look
    5.5,  // nap
    3.2,  // wand
    2.6,  // cuddle
    4,    // loaf
    1.8,  // stretch
    2.6,  // tailchase
    6,    // sunbeam
    2.4,  // stare
    2.8,  // blink
    5,    // sprawl
    1.2,  // tap
};
static_assert(std::size(SELF_ACT_SECS) == size_t(SelfAct::count), "every SelfAct needs its duration in SELF_ACT_SECS");

constexpr double GAIN_WITH_HUMAN = 20;                // points; a cuddle raises the need `love`, and the wand `play`
constexpr double TREAT_FOOD = 20;                     // points of food that a treat adds to a meal
constexpr double IDLE_TIME_FACTOR = 0.8;              // shortens the use of a thing if the player didn't ask for it
constexpr double MIN_IDLE_SECS = 2.5;                 // minimum duration of a use that the player didn't ask for
constexpr double LUNGE = 12;                          // units that the Fip lunges at a ball that hasn't rolled away
constexpr double HALF_STEP = 10;                      // units that the Fip can shift without leaving its cell
constexpr int THINGS_FOR_EXPLORER = 3;                // different things to use for the achievement "explorer"
constexpr double HAPPY_AFTER_USE = 1.8;               // seconds that the Fip looks happy after using a thing
constexpr double HAPPY_AFTER_HUMAN = 1.5;             // seconds that the Fip looks happy after a cuddle or the wand

// Returns the thing that the Fip is using, or nullptr.
const DenItem* used_item(const DenWorld& world) {
    return world.fip.state == using_thing ? world.map.item(world.fip.errand.thing) : nullptr;
}

// ---- beginning an activity

Mood mood_of(const Care& care) {
    constexpr double LONELY_BELOW = 55, CONTENT_FROM = 70;  // points of the needs
    if (care.love < LONELY_BELOW) return Mood::lonely;
    return std::min({care.food, care.play, care.love}) >= CONTENT_FROM ? Mood::content : Mood::ok;
}

struct ActRequest {
    Act act;
    double min_secs;
    std::string_view variant = {};
    bool tapped_again = false;
};

// Returns the name of the variant to perform, or an empty string for a random one. This is the variant in
// DenWorld::forced_variants, if there is one. Otherwise, it is the requested one, or the one for a repeated tap.
std::string_view variant_for(const DenWorld& world, const ActRequest& request) {
    const std::string_view forced = world.forced_variants[size_t(request.act)];
    if (!forced.empty()) return forced;
    if (!request.variant.empty() || !request.tapped_again) return request.variant;
    const auto all = variants(request.act);
    const auto found = std::ranges::find(all, true, &Variant::for_repeated_tap);
    return found == all.end() ? std::string_view() : found->name;
}

void begin_step(DenWorld& world);

void begin_act(DenWorld& world, const ActRequest& request, ActState state) {
    const DenItem* item = used_item(world);
    const ActContext context{.trait = world.save.fip_look().trait,
                             .mood = mood_of(world.save.care),
                             .tricks = daily::known_tricks(world.save),
                             .tapped_again = request.tapped_again,
                             .has_roof = item && has_roof(item->id)};
    const std::string_view variant = variant_for(world, request);
    state.playback = ActPlayback(make_plan(request.act, world.random, request.min_secs, context, variant));
    world.fip.acting = std::move(state);
    begin_step(world);
}

// ---- where a step leads

// Returns the Fip's seat on the thing, or the usual place of its feet in its cell, in world units.
Vec2 home_place(const DenWorld& world) {
    if (const auto thing = thing_under_fip(world)) {
        const auto seat = item_seat(*world.map.item(*thing), world.map.first_column(thing->room));
        if (seat) return *seat;
    }
    const Vec2 home_offset = world.fip.acting ? world.fip.acting->home_offset : Vec2{};
    return feet_on(world.fip.at) + home_offset;
}

// Returns whether there is floor this many columns to the right of the Fip (to the left if `columns` is negative),
// without a side wall in between. A Fip in the passage between two rooms has no side walls beside it.
bool has_floor_beside(const DenWorld& world, int columns) {
    const Cell cell = world.fip.nearest_cell();
    const auto here = world.map.cell_in_room(cell), there = world.map.cell_in_room(cell + Cell{columns, 0});
    if (!here || !there) return false;
    return here->in_passage || (there->room == here->room && !there->in_passage);
}

// If the Fip is right behind or right in front of the toy, makes the Fip play at a corner of the toy. The Fip can only
// bat to its left and right, so from the middle of its cell it wouldn't hit the toy.
void play_from_corner(DenWorld& world, ActState& acting) {
    constexpr Vec2 CORNER{42, 25};  // units from the middle of the Fip's cell
    DenFip& fip = world.fip;
    const Vec2 to_toy = world.map.middle(fip.errand.thing) - fip.at;
    const Use::Kind use = fip.errand.thing_id->use->kind;
    const bool needs_contact = use == Use::Kind::bat || use == Use::Kind::scratch || use == Use::Kind::sniff;
    const bool is_beside = std::abs(to_toy.x) >= 0.5;
    if (is_on_wall(*world.map.item(fip.errand.thing)) || !needs_contact || is_beside) return;
    // The Fip moves away from the side that it faces. If there is a wall on the other side, it turns round first.
    if (!has_floor_beside(world, -fip.dir)) fip.dir = -fip.dir;
    acting.home_offset = {-CORNER.x * fip.dir, to_toy.y > 0 ? CORNER.y : -CORNER.y};
    fip.leap_to_new_place();
}

// Returns the free cell in which the Fip gets off a thing. This is the cell from which it came. If that isn't free or
// isn't known, it is the frontmost free cell beside the Fip.
std::optional<Cell> find_exit_cell(const DenWorld& world) {
    const Cell here = world.fip.nearest_cell();
    std::vector<Cell> free;
    for (const Cell dir : GRID_DIRS)
        if (world.map.is_free_in_room(here + dir)) free.push_back(here + dir);
    if (free.empty()) return {};
    if (const auto& entry = world.fip.acting->entry_feet)
        for (const Cell cell : free)
            if (feet_on(cell) == *entry) return cell;
    return *std::ranges::max_element(free, {}, &Cell::y);
}

// Returns the left end of a window's sill, in world units.
Vec2 sill_of(const DenWorld& world, const DenItem& window, int room) {
    const double left = cell_corner(world.map.first_column(room) + window.x, 0).x;
    const double width = footprint(window).w * CELL_WIDTH;
    const double higher = window.id == "rain_window" ? 9 : 0;  // units that this window's sill is above the others'
    return {left + 8 + 0.16 * (width - 16), HANGING_Y + HANGING_HEIGHT + 2 - higher};
}

// Returns where a spot of the thing that the Fip uses is, as an offset from the Fip's home. If the thing has no such
// spot, returns the Fip's current offset.
Vec2 offset_of(const DenWorld& world, const Spot& spot) {
    const ActState& acting = *world.fip.acting;
    const DenItem* item = used_item(world);
    const bool is_on_thing = item && thing_under_fip(world);
    double x_direction = world.fip.dir;  // the direction in which x grows: 1 is right, −1 left
    if (is_on_thing) x_direction = is_mirrored(*item) ? -1 : 1;
    const auto from_home = [&](Vec2 place) { return place - home_place(world); };
    switch (spot.kind) {
        case Spot::here: return acting.offset;
        case Spot::offset: return {spot.by.x * x_direction, spot.by.y};
        case Spot::home: return {};
        case Spot::entry: return acting.entry_feet ? from_home(*acting.entry_feet) : Vec2{};
        case Spot::exit: return acting.exit_cell ? from_home(feet_on(*acting.exit_cell)) : acting.offset;
        case Spot::sill: return item ? from_home(sill_of(world, *item, world.fip.errand.thing.room)) : acting.offset;
        default: break;
    }
    const auto offset = item ? spot_offset(item->id, spot.kind) : std::nullopt;
    return offset ? Vec2{offset->x * x_direction, offset->y} : acting.offset;
}

void face(DenWorld& world, Facing where) {
    constexpr double MIN_DISTANCE = 3;  // units; the Fip doesn't turn towards a finger that is nearer to its middle
    DenFip& fip = world.fip;
    const DenItem* item = used_item(world);
    switch (where) {
        case Facing::unchanged: break;
        case Facing::thing:
            if (item) fip.face_column(world.map.middle(fip.errand.thing).x);
            break;
        case Facing::finger: {
            const auto x = fip.acting->finger_x;
            if (x && std::abs(*x - fip.shown_feet.x) > MIN_DISTANCE) fip.dir = *x < fip.shown_feet.x ? -1 : 1;
            break;
        }
        case Facing::turn_round: fip.dir = -fip.dir; break;
        case Facing::as_thing:
            if (item) fip.dir = is_mirrored(*item) ? -1 : 1;
            break;
        case Facing::right: fip.dir = 1; break;
        case Facing::left: fip.dir = -1; break;
    }
    // The Fip never faces a side wall while it plays with a thing from its own cell.
    const bool is_in_own_cell = !thing_under_fip(world) && fip.acting->home_offset == Vec2{};
    const bool plays_from_cell = item && !is_on_wall(*item) && is_in_own_cell;
    if (plays_from_cell && !has_floor_beside(world, fip.dir)) fip.dir = -fip.dir;
}

// ---- steps

// Makes the Fip run after its ball, to the cell from which it can go on playing. If the ball didn't roll away, makes
// the Fip lunge at it.
void begin_chase(DenWorld& world) {
    DenFip& fip = world.fip;
    ActState& acting = *fip.acting;
    const Cell here = fip.nearest_cell();
    const auto goal = acting.chase_cell;
    const bool is_next_cell = goal && std::abs(goal->x - here.x) + std::abs(goal->y - here.y) == 1;
    const bool can_run = is_next_cell && !world.map.is_blocked(*goal);
    if (!can_run) {
        acting.chase_cell.reset();
        face(world, Facing::thing);
        acting.step_end = {LUNGE * fip.dir, 0};
        return;
    }
    acting.chase_start = fip.at;
    acting.step_end = {};
    if (acting.home_offset != Vec2{}) fip.leap_to_new_place();
    acting.home_offset = {};
    fip.face_column(goal->x);
}

void begin_step(DenWorld& world) {
    constexpr double FAR_HOP = 16;  // units
    ActState& acting = *world.fip.acting;
    const Move& move = acting.playback.step().move;
    face(world, move.face);
    if (move.from_entry) acting.offset = offset_of(world, Spot::entry);
    acting.step_start = acting.offset;
    acting.exit_cell = move.to.kind == Spot::exit ? find_exit_cell(world) : std::nullopt;
    acting.step_end = offset_of(world, move.to);
    acting.in_front = move.in_front;
    // In a far hop, the Fip faces in the direction of the hop.
    const double way_x = acting.step_end.x - acting.step_start.x;
    if (move.hop > 0 && std::abs(way_x) > FAR_HOP) world.fip.dir = way_x < 0 ? -1 : 1;
    if (move.chase) begin_chase(world);
}

void end_step(DenWorld& world) {
    ActState& acting = *world.fip.acting;
    const Move& move = acting.playback.step().move;
    const auto arrive_in = [&](Cell cell) {
        enter_cell(world, cell);
        save_fip_place(world, cell);
        acting.offset = {};
    };
    if (acting.chase_start) {
        arrive_in(*acting.chase_cell);
        acting.chase_start.reset();
        acting.chase_cell.reset();
        play_from_corner(world, acting);
    }
    if (acting.exit_cell) {
        arrive_in(*acting.exit_cell);
        acting.entry_feet.reset();
    }
    acting.hop_height = 0;
    if (move.hop > 0 && move.land_squash > 0) squash_on_landing(world, move.land_squash);
}

// Moves the Fip according to the progress of the current step.
void move_in_step(DenWorld& world, double dt) {
    ActState& acting = *world.fip.acting;
    const ActPlayback& playback = acting.playback;
    const Move& move = playback.step().move;
    const double progress = playback.progress();
    acting.offset = acting.step_start + (acting.step_end - acting.step_start) * playback.eased_progress();
    acting.hop_height = move.hop * std::sin(PI * progress);
    // A step from Spot::entry normally brings the Fip from the floor onto the thing. But if the Fip was already on the
    // thing when the activity began, it isn't drawn in front of the thing.
    const bool was_on_thing = move.from_entry && !acting.entry_feet;
    acting.in_front = move.in_front && progress < move.in_front_until && !was_on_thing;
    if (acting.chase_start) {
        const Vec2 way = column_and_row(*acting.chase_cell) - *acting.chase_start;
        world.fip.at = *acting.chase_start + way * progress;
    }
    if (playback.step().pose == FipPose::walk) world.fip.walk_phase += dt;
}

// Starts the reaction, the sound and the sign that are due in a step.
void give_cues(DenWorld& world, const Step& step, const ActPlayback::Due& due) {
    constexpr double BEAT_SIGN_CHANCE = 0.7;  // probability that the sign appears at a beat
    const auto& [reaction, sound, sign] = step.cues;
    if (due.reaction && reaction.what != Reaction::none) start_reaction(world, reaction.what, reaction.strength);
    if (due.sound && !sound.name.empty()) world.play_sound(sound.name);
    if (!due.sign || sign == Sign::none) return;
    const bool has_beats = step.timing.beat_secs != 0;
    if (!has_beats || world.random() < BEAT_SIGN_CHANCE) show_sign(world, sign);
}

// ---- the end

void log_act(DenWorld& world, bool interrupted) {
    const ActPlayback& playback = world.fip.acting->playback;
    const ActPlan& plan = playback.plan;
    DenLog::Played played{.act = plan.act, .variant = plan.variant->name, .steps = {}, .interrupted = interrupted};
    for (size_t i = 0; i <= playback.index && i < plan.steps.size(); i++)
        played.steps.push_back(plan.steps[i].step->name);
    world.log.played.add(std::move(played));
}

// Has to be called before the Fip's place changes abruptly. Stores the thing that the Fip leaves in DenFip::leap_from.
// The animation of the leap begins later, in update_shown_feet() in world.cpp.
void prepare_leap(DenWorld& world) {
    auto& leap_from = world.fip.leap_from;
    const bool leaves_thing = leap_from && *leap_from;
    if (!leaves_thing) leap_from = thing_under_fip(world).value_or(DenFip::FLOOR);
}

// Ends an activity after its last step. Returns the errand that the Fip has finished.
Errand end_act(DenWorld& world) {
    DenFip& fip = world.fip;
    constexpr bool interrupted = false;
    log_act(world, interrupted);
    prepare_leap(world);
    fip.acting.reset();
    fip.state = resting;
    world.idle.restart_wait();
    return std::exchange(fip.errand, {});
}

// Awards the achievement "explorer" once the Fip has used enough different things.
void award_explorer(DenWorld& world) {
    Save& save = world.save;
    const auto is_thing = [](const auto& use) { return ThingId::find(use.first).has_value(); };
    const auto things_used = std::ranges::count_if(save.stats.uses, is_thing);
    if (things_used < THINGS_FOR_EXPLORER || !save.achievements.add("explorer")) return;
    world.pending_news.toasts.push_back("Den explorer! " + fip_name(save.fip_look()) + " has tried 3 things");
    world.play_sound("win");
}

void add_rooms_due(DenWorld& world) {
    Save& save = world.save;
    bool is_den_changed = false;
    for (const std::string_view id : rooms_to_add(save)) {
        if (!add_room(save.den, save.inventory, id)) continue;
        world.pending_news.new_rooms.push_back(id);
        is_den_changed = true;
    }
    if (is_den_changed) world.on_den_changed(ChangedBy::game);
}

// Raises the need that the thing meets. A treat raises `food` in addition. Returns whether the Fip ate a treat.
bool raise_needs(DenWorld& world, const Errand& done) {
    Save& save = world.save;
    const Use& use = *done.thing_id->use;
    double gain = raise_need(save, use.need, use_gain(use, done.directed));
    const bool eats_treat = done.with_treat && save.inventory.treats > 0;
    if (eats_treat) {
        save.inventory.treats--;
        gain += raise_need(save, Need::food, TREAT_FOOD);
        world.play_sound("buy");
    }
    show_gain(world, use.need, gain);
    return eats_treat;
}

void finish_use(DenWorld& world) {
    DenFip& fip = world.fip;
    const bool dashes = fip.acting->playback.plan.variant->dashes_after;
    const Errand done = end_act(world);
    fip.just_used = true;
    fip.happy_seconds_left = HAPPY_AFTER_USE;
    const int hearts = done.directed ? 3 : 2;
    show_hearts(world, hearts);

    const bool ate_treat = raise_needs(world, done);
    world.save.stats.uses[done.thing_id.text()]++;
    award_explorer(world);
    add_rooms_due(world);
    world.pending_news.save_changed = true;
    world.pending_news.events.push_back(
        {.type = daily::Event::Type::use, .id = done.thing_id, .directed = done.directed, .treat = ate_treat});

    if (done.thing_id->use->kind != Use::Kind::sleep) world.play_sound("purr");
    if (done.thing_id == "feather_spring") world.bubble = PlayBubble{.thing = done.thing};
    if (dashes) dash_across_room(world);
}

// Raises the need for love after a cuddle, or the need for play after a game with the wand.
void finish_time_with_human(DenWorld& world, SelfAct act) {
    const bool is_wand = act == SelfAct::wand;
    const Need need = is_wand ? Need::play : Need::love;
    world.pending_news.events.push_back({.type = is_wand ? daily::Event::Type::wand : daily::Event::Type::cuddle});
    world.fip.happy_seconds_left = HAPPY_AFTER_HUMAN;
    show_hearts(world, 3);
    show_gain(world, need, raise_need(world.save, need, GAIN_WITH_HUMAN));
    world.pending_news.save_changed = true;
}

void finish_self_act(DenWorld& world) {
    using Event = daily::Event;
    DenFip& fip = world.fip;
    const bool dashes = fip.acting->playback.plan.variant->dashes_after;
    const SelfAct act = end_act(world).self_act;
    if (dashes) dash_across_room(world);

    std::vector<Event>& events = world.pending_news.events;
    if (act == SelfAct::sunbeam) events.push_back({.type = Event::Type::rest, .kind = Event::Kind::sunbeam});
    if (act == SelfAct::nap) events.push_back({.type = Event::Type::rest, .kind = Event::Kind::nap});
    if (act == SelfAct::wand || act == SelfAct::cuddle) finish_time_with_human(world, act);

    if (!fip.next_act || !fip.is_resting()) return;
    const SelfAct next = *fip.next_act;
    fip.next_act.reset();
    begin_self_act(world, {.act = next});
}

}  // namespace

void begin_use(DenWorld& world, Arrival arrival) {
    constexpr double MEOW_CHANCE = 0.5;  // probability that the Fip meows before it eats
    DenFip& fip = world.fip;
    const DenItem* item = world.map.item(fip.errand.thing);
    const bool is_still_there = item && item->id == fip.errand.thing_id && item->id->use;
    if (!is_still_there) return world.stop_fip();
    const Use& use = *item->id->use;
    if (item->id->used_from() == Thing::UsedFrom::beside) fip.face_column(world.map.middle(fip.errand.thing).x);
    if (use.kind == Use::Kind::sleep) fip.dir = item->turn_steps == 1 ? -1 : 1;
    if (use.kind == Use::Kind::eat && world.random() < MEOW_CHANCE) world.play_sound("meow");
    fip.state = using_thing;

    ActState acting;
    if (arrival == Arrival::on_foot && fip.previous_cell) {
        const Cell previous = *fip.previous_cell;
        // If the Fip was on another bed, it leaps from there straight to this one.
        if (!world.map.is_blocked(previous)) acting.entry_feet = feet_on(previous);
        else if (thing_under_fip(world)) fip.leap_from = world.map.object_on(previous);
    }
    play_from_corner(world, acting);
    // On a rug, the Fip moves up to half a step towards the rug's middle, because a round rug doesn't fill its corner
    // cells.
    if (item->id->layer == Thing::Layer::floor) {
        const double to_middle = CELL_WIDTH * (world.map.middle(fip.errand.thing).x - fip.at.x);
        acting.home_offset.x = std::clamp(to_middle, -HALF_STEP, HALF_STEP);
        fip.leap_to_new_place();
    }
    const double secs = fip.errand.directed ? use.seconds : std::max(MIN_IDLE_SECS, use.seconds * IDLE_TIME_FACTOR);
    begin_act(world, {.act = act_for_thing(item->id), .min_secs = secs}, std::move(acting));
}

// Returns the column from which the human's arm reaches into the den, counted from the Fip's column. It is positive to
// the right of the Fip and negative to the left. The arm with the wand comes from in front of the Fip, and the hand
// from behind it. Returns 0 for activities without the human.
static int arm_column(SelfAct act, int dir) {
    if (act == SelfAct::wand) return 2 * dir;
    return act == SelfAct::cuddle ? -dir : 0;
}

// Returns how far the Fip has to move away from a side wall, in units. A Fip that is stretched out needs more room than
// its cell has. The result is positive if the Fip moves to the right, and negative if it moves to the left.
static double shift_from_wall(const DenWorld& world, SelfAct act) {
    const bool stretches_out =
        act == SelfAct::stretch || act == SelfAct::loaf || act == SelfAct::sunbeam || act == SelfAct::sprawl;
    if (!stretches_out) return 0;
    if (!has_floor_beside(world, -1)) return HALF_STEP;
    return has_floor_beside(world, 1) ? 0 : -HALF_STEP;
}

void begin_self_act(DenWorld& world, const SelfActRequest& request) {
    DenFip& fip = world.fip;
    if (fip.state == hopping) return;
    world.stop_fip();
    fip.errand = {.purpose = Errand::Purpose::self_act, .self_act = request.act, .directed = request.directed};
    fip.state = doing_self_act;
    // The Fip turns round if the human's arm would come out of a wall.
    if (!has_floor_beside(world, arm_column(request.act, fip.dir))) fip.dir = -fip.dir;
    if (request.act == SelfAct::wand) world.play_sound("meow");
    begin_act(world,
              {.act = act_of(request.act),
               .min_secs = SELF_ACT_SECS[size_t(request.act)],
               .variant = request.variant,
               .tapped_again = request.tapped_again},
              {.home_offset = {shift_from_wall(world, request.act), 0}, .finger_x = request.finger_x});
}

void step_act(DenWorld& world, double dt) {
    ActPlayback& playback = world.fip.acting->playback;
    const ActPlayback::Due due = playback.advance(dt);
    move_in_step(world, dt);
    give_cues(world, playback.step(), due);
    if (!due.step_ended) return;
    end_step(world);
    playback.next();
    if (!playback.is_done()) return begin_step(world);
    if (world.fip.state == using_thing) finish_use(world);
    else finish_self_act(world);
}

void interrupt_act(DenWorld& world) {
    DenFip& fip = world.fip;
    prepare_leap(world);
    constexpr bool interrupted = true;
    if (fip.acting) log_act(world, interrupted);
    fip.acting.reset();
    if (fip.state == hopping) return;
    const Cell here = fip.nearest_cell();
    fip.at = column_and_row(here);
    if (here == fip.cell) return;
    enter_cell(world, here);
    save_fip_place(world, here);
}

// ---- where the Fip is

std::optional<ThingRef> thing_under_fip(const DenWorld& world) {
    const DenFip& fip = world.fip;
    if (fip.state == walking || fip.state == hopping) return {};
    const auto thing = world.map.object_on(fip.nearest_cell());
    if (!thing) return {};
    const auto& carried = world.decorator.carried;
    if (carried && carried->thing == thing) return {};
    const bool has_seat = seat_offset(world.map.item(*thing)->id).has_value();
    return has_seat ? thing : std::nullopt;
}

Vec2 fip_feet(const DenWorld& world) {
    const Vec2 at = home_place(world);
    return world.fip.acting ? at + world.fip.acting->offset : at;
}

void turn_to_head_end(DenWorld& world) {
    DenFip& fip = world.fip;
    const auto bed = thing_under_fip(world);
    const int head_end = bed ? head_side(world.map.item(*bed)->id) : 0;  // 0: the bed has none
    if (!head_end) return;
    // While the Fip gets into the bed or turns round in it, it may face either way.
    if (fip.acting && (fip.acting->in_front || fip.acting->playback.step().pose == FipPose::walk)) return;
    fip.dir = is_mirrored(*world.map.item(*bed)) ? -head_end : head_end;
}

double fip_lift(const DenWorld& world) {
    constexpr double HOP_HEIGHT = 26;
    const DenFip& fip = world.fip;
    if (fip.state == hopping) return HOP_HEIGHT * std::sin(PI * fip.hop.progress());
    return fip.acting ? fip.acting->hop_height : 0;
}

void squash_on_landing(DenWorld& world, double squash) {
    constexpr double HARD_LANDING = 0.15;  // minimum squash at which the landing raises dust
    world.fip.squash = {std::max(world.fip.squash.value, squash), 0};
    if (squash >= HARD_LANDING) show_dust(world, fip_feet(world), squash);
}

}  // namespace tuft::den
