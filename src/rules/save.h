// The saved state of the game: one document, with a struct for each of its records. Rules and pages read and change the
// document in place, and the store writes it to the save file. Loading repairs damaged values, so code can use the
// document without checking it.
//
// Times are in Unix milliseconds of the real clock unless a comment says otherwise.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/date.h"
#include "base/ordered_map.h"
#include "base/record.h"
#include "rules/den/thing.h"
#include "rules/looks.h"

namespace tuft {

// The Fip's three needs in points. update_needs() keeps each of them between 40 and 100: see care.h.
struct Care {
    double food = 70, play = 70, love = 70;
    double updated_at = 0;
    UnknownFields unknown_fields;

    double& of(Need need) { return need == Need::food ? food : need == Need::play ? play : love; }
    double of(Need need) const { return const_cast<Care*>(this)->of(need); }

    template <class V>
    void fields(V& v) { v("food", food), v("play", play), v("love", love), v("t", updated_at); }
};

// The player's earlier Fips, to which the player can switch back: see former_fip.h.
struct FormerFips {
    std::vector<FipLook> waiting;  // the player switches to the first one next
    // The look with which a new Fip arrived, until the den has shown that Fip. If the player replaces the Fip while it
    // still has this look, the Fip isn't added to `waiting`.
    std::optional<FipLook> guest;
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) { v("waiting", waiting), v("guest", guest); }
};

// ---- The den

struct DenItem {
    ThingId id;
    int x = 0, y = 0;          // cell of the top left corner, within the room. `y` is ignored for things on the wall
    Choice<4> turn_steps = 0;  // number of turns that the player gave the thing: see Thing::Turns

    bool operator==(const DenItem&) const = default;
    template <class V>
    void fields(V& v) { v.required("id", id), v.signed_int("x", x), v.signed_int("y", y), v("r", turn_steps); }
};

struct DenDoor {
    int x = 0, y = 0;  // cell within the room
    std::string to;    // id of the room behind the door, or "house"
    std::string side;  // "E" or "W" for a passage to the room on the right or left; empty for the door to the house

    bool operator==(const DenDoor&) const = default;
    template <class V>
    void fields(V& v) { v.required("x", x), v.required("y", y), v("to", to), v.omit_default("side", side); }
};

struct DenRoom {
    std::string id;
    int w = 8, h = 8;  // size in cells, 4 to 12 each
    Choice<7> floor;   // index into den_coverings(CoveringKind::floor)
    Choice<10> wall;   // index into den_coverings(CoveringKind::wall)
    std::vector<DenDoor> doors;
    std::vector<DenItem> items;
    UnknownFields unknown_fields;

    // A room that can't be read becomes an empty room instead of being left out, so that the other rooms keep their
    // indexes.
    static constexpr bool BECOMES_DEFAULT_IF_INVALID = true;
    void repair();
    template <class V>
    void fields(V& v) {
        v("id", id), v.signed_int("w", w), v.signed_int("h", h), v("floor", floor), v("wall", wall);
        v("doors", doors), v("items", items);
    }
};

struct DenCell {
    int room = 0;      // index into Den::rooms
    int x = 0, y = 0;  // cell within the room

    bool operator==(const DenCell&) const = default;
    template <class V>
    void fields(V& v) { v.signed_int("room", room), v.signed_int("x", x), v.signed_int("y", y); }
};

struct Den {
    static constexpr size_t MAX_ROOMS = 8;  // a limit for damaged files; players can have two rooms

    std::vector<DenRoom> rooms;  // from left to right
    DenCell fip;                 // the Fip's position
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) { v("rooms", rooms), v("fip", fip); }
};
Den starting_den();

// ---- What the player owns

// The copies of one thing that the player owns.
struct Owned {
    int given = 0;   // number of copies that the player got as gifts
    int earned = 0;  // number of copies that the player bought or found
    UnknownFields unknown_fields;

    int count() const { return given + earned; }
    // Converts a plain number of copies, as the first versions of the game saved it.
    static Owned from_number(double copies);
    template <class V>
    void fields(V& v) { v.omit_default("gift", given), v.omit_default("earn", earned); }
};

// Indexes of the wallpapers and floors that the player bought.
struct OwnedCoverings {
    std::vector<int> wall, floor;

    bool operator==(const OwnedCoverings&) const = default;
    template <class V>
    void fields(V& v) { v("wall", wall), v("floor", floor); }
};

struct Inventory {
    OrderedMap<Owned> owned;  // by id of the thing; may include ids that only a newer version of the game knows
    int treats = 0;
    NameSet seen;             // items that the shop no longer marks as new: ids of things, and covering_seen_key()
    OwnedCoverings coverings;
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("owned", owned), v("treats", treats), v.omit_default("seen", seen), v.omit_default("looks", coverings);
    }
};
Inventory starting_inventory();

// ---- The world

// A call to the human. When the player meows in a room of the house, the human comes there for a while.
struct MeowCall {
    std::string room;            // type of the room, as in ActivityInfo::room
    double from = 0, until = 0;  // when the human comes, and when they leave again

    bool operator==(const MeowCall&) const = default;
    template <class V>
    void fields(V& v) { v.required("room", room), v.required("at", from), v.required("until", until); }
};

struct GameClock {
    double epoch = 0;         // time at which the game clock showed 09:00 on day 0
    double day_ms = 7500000;  // real length of a game day in milliseconds
    double updated_at = 0;    // time of the last update_world()
    std::optional<MeowCall> meow_call;
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("epoch", epoch), v("dayMs", day_ms), v("seen", updated_at), v.omit_default("meow", meow_call);
    }
};

struct HousePlace {
    int x = 0, y = 0;  // cell on the floor `level`
    int level = 0;     // floor of the house: 0 or, for the basement, −1

    bool operator==(const HousePlace&) const = default;
    template <class V>
    void fields(V& v) { v.signed_int("x", x), v.signed_int("y", y), v.signed_int("l", level); }
};

struct House {
    uint32_t seed = 0;  // determines the house, its human's days and its weather
    // The Fip's place when the player last started a game from the house. The Fip returns there after the game.
    std::optional<HousePlace> fip_place;
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) { v("seed", seed), v.omit_default("at", fip_place); }
};

// ---- Games

struct GameProgress {
    std::vector<int> best = {0, 0, 0, 0, 0, 0};  // best stars for each level, 0 to 3
    int plays = 0;                               // how often the player played the game
    int starred_plays = 0;                       // number of plays that won at least one star
    UnknownFields unknown_fields;

    void repair();
    template <class V>
    void fields(V& v) { v("best", best), v("plays", plays), v.omit_default("starred", starred_plays); }
};

struct Stats {
    OrderedMap<int> uses;    // how often the Fip used each thing of the den, by the thing's id
    int treats_eaten = 0;
    int bird_visits = 0;
    int presents_given = 0;                    // presents that the Fip gave to its human
    std::optional<int64_t> last_present_slot;  // HousePresent::slot of the last present: see daily/presents.h
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("uses", uses), v.omit_default("treats", treats_eaten), v.omit_default("birds", bird_visits);
        v.omit_default("presents", presents_given), v.omit_default("presentSlot", last_present_slot);
    }
};

// ---- Day by day

// The days that the player and the Fip have spent together.
struct Days {
    int count = 0;  // number of days on which the player visited the den or the house
    std::optional<Date> last_day;
    std::optional<Date> first_day;
    int last_gotcha_year = 0;  // year of the last Gotcha Day that was celebrated: the anniversary of the first day
    int happy_days = 0;        // number of days on which every wish came true
    // The day on which dates in the far future were found in the save. They are corrected if they are still there on a
    // later day.
    std::optional<Date> future_dates_found;
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("n", count), v("last", last_day), v("born", first_day), v("party", last_gotcha_year), v("happy", happy_days);
        v.omit_default("odd", future_dates_found);
    }
};

// The games that the player had played when the day's wishes were made. Wishes about games only count later results.
struct WishBase {
    OrderedMap<int> starred_plays;  // how often the player had won a star, by id of the game
    OrderedMap<int> plays;          // how often the game had been played, by its id
    int shelf_plays = 0;            // 1 if the game "zovuz_edazo" had been played, otherwise 0

    bool operator==(const WishBase&) const = default;
    template <class V>
    void fields(V& v) { v("s", starred_plays), v("p", plays), v("sh", shelf_plays); }
};

// The Fip's wishes for one day, and other things that happen at most once a day.
struct Wishes {
    std::optional<Date> day;
    std::vector<std::string> ids, done;  // ids of all wishes, and of those that came true
    Flag swapped;                        // whether the player has swapped a wish today
    OrderedMap<int> progress;            // number of events counted so far, by id of the wish
    std::optional<WishBase> base;
    Flag celebrated;                     // whether the Fip has celebrated that every wish came true
    std::optional<Date> note_read_day;   // the day on which the player last read the note on the fridge
    Flag found_seeds;                    // whether the human has brought home a packet of seeds today
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("day", day), v("ids", ids), v("done", done), v("swapped", swapped), v("prog", progress);
        v("base", base), v("happy", celebrated);
        v("note", note_read_day), v.omit_default("seeded", found_seeds);
    }
};

// The friendship between the player and the Fip. Points fill the hearts.
struct Bond {
    double points = 0;
    int hearts = 0;                        // number of full hearts, 0 to 12
    std::vector<std::string> tricks;       // ids of the tricks that the Fip has learned
    int rewarded_levels = 0;               // number of starred levels for which points were given
    std::optional<Date> last_cuddle_day;   // last day on which a cuddle brought a point
    std::optional<Date> last_present_day;  // last day on which a present brought a point
    UnknownFields unknown_fields;

    void repair();
    template <class V>
    void fields(V& v) {
        v("pts", points), v("hearts", hearts), v("tricks", tricks), v("lv", rewarded_levels);
        v("cuddle", last_cuddle_day);
        v.omit_default("present", last_present_day);
    }
};

struct Album {
    OrderedMap<Date> stickers;  // the day on which each sticker was earned, by the sticker's id
    NameSet complete_pages;
    NameSet keepsakes_given;           // ids of the keepsakes that the player got; each is given only once
    std::optional<std::string> title;  // title on the Fip's share card; earned by filling album pages
    int stickers_seen = 0;             // number of stickers when the player last opened the album
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("seen", stickers), v("pages", complete_pages), v("gifts", keepsakes_given), v("title", title);
        v("look", stickers_seen);
    }
};

// The plants for the window box.
inline constexpr std::array<std::string_view, 6> PLANT_IDS = {
    "catgrass", "daisy", "catnip", "pansy", "sunflower", "sweetpea"};

struct GardenPot {
    Choice<int(PLANT_IDS.size())> seed = 0;  // index into PLANT_IDS
    Date planted;

    bool operator==(const GardenPot&) const = default;
    template <class V>
    void fields(V& v) { v.required_name("seed", seed, PLANT_IDS), v.required("planted", planted); }
};

struct Garden {
    std::array<std::optional<GardenPot>, 3> pots;
    OrderedMap<int> seeds;            // number of seeds that the player can plant, by id of the plant
    std::optional<Date> last_watered;
    Flag has_window_box;
    int seeds_given = 0;              // number of all seeds that the player ever got
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("pots", pots), v("seeds", seeds), v("water", last_watered), v("box", has_window_box);
        v("got", seeds_given);
    }
};

struct DiaryPage {
    Date date;
    std::vector<std::string> lines;  // ids of the sentences

    bool operator==(const DiaryPage&) const = default;
    template <class V>
    void fields(V& v) { v("d", date), v("lines", lines); }
};

struct Diary {
    std::optional<double> last_on_screen;       // time at which the den was last on screen
    std::optional<double> shopping_told_until;  // time up to which the diary has reported shopping trips
    int pages_written = 0;                      // number of all pages, including old ones that were removed
    std::vector<DiaryPage> pages;
    int gotcha_year_told = 0;                   // year of the last Gotcha Day that the diary mentioned
    Flag window_box_told;                       // whether the diary has mentioned the new window box
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("last", last_on_screen), v("n", pages_written), v("pages", pages);
        v.omit_default("party", gotcha_year_told), v.omit_default("box", window_box_told);
        v.omit_default("told", shopping_told_until);
    }
};

// ---- Sound

// Volumes from 0 to 1.
struct AudioSettings {
    double sfx = 0.8, music = 0.35, ambience = 0.5;
    UnknownFields unknown_fields;

    void repair();
    template <class V>
    void fields(V& v) { v("sfx", sfx), v("music", music), v("amb", ambience); }
};

// ---- The document

struct Save {
    static constexpr int SCHEMA = 6;

    int schema = SCHEMA;         // version of the file; higher than SCHEMA if a newer version of the game wrote it
    double biscuits = 10;
    OrderedMap<int> stars;       // best stars in the game "zovuz_edazo", 0 to 3, by level; the first level is "0"
    std::optional<FipLook> fip;  // empty until the player has made a Fip
    HumanLook human;
    bool muted = false;
    Care care;
    int toys_seen = 0;           // no longer used, but kept for the file
    Den den = starting_den();
    Inventory inventory = starting_inventory();
    NameSet achievements;        // ids from DEN_ACHIEVEMENTS
    Stats stats;
    House house;
    OrderedMap<GameProgress> games;      // by id of the game; the stars of "zovuz_edazo" are in `stars`
    Diary diary;
    Days days;
    Wishes wishes;
    Bond bond;
    Album album;
    Garden garden;
    GameClock clock;
    std::optional<AudioSettings> audio;  // empty until the player changes a volume
    std::optional<FormerFips> former;    // empty until the player's Fip is first replaced
    UnknownFields unknown_fields;

    // The next two aren't written to the file.
    OrderedMap<double> old_stars;  // stars that only very old versions of the game saved, by id of the game
    bool has_lost_rooms = false;   // whether the file had more than Den::MAX_ROOMS rooms, so that some weren't loaded

    // Returns the look of the player's Fip, or the default look before the player has made one.
    FipLook fip_look() const { return fip.value_or(FipLook{}); }

    template <class V>
    void fields(V& v) {
        v("schema", schema), v("biscuits", biscuits), v("stars", stars), v("fip", fip);
        human.fields(v);
        v("muted", muted), v("care", care), v("toysSeen", toys_seen), v("den", den), v("inv", inventory);
        v("ach", achievements), v("stats", stats);
        v("house", house), v("games", games), v("diary", diary), v("days", days), v("wishes", wishes);
        v("bond", bond), v("album", album);
        v("garden", garden), v("clock", clock), v.omit_default("audio", audio), v.omit_default("former", former);
    }
};

// Returns the save of a new player. `seed` is for House::seed.
Save new_save(double now, uint32_t seed);

// Reads the text of a save file of any version. Takes damaged or missing parts from new_save(). Returns nullopt if the
// text isn't a JSON object.
std::optional<Save> read_save(std::string_view text, double now, uint32_t seed);
std::string save_text(const Save& save);

}  // namespace tuft
