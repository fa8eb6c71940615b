// What the player asks of the Fip, and what the day gives it.
#include "base/palette.h"
#include "den/simulation/internal/acting.h"
#include "den/simulation/internal/signs.h"
#include "den/simulation/internal/walking.h"
#include "rules/care.h"
#include "rules/den/catalogue.h"
#include "rules/den/shape.h"

namespace tuft::den {
namespace {

constexpr double PAT = 3;           // points of love
constexpr double PAT_AGAIN = 1.2;   // seconds: who taps again so soon is swatted at

// Where a finger means the Fip.
bool on_fip(const DenFip& fip, Vec2 at) { return fip.state != DenFip::State::walks && fip.outline().contains(at); }

// The door of the house stands in the wall, above its cell.
bool on_door(Cell door, Vec2 at) {
    const double left = cell_corner(door.x, 0).x - 40, right = cell_corner(door.x + 1, 0).x + 6;
    return at.x >= left && at.x <= right && at.y >= FLOOR_Y - 92 && at.y <= FLOOR_Y;
}

bool on_bubble(const DenWorld& world, Vec2 at) {
    const auto tip = world.bubble_tip();
    return tip && std::abs(at.x - tip->x) < 41 && at.y > tip->y - 38 && at.y < tip->y + 10;
}

bool send_to(DenWorld& world, ThingRef thing, bool directed, bool treat = false) {
    const DenItem* item = world.map.item(thing);
    if (!item || !item->id->use) return false;
    const Errand errand{.what = Errand::For::use, .thing = thing, .id = item->id, .directed = directed, .treat = treat};
    return set_off(world, places_to_use(world, thing), errand, directed ? std::optional(world.map.middle(thing)) : std::nullopt);
}

}  // namespace

std::optional<Vec2> DenWorld::bubble_tip() const {
    const DenItem* item = bubble && bubble_allowed ? map.item(bubble->thing) : nullptr;
    if (!item) return {};
    return cell_corner(map.middle(bubble->thing).x + 0.5, item->y) - Vec2{0, thing_height(item->id) + 6};
}

bool DenWorld::go_to(Cell cell) {
    // It never stands in a thing: sent to one, it stops beside it.
    std::vector<Cell> goals;
    if (!map.blocked(cell)) goals = {cell};
    else if (const auto thing = map.object_on(cell)) goals = map.free_cells_beside(*thing);
    // In the sun it stretches out, whether or not it has learned to find it by itself.
    const auto sunny = sunny_cells(*this);
    const bool basks = std::ranges::find(sunny, cell) != sunny.end();
    const Errand errand = basks ? Errand{.what = Errand::For::self, .self = SelfAct::sunbeam, .directed = true} : Errand{};
    return set_off(*this, goals, errand, column_and_row(cell));
}

bool DenWorld::use(ThingRef thing, bool directed) { return send_to(*this, thing, directed); }

bool DenWorld::act(SelfAct self, bool directed) {
    if (fip.state == DenFip::State::hops) return false;
    const Errand errand{.what = Errand::For::self, .self = self, .directed = directed};
    if (fip.between_cells()) {  // first it gets to the next one
        fip.path.resize(1);
        fip.errand = errand;
        return true;
    }
    // Neither hand nor wand reaches through a roof: it comes out.
    const auto bed = self == SelfAct::wand || self == SelfAct::cuddle ? sits_on(*this) : std::nullopt;
    if (bed && has_roof(map.item(*bed)->id) && set_off(*this, map.free_cells_beside(*bed), errand, {})) return true;
    begin_self(*this, {.self = self, .directed = directed});
    return true;
}

bool DenWorld::feed(bool treat) {
    delay_idle();
    if (treat && save.inventory.treats <= 0) {
        pending_news.toasts.push_back("Your human brings treats home from the shops");
        return false;
    }
    std::optional<ThingRef> best;
    size_t shortest = 0;
    for (const PlacedThing& bowl : things) {
        if (bowl.item.id != "bowl_food") continue;
        const size_t way = map.find_path(fip.nearest(), places_to_use(*this, bowl.ref)).size();  // 0: there's none
        if (!best || (way && (!shortest || way < shortest))) best = bowl.ref, shortest = way;
    }
    if (best) return send_to(*this, *best, true, treat);
    pending_news.toasts.push_back("Put the food bowl out first (Decorate)");
    show_puzzled(*this);
    return false;
}

void DenWorld::go_to_house_door() {
    delay_idle();
    const auto door = map.house_door();
    const bool hurries = door && fip.errand.what == Errand::For::house;
    if (hurries) remember_place(*this, *door);  // there it is found when the player comes back
    if (hurries || !door || !set_off(*this, {&*door, 1}, {.what = Errand::For::house}, {})) pending_news.at_door = true;
}

void DenWorld::pat(double x) {
    fip.happy_left = 1.6;
    hearts(*this, 3);
    raise_need(save, Need::love, PAT);
    pending_news.changed = true;
    pending_news.events.push_back({.type = daily::Event::Type::pat});

    const bool tapping = fip.does(SelfAct::tap), again = tapping || t - patted_ < PAT_AGAIN;
    patted_ = t;
    if (fip.resting() || tapping) begin_self(*this, {.self = SelfAct::tap, .again = again, .tap_x = x});
    else play_sound("brrrt");
}

DenWorld::TapResult DenWorld::tap(Vec2 at) {
    delay_idle();
    if (on_bubble(*this, at)) return TapResult::spring_game;
    if (on_fip(fip, at)) {
        pat(at.x);
        return TapResult::nothing;
    }
    const auto door = map.house_door();
    if (door && on_door(*door, at)) return TapResult::house;
    const auto thing = map.thing_at(at, DenMap::Layers(DenMap::objects | DenMap::walls));
    if (thing) {
        const ThingId id = map.item(*thing)->id;
        if (id == "window_box") return TapResult::garden;
        if (id->use) {
            use(*thing);
            return TapResult::nothing;
        }
    }
    const auto cell = map.cell_at(at);
    if (cell && cell == door) return TapResult::house;
    if (cell) {
        // On a rug it kneads, right there.
        const auto rug = map.thing_at(at, DenMap::floors);
        if (rug && !map.blocked(*cell)) {
            set_off(*this, {&*cell, 1}, {.what = Errand::For::use, .thing = *rug, .id = map.item(*rug)->id, .directed = true}, column_and_row(*cell));
        } else go_to(*cell);
    } else if (thing) pending_news.toasts.push_back(std::string(map.item(*thing)->id->name) + ": just for looking at");
    return TapResult::nothing;
}

// ---- what the day gives

void DenWorld::greet() {
    if (!fip.resting()) return;
    begin_self(*this, {.self = SelfAct::tap, .variant = "happy_hop"});
    say(*this, "Hello!", 80, PALETTE.plum, true);
}

void DenWorld::show_joy(int count) {
    fip.happy_left = 2;
    hearts(*this, count);
}

void DenWorld::sparkle(int room) {
    if (room < 0 || room >= int(save.den.rooms.size())) return;
    for (int i = 0; i < 5; i++) {
        const double column = map.column(room) + save.den.rooms[size_t(room)].w * (0.15 + 0.17 * i);
        const Vec2 at = cell_corner(column, 0) - Vec2{0, i % 2 ? 60. : 30.};
        effects.add({.kind = ParticleKind::star, .at = at, .velocity = {0, -14}, .size = 6, .colour = PALETTE.butter,
                     .full_life = 0.6, .delay = 0.06 * i});
    }
}

void DenWorld::celebrate(const daily::Outcome& outcome) {
    if (!outcome.treat_flavour.empty()) {
        std::string flavour(outcome.treat_flavour);
        flavour[0] = char(flavour[0] - 'a' + 'A');
        say(*this, flavour + "!", 84, PALETTE.plum, true);
    }
    for (size_t i = 0; i < outcome.wishes.size(); i++) say(*this, "Wish granted!", 104 + 20. * double(i), PALETTE.plum, true);
    for (size_t i = 0; i < outcome.hearts.size(); i++) hearts(*this, 5);
}

void DenWorld::celebrate_day() {
    hearts(*this, 7);
    play_sound("win");
    // A happy day makes tired. One that is busy goes on.
    if (!happy_tires || fip.just_used || !(fip.resting() || fip.state == DenFip::State::acts)) return;
    begin_self(*this, {.self = SelfAct::stretch});
    fip.next_act = SelfAct::nap;
}

}  // namespace tuft::den
