// All that isn't a matter of the day: the creator, codes for friends, sound, the toy box.
#include "base/numbers.h"
#include "den/panels/panels.h"
#include "kit/kit.h"
#include "kit/share.h"
#include "rules/results.h"

namespace tuft::den {

static std::unique_ptr<Button> way(std::string_view id, std::string_view text, kit::PressHandler press) {
    return kit::with_id(kit::button(text, SHEET_LINK, std::move(press)), id);
}

static void fill_menu(Sheet& sheet) {
    Column& body = sheet.body();
    body.add(way("toCreator", "Fip creator (Fip and human)", [] { kit::go_to_page("creator"); }));
    body.add(kit::row_of_two(way("shareBtn", "Share my Fip", [&sheet] {
                           sheet.close();
                           kit::open_share_dialog(sheet.panels, sheet.save.fip_look());
                       }),
                       way("codeBtn", "Enter a Fip code", [&sheet] {
                           sheet.close();
                           kit::open_code_dialog(sheet.panels, [&controller = sheet.controller] { controller.on_fip_adopted(); });
                       })));
    Row& sound = body.add<Row>(10);
    sound.add(kit::mute_button());
    Label& word = sound.add(kit::label("Sound", 17, INK, 600));
    word.set_expand(true);
    word.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    body.add(kit::audio_settings()).id = "audioSet";

    const double stars = stars_total(sheet.save);
    Column& box = body.add(card(card_style(), {12, 10, 12, 14})).add<Column>(8);
    Row& head = box.add<Row>(8);
    head.add(kit::label("Toy box", 18, INK, 600)).set_expand(true);
    Label& count = head.add(kit::label(number_text(stars) + " ★", 14, INK.with_alpha(0.7f), 600));
    count.id = "starCount";
    count.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    box.add(kit::toy_box(stars)).id = "toyBox";
    body.add(kit::fine_print("Prototype. Progress is saved on this device only. No account and no tracking."));
}

const SheetKind MENU_SHEET = {"menu", "Menu", fill_menu};

}  // namespace tuft::den
