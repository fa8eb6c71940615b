// The mice: when they come out, which way they run, what scares them, and what a caught mouse is worth.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/vazer_avuv/rules.h"

namespace tuft::vazer_avuv {

static constexpr double SKIRTING_RUN_Y = WALL_FOOT_Y + 10;  // y at which mice run along the skirting board
static constexpr double SCAMPER_SPEED = 230;                // speed of a mouse that was caught, in units a second

// ---- coming out

void HuntRun::spawn_when_due(double dt) {
    const auto is_cheeky = [](const Mouse& mouse) { return mouse.kind == MouseKind::cheeky; };
    const size_t cheeky_mice = size_t(std::count_if(mice.begin(), mice.end(), is_cheeky));
    const size_t other_mice = mice.size() - cheeky_mice;

    const bool is_cheeky_due = next_cheeky_ < level.cheeky_times.size() && play_t >= level.cheeky_times[next_cheeky_];
    if (is_cheeky_due && plate_biscuits > 0 && cheeky_mice == 0) {
        next_cheeky_++;
        spawn(MouseKind::cheeky);
    }

    until_spawn_ -= dt;
    if (until_spawn_ > 0 || spawn_pause_seconds_left_ > 0 || other_mice >= level.max_mice) return;
    spawn();
    until_spawn_ = random_between(level.spawn_interval);
}

// Chooses a kind at random, by the level's weights. Decoys never take the last place, so there is always room for a
// real mouse.
MouseKind HuntRun::random_kind() {
    const auto is_decoy = [](const Mouse& mouse) { return mouse.kind == MouseKind::decoy; };
    const size_t decoys = size_t(std::count_if(mice.begin(), mice.end(), is_decoy));
    const bool may_be_decoy = decoys + 1 < level.max_mice;
    const size_t kinds = may_be_decoy ? 4 : 3;  // the decoy is the last of the four
    double weight_left = 0;
    for (size_t kind = 0; kind < kinds; kind++) weight_left += level.kind_weights[kind];
    weight_left *= random();
    for (size_t kind = 0; kind < kinds; kind++) {
        weight_left -= level.kind_weights[kind];
        if (weight_left <= 0) return MouseKind(kind);
    }
    return MouseKind::plain;
}

const Mouse& HuntRun::spawn(std::optional<MouseKind> wanted) {
    const MouseKind kind = wanted ? *wanted : random_kind();
    const size_t from_hole = random_hole();
    Mouse mouse{.id = ++last_id_,
                .kind = kind,
                .at = {holes[from_hole].x, WALL_FOOT_Y + 3},
                .speed = level.mouse_speed * traits(kind).speed_factor,
                .has_crumb = kind != MouseKind::decoy};
    const size_t holes_further = 1 + size_t(random() * double(holes.size() - 1));  // never the same hole
    mouse.home_hole = (from_hole + holes_further) % holes.size();
    mouse.animation_offset = visual_random_between(0, 6);
    choose_path(mouse, from_hole);
    holes[from_hole].peek_seconds_left = 0.5;
    play_sound("tiny");
    return mice.emplace_back(std::move(mouse));
}

// ---- choosing a path

// Sends the mouse to the plate if it is cheeky. Other mice run along the skirting board to another hole, or over the
// floor to a hole or a box.
void HuntRun::choose_path(Mouse& mouse, size_t from_hole) {
    const double from_x = holes[from_hole].x;
    const Vec2 home = {holes[mouse.home_hole].x, SKIRTING_RUN_Y};
    std::vector<Vec2> path = {{from_x, WALL_FOOT_Y + 12}};
    bool follows_skirting = false;
    if (mouse.kind == MouseKind::cheeky && level.plate) {
        path.push_back(random_floor_point());
        path.push_back(*level.plate + Vec2{14, 2});
        mouse.destination = Mouse::plate;
    } else if (random() < 0.3) {
        follows_skirting = true;
        path.push_back({lerp(from_x, home.x, random_between(0.35, 0.65)), SKIRTING_RUN_Y});
        path.push_back(home);
    } else {
        add_way_over_floor(mouse, path);
    }
    mouse.path = mouse.kind == MouseKind::zigzag ? zigzag_along(path) : path;

    const double rest_chance = traits(mouse.kind).rest_factor * level.rest_chance;
    mouse.stops.assign(mouse.path.size(), false);
    for (size_t i = 1; i + 1 < mouse.path.size(); i++) mouse.stops[i] = random() < rest_chance;
    if (follows_skirting) mouse.stops[1] = true;
}

// Adds one to three random points of the floor to a path. The path then ends at the mouse's home hole or in a box.
void HuntRun::add_way_over_floor(Mouse& mouse, std::vector<Vec2>& path) {
    const int points = (mouse.kind == MouseKind::fast ? 1 : 2) + int(2 * random());
    path.push_back(random_floor_point());
    for (int i = 1; i < points; i++) path.push_back(random_floor_point(path.back()));

    const bool hides_in_box = !level.boxes.empty() && random() < 0.3;
    if (!hides_in_box) {
        path.push_back({holes[mouse.home_hole].x, SKIRTING_RUN_Y});
        return;
    }
    const MouseShelter& box = shelters[size_t(random() * double(level.boxes.size()))];
    const double y = (box.front + box.back) / 2;
    path.push_back({random() < 0.5 ? box.x1 - 4 : box.x2 + 4, y});  // beside the box
    path.push_back({box.middle_x(), y});
    mouse.destination = Mouse::box;
}

Vec2 HuntRun::random_floor_point(std::optional<Vec2> away_from) {
    for (int attempt = 0; attempt < 30; attempt++) {
        const double x = random_between(36, 368);
        const Vec2 p = {x, random_between(WALL_FOOT_Y + 46, floor_end() - 36)};
        const bool is_at_chair = p.x < CHAIR_CORNER.x && p.y < CHAIR_CORNER.y;
        const bool is_at_plate = level.plate && distance(p, *level.plate) < 30;
        const bool is_too_near = away_from && distance(p, *away_from) < 80;
        if (!is_in_shelter(p, 18) && !is_at_chair && !is_at_plate && !is_too_near) return p;
    }
    const double x = random_between(140, 300);
    return {x, random_between(WALL_FOOT_Y + 80, floor_end() - 60)};
}

// Returns the path as a zigzag, with extra points to the left and right of it in turn, about every 52 units.
std::vector<Vec2> HuntRun::zigzag_along(const std::vector<Vec2>& path) const {
    constexpr double POINT_DISTANCE = 52, WIDTH = 24;
    std::vector<Vec2> points = {path[0]};
    for (size_t leg = 1; leg < path.size(); leg++) {
        const Vec2 from = path[leg - 1], along = path[leg] - from;
        const Vec2 across = {-along.y, along.x};
        const double length = along.length();
        const int parts = int(length / POINT_DISTANCE);
        for (int i = 1; i < parts; i++) {
            const double side = i % 2 ? WIDTH : -WIDTH;
            const Vec2 p = from + along * (double(i) / parts) + across * (side / length);
            points.push_back({std::clamp(p.x, 20.0, 380.0), std::clamp(p.y, WALL_FOOT_Y + 8, floor_end() - 10)});
        }
        points.push_back(path[leg]);
    }
    return points;
}

// ---- running

void HuntRun::move_mouse(Mouse& mouse, double dt) {
    const Vec2 previous_place = mouse.at;
    mouse.seconds_in_state += dt;
    mouse.alarm_seconds_left = std::max(0.0, mouse.alarm_seconds_left - dt);
    switch (mouse.state) {
        case Mouse::emerges:
            if (mouse.seconds_in_state > Mouse::EMERGE_SECONDS) mouse.set_state(Mouse::runs);
            break;
        case Mouse::rests:
            if (mouse.seconds_in_state >= mouse.rest_seconds) mouse.set_state(Mouse::runs);
            break;
        case Mouse::runs: {
            const bool is_decoy = mouse.kind == MouseKind::decoy;  // wind-up mice run unevenly
            const double pace = is_decoy ? 0.75 + 0.25 * deterministic::sin(9 * mouse.seconds_in_state) : 1;
            run_on_path(mouse, mouse.speed * dt * pace);
            break;
        }
        case Mouse::grabs:
            if (mouse.seconds_in_state > Mouse::GRAB_SECONDS) leave_plate(mouse);
            break;
        case Mouse::stunned:
            if (mouse.seconds_in_state > Mouse::STUNNED_SECONDS) {
                go_home(mouse, nearest_hole(mouse.at.x));
                mouse.speed = SCAMPER_SPEED;
                mouse.set_state(Mouse::scampers);
            }
            break;
        case Mouse::scampers: run_on_path(mouse, mouse.speed * dt); break;
        case Mouse::enters:
            if (mouse.seconds_in_state > Mouse::ENTER_SECONDS) mouse.set_state(Mouse::gone);
            break;
        case Mouse::gone: break;
    }
    mouse.velocity = (mouse.at - previous_place) * (1 / dt);
    if (std::abs(mouse.velocity.x) > 4) mouse.dir = mouse.velocity.x < 0 ? -1 : 1;
    const bool is_hidden = is_in_shelter(mouse.at) && mouse.state != Mouse::stunned;
    mouse.opacity = std::clamp(mouse.opacity + (is_hidden ? -8 : 8) * dt, 0.0, 1.0);
}

// Moves the mouse along its path, until it has run this distance, rests or arrives.
void HuntRun::run_on_path(Mouse& mouse, double distance_left) {
    while (mouse.next_point < mouse.path.size()) {
        const Vec2 to = mouse.path[mouse.next_point];
        const double to_point = distance(mouse.at, to);
        if (to_point > distance_left) {
            mouse.at += (to - mouse.at) * (distance_left / to_point);
            return;
        }
        mouse.at = to;
        distance_left -= to_point;
        const bool rests_here = !mouse.is_fleeing && mouse.stops[mouse.next_point];
        mouse.next_point++;
        if (!rests_here) continue;
        mouse.set_state(Mouse::rests);
        mouse.rest_seconds = random_between(0.6, 1.2);
        if (visual_random() < 0.5) play_sound("tiny");
        return;
    }
    arrive(mouse);
}

void HuntRun::arrive(Mouse& mouse) {
    switch (mouse.destination) {
        case Mouse::box: mouse.set_state(Mouse::gone); break;
        case Mouse::hole:
            mouse.set_state(Mouse::enters);
            if (mouse.has_biscuit) stolen++;
            mouse.has_biscuit = false;
            break;
        case Mouse::plate:
            mouse.set_state(Mouse::grabs);
            if (plate_biscuits > 0) grab_biscuit(mouse);
            break;
    }
}

void HuntRun::grab_biscuit(Mouse& mouse) {
    plate_biscuits--;
    mouse.has_biscuit = true;
    mouse.has_crumb = false;
    play_sound("crumb");
    play_sound("squeak");
    effects.add_word(mouse.at - Vec2{0, 34}, "hee!", "#7A4A7E");
}

// Makes a mouse at the plate run to a random hole, by way of a random point.
void HuntRun::leave_plate(Mouse& mouse) {
    mouse.speed *= 1.1;
    mouse.home_hole = random_hole();
    mouse.path = {mouse.at, random_floor_point(mouse.at), {holes[mouse.home_hole].x, SKIRTING_RUN_Y}};
    mouse.stops.assign(3, false);
    mouse.next_point = 1;
    mouse.destination = Mouse::hole;
    mouse.set_state(Mouse::runs);
}

size_t HuntRun::nearest_hole(double x) const {
    size_t nearest = 0;
    for (size_t i = 1; i < holes.size(); i++)
        if (std::abs(holes[i].x - x) < std::abs(holes[nearest].x - x)) nearest = i;
    return nearest;
}

// Gives the mouse a straight path to a hole.
void HuntRun::go_home(Mouse& mouse, size_t hole) {
    mouse.home_hole = hole;
    mouse.path = {mouse.at, {holes[hole].x, SKIRTING_RUN_Y}};
    mouse.stops.assign(2, false);
    mouse.next_point = 1;
    mouse.destination = Mouse::hole;
}

// ---- fright

void HuntRun::flee(Mouse& mouse, double speed_factor) {
    if (mouse.state == Mouse::stunned || mouse.state == Mouse::enters || mouse.state == Mouse::gone) return;
    go_home(mouse, nearest_hole(mouse.at.x));
    mouse.speed = std::max(mouse.speed, level.mouse_speed * traits(mouse.kind).speed_factor * speed_factor);
    mouse.state = Mouse::runs;  // without set_state(), which would reset `seconds_in_state`
    mouse.is_fleeing = true;
}

void HuntRun::scare_mice_near(Vec2 at, double max_distance) {
    constexpr double ALARM_SECONDS = 0.5, SPEED_FACTOR = 1.9;
    for (Mouse& mouse : mice) {
        if (!is_catchable(mouse) || distance(mouse.at, at) >= max_distance) continue;
        mouse.alarm_seconds_left = ALARM_SECONDS;
        flee(mouse, SPEED_FACTOR);
    }
}

// Makes the mouse flee if the Fip has crouched near it for too long.
void HuntRun::flee_if_impatient(Mouse& mouse) {
    constexpr double ALARM_SECONDS = 0.8, SPEED_FACTOR = 1.7, MAX_DISTANCE = 170;
    const bool has_crouched_too_long = fip.state == Fip::crouches && fip.crouch_t > level.patience;
    if (!has_crouched_too_long || mouse.is_fleeing || !is_catchable(mouse)) return;
    if (distance(mouse.at, fip.at) >= MAX_DISTANCE) return;
    mouse.alarm_seconds_left = ALARM_SECONDS;
    flee(mouse, SPEED_FACTOR);
    play_sound("squeak");
}

// ---- being caught

bool HuntRun::is_in_shelter(Vec2 p, double margin) const {
    const auto contains_p = [&](const MouseShelter& shelter) { return shelter.contains(p, margin); };
    return std::any_of(shelters.begin(), shelters.end(), contains_p);
}

bool HuntRun::is_catchable(const Mouse& mouse) const {
    const bool has_emerged = mouse.state == Mouse::emerges && mouse.seconds_in_state > 0.15;
    const bool is_out = mouse.state == Mouse::runs || mouse.state == Mouse::rests || has_emerged;
    return is_out && !is_in_shelter(mouse.at);
}

const Mouse* HuntRun::nearest_mouse(Vec2 to, double max_distance) const {
    const Mouse* nearest = nullptr;
    for (const Mouse& mouse : mice) {
        if (!is_catchable(mouse) || distance(mouse.at, to) >= max_distance) continue;
        max_distance = distance(mouse.at, to);
        nearest = &mouse;
    }
    return nearest;
}

Vec2 HuntRun::predicted_place(const Mouse& mouse, double seconds) const {
    const bool keeps_resting = mouse.state == Mouse::rests && mouse.seconds_in_state < mouse.rest_seconds - seconds;
    const bool will_run = mouse.state == Mouse::runs || mouse.state == Mouse::rests || mouse.state == Mouse::emerges;
    if (keeps_resting || !will_run) return mouse.at;
    Vec2 at = mouse.at;
    double distance_left = mouse.speed * seconds;
    for (size_t i = mouse.next_point; i < mouse.path.size(); i++) {
        const double to_point = distance(at, mouse.path[i]);
        if (to_point > distance_left) return at + (mouse.path[i] - at) * (distance_left / to_point);
        at = mouse.path[i];
        distance_left -= to_point;
    }
    return at;
}

// Makes a mouse lie dizzy under the Fip's paws. Unless the mouse is a wind-up toy, the player has caught it, and earns
// biscuits.
void HuntRun::stun(Mouse& mouse, bool is_perfect_catch) {
    mouse.set_state(Mouse::stunned);
    mouse.alarm_seconds_left = 0;
    if (mouse.kind == MouseKind::decoy) return;

    const int slot = std::min(level.goal - 1, caught);
    flying_biscuits.push_back({.from = mouse.at + Vec2{8, -6}, .slot = slot});
    caught++;
    biscuits_earned += is_perfect_catch ? 3 : 2;
    mouse.has_crumb = false;

    shake = 2.5;
    play_sound("squeak");
    play_sound("crumb_later");
    const Vec2 above = mouse.at + Vec2{6.0 * fip.turn.dir, -64};  // far enough ahead not to cover the Fip's face
    for (int i = 0; i < 3; i++) emit_heart(above);
    if (is_perfect_catch) {
        perfects++;
        effects.add({.kind = ParticleKind::star,
                     .at = above,
                     .velocity = {0, -24},
                     .size = 13,
                     .colour = "#FFD97A",
                     .life = 0.8});
        emit_stars(above, 6);
    }
    if (mouse.has_biscuit) give_back_biscuit(mouse);
}

// Returns a stolen biscuit to the plate, and rewards the player with two more.
void HuntRun::give_back_biscuit(Mouse& mouse) {
    mouse.has_biscuit = false;
    plate_biscuits = std::min(PLATE_SIZE, plate_biscuits + 1);
    biscuits_earned += 2;
    effects.add({.kind = ParticleKind::heart,
                 .at = mouse.at - Vec2{0, 30},
                 .velocity = {0, -20},
                 .size = 9,
                 .colour = PALETTE.rose_deep,
                 .life = 1});
}

}  // namespace tuft::vazer_avuv
