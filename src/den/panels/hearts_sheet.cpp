// The twelve hearts that player and Fip fill together, and what each brings.
#include "den/panels/panels.h"
#include "den/panels/pictures.h"
#include "rules/daily/bond.h"

namespace tuft::den {

namespace {

constexpr kit::BoxStyle HEARTS_STYLE = card_style(22, "#FFFBFA", "#FBE3E1");
constexpr double LATER = 0.75;  // how clearly a heart's gift shows that is still far off: paler colours cost less than a faded box

enum class Standing : uint8_t { got, next, later };

kit::BoxStyle perk_style(Standing standing, Colour far_off) {
    if (standing == Standing::later) return {.corners = 16, .fill = far_off};
    return {.corners = 16, .fill = "white", .rings = {{{2, standing == Standing::next ? PALETTE.rose : CARD_RING}}}};
}

void add_perk(Column& column, int heart, Standing standing, Colour ground) {
    const daily::Perk& perk = daily::PERKS[size_t(heart - 1)];
    const auto shown = [&](Colour colour) { return standing == Standing::later ? mix(ground, colour, LATER).with_alpha(colour.a) : colour; };
    Panel& box = column.add(kit::panel(perk_style(standing, shown(PALETTE.wall)), {10, 8, 10, 8}));
    box.id = "perk-" + std::to_string(heart);
    Row& row = box.add<Row>(10);
    const Colour disc = shown(standing == Standing::later ? Colour("#D9C3B6") : PALETTE.rose_deep);
    Panel& number = row.add(kit::panel({.corners = kit::ROUND, .fill = disc}, 0));
    number.set_min_size(28, 28);
    number.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    Label& digits = number.add(kit::label(std::to_string(heart), 15, shown("white"), 600));
    digits.set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    Column& words = row.add<Column>();
    words.set_expand(true);
    words.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    words.add(wrapped(kit::label(perk.name, 16, shown(INK), 600)));
    const std::string where = standing == Standing::got && perk.keepsake ? " · in Decorate" : "";
    words.add(wrapped(kit::body_text(std::string(perk.description) + where, 13, shown(INK.with_alpha(0.7f)))));
}

void fill_hearts(Sheet& sheet) {
    const Save& save = sheet.save;
    const daily::BondInfo bond = daily::bond_info(save);
    Column& body = sheet.body();
    body.add(sheet_text("You and " + fip_name(save.fip_look()) +
                  ". Bond grows from wishes, the day's first cuddle and watering, new nap spots and first stars. It never goes down."));
    Grid& hearts = body.add(card(HEARTS_STYLE, {12, 10, 12, 14})).add<Grid>(6, 6);
    hearts.id = "heartsRow";
    add_hearts(hearts, save, 40);
    for (const auto& heart : hearts.children()) heart->set_expand(true);
    const std::string count = std::to_string(bond.hearts) + " of " + std::to_string(bond.max_hearts) + " hearts";
    body.add(wrapped(kit::body_text(count, 13, INK.with_alpha(0.75f), 800), Align::center));

    body.add(section_heading("What each heart brings"));
    Column& perks = body.add<Column>(6);
    for (int heart = 1; heart <= bond.max_hearts; heart++) {
        Standing standing = Standing::later;
        if (heart <= bond.hearts) standing = Standing::got;
        else if (heart == bond.hearts + 1) standing = Standing::next;
        add_perk(perks, heart, standing, sheet.kind.background);
    }
}

}  // namespace

const SheetKind HEARTS_SHEET = {"bond", "Bond", fill_hearts, true};

}  // namespace tuft::den
