// A visit to a house with a clock of its own: what happens in it is gathered, and the daily layer is told as the page does it.
#pragma once
#include <gtest/gtest.h>

#include "house/simulation/world.h"
#include "rules/daily/daily.h"
#include "rules/world/clock.h"

namespace tuft::house {

struct Visit {
    static constexpr double FRAME = 1 / 60.0, NOON = 1707134400000;  // Saturday, 9:00

    Save save;
    double now;
    HouseWorld world;
    HouseNews seen;

    // `at`: the game's minute; the first day is a Saturday.
    explicit Visit(int64_t at = 9 * 60, uint32_t seed = 0)
        : save(new_save(NOON, seed)), now(real_time_at(at, save)), world(save, Mulberry32{7}, now) {
        world.idle_allowed = false;
    }

    void frame() {
        now += FRAME * 1000;
        world.step(FRAME, now);
        HouseNews news = world.take_news();
        for (const daily::Event& event : news.events) {
            daily::apply_event(save, {now, 0}, event);
            seen.events.push_back(event);
        }
        for (auto& text : news.toasts) seen.toasts.push_back(std::move(text));
        if (news.reached_game) seen.reached_game = news.reached_game;
        seen.at_den_door |= news.at_den_door;
        seen.at_fridge |= news.at_fridge;
    }
    void pass(double seconds) {
        for (double t = 0; t < seconds; t += FRAME) frame();
    }
    // Lets time pass until it is so.
    template <class F>
    void until(F&& so, double seconds = 60) {
        for (double t = 0; t < seconds; t += FRAME) {
            frame();
            if (so()) return;
        }
        ADD_FAILURE() << "it never comes to that";
    }
    void arrive() {
        until([this] { return world.fip.is_resting(); });
    }
    // A game minute of today.
    void jump_to(int64_t minute) { now = real_time_at(minute, save); }
    std::string tap(Cell cell) { return world.tap(middle_of(cell)); }
    const NapPlace& nap_on(std::string_view spot) const {
        return *std::ranges::find_if(world.nap_places, [&](const NapPlace& place) { return place.spot->id == spot; });
    }
};

}  // namespace tuft::house
