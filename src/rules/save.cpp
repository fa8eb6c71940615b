#include "rules/save.h"

#include <cmath>

#include "base/record_json.h"
#include "rules/den/catalogue.h"
#include "rules/den/repair.h"
#include "rules/results.h"

namespace tuft {
namespace {

void hold_stars(int& stars) { stars = std::clamp(stars, 0, 3); }

// The list of what is owned was lost: whatever stands in the den is owned at least, or it would have to leave.
void own_what_stands(Save& save) {
    OrderedMap<int> standing;
    for (const DenRoom& room : save.den.rooms)
        for (const DenItem& item : room.items) standing[item.id.text()]++;
    for (const auto& [id, copies] : standing) {
        Owned& owned = save.inventory.owned[id];
        owned.gift += std::max(0, copies - owned.count());
    }
}

// Stars by game, each a record or a list of levels.
OrderedMap<double> read_old_stars(const Json& games) {
    OrderedMap<double> stars;
    for (const auto& [id, levels] : games.items()) {
        double& sum = stars.append(id, 0);
        for (const Json& level : levels) sum += number_or_zero(level);
        for (const auto& [level, count] : levels.items()) sum += number_or_zero(count);
    }
    return stars;
}

void renew_broken_times(GameClock& clock, double now) {
    const auto sound = [](double t) { return std::fabs(t) <= MAX_DATE_MS; };
    if (!sound(clock.epoch) || !sound(clock.day_ms) || clock.day_ms < 1000) {
        clock.epoch = clock.seen = now;
        clock.day_ms = GameClock{}.day_ms;
    }
    if (!sound(clock.seen)) clock.seen = now;
}

}  // namespace

Den starting_den() {
    DenRoom snug;
    snug.id = "snug";
    snug.doors = {{6, 0, "house", ""}};
    snug.items = {{"window", 1, 0, 0},   {"rug_small", 2, 3, 0}, {"bed_basket", 5, 6, 0},    {"bowl_food", 0, 3, 0},
                  {"bowl_water", 0, 4, 0}, {"toy_yarn", 4, 4, 0},  {"box_cardboard", 7, 3, 0}, {"post_scratch", 4, 1, 0}};
    Den den;
    den.rooms.push_back(std::move(snug));
    den.fip = {0, 3, 6};
    return den;
}

Inventory starting_inventory() {
    Inventory inv;
    for (const char* id : {"bed_basket", "bowl_food", "bowl_water", "toy_yarn", "rug_small", "box_cardboard", "post_scratch", "window"}) inv.owned[id].gift = 1;
    inv.owned["toy_yarn"].gift = inv.owned["rug_small"].gift = 2;
    return inv;
}

Owned Owned::from_number(double copies) {
    Owned owned;
    owned.gift = int(to_int(copies, 0, record_detail::MAX_STORED_INT));
    return owned;
}

void DenRoom::repair() {
    for (int* size : {&w, &h}) *size = *size == 0 ? 8 : std::clamp(*size, 4, 12);
}

void GameProgress::repair() { std::for_each(best.begin(), best.end(), hold_stars); }

void Bond::repair() {
    points = std::max(0.0, points);
    hearts = std::min(hearts, 12);
}

void AudioSettings::repair() {
    for (double* volume : {&sfx, &music, &ambience}) *volume = std::clamp(*volume, 0.0, 1.0);
}

Save new_save(double now, uint32_t seed) {
    Save save;
    save.care.t = now;
    save.house.seed = seed;
    save.clock.epoch = save.clock.seen = now;
    return save;
}

std::optional<Save> read_save(std::string_view text, double now, uint32_t seed) {
    const Json stored = parse_json(text);
    if (!stored.is_object()) return {};

    Save save = new_save(now, seed);
    save.clock.epoch = save.clock.day_ms = NAN;  // a clock without them has to start anew
    read_record(save, stored);
    renew_broken_times(save.clock, now);

    save.schema = int(std::clamp<int64_t>(as_integer(stored["schema"]).value_or(1), 1, record_detail::MAX_STORED_INT));
    if (!stored["fip"].is_null() && !save.fip) save.fip = FipLook{};
    if (save.den.rooms.empty()) save.den.rooms = starting_den().rooms;
    if (!stored["inv"]["owned"].is_object()) own_what_stands(save);
    save.cut_short = save.den.rooms.size() > Den::MAX_ROOMS;
    if (save.cut_short) save.den.rooms.resize(Den::MAX_ROOMS);
    repair_den(save.den, save.inventory);
    save.biscuits = std::clamp(save.biscuits, 0.0, double(record_detail::MAX_STORED_INT));
    for (auto& [level, stars] : save.stars) hold_stars(stars);
    save.old_stars = read_old_stars(stored["gstars"]);

    // Bond points count starred levels since version 6; those from before have brought nothing, and won't.
    if (save.schema < 6 && save.bond.rewarded_levels == 0) save.bond.rewarded_levels = starred_levels(save);
    save.schema = std::max(save.schema, Save::SCHEMA);
    return save;
}

std::string save_text(const Save& save) { return json_text(record_json(save)); }

}  // namespace tuft
