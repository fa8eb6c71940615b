// Handles fingers and keys. On the board, a tap opens a box and a drag pushes a thing. On the mat, a tap turns the Fip,
// and a drag carries it.
#include <algorithm>

#include "base/numbers.h"
#include "games/du_r_uruz/rules.h"

namespace tuft::du_r_uruz {

int PourRun::held_thing() const {
    if (!finger_ || touched_thing_ == NO_THING) return NO_THING;
    return board.things[size_t(touched_thing_)].can_slide ? touched_thing_ : NO_THING;
}

bool PourRun::is_on_mat(Vec2 point) const {
    const Vec2 from_middle = point - mat();
    return std::abs(from_middle.x) < MAT_SIZE.x / 2 + 4 && std::abs(from_middle.y) < MAT_SIZE.y / 2 + 6;
}

void PourRun::press(const StageTouch& touch) {
    if (!accepts_moves() || press_buttons(touch.at)) return;
    for (size_t i = 0; i < level.poses.size(); i++) {
        if (distance(touch.at, pose_button(i)) < POSE_BUTTON_RADIUS + 6) return set_pose(level.poses[i]);
    }

    finger_ = PushingFinger(touch.at);
    is_fip_touched_ = is_on_mat(touch.at);
    touched_thing_ = NO_THING;
    if (is_fip_touched_) {
        flying_back.reset();
        play_sound("pick");
        return;
    }
    if (const auto cell = BOARD_LAYOUT.cell_at(touch.at)) touched_thing_ = touched_thing(board, *cell);
    if (touched_thing_ == NO_THING) return;
    const Thing& thing = board.things[size_t(touched_thing_)];
    if (thing.can_slide && !thing.is_closed) play_sound("pick");
}

void PourRun::drag(const StageTouch& touch) {
    if (!finger_ || !accepts_moves()) return;
    finger_->move(touch.at);
    if (is_fip_touched_) {
        if (finger_->has_strayed()) carry_fip(touch.at);
        return;
    }
    const int id = held_thing();
    if (id != NO_THING) push_thing(*finger_, id, motions[size_t(id)].blocked_move);
}

void PourRun::release(const StageTouch&, bool cancelled) {
    if (!finger_) return;
    const bool is_tap = finger_->is_tap() && !cancelled;
    finger_.reset();
    const std::optional<Carried> fip = carried;
    carried.reset();
    if (!accepts_moves()) return;

    if (is_fip_touched_) {
        if (is_tap) turn_fip();
        else if (fip) drop_fip(*fip, cancelled);
    } else if (touched_thing_ != NO_THING && is_tap) {
        tap_thing(touched_thing_);
    }
}

// Opens a closed box, or makes any other thing shake.
void PourRun::tap_thing(int id) {
    if (do_move({.id = id})) return;
    motions[size_t(id)].blocked_move.shake();
    if (board.things[size_t(id)].is_holder()) play_sound("pick");
}

// Seats the Fip where it was dropped, or makes it fly back to its mat.
void PourRun::drop_fip(const Carried& fip, bool cancelled) {
    if (!cancelled && sit(pose, turns, fip.at, fip.middle)) return;
    flying_back = FlyingBack{.from = fip.middle};
    if (!cancelled) play_sound("hmm");
}

void PourRun::carry_fip(Vec2 finger) {
    const Cell at = aimed_cell(finger);
    carried = Carried{
        .middle = finger - Vec2{0, CARRY_HEIGHT},
        .at = at,
        .seat = seat_at(board, pose, turns, at),
        .t = carried ? carried->t : 0,
    };
    shows_tap_hint = false;
}

// Returns the cell for the upper left corner of the carried Fip's shape. The Fip is shown above the finger, and some
// players aim with the finger instead of the Fip. So if the Fip doesn't fit well where it is shown, the function also
// tries the next two cells below, nearer to the finger.
Cell PourRun::aimed_cell(Vec2 finger) const {
    constexpr int MAX_CELLS_LOWER = 2;
    const auto fits_well = [&](Cell at) {
        const auto seat = seat_at(board, pose, turns, at);
        return seat && is_good_fit(*seat);
    };
    const Vec2 middle = finger - Vec2{0, CARRY_HEIGHT};
    const Vec2 corner = middle - shape().middle() * CELL_SIZE - BOARD_LAYOUT.at;
    const auto nearest_cell = [](double units) { return to_int(std::floor(units / CELL_SIZE + 0.5)); };
    const Cell shown_at = {nearest_cell(corner.x), nearest_cell(corner.y)};
    const int finger_row = to_int(std::floor((finger.y - BOARD_LAYOUT.at.y) / CELL_SIZE));
    const int lowest_row = std::min(shown_at.y + MAX_CELLS_LOWER, finger_row);

    Cell at = shown_at;
    while (at.y < lowest_row && !fits_well(at)) at.y++;
    return fits_well(at) ? at : shown_at;
}

bool PourRun::press_key(std::string_view name, bool repeat) {
    if (!accepts_moves() || repeat) return false;
    const bool is_turn_key = name == " " || name == "t" || name == "T";
    if (!is_turn_key) return PuzzleRun::press_key(name, repeat);
    turn_fip();
    return true;
}

// Plans the touches of the built-in player. It makes the moves of the stored solution, gives the Fip its pose, turns
// it, and carries it to its seat. The Fip waits on a mat below the board.
void PourRun::plan_bot() {
    constexpr double SECONDS_PER_PAGE = 2.6;
    plan_pages(int(level.lessons.size()), SECONDS_PER_PAGE);
    plan_wait(1);
    plan_moves(level.solution);
    const Seat& seat = level.seat;
    for (size_t i = 0; i < level.poses.size(); i++)
        if (level.poses[i] == seat.pose) plan_tap(pose_button(i));
    plan_wait(0.5);
    for (int i = 0; i < seat.turns; i++) {
        plan_tap(mat());  // turns the Fip by a quarter
        plan_wait(0.45);
    }
    // Drag the Fip from its mat to the seat.
    constexpr int DRAG_STEPS = 20;
    constexpr double SECONDS_PER_STEP = 0.04;
    plan_drag(mat(), drop_point(seat.shape(), seat.at), DRAG_STEPS, SECONDS_PER_STEP);
}

}  // namespace tuft::du_r_uruz
