#include "rules/save.h"

#include <cmath>

#include "base/record_json.h"
#include "rules/den/catalogue.h"
#include "rules/den/repair.h"
#include "rules/results.h"

namespace tuft {
namespace {

void clamp_stars(int& stars) { stars = std::clamp(stars, 0, 3); }

// Gives the player every thing that is in the den. Needed if the file has no list of owned things, because repair_den()
// removes all things that the player doesn't own.
void own_things_in_den(Save& save) {
    OrderedMap<int> copies_in_den;
    for (const DenRoom& room : save.den.rooms)
        for (const DenItem& item : room.items) copies_in_den[item.id.text()]++;
    for (const auto& [id, copies] : copies_in_den) {
        Owned& owned = save.inventory.owned[id];
        owned.given += std::max(0, copies - owned.count());
    }
}

// Returns the stars of each game, added up. A game has either a list with the stars of its levels, or an object with
// the levels as keys.
OrderedMap<double> read_old_stars(const Json& games) {
    OrderedMap<double> stars;
    for (const auto& [id, levels] : games.items()) {
        double& sum = stars.append(id, 0);
        for (const Json& level : levels) sum += number_or_zero(level);
        for (const auto& [level, count] : levels.items()) sum += number_or_zero(count);
    }
    return stars;
}

// Restarts the clock if its start or the length of its days is missing or impossible.
void repair_clock(GameClock& clock, double now) {
    const auto is_time = [](double t) { return std::fabs(t) <= MAX_DATE_MS; };  // false for NaN
    const bool can_run = is_time(clock.epoch) && is_time(clock.day_ms) && clock.day_ms >= 1000;
    if (!can_run) {
        clock.epoch = clock.updated_at = now;
        clock.day_ms = GameClock{}.day_ms;
    }
    if (!is_time(clock.updated_at)) clock.updated_at = now;
}

}  // namespace

Den starting_den() {
    DenRoom snug;
    snug.id = "snug";
    snug.doors = {{6, 0, "house", ""}};
    snug.items = {{"window", 1, 0, 0},   {"rug_small", 2, 3, 0}, {"bed_basket", 5, 6, 0},    {"bowl_food", 0, 3, 0},
                  {"bowl_water", 0, 4, 0}, {"toy_yarn", 4, 4, 0},  {"box_cardboard", 7, 3, 0},
                  {"post_scratch", 4, 1, 0}};
    Den den;
    den.rooms.push_back(std::move(snug));
    den.fip = {0, 3, 6};
    return den;
}

Inventory starting_inventory() {
    constexpr struct {
        std::string_view id;
        int copies = 1;
    } THINGS[] = {{"bed_basket"}, {"bowl_food"},     {"bowl_water"},   {"toy_yarn", 2}, {"rug_small", 2},
                  {"box_cardboard"}, {"post_scratch"}, {"window"}};
    Inventory inventory;
    for (const auto& [id, copies] : THINGS) inventory.owned[id].given = copies;
    return inventory;
}

Owned Owned::from_number(double copies) {
    Owned owned;
    owned.given = int(to_int(copies, 0, record_detail::MAX_STORED_INT));
    return owned;
}

void DenRoom::repair() {
    for (int* size : {&w, &h}) {
        const bool is_missing = *size == 0;
        *size = is_missing ? 8 : std::clamp(*size, 4, 12);
    }
}

void GameProgress::repair() { std::for_each(best.begin(), best.end(), clamp_stars); }

void Bond::repair() {
    points = std::max(0.0, points);
    hearts = std::min(hearts, 12);
}

void AudioSettings::repair() {
    for (double* volume : {&sfx, &music, &ambience}) *volume = std::clamp(*volume, 0.0, 1.0);
}

Save new_save(double now, uint32_t seed) {
    Save save;
    save.care.updated_at = now;
    save.house.seed = seed;
    save.clock.epoch = save.clock.updated_at = now;
    return save;
}

std::optional<Save> read_save(std::string_view text, double now, uint32_t seed) {
    const Json stored = parse_json(text);
    if (!stored.is_object()) return {};

    Save save = new_save(now, seed);
    save.clock.epoch = save.clock.day_ms = NAN;  // so that repair_clock() notices if the file doesn't have them
    read_record(save, stored);
    repair_clock(save.clock, now);

    save.schema = int(std::clamp<int64_t>(as_integer(stored["schema"]).value_or(1), 1, record_detail::MAX_STORED_INT));
    const bool has_broken_fip = !stored["fip"].is_null() && !save.fip;
    if (has_broken_fip) save.fip = FipLook{};

    if (save.den.rooms.empty()) save.den.rooms = starting_den().rooms;
    if (!stored["inv"]["owned"].is_object()) own_things_in_den(save);
    save.has_lost_rooms = save.den.rooms.size() > Den::MAX_ROOMS;
    if (save.has_lost_rooms) save.den.rooms.resize(Den::MAX_ROOMS);
    repair_den(save.den, save.inventory);

    save.biscuits = std::clamp(save.biscuits, 0.0, double(record_detail::MAX_STORED_INT));
    for (auto& [level, stars] : save.stars) clamp_stars(stars);
    save.old_stars = read_old_stars(stored["gstars"]);

    // Since version 6, a level's first star brings bond points. Levels that were won before that count as rewarded, so
    // that they bring none.
    if (save.schema < 6 && save.bond.rewarded_levels == 0) save.bond.rewarded_levels = starred_levels(save);
    save.schema = std::max(save.schema, Save::SCHEMA);
    return save;
}

std::string save_text(const Save& save) { return json_text(record_json(save)); }

}  // namespace tuft
