// The finger on the board and on the Fip.
#include <algorithm>
#include <utility>

#include "base/numbers.h"
#include "games/du_r_uruz/rules.h"

namespace tuft::du_r_uruz {

void PourRun::press(const StageTouch& touch) {
    if (phase != Phase::play || sitting || press_buttons(touch.at)) return;
    for (size_t i = 0; i < level.poses.size(); i++)
        if (distance(touch.at, pose_button(i)) < POSE_R + 6) return take_pose(level.poses[i]);

    const Vec2 on_dock = touch.at - dock();
    if (std::abs(on_dock.x) < DOCK.x / 2 + 4 && std::abs(on_dock.y) < DOCK.y / 2 + 6) {
        held_ = FIP;
        back.reset();
    } else {
        const auto cell = BOARD_LAYOUT.cell_at(touch.at);
        held_ = cell ? pick_at(board, *cell) : -1;
    }
    finger_ = PushingFinger(touch.at);
    if (held_ == FIP || (held_ >= 0 && board.things[size_t(held_)].push && !board.things[size_t(held_)].closed)) play_sound("pick");
}

void PourRun::drag(const StageTouch& touch) {
    if (!finger_ || phase != Phase::play || sitting) return;
    finger_->move(touch.at);
    if (held_ == FIP && finger_->has_strayed()) carry_to(touch.at);
    else if (held_ >= 0 && board.things[size_t(held_)].push)
        push_thing(*finger_, held_, moving[size_t(held_)].blocked_move);
}

// It lies down where it is seen. Only where it fits badly there, but well a cell or two lower, under the finger, the finger has aimed.
void PourRun::carry_to(Vec2 finger) {
    constexpr int LOWER = 2;
    const auto fits_well = [&](Cell at) {
        const auto seat = fit_at(board, pose, turns, at);
        return seat && good_fit(*seat);
    };
    const Vec2 middle = finger - Vec2{0, LIFT}, corner = middle - form().middle() * CELL_SIZE - BOARD_LAYOUT.at;
    const Cell seen = {to_int(std::floor(corner.x / CELL_SIZE + 0.5)), to_int(std::floor(corner.y / CELL_SIZE + 0.5))};
    const int lowest = std::min(seen.y + LOWER, to_int(std::floor((finger.y - BOARD_LAYOUT.at.y) / CELL_SIZE)));
    Cell at = seen;
    while (at.y < lowest && !fits_well(at)) at.y++;
    if (!fits_well(at)) at = seen;
    carried = Carried{middle, at, fit_at(board, pose, turns, at), carried ? carried->t : 0};
    tutorial = false;
}

void PourRun::release(const StageTouch&, bool cancelled) {
    if (!finger_) return;
    const bool tapped = finger_->is_tap() && !cancelled;
    finger_.reset();
    const std::optional<Carried> fip = std::exchange(carried, {});
    if (phase != Phase::play || sitting) return;
    if (held_ == FIP) {
        if (tapped) return turn();
        if (!fip) return;
        if (!cancelled && sit(pose, turns, fip->at, fip->middle)) return;
        back = FlyingBack{fip->middle};
        if (!cancelled) play_sound("hmm");
    } else if (held_ >= 0 && tapped && !do_move({held_, {}})) {
        moving[size_t(held_)].blocked_move.shake();
        if (board.things[size_t(held_)].holds()) play_sound("pick");
    }
}

bool PourRun::press_key(std::string_view name, bool repeat) {
    if (phase != Phase::play || sitting || repeat) return false;
    if (name != " " && name != "t" && name != "T") return PuzzleRun::press_key(name, repeat);
    turn();
    return true;
}

// The built-in player replays the level's solution, with a finger like any other.
void PourRun::plan_bot() {
    plan_pages(int(level.lessons.size()), 2.6);
    plan_wait(1);
    plan_moves(level.solution);
    const Seat& seat = level.seat;
    for (size_t i = 0; i < level.poses.size(); i++)
        if (level.poses[i] == seat.pose) plan_tap(pose_button(i));
    plan_wait(0.5);
    for (int i = 0; i < seat.turns; i++) {
        plan_tap(dock());
        plan_wait(0.45);
    }
    plan_drag(dock(), drop_point(seat.form(), seat.at), 20, 0.04);
}

}  // namespace tuft::du_r_uruz
