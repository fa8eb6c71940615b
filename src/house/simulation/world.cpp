#include "house/simulation/world.h"

#include "base/hash.h"
#include "rules/motion.h"
#include "rules/world/clock.h"

namespace tuft::house {

static constexpr int64_t LATER = 10;  // game minutes: who looks away for longer doesn't see the human go from one thing to the next

static constexpr double LONG_NAP = 240;  // seconds, when the player asked for it

// It comes in through its flap.
HouseWorld::HouseWorld(Save& s, Random chance, double now, DecorLevel decor_level)
    : save(s), map(s.house.seed, decor_level), nap_places(find_nap_places(map)), random(std::move(chance)) {
    const Cell flap = map.plan.den_door;
    fip.at = {double(flap.x), double(flap.y)};
    fip.path = {{flap.x, flap.y + 1}};
    fip.shown_feet.jump_to(fip.floor_feet());
    read_clock(now);
    delay_idle();
}

void HouseWorld::place_fip(Cell cell, int on) {
    level = on;
    fip.nap.reset();
    fip.at = {double(cell.x), double(cell.y)};
    fip.path.clear();
    fip.shown_feet.jump_to(fip.floor_feet());
    then_ = {};
    pending_news.level_changed = true;
}

void HouseWorld::step(double dt, double now) {
    t += dt;
    read_clock(now);
    human.step(dt);
    for (double* left : {&fip.happy_left, &fip.puzzled_left, &fip.calling_left}) *left = std::max(0.0, *left - dt);
    if (fip.nap) sleep(dt);
    else if (fip.is_walking()) walk(dt);
    fip.shown_feet.step(fip.actual_feet(), dt);
    if (!fip.shown_feet.is_leaping()) fip.leaving_piece = nullptr;
    if (marker && (marker->t += dt) > Marker::SECONDS) marker.reset();
    effects.step(dt);
    idle.step(*this, dt);
}

// What follows from the game's clock changes with its minute, and when the human is called.
void HouseWorld::read_clock(double now) {
    now_ = now;
    const int64_t minute = game_minute(now, save);
    const auto& call = save.clock.meow_call;
    const double called = call && call->from <= now && now < call->until ? call->until : 0;
    if (minute == minute_ && called == called_) return;
    const bool sees_it = std::abs(minute - minute_) <= LATER;
    minute_ = minute, called_ = called;
    sky = sky_at(now, save);
    human.set_activity(map, human_now(save, now), sees_it, fip.is_still_on_floor() ? std::optional(HouseCell{fip.cell(), level}) : std::nullopt);
    const auto found = daily::present_at(save, now);
    if (!found) lying_.reset();
    else if (!lying_ || lying_->slot != found->slot) lying_ = place_present(*found, map);
}

uint64_t HouseWorld::change_key() const { return hash_of(minute_, called_); }

void HouseWorld::call_human(std::string_view room) {
    start_meow_call(save, now_, room);
    pending_news.save_changed = true;
    play_sound("meow");
    fip.calling_left = fip.happy_left = 1.5;
    read_clock(now_);
}

// ---- ways

void HouseWorld::walk(double dt) {
    const WalkStep step = house_walk_step(fip.at.x, fip.at.y, fip.path[0].x, fip.path[0].y, dt);
    fip.at = {step.x, step.y};
    if (step.dir) fip.dir = step.dir;
    fip.walk_phase += step.walk_phase_step;
    if (!step.arrived) return;
    fip.path.erase(fip.path.begin());
    if (fip.path.empty()) arrive();
}

void HouseWorld::arrive() {
    if (const auto then = std::exchange(then_, {})) then();
}

void HouseWorld::no_way(std::optional<Cell> at) {
    play_sound("hmm");
    fip.puzzled_left = 1.3;
    if (at) marker = Marker{*at, 0, true};
}

bool HouseWorld::walk_to(std::span<const Cell> goals, std::function<void()> then, std::optional<Cell> marked_cell) {
    if (then && then_ && fip.is_walking() && std::ranges::equal(goals, goals_)) {
        hurry(std::move(then));
        return true;
    }
    std::vector<Cell> path = map.find_path(level, fip.cell(), goals, Walker::fip, human.standing_cell());
    if (path.empty()) return false;
    wake();
    if (!fip.is_walking()) path.erase(path.begin());  // else it finishes the step that it is in
    fip.path = std::move(path);
    then_ = std::move(then);
    goals_.assign(goals.begin(), goals.end());
    if (marked_cell) marker = Marker{*marked_cell};
    if (fip.path.empty()) arrive();
    return true;
}

// Who asks again for what the Fip is on its way to gets it at once.
void HouseWorld::hurry(std::function<void()> then) {
    const Cell end = fip.path.back();
    fip.at = {double(end.x), double(end.y)};
    fip.path.clear();
    fip.shown_feet.glide_to(fip.floor_feet());
    then_ = std::move(then);
    arrive();
}

// ---- naps

const NapPlace* HouseWorld::nap_place_at(Cell cell, const Piece* piece) const {
    const auto found = std::ranges::find_if(nap_places, [&](const NapPlace& place) {
        return is_usable(place) && (place.piece ? place.piece == piece : place.cell == cell);
    });
    return found == nap_places.end() ? nullptr : &*found;
}

const NapPlace* HouseWorld::nap_place_for(const Hotspot& spot) const {
    const Piece* piece = map.piece_of(spot);
    const auto found = std::ranges::find_if(nap_places, [&](const NapPlace& place) { return piece && place.piece == piece && is_usable(place); });
    return found == nap_places.end() ? nullptr : &*found;
}

bool HouseWorld::go_to_nap(const NapPlace& place, bool directed) {
    if (fip.nap && fip.nap->place == &place) {  // it's there already
        if (directed) fip.nap->seconds = std::max(fip.nap->seconds, LONG_NAP);
        return true;
    }
    std::vector<Cell> goals = {place.cell};
    if (place.piece) goals = map.free_cells_beside(*place.room, *place.piece);
    const auto begin = [this, &place, directed] { begin_nap(place, directed); };
    if (walk_to(goals, begin, directed ? std::optional(place.cell) : std::nullopt)) return true;
    if (directed) no_way(place.cell);
    return false;
}

void HouseWorld::begin_nap(const NapPlace& place, bool directed) {
    fip.face_column(place.fip_feet.x / CELL_SIZE - 0.5);
    fip.nap = Nap{&place, place.piece ? -Nap::HOP_SECONDS : 0, directed ? LONG_NAP : 22 + 16 * random()};
    if (place.piece) play_sound("jump");
    else pending_news.events.push_back({.type = daily::Event::Type::nap, .spot = place.spot->id});
}

void HouseWorld::sleep(double dt) {
    Nap& nap = *fip.nap;
    const bool hopped = nap.is_hopping();
    nap.t += dt;
    if (hopped && !nap.is_hopping()) pending_news.events.push_back({.type = daily::Event::Type::nap, .spot = nap.place->spot->id});
    if (!nap.is_hopping() && (nap.t > nap.seconds || !nap.place->is_usable_under(sky))) wake();
}

void HouseWorld::wake() {
    if (!fip.nap) return;
    fip.leaving_piece = fip.nap->place->piece;
    fip.nap.reset();
    fip.shown_feet.glide_to(fip.floor_feet());
    fip.happy_left = 0.9;
}

void HouseWorld::hearts(Vec2 at, int count) {
    for (int i = 0; i < count; i++) {
        const Vec2 offset{(i - (count - 1) / 2.0) * 10, -6.0 * i};
        effects.add({.kind = ParticleKind::heart, .at = at + offset, .velocity = {0, -24}, .size = 7,
                     .colour = PALETTE.rose_deep, .life = 1.3, .delay = 0.15 * i});
    }
}

void HouseWorld::purr(Vec2 heart) {
    fip.happy_left = 1.6;
    play_sound("purr");
    hearts(heart);
}

// ---- presents

const LyingPresent* HouseWorld::available_present() const { return lying_ && !fip.carried_present && human.level == 0 && human_takes_presents() ? &*lying_ : nullptr; }

bool HouseWorld::human_takes_presents() const {
    const bool on_reachable_floor = human.level == 0 || human.level == level;
    const bool in_open_room = !human.spot.room || map.is_open(*human.spot.room);
    return human.is_available() && on_reachable_floor && in_open_room;
}

std::vector<Cell> HouseWorld::near_human() const {
    const Cell at = human.cell();
    std::vector<Cell> cells;
    if (human.level != level) return cells;
    if (map.is_walkable(at, level)) cells.push_back(at);
    for (const Cell way : GRID_DIRS)
        if (map.is_walkable(at + way, level)) cells.push_back(at + way);
    return cells;
}

// Beside or before them, where both are seen; only where that can't be, behind them.
bool HouseWorld::walk_to_human(const std::function<void()>& then) {
    const Cell at = human.cell();
    const std::vector<Cell> near = near_human();
    std::vector<Cell> seen;
    for (const Cell cell : near)
        if (cell != at && cell.y >= at.y && map.room_at(cell, level) == map.room_at(at, level)) seen.push_back(cell);
    return walk_to(seen, then) || walk_to(near, then);
}

bool HouseWorld::can_bring_present() const {
    const LyingPresent* lies = available_present();
    return lies && level == 0 && !near_human().empty() && !map.find_path(0, fip.cell(), {&lies->cell, 1}).empty();
}

bool HouseWorld::fetch_present(bool directed) {
    const LyingPresent* lies = available_present();
    if (!lies || level != 0) return false;
    const Cell cell = lies->cell;
    const auto take = [this, slot = lies->slot] {
        const LyingPresent* here = available_present();
        if (!here || here->slot != slot) return;
        fip.carried_present = CarriedPresent{here->item, slot};
        play_sound("jump");
        carry_to_human();
    };
    if (walk_to({&cell, 1}, take, directed ? std::optional(cell) : std::nullopt)) return true;
    if (directed) no_way(cell);
    return false;
}

void HouseWorld::carry_to_human() {
    if (!human_takes_presents()) {
        pending_news.toasts.push_back("Your human went off. " + fip_name(save.fip_look()) + " will keep it for later");
        return fip.carried_present.reset();
    }
    if (human.level != level) return take_stairs([this] { carry_to_human(); });
    if (walk_to_human([this] { give_present(); })) return;
    fip.carried_present.reset();
    no_way({});
}

void HouseWorld::give_present() {
    const Cell at = human.cell(), here = fip.cell();
    if (std::abs(at.x - here.x) + std::abs(at.y - here.y) > 1 || human.level != level) {
        if (++fip.carried_present->failed_tries < 4) carry_to_human();
        else fip.carried_present.reset();
        return;
    }
    const CarriedPresent given = *std::exchange(fip.carried_present, std::nullopt);
    lying_.reset();
    fip.face_column(at.x);
    fip.happy_left = 2.2;
    const auto& lines = daily::PRESENTS[size_t(given.item)].lines;
    human.speech = HouseHuman::Speech{std::string(lines[size_t(random() * double(lines.size()))]), 3.4};
    play_sound("purr");
    hearts(fip.actual_feet() - Vec2{0, 36}, 3);
    pending_news.events.push_back({.type = daily::Event::Type::present, .item = given.item, .slot = given.slot});
}

}  // namespace tuft::house
