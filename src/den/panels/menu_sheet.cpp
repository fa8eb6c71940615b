// The menu of the den: the Fip creator, codes for friends, sound, and the toys that the player has won.
#include "base/numbers.h"
#include "den/panels/panels.h"
#include "kit/kit.h"
#include "kit/share.h"
#include "rules/results.h"

namespace tuft::den {

namespace {

// Sets the id before the button is handed over, so that two links can be passed straight to
// kit::row_of_two().
std::unique_ptr<Button> link_button(std::string_view id, std::string_view text, kit::PressHandler press) {
    return kit::with_id(kit::button(text, SHEET_LINK, std::move(press)), id);
}

void add_links(Sheet& sheet) {
    Column& body = sheet.body();
    const auto open_creator = [] { kit::go_to_page("creator"); };
    // The sheet closes before the dialog opens, so the two don't lie over each other. Using
    // `sheet` after close() works because DenPanels keeps closed sheets and opens them again
    // later.
    const auto share = [&sheet] {
        sheet.close();
        kit::open_share_dialog(sheet.panels, sheet.save.fip_look());
    };
    const auto enter_code = [&sheet] {
        sheet.close();
        // This runs when a code has been accepted, long after the press, so it refers to the
        // controller directly and not to the sheet.
        kit::open_code_dialog(sheet.panels, [&controller = sheet.controller] { controller.on_fip_adopted(); });
    };
    body.add(link_button("toCreator", "Fip creator (Fip and human)", open_creator));
    body.add(kit::row_of_two(link_button("shareBtn", "Share my Fip", share),
                             link_button("codeBtn", "Enter a Fip code", enter_code)));
}

void add_sound_settings(Column& body) {
    Row& row = body.add<Row>(10);
    row.add(kit::mute_button());
    Label& title = row.add(kit::label("Sound", 17, INK, 600));
    title.set_expand(true);
    title.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    body.add(kit::audio_settings()).id = "audioSet";
}

void add_toy_box(Column& body, double stars) {
    Column& column = body.add(card(card_style(), {12, 10, 12, 14})).add<Column>(8);
    Row& head = column.add<Row>(8);
    // The title takes up the free width, which pushes the number of stars to the other end of the
    // row.
    head.add(kit::label("Toy box", 18, INK, 600)).set_expand(true);
    Label& star_count = head.add(kit::label(number_text(stars) + " ★", 14, INK.with_alpha(0.7f), 600));
    star_count.id = "starCount";
    star_count.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    column.add(kit::toy_box(stars)).id = "toyBox";
}

// Adds the parts from top to bottom in the order of the calls. The total of the stars is computed
// once, so the number and the toys in the box agree.
void fill_menu(Sheet& sheet) {
    Column& body = sheet.body();
    add_links(sheet);
    add_sound_settings(body);
    add_toy_box(body, stars_total(sheet.save));
    body.add(kit::fine_print("Prototype. Progress is saved on this device only. No account and no tracking."));
}

}  // namespace

const SheetKind MENU_SHEET = {.id = "menu", .title = "Menu", .fill = fill_menu};

}  // namespace tuft::den
