// The Fip's ways: walking from cell to cell, hopping out of the way, and what comes when it arrives.
#include "den/life/world.h"

namespace tuft::den {

namespace {

constexpr double WONDERS = 1.4;  // seconds

}  // namespace

// False leaves a walk or hop under way as it was. Without a mark a refusal changes nothing at all;
// with one it shows the refused marker and makes the Fip wonder, which ends whatever it did in
// place.
bool DenWorld::set_off(std::span<const Cell> goals, const Errand& errand, std::optional<Vec2> mark, double pace) {
    if (fip.doing == DenFip::Doing::hops) return false;
    // One that walks first gets to the cell ahead: it never turns back inside a cell.
    const bool walking = fip.doing == DenFip::Doing::walks && !fip.way.empty();
    std::vector<Cell> way = map.way(walking ? fip.way.front() : fip.nearest(), goals);
    if (mark) marker = Marker{*mark, 0, way.empty()};
    if (way.empty()) {
        if (mark) wonder(*mark);
        return false;
    }
    // Must come before the new way and errand are set, as it clears both.
    stop();
    // The way includes the cell it starts from. Standing in 2 and bound for 4, it drops 2 and
    // keeps 3, 4; walking with 3 ahead, it starts from 3 and must keep it. Already at the goal,
    // nothing is left and it arrives at once.
    if (!walking) way.erase(way.begin());
    fip.way = std::move(way);
    fip.errand = errand;
    fip.pace = pace;
    if (fip.way.empty()) arrive(true);
    else fip.doing = DenFip::Doing::walks;
    return true;
}

// Needs a way that isn't empty; set_off() sets walks only with one.
void DenWorld::walk(double dt) {
    const Cell next = fip.way.front();
    const WalkStep step = den_walk_step(fip.at.x, fip.at.y, next.x, next.y, dt, fip.pace);
    fip.at = {step.x, step.y};
    if (step.dir) fip.turn.face(step.dir);
    fip.walked += step.walk_add;
    if (!step.arrived) return;
    fip.way.erase(fip.way.begin());
    enter(next);
    if (fip.way.empty()) arrive(true);
}

void DenWorld::enter(Cell cell) {
    fip.before = fip.cell;
    fip.cell = cell;
    fip.at = {double(cell.x), double(cell.y)};
}

void DenWorld::remember_place() {
    const auto at = map.loc(fip.nearest());
    if (!at) return;
    // In a passage it counts as standing in the room before it.
    save.den.fip = {at->r, at->link ? at->x - 1 : at->x, at->y};
    news_.changed = true;
}

void DenWorld::arrive(bool walked) {
    remember_place();
    fip.pace = 1;
    fip.doing = DenFip::Doing::rests;
    // The errand is taken out before it is acted on, so the Fip is already free when the news goes
    // out.
    const Errand errand = std::exchange(fip.errand, {});
    if (errand.kind == Errand::house) {
        fip.turn.face(1);
        news_.at_door = true;
    }
    (void)walked;
}

void DenWorld::hop(double dt) {
    fip.hop.t += dt;
    const Vec2 to{double(fip.hop.to.x), double(fip.hop.to.y)};
    if (to.x != fip.hop.from.x) fip.turn.face(to.x < fip.hop.from.x ? -1 : 1);
    const double q = fip.hop.q();
    fip.at = fip.hop.from + (to - fip.hop.from) * q;
    if (q < 1) return;
    enter(fip.hop.to);
    land(foot(fip.at));
    arrive(false);
}

// Looks through the whole den for the free cell with the fewest steps across and down, walls
// between them ignored. Of equals the first found wins: the upper one, then the one further left.
void DenWorld::hop_off() {
    const Cell here = fip.nearest();
    if (!map.blocked(here)) return;
    const auto thing = map.object_on(here);
    if (thing && map.item(*thing)->id->used_from() == Thing::UsedFrom::on) return;  // it stays on what it can sit on

    std::optional<Cell> best;
    const auto away = [&](Cell cell) { return std::abs(cell.x - here.x) + std::abs(cell.y - here.y); };
    for (int y = 0; y < map.layout().H; y++)
        for (int x = 0; x < map.layout().W; x++)
            if (const Cell cell{x, y}; !map.blocked(cell) && (!best || away(cell) < away(*best))) best = cell;
    if (!best) return;
    stop();
    fip.hop = {fip.at, *best};
    fip.doing = DenFip::Doing::hops;
    sound("hop");
}

void DenWorld::wonder(std::optional<Vec2> about) {
    sound("chirp");
    fip.asks = WONDERS;
    if (about && std::abs(about->x - fip.at.x) > 0.3) fip.turn.face(about->x < fip.at.x ? -1 : 1);
    // One that walks or hops goes on while it wonders.
    if (fip.doing != DenFip::Doing::walks && fip.doing != DenFip::Doing::hops) stop();
}

void DenWorld::land(Vec2 at, double squash) {
    // The stronger squash wins, so a light landing doesn't weaken one still under way.
    fip.squash = {std::max(fip.squash.sq, squash), 0};
    if (squash < 0.15) return;
    for (const int side : {-1, 1})
        for (const int j : {0, 1})
            effects.add({.kind = Speck::dust, .at = at + Vec2{side * (7 + 5. * j), -1 - 2. * j}, .v = {side * (26 + 14 * j) * (0.6 + squash), -6 - 6. * j},
                         .size = 2 + 0.8 * j, .colour = "#E9D3C4", .life = 0.42 + 0.1 * j, .drag = 5});
}

}  // namespace tuft::den
