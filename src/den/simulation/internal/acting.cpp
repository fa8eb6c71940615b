#include "den/simulation/internal/acting.h"

#include "den/simulation/internal/answers.h"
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

// Seconds that it spends on itself, in the order of SelfAct.
constexpr double SELF_SECS[] = {3, 2.6, 5.5, 3.2, 2.6, 4, 1.8, 2.6, 6, 2.4, 2.8, 5, 1.2};
static_assert(std::size(SELF_SECS) == size_t(SelfAct::count), "each thing that it does by itself takes its time");

constexpr double LOVED = 20;                          // points for a cuddle, or for play with the wand
constexpr double TREAT = 20;                          // more food in a bowl with a treat
constexpr double SHORTER = 0.8, SHORTEST = 2.5;       // it gives less time to what nobody asked for
constexpr double LUNGE = 12;                          // units it lunges at a ball that didn't roll
constexpr double HALF_STEP = 10;                      // units that it moves over without leaping
constexpr int EXPLORED = 3;                           // different things that make an explorer

const DenItem* thing_used(const DenWorld& world) { return world.fip.state == uses ? world.map.item(world.fip.errand.thing) : nullptr; }

ActContext context_of(const DenWorld& world, bool again) {
    const Care& care = world.save.care;
    const Mood mood = care.love < 55 ? Mood::lonely : std::min({care.food, care.play, care.love}) >= 70 ? Mood::content : Mood::ok;
    const DenItem* item = thing_used(world);
    return {world.save.fip_look().trait, mood, daily::known_tricks(world.save), again, item && has_roof(item->id)};
}

void begin_step(DenWorld& world);

void begin_plan(DenWorld& world, Act act, double secs, bool again, std::string_view variant, ActState fresh) {
    if (!world.forced[size_t(act)].empty()) variant = world.forced[size_t(act)];
    if (again && variant.empty())
        for (const Variant& each : variants(act))
            if (each.again) variant = each.name;
    fresh.player = ActPlayer(make_plan(act, world.random, secs, context_of(world, again), variant));
    world.fip.acting = std::move(fresh);
    begin_step(world);
}

// ---- where a step leads

// Its seat on the thing, or where its feet are.
Vec2 home(const DenWorld& world) {
    if (const auto thing = sits_on(world))
        if (const auto seat = seat_at(*world.map.item(*thing), world.map.column(thing->room))) return *seat;
    return feet_on(world.fip.at) + (world.fip.acting ? world.fip.acting->home_offset : Vec2{});
}

// Whether the floor goes on for so many columns beside it: no side wall comes before. In the passage between two rooms there is none.
bool has_room(const DenWorld& world, int columns) {
    const Cell cell = world.fip.nearest();
    const auto here = world.map.cell_in_room(cell), there = world.map.cell_in_room(cell + Cell{columns, 0});
    return here && there && (here->in_passage || (there->room == here->room && !there->in_passage));
}

// Above or below a thing it would bat at the air: it leaps to one of the thing's corners, and plays from there.
void play_from_corner(DenWorld& world, ActState& acting) {
    constexpr Vec2 CORNER{42, 25};
    DenFip& fip = world.fip;
    const Vec2 away = world.map.middle(fip.errand.thing) - fip.at;
    const Use::Kind act = fip.errand.id->use->kind;
    const bool touches = act == Use::Kind::bat || act == Use::Kind::scratch || act == Use::Kind::sniff;
    if (is_on_wall(*world.map.item(fip.errand.thing)) || !touches || std::abs(away.x) >= 0.5) return;
    if (!has_room(world, -fip.dir)) fip.dir = -fip.dir;  // not in the wall
    acting.home_offset = {-CORNER.x * fip.dir, away.y > 0 ? CORNER.y : -CORNER.y};
    fip.leap_from = ThingRef{};
}

// A free cell beside the thing on which it is: the one from which it came, or one in front.
std::optional<Cell> way_out(const DenWorld& world) {
    const Cell here = world.fip.nearest();
    std::vector<Cell> open;
    for (const Cell dir : GRID_DIRS)
        if (world.map.free_in_room(here + dir)) open.push_back(here + dir);
    if (open.empty()) return {};
    if (world.fip.acting->came_from)
        for (const Cell cell : open)
            if (feet_on(cell) == *world.fip.acting->came_from) return cell;
    return *std::ranges::max_element(open, {}, &Cell::y);
}

Vec2 offset_to(const DenWorld& world, const Spot& spot) {
    const ActState& acting = *world.fip.acting;
    const DenItem* item = thing_used(world);
    const bool on = item && sits_on(world);
    const double side = on ? (is_mirrored(*item) ? -1 : 1) : world.fip.dir;
    const auto from_home = [&](Vec2 at) { return at - home(world); };
    switch (spot.kind) {
        case Spot::here: return acting.offset;
        case Spot::offset: return {spot.by.x * side, spot.by.y};
        case Spot::home: return {};
        case Spot::pre: return acting.came_from ? from_home(*acting.came_from) : Vec2{};
        case Spot::out: return acting.exit_cell ? from_home(feet_on(*acting.exit_cell)) : acting.offset;
        case Spot::sill: {
            if (!item) return acting.offset;
            const double left = cell_corner(world.map.column(world.fip.errand.thing.room) + item->x, 0).x, wide = footprint(*item).w * CELL_WIDTH;
            const double higher = item->id == "rain_window" ? 9 : 0;  // than the sill of the others
            return from_home({left + 8 + 0.16 * (wide - 16), HANGING_Y + HANGING_HEIGHT + 2 - higher});
        }
        default: break;
    }
    const auto place = item ? spot_on(item->id, spot.kind) : std::nullopt;
    return place ? Vec2{place->x * side, place->y} : acting.offset;
}

void face(DenWorld& world, Facing where) {
    DenFip& fip = world.fip;
    const DenItem* item = thing_used(world);
    switch (where) {
        case Facing::as_before: break;
        case Facing::thing:
            if (item) fip.look_towards(world.map.middle(fip.errand.thing).x);
            break;
        case Facing::tap:
            if (const auto x = fip.acting->tap_x; x && std::abs(*x - fip.shown_feet.x) > 3) fip.dir = *x < fip.shown_feet.x ? -1 : 1;
            break;
        case Facing::round: fip.dir = -fip.dir; break;
        case Facing::as_thing:
            if (item) fip.dir = is_mirrored(*item) ? -1 : 1;
            break;
        case Facing::right: fip.dir = 1; break;
        case Facing::left: fip.dir = -1; break;
    }
    // What lies above or below it is played with facing the room, not the wall.
    if (item && !is_on_wall(*item) && !sits_on(world) && fip.acting->home_offset == Vec2{} && !has_room(world, fip.dir)) fip.dir = -fip.dir;
}

// After the ball into the cell that it has left, or a lunge at one that lies still.
void begin_chase(DenWorld& world) {
    DenFip& fip = world.fip;
    ActState& acting = *fip.acting;
    const Cell here = fip.nearest();
    const auto to = acting.ball_left_cell;
    if (to && !world.map.blocked(*to) && std::abs(to->x - here.x) + std::abs(to->y - here.y) == 1) {
        acting.chase_from = fip.at;
        acting.to = {};
        if (std::exchange(acting.home_offset, {}) != Vec2{}) fip.leap_from = ThingRef{};
        fip.look_towards(to->x);
        return;
    }
    acting.ball_left_cell.reset();
    face(world, Facing::thing);
    acting.to = {LUNGE * fip.dir, 0};
}

void begin_step(DenWorld& world) {
    ActState& acting = *world.fip.acting;
    const Move& move = acting.player.step().move;
    face(world, move.face);
    if (move.from_pre) acting.offset = offset_to(world, Spot::pre);
    acting.from = acting.offset;
    acting.exit_cell = move.to.kind == Spot::out ? way_out(world) : std::nullopt;
    acting.to = offset_to(world, move.to);
    acting.in_front = move.front;
    // It never flies tail first.
    if (const double x = acting.to.x - acting.from.x; move.arc > 0 && std::abs(x) > 16) world.fip.dir = x < 0 ? -1 : 1;
    if (move.chase) begin_chase(world);
}

void end_step(DenWorld& world) {
    ActState& acting = *world.fip.acting;
    const Move& move = acting.player.step().move;
    const auto arrive_in = [&](Cell cell) {
        enter(world, cell);
        remember_place(world, cell);
        acting.offset = {};
    };
    if (acting.chase_from) {
        arrive_in(*acting.ball_left_cell);
        acting.chase_from.reset();
        acting.ball_left_cell.reset();
        play_from_corner(world, acting);
    }
    if (acting.exit_cell) {
        arrive_in(*acting.exit_cell);
        acting.came_from.reset();
    }
    acting.arc = 0;
    if (move.arc > 0 && move.land > 0) land(world, move.land);
}

// ---- the end

void log_played(DenWorld& world, bool cut) {
    const ActPlayer& player = world.fip.acting->player;
    DenLog::Played played{player.plan.act, player.plan.variant->name, {}, cut};
    for (size_t i = 0; i <= player.index && i < player.plan.steps.size(); i++) played.steps.push_back(player.plan.steps[i].step->name);
    world.log.played.add(std::move(played));
}

// The Fip is about to be elsewhere: settle() in world.cpp lets it leap there.
void note_end(DenWorld& world) {
    auto& ended = world.fip.leap_from;
    if (!ended || !*ended) ended = sits_on(world).value_or(ThingRef{});
}

// Clears the stage for whatever comes next, and answers what it has done.
Errand finish(DenWorld& world) {
    DenFip& fip = world.fip;
    log_played(world, false);
    note_end(world);
    fip.acting.reset();
    fip.state = rests;
    world.idle.rest();
    return std::exchange(fip.errand, {});
}

void note_progress(DenWorld& world) {
    Save& save = world.save;
    const auto known = std::ranges::count_if(save.stats.uses, [](const auto& use) { return ThingId::find(use.first).has_value(); });
    if (known >= EXPLORED && save.achievements.add("explorer")) {
        world.pending_news.toasts.push_back("Den explorer! " + fip_name(save.fip_look()) + " has tried 3 things");
        world.play_sound("win");
    }
    bool grown = false;
    for (const std::string_view id : rooms_due(save))
        if (add_room(save.den, save.inventory, id)) {
            world.pending_news.rooms.push_back(id);
            grown = true;
        }
    if (grown) world.changed(false);
}

void finish_use(DenWorld& world) {
    DenFip& fip = world.fip;
    Save& save = world.save;
    const bool dashes = fip.acting->player.plan.variant->dashes_after;
    const Errand done = finish(world);
    const Use& use = *done.id->use;
    fip.just_used = true;
    fip.happy_left = 1.8;
    hearts(world, done.directed ? 3 : 2);

    double gain = raise_need(save, use.need, use_gain(use, done.directed));
    const bool treat = done.treat && save.inventory.treats > 0;
    if (treat) {
        save.inventory.treats--;
        gain += raise_need(save, Need::food, TREAT);
        world.play_sound("buy");
    }
    say_gain(world, use.need, gain);
    save.stats.uses[done.id.text()]++;
    note_progress(world);
    world.pending_news.changed = true;
    world.pending_news.events.push_back({.type = daily::Event::Type::use, .id = done.id, .directed = done.directed, .treat = treat});
    if (use.kind != Use::Kind::sleep) world.play_sound("purr");
    if (done.id == "feather_spring") world.bubble = PlayBubble{done.thing};
    if (dashes) dash_across_room(world);
}

void finish_self(DenWorld& world) {
    using Event = daily::Event;
    DenFip& fip = world.fip;
    const bool dashes = fip.acting->player.plan.variant->dashes_after;
    const SelfAct self = finish(world).self;
    if (dashes) dash_across_room(world);
    std::vector<Event>& events = world.pending_news.events;
    if (self == SelfAct::sunbeam) events.push_back({.type = Event::Type::self, .kind = Event::Kind::sunbeam});
    if (self == SelfAct::nap) events.push_back({.type = Event::Type::self, .kind = Event::Kind::nap});
    if (self == SelfAct::wand || self == SelfAct::cuddle) {
        const bool wand = self == SelfAct::wand;
        const Need need = wand ? Need::play : Need::love;
        events.push_back({.type = wand ? Event::Type::wand : Event::Type::cuddle});
        fip.happy_left = 1.5;
        hearts(world, 3);
        say_gain(world, need, raise_need(world.save, need, LOVED));
        world.pending_news.changed = true;
    }
    if (fip.next_act && fip.resting()) begin_self(world, {.self = *std::exchange(fip.next_act, {})});
}

}  // namespace

void begin_use(DenWorld& world, bool walked_in) {
    DenFip& fip = world.fip;
    const DenItem* item = world.map.item(fip.errand.thing);
    if (!item || item->id != fip.errand.id || !item->id->use) return world.stop();  // it has gone meanwhile
    const Use& use = *item->id->use;
    if (item->id->used_from() == Thing::UsedFrom::beside) fip.look_towards(world.map.middle(fip.errand.thing).x);
    if (use.kind == Use::Kind::sleep) fip.dir = item->turn_steps == 1 ? -1 : 1;
    if (use.kind == Use::Kind::eat && world.random() < 0.5) world.play_sound("meow");
    fip.state = uses;

    ActState acting;
    if (walked_in && fip.previous_cell) {
        if (!world.map.blocked(*fip.previous_cell)) acting.came_from = feet_on(*fip.previous_cell);
        else if (sits_on(world)) fip.leap_from = world.map.object_on(*fip.previous_cell);  // from one bed it leaps straight onto the next
    }
    play_from_corner(world, acting);
    // Half a step towards the middle of a rug: the corners of a round one are bare floor.
    if (item->id->layer == Thing::Layer::floor) {
        const double to_middle = CELL_WIDTH * (world.map.middle(fip.errand.thing).x - fip.at.x);
        acting.home_offset.x = std::clamp(to_middle, -HALF_STEP, HALF_STEP);
        fip.leap_from = ThingRef{};
    }
    begin_plan(world, act_with(item->id), fip.errand.directed ? use.seconds : std::max(SHORTEST, use.seconds * SHORTER), false, {}, std::move(acting));
}

void begin_self(DenWorld& world, const SelfWish& wish) {
    DenFip& fip = world.fip;
    if (fip.state == hops) return;
    world.stop();
    fip.errand = {.what = Errand::For::self, .self = wish.self, .directed = wish.directed};
    fip.state = acts;
    // The wand comes from far on the side to which it looks, the hand from behind: from where there is room, not out of the wall.
    const int from = wish.self == SelfAct::wand ? 2 * fip.dir : wish.self == SelfAct::cuddle ? -fip.dir : 0;
    if (!has_room(world, from)) fip.dir = -fip.dir;
    // Whoever lies there at full length needs more room than one cell, too.
    const bool lies = wish.self == SelfAct::stretch || wish.self == SelfAct::loaf || wish.self == SelfAct::sunbeam || wish.self == SelfAct::sprawl;
    const double aside = !lies ? 0 : !has_room(world, -1) ? HALF_STEP : !has_room(world, 1) ? -HALF_STEP : 0;
    if (wish.self == SelfAct::wand) world.play_sound("meow");
    begin_plan(world, act_of(wish.self), SELF_SECS[size_t(wish.self)], wish.again, wish.variant, {.tap_x = wish.tap_x, .home_offset = {aside, 0}});
}

void play(DenWorld& world, double dt) {
    DenFip& fip = world.fip;
    ActState& acting = *fip.acting;
    ActPlayer& player = acting.player;
    const auto due = player.advance(dt);
    const Step& step = player.step();
    const double q = player.progress();
    acting.offset = acting.from + (acting.to - acting.from) * player.eased_progress();
    acting.arc = step.move.arc * std::sin(PI * q);
    // One that is on its thing already has nowhere to jump in from.
    acting.in_front = step.move.front && q < step.move.in_at && (acting.came_from || !step.move.from_pre);
    if (acting.chase_from) {
        const Vec2 way = column_and_row(*acting.ball_left_cell) - *acting.chase_from;
        fip.at = *acting.chase_from + way * q;
    }
    if (step.pose == FipPose::walk) fip.walk_phase += dt;

    const auto& reaction = step.cues.reaction;
    if (due.reaction && reaction.what != Reaction::none) start_reaction(world, reaction.what, reaction.strength);
    if (due.sound && !step.cues.sound.name.empty()) world.play_sound(step.cues.sound.name);
    if (due.sign && step.cues.sign != Sign::none && (step.timing.every == 0 || world.random() < 0.7)) show_sign(world, step.cues.sign);
    if (!due.over) return;
    end_step(world);
    player.next();
    if (!player.done()) return begin_step(world);
    if (fip.state == uses) finish_use(world);
    else finish_self(world);
}

void cut(DenWorld& world) {
    DenFip& fip = world.fip;
    note_end(world);
    if (fip.acting) log_played(world, true);
    fip.acting.reset();
    if (fip.state == hops) return;
    const Cell here = fip.nearest();
    fip.at = column_and_row(here);
    if (here == fip.cell) return;
    enter(world, here);
    remember_place(world, here);
}

// ---- where it is

std::optional<ThingRef> sits_on(const DenWorld& world) {
    const DenFip& fip = world.fip;
    if (fip.state == walks || fip.state == hops) return {};
    const auto thing = world.map.object_on(fip.nearest());
    const auto& held = world.decorator.carried;
    if (held && held->thing == thing) return {};
    return thing && seat_offset(world.map.item(*thing)->id) ? thing : std::nullopt;
}

Vec2 stands_at(const DenWorld& world) {
    const Vec2 at = home(world);
    return world.fip.acting ? at + world.fip.acting->offset : at;
}

void lie_right(DenWorld& world) {
    DenFip& fip = world.fip;
    const auto bed = sits_on(world);
    const int end = bed ? head_side(world.map.item(*bed)->id) : 0;
    if (!end || (fip.acting && (fip.acting->in_front || fip.acting->player.step().pose == FipPose::walk))) return;
    fip.dir = is_mirrored(*world.map.item(*bed)) ? -end : end;
}

double lifted(const DenWorld& world) {
    const DenFip& fip = world.fip;
    if (fip.state == hops) return 26 * std::sin(PI * fip.hop.progress());
    return fip.acting ? fip.acting->arc : 0;
}

void land(DenWorld& world, double squash) {
    world.fip.squash = {std::max(world.fip.squash.value, squash), 0};
    if (squash >= 0.15) dust(world, stands_at(world), squash);
}

}  // namespace tuft::den
