// The sheet "Today". It shows the day's three wishes and the hearts, and has links to the sticker book, the garden, the
// diary and the note on the fridge.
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

constexpr kit::BoxStyle OPEN_CARD = card_style(20);
constexpr kit::BoxStyle GRANTED_CARD = card_style(20, "#EEF8F3", "#CFEBDD");

// A null result means that the rules made no swap. The early return then keeps the sound, the save
// notice and the toast from claiming one.
void swap_wish(Sheet& sheet, const std::string& id) {
    const daily::Wish* new_wish = daily::swap_wish(sheet.save, daily_time_now(), id);
    if (!new_wish) return;
    kit::play_sound("pick");
    sheet.controller.on_save_changed();
    sheet.controller.toast("Swapped for: " + lower_first(new_wish->text));
}

// Fills the card from left to right: icon, words, then whatever the state of the wish calls for.
// An open wish can have a counter and a swap button side by side.
void add_wish(Sheet& sheet, Column& column, const daily::WishState& wish) {
    Panel& card = column.add(den::card(wish.done ? GRANTED_CARD : OPEN_CARD, {10, 10, 10, 12}));
    card.id = "wish-" + wish.id;
    Row& row = card.add<Row>(10);
    row.add(wish_icon(wish.icon, wish.done, 44, 28));
    Column& words = row.add<Column>();
    words.set_expand(true);
    words.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    words.add(wrapped(kit::label(wish.text, 17, INK, 600)));
    words.add(wrapped(kit::body_text(wish.hint, 13, INK.with_alpha(0.6f), 800)));

    // Takes labels and buttons alike, hence the `auto`. The alignment comes first because the
    // control is then moved into the row. The returned reference lets the caller set an id
    // afterwards.
    const auto add_on_right = [&](auto control) -> auto& {
        control->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
        return row.add(std::move(control));
    };
    if (wish.done) {
        add_on_right(kit::label("Granted", 14, PALETTE.done_deep, 600));
        // Leaving here keeps the counter and the swap button off a granted card.
        return;
    }
    // A wish that needs one thing gets no counter. With one of three done, the text is "1 of 3".
    if (wish.count_needed > 1) {
        const std::string progress = std::to_string(wish.count) + " of " + std::to_string(wish.count_needed);
        add_on_right(kit::label(progress, 14, PALETTE.plum, 600));
    }
    // The flag belongs to the wishes as a whole, not to this one. After one swap, no open card
    // gets a button when the sheet is filled again.
    const bool can_swap = !sheet.save.wishes.swapped;
    if (can_swap) {
        // The handler runs after this call has ended, so it keeps its own copy of the id. The
        // sheet is held by reference and has to outlive the button.
        const auto swap = [&sheet, id = wish.id] { swap_wish(sheet, id); };
        add_on_right(kit::button("Swap", MINOR, swap)).id = "swap-" + wish.id;
    }
}

// Adds a line about the rewards for the wishes, or a happy message if all of them have come true.
void add_rewards(Column& body, const Save& save) {
    if (daily::all_wishes_granted(save)) {
        const std::string text = fip_name(save.fip_look()) + " is one happy cat today!";
        body.add(wrapped(kit::label(text, 17, PALETTE.done_deep, 600), Align::center));
        return;
    }
    Row& row = body.add<Row>(6, LayoutAlign::centre);
    const auto add_text = [&](std::string_view text) {
        Label& label = row.add(kit::body_text(text, 13, INK.with_alpha(0.75f), 800));
        label.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    };
    add_text("Each wish:");
    row.add(kit::icon("bisc", 16));
    const std::string biscuits = std::to_string(daily::WISH_BISCUITS);
    const std::string_view sticker = daily::happy_day_has_sticker(save) ? " and a sticker." : ".";
    // The joined string is a temporary that lives until add_text() returns, which is long enough
    // for the view made from it.
    add_text(biscuits + " and a Bond point. All three: a seed" + std::string(sticker));
}

void add_hearts_link(Sheet& sheet) {
    const auto open_hearts = [&panels = sheet.panels] { panels.open_sheet(HEARTS_SHEET); };
    // The button gets no text; the row of hearts added below fills it instead.
    Button& button = sheet.body().add(kit::button("", SHEET_LINK, open_hearts));
    button.id = "tHearts";
    Row& row = button.add<Row>(5, LayoutAlign::centre);
    row.fill_parent({0, 0, 0, 4});
    add_hearts(row, sheet.save, 30);
}

void add_links(Sheet& sheet) {
    Flow& links = sheet.body().add<Flow>(8, 8);
    const auto add_link = [&](std::string_view id, std::string_view text, kit::PressHandler press) {
        Button& button = links.add(kit::button(text, SHEET_LINK, std::move(press)));
        button.id = id;
        button.set_expand(true);
    };
    // The handlers capture this reference by reference, which binds them to the DenPanels object
    // and not to the local name. They stay usable after add_links() returns, as long as that
    // object exists.
    DenPanels& panels = sheet.panels;
    add_link("tBook", "Sticker book", [&panels] { panels.open_sheet(STICKER_SHEET); });
    if (daily::has_garden(sheet.save)) {
        add_link("tGarden", "Garden", [&panels] { panels.open_sheet(GARDEN_SHEET); });
    }
    // This guard allows the call of back() in the handler, since back() on an empty list is
    // undefined. The handler reads it at the press, so it shows the page that is last at that
    // moment.
    if (!sheet.save.diary.pages.empty()) {
        add_link("tDiary", "Diary", [&sheet] {
            sheet.close();
            show_diary_page(sheet.panels, sheet.save.diary.pages.back());
        });
    }
    // The same test makes add_rewards() show the happy message, so the link and the message appear
    // together.
    if (daily::all_wishes_granted(sheet.save)) {
        add_link("tNote", "Fridge note", [&sheet] {
            sheet.close();
            show_fridge_note(sheet.panels);
        });
    }
}

void fill_wishes(Sheet& sheet) {
    const Save& save = sheet.save;
    const std::string days = "Day " + std::to_string(save.days.count) + " together";
    Label& day_label = sheet.beside_title().add(kit::label(days, 14, INK.with_alpha(0.7f), 600));
    day_label.id = "todayDays";
    day_label.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);

    Column& body = sheet.body();
    body.add(sheet_text(fip_name(save.fip_look()) +
                        " has three little wishes today. Any you don't get to simply change tomorrow."));
    Column& wishes = body.add<Column>(8);
    for (const daily::WishState& wish : daily::todays_wishes(save)) add_wish(sheet, wishes, wish);
    add_rewards(body, save);

    body.add(section_heading("Bond"));
    add_hearts_link(sheet);
    add_links(sheet);
}

}  // namespace

const SheetKind WISHES_SHEET = {.id = "today", .title = "Today", .fill = fill_wishes, .is_exclusive = true};

}  // namespace tuft::den
