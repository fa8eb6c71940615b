#include "den/art/item.h"

#include <algorithm>

#include "art/sky.h"
#include "den/art/shapes.h"
#include "den/art/things/table.h"
#include "figures/fip.h"
#include "platform/files.h"
#include "rules/den/grid.h"
#include "rules/den/shape.h"

namespace tuft::den {

Box box_of(const DenItem& item) {
    const Footprint size = footprint(item);
    if (hangs(item)) return {size.w * CW - 16, WIN_H};
    return {size.w * CW, size.h * CD};
}

const DenLook& DenLook::chosen() {
    static const DenLook look = {asked_for("DEN_WEB_LOOK"), asked_for("DEN_PAINTED_ITEMS"), asked_for("DEN_LIVE_LIGHT")};
    return look;
}

// ---- one thing

// Dents and light change in so large steps: each is a recording of its own.
static constexpr double DENT_STEP = 0.15, DARK_STEP = 0.1;

// Whose things these are, as far as one sees it.
static uint64_t person_key(const Save& save) {
    const HumanLook& human = save.human;
    return hash_of(key_of(save.look()), human.hstyle.index(), human.hface.index(), human.hglasses.index(), human.hair.index(), human.top.index(),
                   human.skin.index(), save.days.n);
}

void Show::sit(Ctx& c) const {
    if (instead) return instead(c);
    if (!sitter) return;
    const auto kept = c.scope();
    c.translate(seat.x, seat.y);
    sitter(c);
}

static void round_lines(Ctx& c) {
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
}

// Ends a scope, but keeps its colours and lines.
static void restore_all_but_pens(Ctx& c) {
    const auto pens = std::tuple(c.fillStyle, c.strokeStyle, c.lineWidth, c.lineCap, c.lineJoin, c.globalAlpha, c.font, c.textAlign, c.textBaseline);
    c.restore();
    std::tie(c.fillStyle, c.strokeStyle, c.lineWidth, c.lineCap, c.lineJoin, c.globalAlpha, c.font, c.textAlign, c.textBaseline) = pens;
}

// A thing with a seat, as two recordings: what lies behind the sitter and what lies in front. A painter knows only one way through its work,
// so it runs for each of them, with the other half cut away.
static void paint_around_seat(Ctx& c, const ThingArt& art, const Box& box, const Show& show) {
    constexpr Rect NOWHERE{};
    Show half = show;
    recorded(c, hash_of("behind", show.key), [&] {
        half.instead = [&](Ctx& c) { c.cut_to(NOWHERE); };
        const auto kept = c.scope();
        art.paint(c, box, half);
    });
    show.sit(c);
    recorded(c, hash_of("in front", show.key), [&] {
        bool hidden = true;
        half.instead = [&](Ctx& c) {
            restore_all_but_pens(c);
            hidden = false;
        };
        c.save();
        c.cut_to(NOWHERE);
        art.paint(c, box, half);
        if (hidden) c.restore();
    });
}

void draw_thing(Ctx& c, ThingId id, const Box& box, Show show) {
    const ThingArt& art = art_of(id);
    const std::optional<Vec2> seat = seat_on(id);
    show.seat = seat.value_or(Vec2{});
    show.key = hash_of(id.index(), box.w, box.d, show.world.look.plain, show.key);
    const auto kept = c.scope();
    round_lines(c);
    if (show.world.look.live) {
        const bool cached = std::exchange(c.cache_enabled, false);
        art.paint(c, box, show);
        c.cache_enabled = cached;
        return;
    }
    if ((art.follows & ALIVE) || c.is_recording()) return art.paint(c, box, show);

    show.spring.dn = snapped(show.spring.dn, DENT_STEP);
    show.key = hash_of(show.key, show.in_use, show.spring.dn);
    if (art.follows & LIT) show.key = hash_of(show.key, snapped(darkness(show.world.sky), DARK_STEP));
    if (art.follows & PERSONAL) show.key = hash_of(show.key, person_key(show.world.save));
    if (seat) return paint_around_seat(c, art, box, show);
    recorded(c, show.key, [&] { art.paint(c, box, show); });
}

// ---- one that is placed

// Leads to its box.
static void enter(Ctx& c, const DenItem& item, int column, const ThingSpring& spring) {
    const Vec2 at = origin_of(item, column);
    const bool on_wall = hangs(item);
    c.translate(at.x + (on_wall ? 0 : spring.ox), at.y + (on_wall ? 0 : spring.oy));
    if (mirrored(item)) c.scale(-1, 1);
    if (!on_wall) {
        c.rotate(std::clamp(spring.tilt, -0.25, 0.25) * 0.35);
        const double squash = std::clamp(spring.sq, -0.2, 0.25);
        const Vec2 by{1 + squash / 2, 1 - squash};
        c.scale(by.x, by.y);
        c.stretched = {c.stretched.x * by.x, c.stretched.y * by.y};
    }
}

void draw_item(Ctx& c, const DenItem& item, int column, const Show& show) {
    const auto kept = c.scope();
    enter(c, item, column, show.spring);
    draw_thing(c, item.id, box_of(item), show);
}

void draw_bowl_front(Ctx& c, const DenItem& item, int column, const Show& show) {
    const std::optional<Opening> opening = opening_of(item.id);
    if (!opening) return;
    const auto kept = c.scope();
    enter(c, item, column, show.spring);
    recorded(c, hash_of("bowl's front", item.id.index(), show.world.look.plain), [&] {
        constexpr double FOOT = -9.5;  // the shadow below it is there already
        const auto [at, half, rim] = *opening;
        const double side = half.x + rim, low = lerp(at.y, FOOT, 0.9);
        const auto whole = c.scope();
        c.beginPath();
        c.moveTo(at.x - side, at.y);
        c.ellipse(at.x, at.y, half.x, half.y, 0, PI, 0, true);
        c.lineTo(at.x + side, at.y);
        c.bezierCurveTo(at.x + side, low, at.x + 0.8 * side, FOOT, at.x, FOOT);
        c.bezierCurveTo(at.x - 0.8 * side, FOOT, at.x - side, low, at.x - side, at.y);
        c.clip();
        draw_thing(c, item.id, box_of(item), show);
    });
}

}  // namespace tuft::den
