/*
 * Keeps the den's state and moves it on: step() advances the walk or hop and then the timers, and
 * shown() works out the picture without changing anything. The wishes here lead through set_off(),
 * which refuses while the Fip hops. News gathers until news() hands it over and empties it. The
 * things are copies of the saved items, so after the rooms change changed() must run to renew both
 * map and list.
 */
#include "den/life/world.h"

namespace tuft::den {

DenWorld::DenWorld(Save& s, Random random) : save(s), map(s.den), random_(std::move(random)) {
    const DenCell& at = save.den.fip;
    fip.cell = to_global(map.layout(), at.room, at.x, at.y);
    fip.at = {double(fip.cell.x), double(fip.cell.y)};
    list_things();
}

// Springs and birds start afresh, and pointers that thing() gave out earlier no longer hold.
void DenWorld::list_things() {
    things.clear();
    for (int r = 0; const DenRoom& room : save.den.rooms) {
        for (int i = 0; const DenItem& item : room.items) things.push_back({{r, i++}, item, {}, {}});
        r++;
    }
}

PlacedThing* DenWorld::thing(ThingRef ref) {
    const auto found = std::ranges::find(things, ref, &PlacedThing::ref);
    return found == things.end() ? nullptr : &*found;
}

void DenWorld::changed(bool decorated) {
    map.renew();
    list_things();
    bubble.reset();
    news_.changed = true;
    // Comes last, as it looks for free cells in the renewed map.
    if (decorated) hop_off();
}

DenNews DenWorld::news() { return std::exchange(news_, {}); }

void DenWorld::step(double dt) {
    t += dt;
    using enum DenFip::Doing;
    if (fip.doing == hops) hop(dt);
    else if (fip.doing == walks) walk(dt);
    fip.turn.step(dt);
    fip.squash = squash_step(fip.squash, dt);
    fip.happy = std::max(0.0, fip.happy - dt);
    fip.asks = std::max(0.0, fip.asks - dt);
    effects.step(dt);
    if (marker && (marker->t += dt) > Marker::SECONDS) marker.reset();
    if (bubble && (bubble->t += dt) > PlayBubble::SECONDS) bubble.reset();
}

void DenWorld::stop() {
    fip.doing = DenFip::Doing::rests;
    fip.way.clear();
    fip.errand = {};
}

// ---- wishes

bool DenWorld::go_to(Cell cell) {
    // It never stands in a thing: sent to one, it stops beside it.
    const auto thing = map.object_on(cell);
    return set_off(thing ? map.beside(*thing) : std::vector{cell}, {}, Vec2{double(cell.x), double(cell.y)});
}

bool DenWorld::use(ThingRef thing) {
    const DenItem* item = map.item(thing);
    return item && set_off(map.use_cells(thing), {.kind = Errand::use, .thing = thing, .id = item->id, .directed = true}, map.middle(thing));
}

bool DenWorld::act(SelfAct) { return false; }
bool DenWorld::feed(bool) { return false; }
void DenWorld::pat(double) {}

bool DenWorld::go_home() {
    const auto door = map.house_door();
    // With no door or no way the news says at once that it's there, so whoever waits for it isn't
    // held up. No mark is given, so no refusal is seen or heard.
    if (!door || !set_off({&*door, 1}, {.kind = Errand::house}, {})) news_.at_door = true;
    return true;
}

DenWorld::Asks DenWorld::tap(Vec2 at) {
    touched();
    // A thing without a use falls through to its cell, and go_to() then stops beside it.
    if (const auto thing = map.thing_at(at, DenMap::Layers(DenMap::objects | DenMap::walls)); thing && map.item(*thing)->id->use) use(*thing);
    else if (const auto cell = map.cell_at(at)) go_to(*cell);
    return Asks::nothing;
}

void DenWorld::touched() {}
void DenWorld::celebrate(const daily::Outcome&) {}

// ---- how it shows

FipShown DenWorld::shown() const {
    FipShown shown;
    FipOptions& figure = shown.figure;
    const Vec2 ground = foot(fip.at);
    if (save.fip) figure.m = *save.fip;
    figure.scale = DEN_FIP_SCALE;
    figure.t = t;
    // During a turn the figure keeps its old direction while turn runs from 0 to 1; once k is 1 it
    // takes the new direction with turn back at 0.
    figure.dir = fip.turn.k < 1 ? fip.turn.from : fip.turn.to;
    figure.turn = fip.turn.k < 1 ? smoothstep(fip.turn.k) : 0;
    figure.pose = FipPose::sit;
    figure.happy = fip.happy > 0;
    if (fip.doing == DenFip::Doing::walks) figure.pose = FipPose::walk, figure.walk = fip.walked;
    if (fip.doing == DenFip::Doing::hops) {
        const double q = fip.hop.q();
        figure.pose = q > 0 ? FipPose::pounce : FipPose::crouch;
        figure.k = q;
        // Highest half-way, at 26 units, and 0 at both ends. The height is taken off y alone; the
        // row stays that of the ground, so its depth doesn't change in the air.
        shown.lift = 26 * std::sin(PI * q);
    }
    figure.squash = std::clamp(fip.squash.sq, SQUASH_MIN, SQUASH_MAX) / 0.25;
    figure.x = ground.x;
    figure.y = ground.y - shown.lift;
    shown.row = fip.at.y + 1;
    // Full until the last 0.4 s, then it fades: with 0.2 s left it is 0.5.
    shown.asks = std::min(1.0, fip.asks / 0.4);
    return shown;
}

}  // namespace tuft::den
