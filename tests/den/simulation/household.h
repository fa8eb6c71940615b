// A den that is lived in as the game does it: with a clock, a sky, sinking needs and the daily layer. It watches the Fip all the time.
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
    std::vector<std::string> heard;
    std::vector<daily::Event> events;
    std::vector<std::string> toasts;
    bool at_door = false;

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
        watch(before, dt);
        tell();
    }
    void tell() {
        DenNews news = world.take_news();
        for (const auto sound : news.sounds) heard.emplace_back(sound);
        for (const auto& toast : news.toasts) toasts.push_back(toast);
        at_door |= news.at_house_door;
        for (const daily::Event& event : news.events) {
            events.push_back(event);
            const daily::Outcome out = daily::apply_event(save, time(), event);
            world.show_outcome(out);
            if (out.became_happy_day) world.celebrate_happy_day();
        }
    }

    // What a player would take for a fault.
    void watch(Vec2 before, double dt) {
        const DenFip& fip = world.fip;
        const FipAppearance shown = world.fip_appearance();
        const auto tell_where = [&] {
            const auto& played = fip.acting ? std::string(act_name(fip.acting->player.plan.act)) + "/" + std::string(fip.acting->player.step().name) : "";
            return "at " + std::to_string(fip.at.x) + " " + std::to_string(fip.at.y) + " doing " + std::to_string(int(fip.state)) + " " + played + " t " +
                   std::to_string(world.t);
        };
        const bool stands = fip.state != DenFip::State::hopping && fip.leap.progress() >= 1 && !shown.on_thing;
        const Cell seen = world.map.cell_at(fip.shown_feet).value_or(fip.nearest_cell());  // before a bed it is seen beside it until it jumps
        ASSERT_FALSE(stands && world.map.is_blocked(fip.nearest_cell()) && world.map.is_blocked(seen)) << "stands in a thing " << tell_where();
        ASSERT_LT(distance(fip.shown_feet, before), 4 + 600 * dt) << "jumps " << tell_where();
    }

    bool resting() const { return world.fip.is_resting(); }
    bool heard_of(std::string_view sound) const { return std::ranges::find(heard, sound) != heard.end(); }
    int told(daily::Event::Type type) const { return int(std::ranges::count(events, type, &daily::Event::type)); }

    void needs(double food, double play, double love) {
        save.care.food = food, save.care.play = play, save.care.love = love;
        save.care.t = now;
    }
    // Leaves nothing in the den but this, with the Fip beside it. It does nothing by itself.
    ThingRef only(DenItem item, Cell fip = {1, 3}) {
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
    // Lives on until then, and answers how long that took.
    double until(const auto& done, double most = 60) {
        double t = 0;
        for (; t < most && !done() && !testing::Test::HasFatalFailure(); t += FRAME) frame();
        return t;
    }
};

}  // namespace tuft::den
