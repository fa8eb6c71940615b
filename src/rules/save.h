// Everything that the game remembers: one document, with a struct for each record in it. Rules and pages read and change it in place;
// the store writes it. Whatever a file held, after loading each record here is sound.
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

// Times are real times in Unix milliseconds, wherever nothing else is said.

// The Fip's three needs, 40 to 100. See care.h.
struct Care {
    double food = 70, play = 70, love = 70;
    double t = 0;  // when they were last brought up to date
    UnknownFields unknown_fields;

    double& of(Need need) { return need == Need::food ? food : need == Need::play ? play : love; }
    double of(Need need) const { return const_cast<Care*>(this)->of(need); }

    template <class V>
    void fields(V& v) { v("food", food), v("play", play), v("love", love), v("t", t); }
};

// The Fips that have been at home here. See former_fip.h.
struct FormerFips {
    std::vector<FipLook> waiting;  // who comes next stands first
    std::optional<FipLook> guest;  // the last one that came all at once, as it was then, until it is at home
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) { v("waiting", waiting), v("guest", guest); }
};

// ---- The den

struct DenItem {
    ThingId id;
    int x = 0, y = 0;          // the cell of its top left corner; a thing on the wall has y 0
    Choice<4> turn_steps = 0;  // how far it is turned

    bool operator==(const DenItem&) const = default;
    template <class V>
    void fields(V& v) { v.required("id", id), v.signed_int("x", x), v.signed_int("y", y), v("r", turn_steps); }
};

struct DenDoor {
    int x = 0, y = 0;
    std::string to;      // "house", or the id of the room behind it
    std::string side;    // "E" and "W" are passages to the next and the last room; the door to the house has none

    bool operator==(const DenDoor&) const = default;
    template <class V>
    void fields(V& v) { v.required("x", x), v.required("y", y), v("to", to), v.omit_default("side", side); }
};

struct DenRoom {
    std::string id;
    int w = 8, h = 8;    // cells, 4 to 12
    Choice<7> floor;     // its coverings: see rules/den/coverings.h
    Choice<10> wall;
    std::vector<DenDoor> doors;
    std::vector<DenItem> items;
    UnknownFields unknown_fields;

    static constexpr bool KEEPS_PLACE = true;  // a broken one becomes an empty room, so that the others keep their numbers
    void repair();
    template <class V>
    void fields(V& v) {
        v("id", id), v.signed_int("w", w), v.signed_int("h", h), v("floor", floor), v("wall", wall), v("doors", doors), v("items", items);
    }
};

struct DenCell {
    int room = 0, x = 0, y = 0;

    bool operator==(const DenCell&) const = default;
    template <class V>
    void fields(V& v) { v.signed_int("room", room), v.signed_int("x", x), v.signed_int("y", y); }
};

struct Den {
    static constexpr size_t MAX_ROOMS = 8;  // more aren't kept; play makes two

    std::vector<DenRoom> rooms;  // from left to right
    DenCell fip;                 // where the Fip is
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) { v("rooms", rooms), v("fip", fip); }
};
Den starting_den();

// ---- What the player owns

struct Owned {
    int gift = 0;  // copies that were given
    int earn = 0;  // copies that were bought or found
    UnknownFields unknown_fields;

    int count() const { return gift + earn; }
    static Owned from_number(double copies);  // as the first versions kept it
    template <class V>
    void fields(V& v) { v.omit_default("gift", gift), v.omit_default("earn", earn); }
};

// Wallpapers and floors that were bought.
struct OwnedCoverings {
    std::vector<int> wall, floor;

    bool operator==(const OwnedCoverings&) const = default;
    template <class V>
    void fields(V& v) { v("wall", wall), v("floor", floor); }
};

struct Inventory {
    OrderedMap<Owned> owned;  // by thing; ids of things that only a newer version knows stay in it
    int treats = 0;
    NameSet seen;             // what the shop has shown as new: things, and coverings as "look:wall:3"
    OwnedCoverings coverings;
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("owned", owned), v("treats", treats), v.omit_default("seen", seen), v.omit_default("looks", coverings);
    }
};
Inventory starting_inventory();

// ---- The world

struct MeowCall {
    std::string room;        // the room type of the house that the human is called to
    double at = 0, until = 0;

    bool operator==(const MeowCall&) const = default;
    template <class V>
    void fields(V& v) { v.required("room", room), v.required("at", at), v.required("until", until); }
};

struct GameClock {
    double epoch = 0;         // when the game clock read day 0, 09:00
    double day_ms = 7500000;  // how long a game day takes
    double seen = 0;          // when the world was last brought up to date
    std::optional<MeowCall> meow;
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) { v("epoch", epoch), v("dayMs", day_ms), v("seen", seen), v.omit_default("meow", meow); }
};

// Where in the house the Fip was when a game began.
struct HousePlace {
    int x = 0, y = 0, level = 0;

    bool operator==(const HousePlace&) const = default;
    template <class V>
    void fields(V& v) { v.signed_int("x", x), v.signed_int("y", y), v.signed_int("l", level); }
};

struct House {
    uint32_t seed = 0;            // the house, its human's days and its weather all follow from it
    std::optional<HousePlace> at;
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) { v("seed", seed), v.omit_default("at", at); }
};

// ---- Games

struct GameProgress {
    std::vector<int> best = {0, 0, 0, 0, 0, 0};  // stars for each level, 0 to 3
    int plays = 0;
    int starred = 0;  // plays with at least one star
    UnknownFields unknown_fields;

    void repair();
    template <class V>
    void fields(V& v) { v("best", best), v("plays", plays), v.omit_default("starred", starred); }
};

struct Stats {
    OrderedMap<int> uses;  // how often each thing of the den was used
    int treats = 0;        // eaten
    int birds = 0;         // visits of birds
    int presents = 0;      // given to the human
    std::optional<int64_t> present_slot;  // in which slot of the game clock the last one was given
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("uses", uses), v.omit_default("treats", treats), v.omit_default("birds", birds);
        v.omit_default("presents", presents), v.omit_default("presentSlot", present_slot);
    }
};

// ---- Day by day

struct Days {
    int count = 0;                // days counted
    std::optional<Date> last;     // the last of them
    std::optional<Date> born;     // the first day
    int last_gotcha_year = 0;     // the year of the last Gotcha Day
    int happy = 0;                // days on which every wish came true
    std::optional<Date> odd_day;  // the day on which dates far ahead were first seen
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) { v("n", count), v("last", last), v("born", born), v("party", last_gotcha_year), v("happy", happy), v.omit_default("odd", odd_day); }
};

// How the games stood when the day's wishes were made.
struct WishBase {
    OrderedMap<int> starred_plays;  // by game
    OrderedMap<int> plays;          // by game
    int shelf_plays = 0;            // of Zovuz Edazo: 0 or 1

    bool operator==(const WishBase&) const = default;
    template <class V>
    void fields(V& v) { v("s", starred_plays), v("p", plays), v("sh", shelf_plays); }
};

struct Wishes {
    std::optional<Date> day;
    std::vector<std::string> ids, done;
    Flag swapped;
    OrderedMap<int> progress;  // events counted so far, by wish
    std::optional<WishBase> base;
    Flag happy;                // the day's happy moment was shown
    std::optional<Date> note;  // the day whose fridge note was read
    Flag seeded;               // a seed packet came home today
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("day", day), v("ids", ids), v("done", done), v("swapped", swapped), v("prog", progress), v("base", base), v("happy", happy);
        v("note", note), v.omit_default("seeded", seeded);
    }
};

struct Bond {
    double points = 0;
    int hearts = 0;               // filled, 0 to 12
    std::vector<std::string> tricks;
    int rewarded_levels = 0;      // starred levels that have brought their points
    std::optional<Date> cuddle;   // the day of the last point for a cuddle
    std::optional<Date> present;  // and for a present
    UnknownFields unknown_fields;

    void repair();
    template <class V>
    void fields(V& v) {
        v("pts", points), v("hearts", hearts), v("tricks", tricks), v("lv", rewarded_levels), v("cuddle", cuddle), v.omit_default("present", present);
    }
};

struct Album {
    OrderedMap<Date> seen;  // stickers, each with the day it was earned
    NameSet pages;          // complete ones
    NameSet gifts;          // keepsakes that were given, each once ever
    std::optional<std::string> title;
    int stickers_seen = 0;  // how many stickers there were when the player last looked
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("seen", seen), v("pages", pages), v("gifts", gifts), v("title", title), v("look", stickers_seen);
    }
};

// What can grow in the window box.
inline constexpr std::array<std::string_view, 6> PLANT_IDS = {"catgrass", "daisy", "catnip", "pansy", "sunflower", "sweetpea"};

struct GardenPot {
    Choice<int(PLANT_IDS.size())> seed = 0;  // PLANT_IDS
    Date planted;

    bool operator==(const GardenPot&) const = default;
    template <class V>
    void fields(V& v) { v.required_name("seed", seed, PLANT_IDS), v.required("planted", planted); }
};

struct Garden {
    std::array<std::optional<GardenPot>, 3> pots;
    OrderedMap<int> seeds;      // held, by plant
    std::optional<Date> water;  // the last day it was watered
    Flag has_window_box;        // the window box is there
    int seeds_given = 0;
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) { v("pots", pots), v("seeds", seeds), v("water", water), v("box", has_window_box), v("got", seeds_given); }
};

struct DiaryPage {
    Date date;
    std::vector<std::string> lines;  // their ids

    bool operator==(const DiaryPage&) const = default;
    template <class V>
    void fields(V& v) { v("d", date), v("lines", lines); }
};

struct Diary {
    std::optional<double> last;  // when the den was last on screen
    std::optional<double> told;  // up to when its pages tell of the human's shopping
    int pages_written = 0;
    std::vector<DiaryPage> pages;
    int gotcha_year_told = 0;    // the year whose Gotcha Day line was written
    Flag window_box_told;        // the window box's line was written
    UnknownFields unknown_fields;

    template <class V>
    void fields(V& v) {
        v("last", last), v("n", pages_written), v("pages", pages);
        v.omit_default("party", gotcha_year_told), v.omit_default("box", window_box_told), v.omit_default("told", told);
    }
};

// ---- Sound

struct AudioSettings {
    double sfx = 0.8, music = 0.35, ambience = 0.5;  // 0 to 1
    UnknownFields unknown_fields;

    void repair();
    template <class V>
    void fields(V& v) { v("sfx", sfx), v("music", music), v("amb", ambience); }
};

// ---- The document

struct Save {
    static constexpr int SCHEMA = 6;

    int schema = SCHEMA;         // higher in the save of a newer version
    double biscuits = 10;
    OrderedMap<int> stars;       // Zovuz Edazo: the best stars, 0 to 3, by level ("0" is the first)
    std::optional<FipLook> fip;  // none until the player has one
    HumanLook human;
    bool muted = false;
    Care care;
    int toys_seen = 0;
    Den den = starting_den();
    Inventory inventory = starting_inventory();
    NameSet achievements;
    Stats stats;
    House house;
    OrderedMap<GameProgress> games;
    Diary diary;
    Days days;
    Wishes wishes;
    Bond bond;
    Album album;
    Garden garden;
    GameClock clock;
    std::optional<AudioSettings> audio;  // none until a volume was changed
    std::optional<FormerFips> former;
    UnknownFields unknown_fields;

    // Stars that very old versions kept elsewhere, by game. Not a field: the file keeps them as they were.
    OrderedMap<double> old_stars;

    // The file held more than a den can have. Not a field either.
    bool cut_short = false;

    // The player's Fip, or the default one.
    FipLook fip_look() const { return fip.value_or(FipLook{}); }

    template <class V>
    void fields(V& v) {
        v("schema", schema), v("biscuits", biscuits), v("stars", stars), v("fip", fip);
        human.fields(v);
        v("muted", muted), v("care", care), v("toysSeen", toys_seen), v("den", den), v("inv", inventory), v("ach", achievements), v("stats", stats);
        v("house", house), v("games", games), v("diary", diary), v("days", days), v("wishes", wishes), v("bond", bond), v("album", album);
        v("garden", garden), v("clock", clock), v.omit_default("audio", audio), v.omit_default("former", former);
    }
};

// A new player's document. `seed` makes the house.
Save new_save(double now, uint32_t seed);

// Reads a stored document of any age, however damaged: what is sound in it stays, the rest is as in a new one.
// Nothing where the text is no document at all.
std::optional<Save> read_save(std::string_view text, double now, uint32_t seed);
std::string save_text(const Save& save);

}  // namespace tuft
