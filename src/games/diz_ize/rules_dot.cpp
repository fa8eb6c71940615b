// The dot and its twin: how the dot chooses its tricks, how it moves, and how it escapes from the Fip.
#include "base/deterministic_math.h"
#include "games/diz_ize/rules.h"

namespace tuft::diz_ize {

Vec2 Move::point_on_circle() const {
    // Seen from a little above, a circle on the floor is an oval.
    return centre + Vec2{deterministic::cos(angle), 0.55 * deterministic::sin(angle)} * radius;
}

// ---- choosing a trick ----

// Chooses one of the level's tricks by their weights. Only three simple tricks may be chosen twice in a row.
Trick DotRun::choose_trick() const {
    const Trick last = dot.move.trick;
    const bool may_repeat = last == Trick::circle || last == Trick::wander || last == Trick::zip;
    const auto weight_of = [&](const Level::TrickChance& chance) {
        const bool is_excluded = chance.trick == last && !may_repeat;
        return is_excluded ? 0 : chance.weight;
    };
    double total = 0;
    for (const Level::TrickChance& chance : level.tricks) total += weight_of(chance);
    double left = random() * total;
    for (const Level::TrickChance& chance : level.tricks) {
        const double weight = weight_of(chance);
        if (weight <= 0) continue;
        left -= weight;
        if (left <= 0) return chance.trick;
    }
    return level.tricks[0].trick;
}

// Starts the next trick. Called when the current one is over.
void DotRun::start_next_trick() {
    const Trick last = dot.move.trick;
    if (last == Trick::to_toy) return;  // the dot waits where the toy will land
    if (last == Trick::tease) return start_trick(Trick::tempt);
    if (last == Trick::split) {
        twin.emplace();
        mirror_flash = 0.6;
        play_sound("mirror");
        human.set_mood(Mood::surprised, 0.9);
        return start_trick(Trick::beside_twin);
    }
    if (last == Trick::under_table) return start_trick(Trick::rest);
    const bool may_rest = !dot.move.is_resting() && last != Trick::hop && last != Trick::flee;
    if (may_rest && random() < level.rest_chance) return start_trick(Trick::rest);
    start_trick(choose_trick());
}

void DotRun::start_trick(Trick trick) {
    if (trick == Trick::tease) return start_tease();
    dot.move = random_move(trick);
}

// ---- planning a trick ----

// Returns a path that leads from `from` around the human to `first`, and then straight through the points in `others`.
static std::vector<Vec2> path_through(Vec2 from, Vec2 first, std::initializer_list<Vec2> others) {
    std::vector<Vec2> path = path_around_human(from, first);
    path.insert(path.end(), others);
    return path;
}

Area DotRun::random_floor_area(double rug_chance) { return random() < rug_chance ? Area::rug : Area::floor; }

// Returns a new move for any trick but `tease`. The order of the random draws must stay as it is, so that a seed always
// gives the same level.
Move DotRun::random_move(Trick trick) {
    const double speed_factor = level.dot_speed;
    Move move = {.trick = trick};
    switch (trick) {
        case Trick::circle: return random_circle();
        case Trick::wall: return random_wall_run();
        case Trick::sofa: return random_sofa_run();
        case Trick::tease: break;  // see start_tease()
        case Trick::wander: {
            const Vec2 first = random_point_near(random_floor_area(0.5), dot.at, 170, random);
            const Vec2 second = random_point_near(Area::floor, dot.at, 200, random);
            move.path = path_through(dot.at, first, {second});
            move.speed = random_between(110, 150) * speed_factor;
            break;
        }
        case Trick::zip:
            move.path = path_around_human(dot.at, random_point(random_floor_area(0.4), random));
            move.speed = random_between(800, 1100) * speed_factor;
            break;
        case Trick::under_table: {
            const Vec2 before_table = {random_between(160, 240), 650};
            move.path = path_through(dot.at, before_table, {random_point(Area::under_table, random)});
            move.speed = random_between(420, 560) * speed_factor;
            break;
        }
        case Trick::split:
            move.path = path_through(dot.at, {110, 560}, {{70, 264}, MIRROR});
            move.speed = 460 * speed_factor;
            break;
        case Trick::hop:
            move.hops = 6 + int(random_between(0, 3));
            move.seconds_per_hop = 60 / level.beats_per_minute;
            break;
        case Trick::beside_twin:
            for (int i = 0; i < 3; i++) move.path.push_back(random_point(Area::below_mirror, random));
            move.speed = 170 * speed_factor;
            break;
        case Trick::rest:
            move.seconds = random_between(0.6, 1.4) / std::sqrt(speed_factor);
            move.is_trembling = random() < 0.4;
            break;
        case Trick::tempt:
            move.seconds = random_between(1.1, 1.6);
            move.is_trembling = true;
            break;
        case Trick::flee:
            move.path = path_around_human(dot.at, random_point(random_floor_area(0.5), random));
            move.speed = 900 * speed_factor;
            break;
        case Trick::to_toy:
            move.path = path_around_human(dot.at, toy->lands_at);
            move.speed = 600;
            break;
    }
    return move;
}

Move DotRun::random_circle() {
    Move move = {.trick = Trick::circle};
    move.centre = random_point(Area::rug, random);
    move.radius = random_between(28, 58);
    move.angular_speed = random_between(1.4, 2.2) * level.dot_speed;
    const bool is_reversed = random() < 0.5;
    if (is_reversed) move.angular_speed = -move.angular_speed;
    move.angle = random_between(0, TAU);
    move.seconds = random_between(2.4, 4);
    move.path = path_around_human(dot.at, move.point_on_circle());
    move.speed = 420 * level.dot_speed;
    return move;
}

// Returns a move to the foot of the wall, up to a point on the wall, and then to another point on the wall.
Move DotRun::random_wall_run() {
    Move move = {.trick = Trick::wall};
    const Vec2 first = random_point(Area::wall, random);
    const Vec2 offset = {random_between(-50, 50), random_between(-90, 60)};
    const Vec2 second = {std::clamp(first.x + offset.x, 172.0, 258.0), std::clamp(first.y + offset.y, 262.0, 428.0)};
    const Vec2 foot_of_wall = {first.x, 470};
    move.path = path_through(dot.at, foot_of_wall, {first, second});
    move.speed = random_between(260, 340) * level.dot_speed;
    return move;
}

// Returns a move to the front of the sofa, up to its back or seat, and then to one side.
Move DotRun::random_sofa_run() {
    Move move = {.trick = Trick::sofa};
    const bool is_on_back = random() < 0.5;
    const Vec2 start = random_point(is_on_back ? Area::sofa_back : Area::sofa_seat, random);
    const double y = is_on_back ? 323 : start.y;
    const double end_x = std::clamp(start.x + random_between(-60, 60), 16.0, 124.0);
    const Vec2 before_sofa = {std::clamp(start.x, 40.0, 150.0), 540};
    move.path = path_through(dot.at, before_sofa, {{start.x, y}, {end_x, y}});
    move.speed = random_between(320, 420) * level.dot_speed;
    return move;
}

// Moves the dot right in front of the Fip's nose. Starts another trick if the Fip is busy or not on the floor, or if
// there is no room.
void DotRun::start_tease() {
    if (fip.at.height > 0 || fip.action) return start_trick(Trick::zip);
    const Vec2 ahead = {fip.turn.dir * random_between(62, 80), random_between(-16, 16)};
    const Place before_nose = floor_place_near(Vec2{fip.at.x, fip.at.floor_y} + ahead);
    const bool has_room = is_free_for_dot(before_nose.feet()) && !is_under_table(before_nose);
    if (!has_room) return start_trick(Trick::circle);
    dot.move = {.trick = Trick::tease,
                .path = path_around_human(dot.at, before_nose.feet()),
                .speed = 380 * level.dot_speed};
}

// ---- moving ----

void DotRun::update_dot(double dt) {
    dot.move.t += dt;
    if (dot.pinned_seconds_left > 0) {
        dot.pinned_seconds_left -= dt;
        if (dot.pinned_seconds_left <= 0) slip_from_paw();
        return;
    }
    if (dot.slip) return update_slip(dt);
    if (!dot.is_lit) return;

    // move_aim() may start another trick. For the rest of this step, the old trick still counts.
    const Trick trick = dot.move.trick;
    const bool is_dashing = dot.move.is_dashing(), is_trembling = dot.move.is_trembling;
    move_aim(dt);
    follow_aim(is_dashing, dt);
    dot.tremble = hand_tremble(is_trembling);
    update_twin(dt, trick);
}

// Moves the dot towards the point where the pointer aims. A dashing dot follows more closely.
void DotRun::follow_aim(bool is_dashing, double dt) {
    const Vec2 previous = dot.at;
    const double rate = is_dashing ? -30 : -20;
    dot.at += (dot.aim - dot.at) * (1 - deterministic::exp(rate * dt));
    dot.velocity = (dot.at - previous) * (1 / std::max(dt, 1e-4));
    if (dot.velocity.length() > 500) dot.trail.push_back({dot.at});
}

// Returns the current offset of the dot from the trembling of the human's hand. The hand always trembles a little, and
// much more if `is_trembling`.
Vec2 DotRun::hand_tremble(bool is_trembling) const {
    const double x = 0.7 * deterministic::sin(7.3 * t) + 0.5 * deterministic::sin(11.9 * t);
    Vec2 offset = {x, 0.6 * deterministic::cos(8.1 * t)};
    if (is_trembling) offset += {4.5 * deterministic::sin(15 * t), -3 * std::abs(deterministic::sin(7.5 * t))};
    return offset;
}

void DotRun::update_trail(double dt) {
    constexpr size_t MAX_POINTS = 12;
    for (Dot::TrailPoint& point : dot.trail) point.t += dt;
    std::erase_if(dot.trail, [](const Dot::TrailPoint& point) { return point.t >= Dot::TrailPoint::SECONDS; });
    if (dot.trail.size() > MAX_POINTS) dot.trail.erase(dot.trail.begin());
}

// Moves the point at which the pointer aims, along the path of the current trick. Starts the next trick when this one
// is over.
void DotRun::move_aim(double dt) {
    Move& move = dot.move;
    if (move.trick == Trick::hop) return update_hops(dt);

    if (move.next_point < move.path.size()) {
        const Vec2 next_point = move.path[move.next_point];
        const Vec2 to_next_point = next_point - dot.aim;
        const double distance_left = to_next_point.length(), step = move.speed * dt;
        if (distance_left > step) {
            dot.aim += to_next_point * (step / distance_left);
        } else {
            dot.aim = next_point;
            move.next_point++;
        }
        return;
    }

    if (move.trick == Trick::circle) {
        move.angle += move.angular_speed * dt;
        dot.aim = move.point_on_circle();
    }
    const bool has_fixed_length = move.trick == Trick::circle || move.is_resting();
    const bool is_over = has_fixed_length ? move.t >= move.seconds : distance(dot.at, dot.aim) < 3;
    if (is_over) start_next_trick();
}

void DotRun::update_hops(double dt) {
    Move& move = dot.move;
    move.since_hop += dt;
    if (move.since_hop < move.seconds_per_hop) return;
    move.since_hop -= move.seconds_per_hop;
    move.hops_done++;
    if (move.hops_done > move.hops) return start_next_trick();

    dot.trail.push_back({dot.at});
    dot.at = dot.aim = random_point_near(random_floor_area(0.6), dot.at, 130, random);
    beat_glow = 1;
    play_sound(move.hops_done % 2 ? "beat1" : "beat0");
}

// ---- escaping ----

// Starts to slide the dot out from under the paw: forward if there is room, otherwise backward or down.
void DotRun::slip_from_paw() {
    dot.pinned_seconds_left = 0;
    const double fip_side = fip.turn.dir;
    Vec2 offset = {fip_side * random_between(26, 36), random_between(4, 12)};
    for (const double x : {offset.x, -offset.x, 0.0}) {
        offset.x = x;
        if (is_free_for_dot(dot.at + offset)) break;
    }
    if (!is_free_for_dot(dot.at + offset)) offset = {};
    dot.slip = {.from = dot.at, .offset = offset};
    play_sound("slip");
    effects.add_word(dot.at + Vec2{30 * fip_side, -30}, "!?", PALETTE.lilac_deep, true);
}

void DotRun::update_slip(double dt) {
    constexpr double SLIDE_SECONDS = 0.22, FLEES_AFTER = 0.3;
    dot.slip->t += dt;
    dot.at = dot.aim = dot.slip->from + dot.slip->offset * smoothstep(dot.slip->t / SLIDE_SECONDS);
    if (dot.slip->t < FLEES_AFTER) return;
    dot.slip.reset();
    start_trick(Trick::flee);
}

// ---- the twin ----

// Moves the twin like a mirror image of the dot, but always on the right half of the floor. If the mirror image is on
// the table top, the twin moves beside the table instead. `dots_trick` is the trick that the dot did at the beginning
// of this step.
void DotRun::update_twin(double dt, Trick dots_trick) {
    if (!twin) return;
    twin->t += dt;
    constexpr double BESIDE_TABLE_X = 280;
    Vec2 aim = {std::clamp(400 - dot.at.x, 206.0, 350.0), std::clamp(dot.at.y, 560.0, 740.0)};
    if (!is_free_for_dot(aim)) aim.x = BESIDE_TABLE_X;  // the Fip can't get onto the table
    const double rate = twin->t < 0.6 ? -4 : -14;  // slow at first, while the twin comes down from the mirror
    twin->at += (aim - twin->at) * (1 - deterministic::exp(rate * dt));

    // If the dot was caught, the twin stays until the dot heads for the mirror again, so that the player can catch the
    // twin too for a double. Otherwise, the twin disappears when the dot no longer plays beside it.
    constexpr double MIN_SECONDS = 1.5;
    const bool dot_is_near = dots_trick == Trick::beside_twin || dots_trick == Trick::rest;
    const bool stays = twin->dot_was_caught ? dots_trick != Trick::split : twin->t <= MIN_SECONDS || dot_is_near;
    if (twin->t > Twin::MAX_SECONDS || !stays) twin.reset();
}

}  // namespace tuft::diz_ize
