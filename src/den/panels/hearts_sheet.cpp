// The sheet "Bond". It shows the hearts that the player and the Fip fill together, and the reward for each of them.
#include "den/panels/panels.h"
#include "den/panels/pictures.h"
#include "rules/daily/bond.h"

namespace tuft::den {

namespace {

constexpr kit::BoxStyle HEARTS_STYLE = card_style(22, "#FFFBFA", "#FBE3E1");
constexpr double LATER_OPACITY = 0.75;  // opacity of the rewards with PerkState::later

// Whether the player already has the reward for a heart, gets it for the next heart, or for a later one.
enum class PerkState : uint8_t { received, next, later };

// Adds a box with the reward for a heart. `heart` is the heart's number, beginning with 1. `background` is the colour
// of the sheet.
void add_perk(Column& column, int heart, PerkState state, Colour background) {
    const daily::Perk& perk = daily::PERKS[size_t(heart - 1)];
    const bool is_later = state == PerkState::later;
    // Later rewards look faded. Mixing their colours with the background costs less than a transparent control.
    const auto faded = [&](Colour colour) {
        return is_later ? mix(background, colour, LATER_OPACITY).with_alpha(colour.a) : colour;
    };

    kit::BoxStyle style = {.corners = 16, .fill = "white"};
    if (is_later) style.fill = faded(PALETTE.wall);
    else style.rings[0] = {2, state == PerkState::next ? PALETTE.rose : CARD_RING};
    Panel& box = column.add(kit::panel(style, {10, 8, 10, 8}));
    box.id = "perk-" + std::to_string(heart);
    Row& row = box.add<Row>(10);

    const Colour disc = faded(is_later ? Colour("#D9C3B6") : PALETTE.rose_deep);
    Panel& number = row.add(kit::panel({.corners = kit::ROUND, .fill = disc}, 0));
    number.set_min_size(28, 28);
    number.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    Label& digits = number.add(kit::label(std::to_string(heart), 15, faded("white"), 600));
    digits.set_layout_align(LayoutAlign::centre, LayoutAlign::centre);

    Column& words = row.add<Column>();
    words.set_expand(true);
    words.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    words.add(wrapped(kit::label(perk.name, 16, faded(INK), 600)));
    const bool is_in_tray = state == PerkState::received && perk.keepsake;
    const std::string description = std::string(perk.description) + (is_in_tray ? " · in Decorate" : "");
    words.add(wrapped(kit::body_text(description, 13, faded(INK.with_alpha(0.7f)))));
}

void fill_hearts(Sheet& sheet) {
    const Save& save = sheet.save;
    const daily::BondInfo bond = daily::bond_info(save);
    Column& body = sheet.body();
    body.add(sheet_text("You and " + fip_name(save.fip_look()) +
                        ". Bond grows from wishes, the day's first cuddle and watering, new nap spots and first stars. "
                        "It never goes down."));
    Grid& hearts = body.add(card(HEARTS_STYLE, {12, 10, 12, 14})).add<Grid>(6, 6);
    hearts.id = "heartsRow";
    add_hearts(hearts, save, 40);
    for (const auto& heart : hearts.children()) heart->set_expand(true);
    const std::string count = std::to_string(bond.hearts) + " of " + std::to_string(bond.max_hearts) + " hearts";
    body.add(wrapped(kit::body_text(count, 13, INK.with_alpha(0.75f), 800), Align::center));

    body.add(section_heading("What each heart brings"));
    Column& perks = body.add<Column>(6);
    for (int heart = 1; heart <= bond.max_hearts; heart++) {
        PerkState state = PerkState::later;
        if (heart <= bond.hearts) state = PerkState::received;
        else if (heart == bond.hearts + 1) state = PerkState::next;
        add_perk(perks, heart, state, sheet.kind.background);
    }
}

}  // namespace

const SheetKind HEARTS_SHEET = {.id = "bond", .title = "Bond", .fill = fill_hearts, .is_exclusive = true};

}  // namespace tuft::den
