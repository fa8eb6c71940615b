// A den for tests. As in the game, time passes, the sky changes, needs sink, and the daily rules get all events. In
// every frame, it also checks that the Fip neither jumps on the screen nor stands in a thing.
#pragma once
#include <gtest/gtest.h>

#include "den/simulation/world.h"
#include "rules/care.h"
#include "rules/daily/daily.h"
#include "rules/den/shape.h"
#include "rules/trips.h"

namespace tuft::den {

struct Household {
    static constexpr double FRAME = 1 / 60.0, NOON = 1707134400000;

    Save save;
    DenWorld world;
    double now = NOON;
    int frames = 0;
    // All news so far
    std::vector<std::string> sounds;
    std::vector<daily::Event> events;
    std::vector<std::string> toasts;
    bool was_at_house_door = false;

    explicit Household(uint32_t seed = 7, Save with = new_save(NOON, 7))
        : save(std::move(with)), world(save, Mulberry32{seed}) {
        daily::open_den(save, time());
    }

    daily::Time time() const { return {now, 0}; }

    void frame(double dt = FRAME) {
        now += dt * 1000;
        if (frames % 15 == 0) world.sky = sky_at(now, save);
        if (frames % 120 == 0) {
            clock_sync(save, now);
            daily::update_day(save, time());
        }
        if (frames % 1800 == 0) update_needs(save, now);
        frames++;
        const Vec2 before = world.fip.shown_feet;
        world.step(dt);
        check_fip(before, dt);
        take_news();
    }
    void take_news() {
        DenNews news = world.take_news();
        for (const auto sound : news.sounds) sounds.emplace_back(sound);
        for (const auto& toast : news.toasts) toasts.push_back(toast);
        was_at_house_door |= news.at_house_door;
        for (const daily::Event& event : news.events) {
            events.push_back(event);
            const daily::Outcome out = daily::apply_event(save, time(), event);
            world.show_outcome(out);
            if (out.became_happy_day) world.celebrate_happy_day();
        }
    }

    // Checks what a player would see as a fault. `feet_before`: where the Fip was shown in the last frame.
    void check_fip(Vec2 feet_before, double dt) {
        const DenFip& fip = world.fip;
        const FipAppearance shown = world.fip_appearance();
        const auto describe = [&] {
            std::string act;
            if (fip.acting) {
                const ActPlayer& player = fip.acting->player;
                act = std::string(act_name(player.plan.act)) + "/" + std::string(player.step().name);
            }
            return "at " + std::to_string(fip.at.x) + " " + std::to_string(fip.at.y) + " in state " +
                   std::to_string(int(fip.state)) + " " + act + " at " + std::to_string(world.t) + " s";
        };
        const bool is_on_floor = fip.state != DenFip::State::hopping && fip.leap.is_over() && !shown.on_thing;
        // Before the Fip jumps onto a bed, its cell is already that of the bed, but it is shown in the cell beside it.
        const Cell shown_cell = world.map.cell_at(fip.shown_feet).value_or(fip.nearest_cell());
        ASSERT_FALSE(is_on_floor && world.map.is_blocked(fip.nearest_cell()) && world.map.is_blocked(shown_cell))
            << "stands in a thing " << describe();
        ASSERT_LT(distance(fip.shown_feet, feet_before), 4 + 600 * dt) << "jumps " << describe();
    }

    bool resting() const { return world.fip.is_resting(); }
    bool has_played(std::string_view sound) const { return std::ranges::find(sounds, sound) != sounds.end(); }
    int event_count(daily::Event::Type type) const {
        return int(std::ranges::count(events, type, &daily::Event::type));
    }
    // Returns whether the Fip is in the step with this name of an activity.
    bool is_in_step(std::string_view name) const {
        return world.fip.acting && world.fip.acting->player.step().name == name;
    }

    void set_needs(double food, double play, double love) {
        save.care.food = food, save.care.play = play, save.care.love = love;
        save.care.t = now;
    }
    // Replaces everything in the den by one thing, and puts the Fip into a cell. The Fip now does nothing by itself.
    ThingRef keep_only(DenItem item, Cell fip = {1, 3}) {
        save.den.rooms.resize(1);
        save.den.rooms[0].items = {item};
        world.on_den_changed();
        world.idle_allowed = false;
        world.fip.cell = fip;
        world.fip.at = column_and_row(fip);
        world.fip.previous_cell.reset();
        world.fip.shown_feet = feet_on(fip);
        return {0, 0};
    }
    // Runs the game until `is_done` returns true, or for at most `max_secs`. Returns how many seconds that took.
    double run_until(const auto& is_done, double max_secs = 60) {
        double t = 0;
        for (; t < max_secs && !is_done() && !testing::Test::HasFatalFailure(); t += FRAME) frame();
        return t;
    }
};

}  // namespace tuft::den
