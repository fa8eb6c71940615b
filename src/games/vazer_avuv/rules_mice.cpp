// The mice: when they come out, which way they run, what scares them and what a caught one is worth.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/vazer_avuv/rules.h"

namespace tuft::vazer_avuv {

static constexpr double SKIRTING = WALL_FOOT_Y + 10;  // the line along which they run home

// ---- coming out

void HuntRun::come_out(double dt) {
    const auto out = std::count_if(mice.begin(), mice.end(), [](const Mouse& mouse) { return mouse.kind == MouseKind::cheeky; });
    const size_t others = mice.size() - size_t(out);
    if (next_cheeky_ < level.cheeky.size() && play_t >= level.cheeky[next_cheeky_] && plate > 0 && out == 0) {
        next_cheeky_++;
        spawn(MouseKind::cheeky);
    }
    until_mouse_ -= dt;
    if (until_mouse_ > 0 || hush_ > 0 || others >= level.max_at_once) return;
    spawn();
    until_mouse_ = random_between(level.gap);
}

// There is always room for one that can be caught.
MouseKind HuntRun::any_kind() {
    const auto toys = std::count_if(mice.begin(), mice.end(), [](const Mouse& mouse) { return mouse.kind == MouseKind::decoy; });
    const size_t kinds = size_t(toys) + 1 < level.max_at_once ? 4 : 3;  // the decoy is the last
    double left = 0;
    for (size_t kind = 0; kind < kinds; kind++) left += level.odds[kind];
    left *= random();
    for (size_t kind = 0; kind < kinds; kind++)
        if ((left -= level.odds[kind]) <= 0) return MouseKind(kind);
    return MouseKind::plain;
}

const Mouse& HuntRun::spawn(std::optional<MouseKind> wanted) {
    const MouseKind kind = wanted ? *wanted : any_kind();
    const size_t from = any_hole();
    Mouse mouse{.id = ++last_id_,
                .kind = kind,
                .at = {holes[from].x, WALL_FOOT_Y + 3},
                .speed = level.speed * traits(kind).speed,
                .crumb = kind != MouseKind::decoy};
    mouse.home = (from + 1 + size_t(random() * double(holes.size() - 1))) % holes.size();  // another one
    mouse.beat = visual_random_between(0, 6);
    plan_path(mouse, from);
    holes[from].peek = 0.5;
    play_sound("tiny");
    return mice.emplace_back(std::move(mouse));
}

// Along the skirting, over the floor into another hole or a box, or to the plate.
void HuntRun::plan_path(Mouse& mouse, size_t from) {
    std::vector<Vec2> path = {{holes[from].x, WALL_FOOT_Y + 12}};
    const Vec2 home = {holes[mouse.home].x, SKIRTING};
    bool skirting = false;
    if (mouse.kind == MouseKind::cheeky && level.plate) {
        path.push_back(free_point());
        path.push_back(*level.plate + Vec2{14, 2});
        mouse.end = Mouse::plate;
    } else if (random() < 0.3) {
        skirting = true;
        path.push_back({lerp(holes[from].x, home.x, random_between(0.35, 0.65)), SKIRTING});
        path.push_back(home);
    } else {
        const int points = (mouse.kind == MouseKind::fast ? 1 : 2) + int(2 * random());
        for (int i = 0; i < points; i++) path.push_back(i ? free_point(path.back()) : free_point());
        if (!level.boxes.empty() && random() < 0.3) {
            const Cover& box = covers[size_t(random() * double(level.boxes.size()))];
            const double y = (box.front + box.back) / 2;
            path.push_back({random() < 0.5 ? box.x1 - 4 : box.x2 + 4, y});
            path.push_back({(box.x1 + box.x2) / 2, y});
            mouse.end = Mouse::box;
        } else {
            path.push_back(home);
        }
    }
    mouse.path = mouse.kind == MouseKind::zig ? darting(path) : path;
    mouse.stops.assign(mouse.path.size(), false);
    for (size_t i = 1; i + 1 < mouse.path.size(); i++) mouse.stops[i] = random() < traits(mouse.kind).rests * level.rests;
    if (skirting) mouse.stops[1] = true;
}

Vec2 HuntRun::free_point(std::optional<Vec2> away_from) {
    for (int i = 0; i < 30; i++) {
        const double x = random_between(36, 368);
        const Vec2 p = {x, random_between(WALL_FOOT_Y + 46, floor_end() - 36)};
        if (in_cover(p, 18) || (p.x < CHAIR.x && p.y < CHAIR.y)) continue;
        if ((level.plate && distance(p, *level.plate) < 30) || (away_from && distance(p, *away_from) < 80)) continue;
        return p;
    }
    const double x = random_between(140, 300);
    return {x, random_between(WALL_FOOT_Y + 80, floor_end() - 60)};
}

std::vector<Vec2> HuntRun::darting(const std::vector<Vec2>& path) const {
    std::vector<Vec2> points = {path[0]};
    for (size_t leg = 1; leg < path.size(); leg++) {
        const Vec2 from = path[leg - 1], along = path[leg] - from;
        const double length = along.length();
        const int darts = int(length / 52);
        for (int i = 1; i < darts; i++) {
            const Vec2 p = from + along * (double(i) / darts) + Vec2{-along.y, along.x} * ((i % 2 ? 24 : -24) / length);
            points.push_back({std::clamp(p.x, 20.0, 380.0), std::clamp(p.y, WALL_FOOT_Y + 8, floor_end() - 10)});
        }
        points.push_back(path[leg]);
    }
    return points;
}

// ---- what they do

void HuntRun::move_mouse(Mouse& mouse, double dt) {
    const Vec2 before = mouse.at;
    mouse.state_t += dt;
    mouse.alarm = std::max(0.0, mouse.alarm - dt);
    const auto become = [&](Mouse::State state) { mouse.state = state, mouse.state_t = 0; };
    switch (mouse.state) {
        case Mouse::emerges:
            if (mouse.state_t > 0.32) become(Mouse::runs);
            break;
        case Mouse::rests:
            if (mouse.state_t >= mouse.rest) become(Mouse::runs);
            break;
        case Mouse::runs: {
            const bool winds_up = mouse.kind == MouseKind::decoy;
            const double pace = winds_up ? 0.75 + 0.25 * deterministic::sin(9 * mouse.state_t) : 1;
            run_on_path(mouse, mouse.speed * dt * pace);
            break;
        }
        case Mouse::grabs:
            if (mouse.state_t <= 0.75) break;
            mouse.speed *= 1.1;
            mouse.home = any_hole();
            mouse.path = {mouse.at, free_point(mouse.at), {holes[mouse.home].x, SKIRTING}};
            mouse.stops.assign(3, false);
            mouse.next = 1;
            mouse.end = Mouse::hole;
            become(Mouse::runs);
            break;
        case Mouse::bopped:
            if (mouse.state_t <= 0.55) break;
            go_home(mouse, nearest_hole(mouse.at.x));
            mouse.speed = 230;
            become(Mouse::scampers);
            break;
        case Mouse::scampers: run_on_path(mouse, mouse.speed * dt); break;
        case Mouse::enters:
            if (mouse.state_t > 0.28) become(Mouse::gone);
            break;
        case Mouse::gone: break;
    }
    mouse.velocity = (mouse.at - before) * (1 / dt);
    if (std::abs(mouse.velocity.x) > 4) mouse.dir = mouse.velocity.x < 0 ? -1 : 1;
    const bool hidden = in_cover(mouse.at) && mouse.state != Mouse::bopped;
    mouse.shown = std::clamp(mouse.shown + (hidden ? -8 : 8) * dt, 0.0, 1.0);
}

void HuntRun::run_on_path(Mouse& mouse, double far) {
    while (mouse.next < mouse.path.size()) {
        const Vec2 to = mouse.path[mouse.next];
        const double left = distance(mouse.at, to);
        if (left > far) {
            mouse.at += (to - mouse.at) * (far / left);
            return;
        }
        mouse.at = to;
        far -= left;
        const size_t reached = mouse.next++;
        if (mouse.flees || !mouse.stops[reached]) continue;
        mouse.state = Mouse::rests;
        mouse.state_t = 0;
        mouse.rest = random_between(0.6, 1.2);
        if (visual_random() < 0.5) play_sound("tiny");
        return;
    }
    arrive(mouse);
}

void HuntRun::arrive(Mouse& mouse) {
    mouse.state_t = 0;
    if (mouse.end == Mouse::box) {
        mouse.state = Mouse::gone;
    } else if (mouse.end == Mouse::hole) {
        mouse.state = Mouse::enters;
        stolen += std::exchange(mouse.biscuit, false);
    } else {
        mouse.state = Mouse::grabs;
        if (plate == 0) return;
        plate--;
        mouse.biscuit = true;
        mouse.crumb = false;
        play_sound("crumb");
        play_sound("squeak");
        effects.add_word(mouse.at - Vec2{0, 34}, "hee!", "#7A4A7E");
    }
}

size_t HuntRun::nearest_hole(double x) const {
    size_t best = 0;
    for (size_t i = 1; i < holes.size(); i++)
        if (std::abs(holes[i].x - x) < std::abs(holes[best].x - x)) best = i;
    return best;
}

void HuntRun::go_home(Mouse& mouse, size_t hole) {
    mouse.home = hole;
    mouse.path = {mouse.at, {holes[hole].x, SKIRTING}};
    mouse.stops.assign(2, false);
    mouse.next = 1;
    mouse.end = Mouse::hole;
}

// ---- fright

void HuntRun::flee(Mouse& mouse, double faster) {
    if (mouse.state == Mouse::bopped || mouse.state == Mouse::enters || mouse.state == Mouse::gone) return;
    go_home(mouse, nearest_hole(mouse.at.x));
    mouse.speed = std::max(mouse.speed, level.speed * traits(mouse.kind).speed * faster);
    mouse.state = Mouse::runs;
    mouse.flees = true;
}

void HuntRun::startle(Vec2 at, double within) {
    for (Mouse& mouse : mice) {
        if (!catchable(mouse) || distance(mouse.at, at) >= within) continue;
        mouse.alarm = 0.5;
        flee(mouse, 1.9);
    }
}

// Who crouches too long is noticed.
void HuntRun::spook(Mouse& mouse) {
    if (fip.state != Fip::crouches || fip.crouched <= level.patience || mouse.flees || !catchable(mouse) || distance(mouse.at, fip.at) >= 170) return;
    mouse.alarm = 0.8;
    flee(mouse, 1.7);
    play_sound("squeak");
}

// ---- being caught

bool HuntRun::in_cover(Vec2 p, double around) const {
    return std::any_of(covers.begin(), covers.end(), [&](const Cover& cover) { return cover.contains(p, around); });
}

bool HuntRun::catchable(const Mouse& mouse) const {
    const bool out = mouse.state == Mouse::runs || mouse.state == Mouse::rests || (mouse.state == Mouse::emerges && mouse.state_t > 0.15);
    return out && !in_cover(mouse.at);
}

const Mouse* HuntRun::nearest_mouse(Vec2 to, double within) const {
    const Mouse* best = nullptr;
    for (const Mouse& mouse : mice)
        if (catchable(mouse) && distance(mouse.at, to) < within) within = distance(mouse.at, to), best = &mouse;
    return best;
}

Vec2 HuntRun::ahead(const Mouse& mouse, double seconds) const {
    const bool stays = mouse.state == Mouse::rests && mouse.state_t < mouse.rest - seconds;
    if (stays || (mouse.state != Mouse::runs && mouse.state != Mouse::rests && mouse.state != Mouse::emerges)) return mouse.at;
    Vec2 at = mouse.at;
    double far = mouse.speed * seconds;
    for (size_t i = mouse.next; i < mouse.path.size(); i++) {
        const double left = distance(at, mouse.path[i]);
        if (left > far) return at + (mouse.path[i] - at) * (far / left);
        at = mouse.path[i];
        far -= left;
    }
    return at;
}

void HuntRun::bop(Mouse& mouse, bool perfect) {
    mouse.state = Mouse::bopped;
    mouse.state_t = 0;
    mouse.alarm = 0;
    if (mouse.kind == MouseKind::decoy) return;
    crumbs.push_back({mouse.at + Vec2{8, -6}, std::min(level.goal - 1, caught)});
    caught++;
    biscuits_earned += perfect ? 3 : 2;
    mouse.crumb = false;
    shake = 2.5;
    play_sound("squeak");
    play_sound("crumb_later");
    const Vec2 above = mouse.at + Vec2{6.0 * fip.turn.dir, -64};  // and beside the Fip's face
    for (int i = 0; i < 3; i++) emit_heart(above);
    if (perfect) {
        perfects++;
        effects.add({.kind = ParticleKind::star,
                     .at = above,
                     .velocity = {0, -24},
                     .size = 13,
                     .colour = "#FFD97A",
                     .life = 0.8});
        emit_stars(above, 6);
    }
    if (!std::exchange(mouse.biscuit, false)) return;
    plate = std::min(3, plate + 1);
    biscuits_earned += 2;
    effects.add({.kind = ParticleKind::heart,
                 .at = mouse.at - Vec2{0, 30},
                 .velocity = {0, -20},
                 .size = 9,
                 .colour = PALETTE.rose_deep,
                 .life = 1});
}

}  // namespace tuft::vazer_avuv
