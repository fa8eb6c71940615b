// Tests of reading and writing saves, including those of other versions and damaged ones.
#include "rules/save.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "base/json.h"
#include "rules/care.h"
#include "rules/den/catalogue.h"
#include "rules/den/layout.h"
#include "rules/den/rooms.h"
#include "rules/den/shop.h"
#include "rules/game_info.h"
#include "rules/results.h"
#include "rules/trips.h"
#include "rules/world/gates.h"
#include "rules/world/weather.h"
#include "support/damage.h"
#include "support/full_save.h"
#include "support/json.h"

namespace tuft {
namespace {

// It falls at noon UTC on the day that the garden case below uses as a planting date.
constexpr double NOW = 1707134400000;  // time at which the tests load a save, in Unix milliseconds
constexpr uint32_t SEED = 12345;       // seed for the house of a save that has none

// Reads a save. The test fails if that isn't possible.
Save load(std::string_view text) {
    // A refused text fails the test but doesn't end it. A new save then stands in, so callers can
    // go on without checking for an empty result.
    auto save = read_save(text, NOW, SEED);
    EXPECT_TRUE(save) << text;
    return save.value_or(new_save(NOW, SEED));
}
// Goes through the written text, so two saves are compared by what would be in the file, key by
// key.
Json as_json(const Save& save) { return parse_json(save_text(save)); }

TEST(Save, ANewSaveHasAllStartingValues) {
    // The whole text is compared, so the order of keys counts too. NOW shows up as the time of the
    // care record and as both times of the clock, SEED as the seed of the house. Things owned
    // include those placed in a room: two yarn toys are owned and one lies in the snug, so one is
    // spare.
    EXPECT_EQ(save_text(new_save(NOW, SEED)),
              R"({"schema":6,"biscuits":10,"stars":{},"fip":null,"hstyle":0,"hface":0,"hglasses":0,"hair":0,)"
              R"("top":0,"skin":1,"muted":false,"care":{"food":70,"play":70,"love":70,"t":1707134400000},)"
              R"("toysSeen":0,"den":{"rooms":[{"id":"snug","w":8,"h":8,"floor":0,"wall":0,"doors":[{"x":6,"y":0,)"
              R"("to":"house"}],"items":[{"id":"window","x":1,"y":0,"r":0},{"id":"rug_small","x":2,"y":3,"r":0},)"
              R"({"id":"bed_basket","x":5,"y":6,"r":0},{"id":"bowl_food","x":0,"y":3,"r":0},{"id":"bowl_water",)"
              R"("x":0,"y":4,"r":0},{"id":"toy_yarn","x":4,"y":4,"r":0},{"id":"box_cardboard","x":7,"y":3,"r":0},)"
              R"({"id":"post_scratch","x":4,"y":1,"r":0}]}],"fip":{"room":0,"x":3,"y":6}},)"
              R"("inv":{"owned":{"bed_basket":{"gift":1},"bowl_food":{"gift":1},"bowl_water":{"gift":1},)"
              R"("toy_yarn":{"gift":2},"rug_small":{"gift":2},"box_cardboard":{"gift":1},)"
              R"("post_scratch":{"gift":1},"window":{"gift":1}},"treats":0},"ach":{},"stats":{"uses":{}},)"
              R"("house":{"seed":12345},"games":{},"diary":{"last":null,"n":0,"pages":[]},"days":{"n":0,)"
              R"("last":null,"born":null,"party":0,"happy":0},"wishes":{"day":null,"ids":[],"done":[],)"
              R"("swapped":0,"prog":{},"base":null,"happy":0,"note":null},"bond":{"pts":0,"hearts":0,"tricks":[],)"
              R"("lv":0,"cuddle":null},"album":{"seen":{},"pages":{},"gifts":{},"title":null,"look":0},)"
              R"("garden":{"pots":[null,null,null],"seeds":{},"water":null,"box":0,"got":0},)"
              R"("clock":{"epoch":1707134400000,"dayMs":7500000,"seen":1707134400000}})");
}

TEST(Save, IsWrittenExactlyAsItWasRead) { EXPECT_EQ(save_text(load(FULL_SAVE)), FULL_SAVE); }

// Collects the keys of a loaded save that no record knows. Each record has a function fields(), which lists the keys
// that it knows by passing each of them, with its value, to a visitor. This is such a visitor.
struct UnknownKeys {
    // Holds bare key names without the record they came from, so keys of the same name in
    // different records look alike here.
    std::vector<std::string> all;

    // The name is ignored: a key that fields() passes is known by that alone. Only its value is
    // searched, as it may hold further records.
    void operator()(std::string_view, auto& field) { look_into(field); }
    void omit_default(std::string_view, auto& field) { look_into(field); }
    void required(std::string_view, auto& field) { look_into(field); }
    void required_name(std::string_view, auto&, auto&) {}
    void signed_int(std::string_view, int) {}

    // Chooses at compile time by what the type offers. A record is recognised by its fields(),
    // which calls this visitor again for each value, so the search goes down through all nested
    // records. A plain number matches no branch and ends it.
    void look_into(auto& field) {
        if constexpr (requires { field.fields(*this); }) {
            field.fields(*this);
        } else if constexpr (requires { field.has_value(); }) {
            // An empty optional has nothing to search. A record is therefore checked only if
            // FULL_SAVE contains it, and a new optional record should be added there as well.
            if (field) look_into(*field);
        } else if constexpr (requires { field.second; }) {
            // In an entry of a map, the first part is data, such as the id of a thing, and not the
            // name of a field. Only the second part can hold a record.
            look_into(field.second);
        } else if constexpr (requires { field.begin(); }) {
            // A std::string would get here too, but its characters match no branch, so nothing
            // comes of it.
            for (auto& entry : field) look_into(entry);
        }
        // This stands apart from the chain above because a record has both fields() and
        // unknown_fields. Unknown keys with an empty value aren't reported.
        if constexpr (requires { field.unknown_fields; })
            for (const auto& [key, json] : field.unknown_fields.members)
                if (!json.empty()) all.push_back(key);
    }
};

// If a record's fields() lacks a key, the game still keeps the key in the file, but doesn't read it. No other test
// would notice that.
TEST(Save, EveryKeyHasItsField) {
    // Keys that may stay unknown although they occur in a save. Any other key that is found has to
    // be listed by the fields() of its record.
    constexpr std::string_view KEYS_OF_OTHER_VERSIONS[] = {"lamp", "medal", "bass", "came", "why", "gstars", "photo"};
    Save save = load(FULL_SAVE);
    UnknownKeys unknown;
    unknown.look_into(save);
    for (const std::string& key : unknown.all)
        EXPECT_TRUE(std::ranges::count(KEYS_OF_OTHER_VERSIONS, key)) << "no fields() lists the key " << key;
}

TEST(Save, NewKeysAreWrittenAfterTheExistingOnes) {
    // Neither the audio settings nor the day of the last present is in this text. Once set, they
    // must come after "later" and "mood", the keys kept from the file, while "cuddle", which is
    // written even when null, comes before "mood".
    Save save = load(R"({"later":1,"bond":{"mood":"good"}})");
    save.audio = AudioSettings{};
    // Day 0 is written as 1970-01-01, the text expected below.
    save.bond.last_present_day = Date{0};
    const std::string text = save_text(save);
    EXPECT_NE(text.find(R"("later":1,"audio":{"sfx":0.8,)"), text.npos) << text;
    // The closing brace in the expected text makes sure that "present" is the last key of the
    // bond.
    EXPECT_NE(text.find(R"("cuddle":null,"mood":"good","present":"1970-01-01"})"), text.npos) << text;
}

// The text of a save, and a condition that the loaded save has to meet.
struct LoadCase {
    const char *name, *text;
    // A plain function pointer takes only lambdas without captures. They can still use NOW and
    // SEED, which are constants outside any function.
    bool (*is_right)(const Save&);
};

TEST(Save, ReadsOldAndNewVersions) {
    // Rewarded levels are counted from the stars if an old save has none: level "0" with 2 stars
    // and the drip levels with 3 and 1 make 3, as levels with 0 stars don't count. A stored 4
    // stays, and in schema 6 so does a stored 0. The very old stars are added up per game: 1 + 2
    // for drip and 3 + null for sneak give 6. A newer schema number is kept, not lowered to 6.
    const LoadCase cases[] = {
        {"no den yet", R"({"den":null})",
         [](const Save& s) { return s.den.rooms[0].items.size() == 8 && s.schema == 6; }},
        {"no house yet", R"({"schema":3,"house":{}})",
         [](const Save& s) { return s.house.seed == SEED; }},
        {"levels won before there was a bond",
         R"({"schema":5,"stars":{"0":2,"1":0},"games":{"drip":{"best":[3,1,0,0,0,0]}}})",
         [](const Save& s) { return s.bond.rewarded_levels == 3; }},
        {"an old bond with rewarded levels", R"({"schema":5,"stars":{"0":2},"bond":{"lv":4}})",
         [](const Save& s) { return s.bond.rewarded_levels == 4; }},
        {"an old bond without rewarded levels", R"({"schema":5,"stars":{"0":2},"bond":{"lv":0,"pts":7}})",
         [](const Save& s) { return s.bond.rewarded_levels == 1 && s.bond.points == 7; }},
        {"a bond of today", R"({"schema":6,"stars":{"0":2},"bond":{"lv":0}})",
         [](const Save& s) { return s.bond.rewarded_levels == 0; }},
        {"a thing for which only the number of copies is stored", R"({"inv":{"owned":{"window":2}}})",
         [](const Save& s) { return s.inventory.owned.get("window").given == 2 && s.inventory.owned.size() == 1; }},
        {"stars of very old versions", R"({"gstars":{"drip":[1,2],"sneak":{"0":3,"1":null}}})",
         [](const Save& s) { return s.old_stars.get("drip") == 3 && stars_total(s) == 6; }},
        {"a newer version", R"({"schema":9,"biscuits":50})",
         [](const Save& s) { return s.schema == 9 && s.biscuits == 50; }},
        {"only a few keys", R"({"schema":6,"biscuits":50})",
         [](const Save& s) { return s.biscuits == 50 && s.clock.epoch == NOW && s.care.updated_at == NOW; }},
    };
    for (const LoadCase& c : cases) EXPECT_TRUE(c.is_right(load(c.text))) << c.name;
}

TEST(Save, RefusesTextThatIsNoSave) {
    // Only a complete JSON object can be a save. Four of these texts are valid JSON of another
    // kind, the others are empty or cut off.
    for (const char* text : {"", "[1,2]", "7", "\"save\"", "null", "{\"biscuits\":"})
        EXPECT_FALSE(read_save(text, NOW, SEED)) << text;
}

TEST(Save, OnlyABrokenRecordIsLost) {
    const Json whole = parse_json(FULL_SAVE);
    for (const auto& [broken_key, old_value] : whole.items()) {
        // Some of these values are valid for some keys, as null is for a save without a Fip. That
        // is why the broken key itself isn't compared below, only the others.
        for (const Json& wrong_value : {Json(), Json("word"), Json::array({1, 2}), Json::object(), Json(-1e300)}) {
            // Each round starts from an undamaged copy, so exactly one record is wrong at a time.
            Json damaged = whole;
            damaged[broken_key] = wrong_value;
            const Json loaded = as_json(load(json_text(damaged)));
            for (const auto& [key, value] : whole.items()) {
                if (key == broken_key) continue;
                ASSERT_EQ(loaded[key], value) << key << " changed because " << broken_key << " was " << wrong_value;
            }
        }
    }
}

TEST(Save, ReplacesInvalidValues) {
    const LoadCase cases[] = {
        {"lists instead of records", R"({"schema":1,"stats":[1],"inv":[2],"house":[3],"bond":[4],"ach":[5]})",
         [](const Save& s) {
             // The 8 things owned are the kinds that a new save starts with.
             return s.stats.uses.empty() && s.inventory.owned.size() == 8 && s.house.seed == SEED && s.bond.hearts == 0;
         }},
        {"a lost inventory",
         R"({"inv":7,"den":{"rooms":[{"items":[{"id":"cushion","x":1,"y":1},{"id":"cushion","x":2,"y":2},)"
         R"({"id":"toy_yarn","x":3,"y":3}]}]}})",
         [](const Save& s) {
             // A lost inventory is rebuilt from the starting gifts and the things in the den,
             // taking the larger number and not the sum. Two placed cushions give 2, and one
             // placed yarn toy still gives the 2 of the gift, not 3. The next case shows that an
             // inventory which is merely empty isn't refilled.
             return s.inventory.owned.get("cushion").count() == 2 && s.inventory.owned.get("toy_yarn").count() == 2;
         }},
        {"an empty inventory", R"({"inv":{"owned":{},"treats":2}})",
         [](const Save& s) { return s.inventory.owned.empty() && s.inventory.treats == 2; }},
        {"game days of almost no length",
         R"({"clock":{"epoch":5,"dayMs":1e-300,"seen":5,"meow":{"room":"hall","at":1,"until":2}}})",
         [](const Save& s) {
             // Dividing the time since the epoch, about 1.7e12, by 1e-300 would overflow a double.
             // The start, the day length and the last update are therefore all replaced together,
             // but the meow call is kept.
             return s.clock.epoch == NOW && s.clock.day_ms == 7500000 && s.clock.updated_at == NOW && s.clock.meow_call;
         }},
        {"a time beyond all dates", R"({"clock":{"epoch":1e300,"dayMs":7500000,"seen":5}})",
         [](const Save& s) { return s.clock.epoch == NOW; }},
        {"a clock without its start", R"({"clock":{"seen":5}})",
         [](const Save& s) { return s.clock.epoch == NOW && s.clock.updated_at == NOW; }},
        {"a Fip with eyes of an unknown colour",
         R"({"fip":{"base":1,"pat":0,"mark":0,"mark2":0,"eyeL":99,"eyeR":0,"nose":0,"ears":0,"fluff":0,"tail":0,)"
         R"("build":0,"face":0,"acc":0,"collar":0,"pre":0,"name":0,"trait":0}})",
         [](const Save& s) { return s.fip == FipLook{}; }},
        {"a human with hair of an unknown colour", R"({"hair":99,"top":4.0,"skin":null,"hstyle":-1,"hface":1.5})",
         [](const Save& s) {
             // 4.0 counts as the whole number 4, but 1.5 isn't rounded: it gives the default, like
             // numbers out of range. The default skin is 1, not 0.
             return s.human == HumanLook{.hair_style = 0, .facial_hair = 0, .glasses = 0, .hair_colour = 0,
                                         .top_colour = 4, .skin = 1};
         }},
        {"invalid rooms, doors and things",
         R"({"den":{"rooms":[7,{"id":"playroom","w":3.7,"h":20,"wall":99,"doors":[{"x":1,"y":2.5},{"x":3,"y":4}],)"
         R"("items":[{"id":"no_such"},{"id":"window","x":1}]}]}})",
         [](const Save& s) {
             // A broken room is replaced and not removed, so the rooms after it keep their
             // indexes, and the room number stored for the Fip still fits.
             const DenRoom &first = s.den.rooms[0], &second = s.den.rooms[1];
             const bool first_is_new =
                 first.w == 8 && first.id == "snug" && first.doors.size() == 1 && first.items.empty();
             // The sizes are brought into range, 3.7 to 4 and 20 to 12, whereas an unknown wall
             // falls back to 0. One door and one thing are dropped, and a window without a row may
             // stay.
             const bool second_is_repaired = second.w == 4 && second.h == 12 && second.wall == 0 &&
                                             second.doors.size() == 1 && second.items.size() == 1;
             return first_is_new && second_is_repaired;
         }},
        {"a den without rooms", R"({"den":{"rooms":[]}})",
         [](const Save& s) { return s.den.rooms.size() == 1; }},
        {"negative and huge numbers",
         R"({"garden":{"got":-3},"stats":{"treats":-8,"birds":1e300},"bond":{"pts":-5,"hearts":2.9}})",
         [](const Save& s) {
             // Counts are limited to the range from 0 to a billion, which fits in a 32-bit int.
             // Here a fraction is cut off, so 2.9 hearts become 2, unlike in the choices of a
             // look.
             return s.garden.seeds_given == 0 && s.stats.treats_eaten == 0 && s.stats.bird_visits == 1000000000 &&
                    s.bond.points == 0 && s.bond.hearts == 2;
         }},
        {"pots with an unknown plant or without a date",
         R"({"garden":{"pots":[{"seed":"oak","planted":"2024-02-05"},{"seed":"daisy","planted":"soon"},)"
         R"({"seed":"daisy","planted":"2024-02-05"},7]}})",
         [](const Save& s) { return !s.garden.pots[0] && !s.garden.pots[1] && s.garden.pots[2]; }},
        {"volumes that aren't numbers", R"({"audio":{"sfx":"0.25","music":true,"amb":"loud"}})",
         [](const Save& s) {
             // Text that holds a number is read as that number and true as 1. Other text gives the
             // default of 0.5 for this volume.
             return s.audio && s.audio->sfx == 0.25 && s.audio->music == 1 && s.audio->ambience == 0.5;
         }},
    };
    for (const LoadCase& c : cases) EXPECT_TRUE(c.is_right(load(c.text))) << c.name;
}

// ---- damaged saves ----

// Returns the number in an environment variable, or `fallback` if the variable isn't set.
int number_from_environment(const char* name, int fallback) {
    const char* value = std::getenv(name);
    // atoi returns 0 for text that doesn't start with a number.
    return value ? std::atoi(value) : fallback;
}

// Calls rules from all parts of the game, to find out whether one of them crashes with this save. Their results don't
// matter.
void call_rules_that_might_crash(Save& save) {
    // A second after loading, so that the updates have some time to account for.
    const double now = NOW + 1000;
    update_needs(save, now);
    update_world(save, now);
    sky_at(now, save);
    for (const GameInfo& game : all_games()) availability_at(game.id, now, save);
    for (std::string_view room : rooms_to_add(save)) add_room(save.den, save.inventory, room);
    // The layout has to be made after the rooms were added, as its size and the test for blocked
    // cells must describe the same den.
    const DenLayout layout = den_layout(save.den);
    // This cell comes from the damaged save. grid_path accepts a start outside the grid and then
    // finds no path.
    const Cell fip = {save.den.fip.x, save.den.fip.y};
    const std::vector<Cell> any_goals = {{0, 1}, {1, 7}};
    grid_path(layout.width, layout.height, den_blocked(save.den, layout), fip, any_goals);
    buy_item(save, "cushion");
    // Playing the highest level fills the last entry of the best results, which the test below
    // compares after reloading.
    save_game_result(save, "drip", MAX_LEVEL, {.stars = 3, .biscuits = 5, .items = {"window"}});
}

// Damages a save in 3000 random ways, each with its own seed. The environment variable DAMAGED_SAVES sets another
// number, and DAMAGED_FROM the first seed.
TEST(Save, DamagedSavesLoadAndWorkWithTheRules) {
    // Damaged numbers could make a rule loop for very long, so slowness counts as a failure like a
    // crash.
    constexpr std::clock_t MAX_TIME = 5 * CLOCKS_PER_SEC;  // for each save
    // The same seed gives the same damage. To repeat a failure at seed 1234 alone, set
    // DAMAGED_FROM to 1234 and DAMAGED_SAVES to 1.
    const int first_seed = number_from_environment("DAMAGED_FROM", 0);
    const int count = number_from_environment("DAMAGED_SAVES", 3000);
    int loaded = 0;
    for (int seed = first_seed; seed < first_seed + count; seed++) {
        const std::string damaged = damaged_copy(FULL_SAVE, uint32_t(seed));
        const std::clock_t begin = std::clock();
        auto save = read_save(damaged, NOW, SEED);
        // Refusing a damaged text is allowed. Whether that happens too often is checked after the
        // loop.
        if (!save) continue;
        loaded++;
        const std::string written = save_text(*save);
        // All repairs must be done in the first reading: reading the repaired save again may not
        // change anything more.
        ASSERT_EQ(save_text(load(written)), written) << "seed " << seed;

        call_rules_that_might_crash(*save);
        const Save reloaded = load(save_text(*save));
        // The result that was just stored must survive writing and reading, whatever else was
        // damaged.
        ASSERT_EQ(reloaded.games.get("drip").best.back(), save->games.get("drip").best.back()) << "seed " << seed;
        ASSERT_LT(std::clock() - begin, MAX_TIME) << "seed " << seed;
    }
    // With 3000 saves, at least 1501 must load. Otherwise the checks in the loop would be skipped
    // for most of them unnoticed.
    EXPECT_GT(loaded, count / 2) << "most damage affects only one record, so most saves must load";
    RecordProperty("loaded", loaded);
}

TEST(Save, LoadsAHundredThousandKeysQuickly) {
    constexpr int NUMBERED_KEYS = 100000;
    constexpr std::clock_t MAX_TIME = 5 * CLOCKS_PER_SEC;
    std::string many_keys;
    for (int i = 0; i < NUMBERED_KEYS; i++) many_keys += "\"k" + std::to_string(i) + "\":1,";
    // Each numbered key ends with a comma, so one more key without a comma has to close the list.
    // It makes the 1 that is added to the expected size.
    many_keys += R"("last":1)";
    const std::string text = R"({"stats":{"uses":{)" + many_keys + R"(}},"inv":{"seen":{)" + many_keys + "}}}";
    // The clock starts once the text is built, so only loading is timed. If each new key were
    // compared with all earlier ones, 100000 keys would need about 5 billion comparisons for each
    // of the two records.
    const std::clock_t begin = std::clock();
    EXPECT_EQ(load(text).stats.uses.size(), size_t(NUMBERED_KEYS) + 1);
    EXPECT_LT(std::clock() - begin, MAX_TIME);
}

}  // namespace
}  // namespace tuft
