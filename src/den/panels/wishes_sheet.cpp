// Today's three wishes, and the ways to all else that a day leaves behind.
#include "base/text.h"
#include "den/panels/diary.h"
#include "den/panels/panels.h"
#include "den/panels/pictures.h"
#include "kit/sound_controls.h"
#include "rules/daily/garden.h"
#include "rules/daily/wishes.h"
#include "store/daily_time.h"

namespace tuft::den {

namespace {

constexpr kit::BoxStyle OPEN_WISH = card_style(20), GRANTED_WISH = card_style(20, "#EEF8F3", "#CFEBDD");

void swap(Sheet& sheet, const std::string& wish) {
    const daily::Wish* other = daily::swap_wish(sheet.save, daily_time_now(), wish);
    if (!other) return;
    kit::play_sound("pick");
    sheet.controller.on_save_changed();
    sheet.controller.toast("Swapped for: " + lower_first(other->text));
}

void add_wish(Sheet& sheet, Column& column, const daily::WishState& wish) {
    Panel& card = column.add(den::card(wish.done ? GRANTED_WISH : OPEN_WISH, {10, 10, 10, 12}));
    card.id = "wish-" + wish.id;
    Row& row = card.add<Row>(10);
    row.add(wish_icon(wish.icon, wish.done, 44, 28));
    Column& words = row.add<Column>();
    words.set_expand(true);
    words.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    words.add(wrapped(kit::label(wish.text, 17, INK, 600)));
    words.add(wrapped(kit::body_text(wish.hint, 13, INK.with_alpha(0.6f), 800)));
    const auto beside = [&](auto made) -> auto& {
        made->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
        return row.add(std::move(made));
    };
    if (wish.done) {
        beside(kit::label("Granted", 14, PALETTE.done_deep, 600));
        return;
    }
    if (wish.count_needed > 1) beside(kit::label(std::to_string(wish.count) + " of " + std::to_string(wish.count_needed), 14, PALETTE.plum, 600));
    if (!sheet.save.wishes.swapped) beside(kit::button("Swap", MINOR, [&sheet, id = wish.id] { swap(sheet, id); })).id = "swap-" + wish.id;
}

// What the wishes bring, or have brought.
void add_reward(Column& body, const Save& save) {
    if (daily::all_wishes_granted(save)) {
        body.add(wrapped(kit::label(fip_name(save.fip_look()) + " is one happy cat today!", 17, PALETTE.done_deep, 600), Align::center));
        return;
    }
    Row& row = body.add<Row>(6, LayoutAlign::centre);
    const auto words = [&](std::string_view text) {
        Label& label = row.add(kit::body_text(text, 13, INK.with_alpha(0.75f), 800));
        label.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    };
    words("Each wish:");
    row.add(kit::icon("bisc", 16));
    words(std::to_string(daily::WISH_BISCUITS) + " and a Bond point. All three: a seed" + (daily::happy_day_has_sticker(save) ? " and a sticker." : "."));
}

void add_ways(Sheet& sheet) {
    Flow& ways = sheet.body().add<Flow>(8, 8);
    const auto way = [&](std::string_view id, std::string_view text, kit::PressHandler press) {
        Button& made = ways.add(kit::button(text, SHEET_LINK, std::move(press)));
        made.id = id;
        made.set_expand(true);
    };
    DenPanels& panels = sheet.panels;
    way("tBook", "Sticker book", [&panels] { panels.open_sheet(STICKER_SHEET); });
    if (daily::has_garden(sheet.save)) way("tGarden", "Garden", [&panels] { panels.open_sheet(GARDEN_SHEET); });
    if (!sheet.save.diary.pages.empty())
        way("tDiary", "Diary", [&sheet] {
            sheet.close();
            show_diary_page(sheet.panels, sheet.save.diary.pages.back());
        });
    if (daily::all_wishes_granted(sheet.save))
        way("tNote", "Fridge note", [&sheet] {
            sheet.close();
            show_fridge_note(sheet.panels);
        });
}

void fill_wishes(Sheet& sheet) {
    const Save& save = sheet.save;
    const std::string days = "Day " + std::to_string(save.days.count) + " together";
    sheet.beside_title().add(kit::with_id(kit::label(days, 14, INK.with_alpha(0.7f), 600), "todayDays")).set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    Column& body = sheet.body();
    body.add(sheet_text(fip_name(save.fip_look()) + " has three little wishes today. Any you don't get to simply change tomorrow."));
    Column& wishes = body.add<Column>(8);
    for (const daily::WishState& wish : daily::todays_wishes(save)) add_wish(sheet, wishes, wish);
    add_reward(body, save);

    body.add(section_heading("Bond"));
    Button& hearts = body.add(kit::button("", SHEET_LINK, [&panels = sheet.panels] { panels.open_sheet(HEARTS_SHEET); }));
    hearts.id = "tHearts";
    Row& row = hearts.add<Row>(5, LayoutAlign::centre);
    row.fill_parent({0, 0, 0, 4});
    add_hearts(row, save, 30);
    add_ways(sheet);
}

}  // namespace

const SheetKind WISHES_SHEET = {"today", "Today", fill_wishes, true};

}  // namespace tuft::den
