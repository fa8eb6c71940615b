/*
 * Holds the fixed contents of the album in two constant tables, STICKERS and PAGES, and looks
 * things up in them. The tables are joined by the page id: a sticker names its page, and
 * AlbumPage::stickers() finds the run of rows that name it. Compile-time checks tie the stickers
 * to the plants, presents and nap spots that are defined elsewhere. The lookups hand out pointers
 * and spans into the tables, so nothing is copied, and the results stay valid as long as the
 * program runs.
 */
#include "rules/daily/album_tables.h"

#include "rules/daily/garden.h"
#include "rules/daily/presents.h"
#include "rules/den/catalogue.h"

namespace tuft::daily {
namespace {

// All stickers of a page have to be next to each other, in the order in which the page shows them, because
// AlbumPage::stickers() returns a part of this table.
constexpr Sticker STICKERS[] = {
    // page, id, name, hint
    {"treats",    "treat_tuna",           "Tuna",               "Treats come in five flavours, one after another (Care, then Treat)"},
    {"treats",    "treat_chicken",        "Chicken",            "Treats come in five flavours, one after another (Care, then Treat)"},
    {"treats",    "treat_salmon",         "Salmon",             "Treats come in five flavours, one after another (Care, then Treat)"},
    {"treats",    "treat_prawn",          "Prawn",              "Treats come in five flavours, one after another (Care, then Treat)"},
    {"treats",    "treat_turkey",         "Turkey",             "Treats come in five flavours, one after another (Care, then Treat)"},
    {"visitors",  "v_neighbour",          "The cat next door",  "On the fence at dawn and dusk"},
    {"visitors",  "v_hedgehog",           "Hedgehog",           "Snuffles past at night"},
    {"visitors",  "v_snail",              "Snail",              "Climbs the window when it rains"},
    {"visitors",  "v_gran",               "Gran",               "Weekend afternoons"},
    {"visitors",  "v_postie",             "The post",           "Weekday mornings"},
    {"birds",     "b_robin",              "Robin",              "Watch the window: the birds come in turn"},
    {"birds",     "b_bluetit",            "Blue tit",           "Watch the window: the birds come in turn"},
    {"birds",     "b_sparrow",            "Sparrow",            "Watch the window: the birds come in turn"},
    {"birds",     "b_blackbird",          "Blackbird",          "Watch the window: the birds come in turn"},
    {"birds",     "b_wren",               "Wren",               "Watch the window: the birds come in turn"},
    {"birds",     "bug_butterfly",        "Butterfly",          "Drifts past a Fip basking in a sunbeam"},
    {"birds",     "bug_ladybird",         "Ladybird",           "Visits a leafy plant in the window box"},
    {"birds",     "bug_bee",              "Bumblebee",          "Visits a flower in the window box"},
    {"naps",      "nap_bed_basket",       "Basket bed",         "Nap in the basket bed"},
    {"naps",      "nap_floor",            "Floor nap",          "Sometimes naps right where it is"},
    {"naps",      "nap_box_cardboard",    "Box",                "Hide in the cardboard box"},
    {"naps",      "nap_sunbeam",          "Ruzedor",            "Bask in a sunbeam (by day)"},
    {"naps",      "nap_cushion",          "Cushion",            "Nap on the cushion (shop)"},
    {"naps",      "nap_cat_tree",         "Cat tree top",       "Perch on the cat tree (shop)"},
    {"naps",      "nap_toes_slipper_bed", "Slipper bed",        "Nap in the slipper bed (Rezu! reward)"},
    {"naps",      "nap_toes_tiny_duvet",  "Tiny duvet",         "Nap under the tiny duvet (Rezu! reward)"},
    {"naps",      "nap_drip_sink_bed",    "Sink bed",           "Nap in the sink bed (Diri reward)"},
    {"naps",      "nap_keep_jumper",      "Old jumper",         "Nap on your human's old jumper (Bond)"},
    {"naps",      "nap_bed_pouffe",       "Squishy pouffe",     "Nap on the squishy pouffe (shop, after a sofa nap)"},
    {"naps",      "nap_bed_cave",         "Snuggle cave",       "Nap in the snuggle cave (shop, after a nap on your human's bed)"},
    {"naps",      "nap_bed_laundry",      "Laundry basket bed", "Nap in the laundry basket bed (shop, after a nap in the laundry)"},
    {"skies",     "sky_dawn",             "Dawn",               "Be in the den at dawn"},
    {"skies",     "sky_day",              "Sunny day",          "Be in the den by day"},
    {"skies",     "sky_dusk",             "Dusk",               "Be in the den at dusk"},
    {"skies",     "sky_night",            "Starry night",       "Be in the den at night"},
    {"skies",     "sky_rain",             "Rain",               "Be in the den when it rains"},
    {"skies",     "sky_sunbeam",          "Ruzedor",            "See a sunbeam on the floor"},
    {"skies",     "sky_sunny",            "Bright sunny day",   "Be in the den on a bright, sunny day"},
    {"snow",      "sky_snow",             "Snow!",              "Be in the den when it snows (December to February)"},
    {"snow",      "snow_night",           "Snowy night",        "Be in the den when it snows at night (December to February)"},
    {"snow",      "snow_lying",           "Snowy garden",       "See the snow settle outside after a long snowfall (December to February)"},
    {"human",     "h_baking",             "Baking",             "Weekends, sometimes (in the den, or in the diary)"},
    {"human",     "h_garden",             "Gardening",          "Weekends, sometimes (in the den, or in the diary)"},
    {"human",     "h_hoover",             "Hoovering",          "Weekday evenings and Saturday mornings (in the den, or in the diary)"},
    {"human",     "h_film",               "Film night",         "Weekend evenings (in the den, or in the diary)"},
    {"human",     "h_reading",            "Reading",            "Weekend afternoons (in the den, or in the diary)"},
    {"human",     "h_bath",               "Bath time",          "Weekends, sometimes (in the den, or in the diary)"},
    {"human",     "h_shopping",           "Shopping",           "Tuesday and Thursday afternoons (in the den, or in the diary)"},
    {"human",     "h_nap",                "Sofa naps",          "After lunch at weekends, or late in the armchair (in the den, or in the diary)"},
    {"toys",      "toy_toy_yarn",         "Yarn ball",          "Play with the yarn ball"},
    {"toys",      "toy_post_scratch",     "Scratching post",    "Play with the scratching post"},
    {"toys",      "toy_wand",             "Feather wand",       "Care, then Wand"},
    {"toys",      "toy_feather_spring",   "Feather spring",     "Play with the feather spring"},
    {"toys",      "toy_wand_stand",       "Wand stand",         "Play with the wand stand"},
    {"toys",      "toy_drip_duck",        "Rubber duck",        "Play with the rubber duck"},
    {"toys",      "toy_toes_sock_toy",    "Sock toy",           "Play with the sock toy"},
    {"toys",      "toy_ribbon_streamer",  "Ribbon streamer",    "Play with the ribbon streamer"},
    {"garden",    "f_catgrass",           "Cat grass",          "Grow cat grass in the window box until it flowers"},
    {"garden",    "f_daisy",              "Daisy",              "Grow a daisy in the window box until it flowers"},
    {"garden",    "f_catnip",             "Catnip",             "Grow catnip in the window box until it flowers"},
    {"garden",    "f_pansy",              "Pansy",              "Grow a pansy in the window box until it flowers"},
    {"garden",    "f_sunflower",          "Sunflower",          "Grow a sunflower in the window box until it flowers"},
    {"garden",    "f_sweetpea",           "Sweet pea",          "Grow a sweet pea in the window box until it flowers"},
    {"diary",     "d_feather",            "Feather",            "Found by your Fip on every second diary page"},
    {"diary",     "d_leaf",               "Leaf",               "Found by your Fip on every second diary page"},
    {"diary",     "d_button",             "Button",             "Found by your Fip on every second diary page"},
    {"diary",     "d_bottletop",          "Bottle top",         "Found by your Fip on every second diary page"},
    {"diary",     "d_marble",             "Marble",             "Found by your Fip on every second diary page"},
    {"diary",     "d_ribbon",             "Ribbon",             "Found by your Fip on every second diary page"},
    {"housenaps", "nap_h_sofa",           "The sofa",           "Curl up on the sofa in the lounge"},
    {"housenaps", "nap_h_woolbasket",     "Wool basket",        "In the wool basket in the lounge"},
    {"housenaps", "nap_h_bed",            "Your human's bed",   "On your human's bed"},
    {"housenaps", "nap_h_box",            "Box in the hall",    "If it fits… the box in the hall"},
    {"housenaps", "nap_h_table",          "Kitchen table",      "On the kitchen table (naughty!)"},
    {"housenaps", "nap_h_sill",           "Sunny windowsill",   "Under a window in the house, by day"},
    {"housenaps", "nap_h_chaise",         "Sun room chaise",    "The chaise in the sun room"},
    {"housenaps", "nap_h_keyboard",       "Warm keyboard",      "On the keyboard in the study"},
    {"housenaps", "nap_h_laundry",        "Warm laundry",       "In the basket in the laundry"},
    {"presents",  "g_sock",               "A sock",             "Take your human a sock you found (in the house, when they're up)"},
    {"presents",  "g_mouse",              "A toy mouse",        "Take your human a toy mouse"},
    {"presents",  "g_leaf",               "A leaf",             "Take your human a leaf from outside"},
    {"presents",  "g_ten",                "Ten presents",       "Ten presents for your human (any days)"},
    {"badges",    "heart_1",              "First heart",        "Fill a Bond heart"},
    {"badges",    "heart_6",              "Six hearts",         "Fill six Bond hearts"},
    {"badges",    "heart_12",             "Twelve hearts",      "Fill every Bond heart"},
    {"badges",    "happy_1",              "One happy cat",      "Grant all three wishes in a day"},
    {"badges",    "happy_7",              "Seven happy days",   "All three wishes on 7 days (any days)"},
    {"badges",    "happy_30",             "Thirty happy days",  "All three wishes on 30 days (any days)"},
    {"badges",    "days_3",               "3 days together",    "Open the den on 3 different days (any days)"},
    {"badges",    "days_7",               "7 days together",    "Open the den on 7 different days (any days)"},
    {"badges",    "days_14",              "14 days together",   "Open the den on 14 different days (any days)"},
    {"badges",    "days_30",              "30 days together",   "Open the den on 30 different days (any days)"},
    {"badges",    "days_50",              "50 days together",   "Open the den on 50 different days (any days)"},
    {"badges",    "days_100",             "100 days together",  "Open the den on 100 different days (any days)"},
    {"badges",    "days_200",             "200 days together",  "Open the den on 200 different days (any days)"},
    {"badges",    "days_365",             "365 days together",  "Open the den on 365 different days (any days)"},
    {"badges",    "gotcha",               "Gotcha Day",         "A year after you first met"},
};

// Returns whether each row of a table has a sticker whose id is the prefix and the id of the row: "f_daisy" for the
// daisy.
constexpr bool has_stickers(const auto& table, std::string_view prefix) {
    // The check goes one way only, from the other table to STICKERS. A sticker that has the prefix
    // but no row over there is fine: "g_ten", for example, is given for the number of presents,
    // not for a certain one. An empty table passes too, because all_of is true when there is
    // nothing to test.
    return std::ranges::all_of(table, [&](const auto& row) {
        return std::ranges::any_of(STICKERS, [&](const Sticker& sticker) {
            // Compares the two parts of the id separately, so no string has to be put together at
            // compile time. For "f_daisy" and the prefix "f_", substr(2) leaves "daisy", which has
            // to equal the whole id of the row. starts_with has to come first: substr throws if
            // the id is shorter than the prefix, and in a constant expression that would stop the
            // build.
            return sticker.id.starts_with(prefix) && sticker.id.substr(prefix.size()) == row.id;
        });
    });
}
// The rules in daily.cpp put this id together at run time, from "f_" and the id of the plant in
// flower. add_sticker answers an unknown id with false and nothing else, so without this check a
// new plant that lacks a sticker would go unnoticed.
static_assert(has_stickers(PLANTS, "f_"),
              "every plant in PLANTS needs a row in STICKERS, with an id such as f_daisy");
// apply_present in daily.cpp builds the id from "g_" and the id of the present. Renaming a present
// therefore means renaming its sticker as well, and this check stops the build if only one of them
// is changed.
static_assert(has_stickers(PRESENTS, "g_"),
              "every present in PRESENTS needs a row in STICKERS, with an id such as g_sock");
// The ids of the nap spots include the "h_" themselves: "nap_h_sofa" belongs to the spot "h_sofa".
// Beds and hiding places in the den use the same prefix with the id of the thing, as in
// "nap_bed_basket". Those ids come from apply_use, and this check doesn't cover them.
static_assert(has_stickers(NAP_SPOTS, "nap_"),
              "every place in NAP_SPOTS needs a row in STICKERS, with an id such as nap_h_sofa");

// The order of the rows is the order of the album, which earned_titles keeps. A row gives either a
// keepsake or a title: if it had both, reward_if_full would hand out only the keepsake. Each page
// needs at least one sticker, because has_all_stickers is true for an empty page, which would then
// be rewarded at once. The save remembers rewarded pages by id. With a new id, a full page would
// be reported as full again, though give_keepsake would still refuse a second keepsake.
constexpr AlbumPage PAGES[] = {
    // id, name, keepsake or title, hint
    {"treats",    "Treat flavours",        ThingId("treat_tin"),      ""},
    {"visitors",  "Visitors",              {},                        "Good Neighbour"},
    {"birds",     "Birds and bugs",        ThingId("bird_feeder"),    ""},
    {"naps",      "Nap spots",             {},                        "Nap Champion"},
    {"skies",     "Skies and weather",     {},                        "Sky Gazer"},
    {"snow",      "Snow days",             ThingId("keep_snowglobe"), "", "Snow falls from December to February, and comes back every year"},
    {"human",     "Things my human does",  {},                        "Human Expert"},
    {"toys",      "Toys",                  {},                        "Toy Tester"},
    {"garden",    "Windowsill garden",     {},                        "Green Paws"},
    {"diary",     "Diary finds",           {},                        "Treasure Hunter"},
    {"housenaps", "Naps round the house",  {},                        "Nap Explorer"},
    {"presents",  "Presents for my human", {},                        "Gift Giver"},
    {"badges",    "Badges",                {},                        "Old Friends"},
};

}  // namespace

// The array converts to a span that knows its length, so callers needn't be told how many rows
// there are.
std::span<const Sticker> album_stickers() { return STICKERS; }
std::span<const AlbumPage> album_pages() { return PAGES; }

// Searches the rows from the top and compares only their ids. Each id may appear just once: of two
// equal ones, only the first would be found, so add_sticker would check only that row's page,
// while sticker_count would count both rows.
const Sticker* find_sticker(std::string_view id) {
    const auto* found = std::ranges::find(STICKERS, id, &Sticker::id);
    // A failed search ends one past the last row, where there is nothing to read, so that position
    // is turned into nullptr. "heart_2" gets there after all 97 rows.
    return found == std::end(STICKERS) ? nullptr : found;
}

// page_progress passes on ids from its caller and checks for nullptr. add_sticker uses the result
// without a check, because the id comes from a row of STICKERS. So each page named in STICKERS
// needs a row in PAGES.
const AlbumPage* find_album_page(std::string_view id) {
    const auto* found = std::ranges::find(PAGES, id, &AlbumPage::id);
    return found == std::end(PAGES) ? nullptr : found;
}

// Finds the page's rows as one unbroken run. For "visitors", the run begins at index 5 with
// "v_neighbour" and stops before index 10, where "b_robin" belongs to "birds", which makes five
// stickers. If a page's rows were split into two groups, the second group would be missing here,
// and the page would count as full without it.
std::span<const Sticker> AlbumPage::stickers() const {
    const auto* first = std::ranges::find(STICKERS, id, &Sticker::page);
    const auto is_on_other_page = [this](const Sticker& sticker) { return sticker.page != id; };
    // The search has to start at `first`. From the top of the table, "visitors" would stop at
    // index 0, a row of "treats", and the end would lie before the beginning. For "badges", the
    // last page, no other page follows, so the run goes to the end of the table. If no row names
    // the page, `first` is already the end, and the span is empty.
    const auto* end = std::find_if(first, std::end(STICKERS), is_on_other_page);
    return {first, end};
}

}  // namespace tuft::daily
