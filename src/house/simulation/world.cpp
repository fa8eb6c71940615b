/*
 * Runs the house: moves the Fip, keeps the human, the sky and the present in line with the game's
 * clock, and carries out naps, greetings and deliveries. Most actions begin with walk_to(), which
 * stores a path and a callback; step() then advances the walk, and on_arrived() runs the callback,
 * which may start a nap or another walk. The simulated place of the Fip can change at once, while
 * `shown_feet` glides after it. Results for the caller, such as toasts and events, collect in
 * `pending_news`.
 */
#include "house/simulation/world.h"

#include "base/hash.h"
#include "base/text.h"
#include "rules/motion.h"
#include "rules/world/clock.h"

namespace tuft::house {

// The nap places are found in `map`, so `map` must be declared before `nap_places` in the class:
// members are initialised in the order of their declaration.
HouseWorld::HouseWorld(Save& s, Random chance, double now, DecorLevel decor_level)
    : save(s), map(s.house.seed, decor_level), nap_places(find_nap_places(map)), random(std::move(chance)) {
    const Cell flap = map.plan.den_door;
    fip.at = {double(flap.x), double(flap.y)};
    // The Fip enters through the flap and walks one cell south. This path is set without
    // walk_to(), so no callback waits at its end.
    fip.path = {{flap.x, flap.y + 1}};
    fip.shown_feet.jump_to(fip.floor_feet());
    // This must follow the placing of the Fip, whose cell may be passed to the human as an
    // obstacle.
    update_by_clock(now);
    delay_idle();
}

void HouseWorld::step(double dt, double now) {
    t += dt;
    update_by_clock(now);
    human.step(dt);

    for (double* seconds : {&fip.happy_seconds_left, &fip.puzzled_seconds_left, &fip.calling_seconds_left})
        *seconds = std::max(0.0, *seconds - dt);
    // A nap takes precedence over walking. walk_to() ends the nap before it sets a new path.
    if (fip.nap) step_nap(dt);
    else if (fip.is_walking()) walk(dt);
    // The glide comes after the movement, so that it aims at the Fip's new place.
    fip.shown_feet.step(fip.actual_feet(), dt);
    if (!fip.shown_feet.is_leaping()) fip.leaving_piece = nullptr;

    if (marker) {
        marker->t += dt;
        if (marker->t > Marker::SECONDS) marker.reset();
    }
    effects.step(dt);
    idle.step(*this, dt);
}

// Updates the sky, the human and the present. They only change when a new minute of the game's clock begins, and when
// the Fip's call for its human begins or ends.
void HouseWorld::update_by_clock(double now) {
    constexpr int64_t MAX_PAUSE = 10;  // in game minutes
    now_ = now;
    const int64_t minute = game_minute(now, save);
    const auto& call = save.clock.meow_call;
    const bool is_called = call && call->from <= now && now < call->until;
    // The end of the call stands for the call itself, so a new call with another end also counts
    // as a change.
    const double call_end = is_called ? call->until : 0;
    // step() comes here each time, but the work below is done only after a change.
    if (minute == minute_ && call_end == call_end_) return;

    // After a longer pause, the human is at the new place at once.
    const bool human_walks = std::abs(minute - minute_) <= MAX_PAUSE;
    // The old minute had to be compared first. From minute 600 to 607 the human walks; from 600 to
    // 615 they are moved at once.
    minute_ = minute;
    call_end_ = call_end;
    sky = sky_at(now, save);

    std::optional<HouseCell> fip_in_the_way;
    if (fip.is_obstacle()) fip_in_the_way = HouseCell{fip.cell(), level};
    human.set_activity(map, human_now(save, now), human_walks, fip_in_the_way);

    const auto present = daily::present_at(save, now);
    // A present with the same slot stays where it lies. Only a new slot gets a new place.
    if (!present) lying_present_.reset();
    else if (!lying_present_ || lying_present_->slot != present->slot) lying_present_ = place_present(*present, map);
}

uint64_t HouseWorld::change_key() const { return hash_of(minute_, call_end_); }

void HouseWorld::call_human(std::string_view room) {
    start_meow_call(save, now_, room);
    pending_news.save_changed = true;
    play_sound("meow");
    fip.calling_seconds_left = fip.happy_seconds_left = 1.5;
    // The new call changes `call_end`, so the human responds now and not at the next game minute.
    update_by_clock(now_);
}

// ---- walking ----

void HouseWorld::place_fip(Cell cell, int new_level) {
    // The level and the cell change together, and the shown feet jump, because a glide between two
    // floors would make no sense. The callback of an unfinished walk is dropped without being run.
    level = new_level;
    fip.nap.reset();
    fip.at = {double(cell.x), double(cell.y)};
    fip.path.clear();
    fip.shown_feet.jump_to(fip.floor_feet());
    on_arrival_ = {};
    pending_news.fip_placed = true;
}

bool HouseWorld::walk_to(std::span<const Cell> goals, std::function<void()> then, std::optional<Cell> marked_cell) {
    // `goals_` keeps its old value after a walk, so the Fip must also be walking. A second request
    // for the same goals then finishes the walk at once, if both requests have a callback.
    const bool is_on_the_way = fip.is_walking() && std::ranges::equal(goals, goals_);
    if (is_on_the_way && then && on_arrival_) {
        finish_walk_at_once(std::move(then));
        return true;
    }
    std::vector<Cell> path = map.find_path(level, fip.cell(), goals, Walker::fip, human.standing_cell());
    // Nothing has changed so far, so a nap or an earlier walk continues if there is no way to the
    // goals.
    if (path.empty()) return false;

    wake();
    // The path begins with fip.cell(). Keep this cell if the Fip is walking, because it is still on its way there.
    if (!fip.is_walking()) path.erase(path.begin());
    fip.path = std::move(path);
    on_arrival_ = std::move(then);
    // The goals are copied because the span may refer to a local variable of the caller.
    goals_.assign(goals.begin(), goals.end());
    if (marked_cell) marker = Marker{.at = *marked_cell};
    // The Fip is already at a goal, so the callback runs before walk_to() returns. The marker is
    // set earlier, so that the callback can replace it.
    if (fip.path.empty()) on_arrived();
    return true;
}

void HouseWorld::walk(double dt) {
    const Cell next = fip.path.front();
    const WalkStep step = house_walk_step(fip.at.x, fip.at.y, next.x, next.y, dt);
    fip.at = {step.x, step.y};
    // A direction of 0 leaves the Fip facing the way it did.
    if (step.dir) fip.dir = step.dir;
    fip.walk_phase += step.walk_phase_step;
    if (!step.arrived) return;
    fip.path.erase(fip.path.begin());
    if (fip.path.empty()) on_arrived();
}

void HouseWorld::on_arrived() {
    // Empty on_arrival_ first, because the callback may send the Fip on and set it again.
    const auto callback = std::exchange(on_arrival_, {});
    if (callback) callback();
}

void HouseWorld::finish_walk_at_once(std::function<void()> then) {
    // The path must not be empty here. The callback of the earlier request is replaced, not run.
    const Cell end = fip.path.back();
    fip.at = {double(end.x), double(end.y)};
    fip.path.clear();
    fip.shown_feet.glide_to(fip.floor_feet());
    on_arrival_ = std::move(then);
    on_arrived();
}

// ---- naps ----

const NapPlace* HouseWorld::nap_place_at(Cell cell, const Piece* piece) const {
    // A place on a piece counts for all cells of the piece, a place on the floor just for its own
    // cell.
    const auto found = std::ranges::find_if(nap_places, [&](const NapPlace& place) {
        const bool is_here = place.piece ? place.piece == piece : place.cell == cell;
        return is_here && is_usable(place);
    });
    return found == nap_places.end() ? nullptr : &*found;
}

const NapPlace* HouseWorld::nap_place_for(const Hotspot& spot) const {
    const Piece* piece = map.piece_of(spot);
    if (!piece) return nullptr;
    const auto found = std::ranges::find_if(
        nap_places, [&](const NapPlace& place) { return place.piece == piece && is_usable(place); });
    return found == nap_places.end() ? nullptr : &*found;
}

static constexpr double REQUESTED_NAP_SECONDS = 240;
static constexpr double MIN_OWN_NAP_SECONDS = 22, MAX_OWN_NAP_SECONDS = 38;  // if the Fip chose to nap on its own

bool HouseWorld::go_to_nap(const NapPlace& place, bool is_requested) {
    const bool naps_there_already = fip.nap && fip.nap->place == &place;
    if (naps_there_already) {
        // The nap's time runs on from its beginning. If the Fip has napped for 20 of 30 seconds, a
        // request raises the end to 240, so 220 seconds remain.
        if (is_requested) fip.nap->seconds = std::max(fip.nap->seconds, REQUESTED_NAP_SECONDS);
        return true;
    }
    std::vector<Cell> goals = {place.cell};
    if (place.piece) goals = map.free_cells_beside(*place.room, *place.piece);
    std::optional<Cell> marked_cell;
    if (is_requested) marked_cell = place.cell;
    // The callback keeps a reference to `place`, which must therefore outlive the walk.
    if (walk_to(goals, [this, &place, is_requested] { begin_nap(place, is_requested); }, marked_cell)) return true;
    if (is_requested) show_puzzled(place.cell);
    return false;
}

void HouseWorld::begin_nap(const NapPlace& place, bool is_requested) {
    // Converts the feet's x to a column: feet in the middle of column 3 are at 3.5 cells, and 3.5
    // - 0.5 = 3.
    fip.face_column(place.fip_feet.x / CELL_SIZE - 0.5);
    constexpr double OWN_NAP_RANGE = MAX_OWN_NAP_SECONDS - MIN_OWN_NAP_SECONDS;
    const double seconds = is_requested ? REQUESTED_NAP_SECONDS : MIN_OWN_NAP_SECONDS + OWN_NAP_RANGE * random();
    // A nap on a piece begins at a negative time, which is the hop onto it. With 0.5 from
    // random(), a nap of the Fip's own choice lasts 22 + 16 * 0.5 = 30 seconds.
    fip.nap = Nap{.place = &place, .t = place.piece ? -Nap::HOP_SECONDS : 0, .seconds = seconds};
    if (place.piece) play_sound("jump");
    else report_nap(place);
}

void HouseWorld::step_nap(double dt) {
    Nap& nap = *fip.nap;
    const bool was_hopping = nap.is_hopping();
    nap.t += dt;
    if (nap.is_hopping()) return;
    // Reached once per nap on a piece, in the step in which the hop ends. Naps on the floor were
    // reported by begin_nap().
    if (was_hopping) report_nap(*nap.place);
    // wake() destroys the nap that `nap` refers to, so nothing may use it afterwards.
    if (nap.t > nap.seconds || !nap.place->is_usable_under(sky)) wake();
}

void HouseWorld::report_nap(const NapPlace& place) {
    pending_news.events.push_back({.type = daily::Event::Type::nap, .spot = place.spot->id});
}

void HouseWorld::wake() {
    if (!fip.nap) return;
    // Remember the piece before the nap is reset. step() forgets it when the leap down is over.
    fip.leaving_piece = fip.nap->place->piece;
    fip.nap.reset();
    fip.shown_feet.glide_to(fip.floor_feet());
    fip.happy_seconds_left = 0.9;
}

// ---- what the Fip shows ----

void HouseWorld::show_hearts(Vec2 at, int count) {
    for (int i = 0; i < count; i++) {
        // Centres the row of hearts: for 3 hearts, x is -10, 0 and 10, and y is 0, -6 and -12.
        // Dividing by 2.0 keeps the halves, so 2 hearts are at -5 and 5.
        const Vec2 offset{(i - (count - 1) / 2.0) * 10, -6.0 * i};
        effects.add({.kind = ParticleKind::heart, .at = at + offset, .velocity = {0, -24}, .size = 7,
                     .colour = PALETTE.rose_deep, .life = 1.3, .delay = 0.15 * i});
    }
}

void HouseWorld::purr(Vec2 heart_at) {
    fip.happy_seconds_left = 1.6;
    play_sound("purr");
    show_hearts(heart_at);
}

void HouseWorld::show_puzzled(std::optional<Cell> unreachable) {
    play_sound("hmm");
    fip.puzzled_seconds_left = 1.3;
    if (unreachable) marker = Marker{.at = *unreachable, .unreachable = true};
}

// ---- the human ----

// Returns the free cells beside the human, and their own cell if it is free.
std::vector<Cell> HouseWorld::cells_near_human() const {
    std::vector<Cell> cells;
    if (human.level != level) return cells;
    const Cell at = human.cell();
    if (map.is_walkable(at, level)) cells.push_back(at);
    for (const Cell step : GRID_DIRS)
        if (map.is_walkable(at + step, level)) cells.push_back(at + step);
    return cells;
}

// Sends the Fip to a cell beside or in front of the human, where the player can see it. If the Fip can't get to such a
// cell, sends it to any other cell near the human.
bool HouseWorld::walk_to_human(const std::function<void()>& then) {
    const Cell at = human.cell();
    const std::vector<Cell> near = cells_near_human();
    std::vector<Cell> visible;
    for (const Cell cell : near) {
        const bool is_same_room = map.room_at(cell, level) == map.room_at(at, level);
        // With the human at (4, 3), this leaves (3, 3), (5, 3) and (4, 4), but not (4, 2) behind
        // them.
        if (cell != at && cell.y >= at.y && is_same_room) visible.push_back(cell);
    }
    return walk_to(visible, then) || walk_to(near, then);
}

void HouseWorld::go_to_human() {
    if (fip.carried_present) return carry_to_human();
    const bool is_on_the_way = walk_to_human([this] { greet_human(); });
    // Without a way to the human, the Fip greets them from where it is.
    if (!is_on_the_way) greet_human();
}

void HouseWorld::greet_human() {
    if (human.is_moving()) return;
    fip.face_column(human.cell().x);
    if (human.state.asleep()) {
        pending_news.toasts.push_back("Shh… " + lower_first(human.state.label()));
        return;
    }
    pending_news.toasts.push_back(std::string(human.state.label()) + ". A scratch behind the ears!");
    purr(human.shown_feet() - Vec2{0, 60});
}

// ---- presents ----

const LyingPresent* HouseWorld::available_present() const {
    // Stricter than can_human_take_present(): a delivery begins only while the human is on the
    // ground floor, but it may continue into the basement.
    const bool can_be_brought = !fip.carried_present && human.level == 0 && can_human_take_present();
    return lying_present_ && can_be_brought ? &*lying_present_ : nullptr;
}

bool HouseWorld::can_human_take_present() const {
    const bool is_on_reachable_floor = human.level == 0 || human.level == level;
    const bool is_in_open_room = !human.spot.room || map.is_open(*human.spot.room);
    return human.is_available() && is_on_reachable_floor && is_in_open_room;
}

bool HouseWorld::can_bring_present() const {
    const LyingPresent* present = available_present();
    if (!present || level != 0 || cells_near_human().empty()) return false;
    // The path includes the Fip's own cell, so it isn't empty if the Fip already stands at the
    // present.
    return !map.find_path(0, fip.cell(), {&present->cell, 1}).empty();
}

bool HouseWorld::fetch_present(bool is_requested) {
    const LyingPresent* present = available_present();
    if (!present || level != 0) return false;
    const Cell cell = present->cell;
    // The slot is copied because `lying_present_` may be replaced during the walk.
    const auto take = [this, slot = present->slot] {
        const LyingPresent* here = available_present();
        if (!here || here->slot != slot) return;  // meanwhile, it disappeared, or the human left
        // `lying_present_` stays set until the present is given. If the Fip gives up the delivery,
        // the present can be fetched again.
        fip.carried_present = CarriedPresent{.item = here->item, .slot = slot};
        play_sound("jump");
        carry_to_human();
    };
    std::optional<Cell> marked_cell;
    if (is_requested) marked_cell = cell;
    if (walk_to({&cell, 1}, take, marked_cell)) return true;
    if (is_requested) show_puzzled(cell);
    return false;
}

void HouseWorld::carry_to_human() {
    if (!can_human_take_present()) {
        pending_news.toasts.push_back("Your human went off. " + fip_name(save.fip_look()) + " will keep it for later");
        fip.carried_present.reset();
    } else if (human.level != level) {
        // On the other floor, this method runs again from the top, because the human may have
        // moved or left meanwhile.
        take_stairs([this] { carry_to_human(); });
    } else if (!walk_to_human([this] { give_present(); })) {
        fip.carried_present.reset();
        show_puzzled({});
    }
}

void HouseWorld::follow_human_with_present() {
    constexpr int MAX_TRIES = 4;
    fip.carried_present->failed_tries++;
    // The first three failures send the Fip after the human again; the fourth ends the delivery.
    if (fip.carried_present->failed_tries < MAX_TRIES) carry_to_human();
    else fip.carried_present.reset();
}

void HouseWorld::give_present() {
    const Cell human_cell = human.cell(), fip_cell = fip.cell();
    const int steps_away = std::abs(human_cell.x - fip_cell.x) + std::abs(human_cell.y - fip_cell.y);
    // The steps count along both axes: a diagonal neighbour is 2 steps away and too far, while a
    // cell beside the human or their own cell is near enough.
    const bool has_human_left = steps_away > 1 || human.level != level;
    if (has_human_left) return follow_human_with_present();

    // Copied before the reset, because the reply and the event still need it.
    const CarriedPresent given = *fip.carried_present;
    fip.carried_present.reset();
    lying_present_.reset();
    fip.face_column(human_cell.x);
    fip.happy_seconds_left = 2.2;
    // The item's number is the index, so PRESENTS must be in the order of the items.
    const auto& replies = daily::PRESENTS[size_t(given.item)].lines;
    // The product is rounded down: with 3 replies, 0.7 gives 2.1 and so the last one. random()
    // must stay below 1.
    const std::string_view reply = replies[size_t(random() * double(replies.size()))];
    human.speech = HouseHuman::Speech{.text = std::string(reply), .secs_left = 3.4};
    play_sound("purr");
    show_hearts(fip.actual_feet() - Vec2{0, 36}, 3);
    pending_news.events.push_back({.type = daily::Event::Type::present, .item = given.item, .slot = given.slot});
}

}  // namespace tuft::house
