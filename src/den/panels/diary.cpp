/*
 * Builds the dialogs for diary pages and for the fridge note, each as a list of rows that is
 * handed to kit::open_modal(). A page's lines become one text in text_of(), LinedPaper draws the
 * paper behind it, and dated_paper() puts the date above. Both diary dialogs start from that
 * paper, and the one for a new page adds to it before giving it away. They just read the save,
 * whereas the fridge note also changes it and then has to tell the controller.
 */
#include "den/panels/diary.h"

#include "art/shapes.h"
#include "den/art/icons.h"
#include "den/panels/panels.h"
#include "den/panels/pictures.h"
#include "kit/fridge_note.h"
#include "kit/kit.h"
#include "rules/daily/diary.h"
#include "rules/daily/fridge.h"
#include "rules/daily/wishes.h"
#include "store/daily_time.h"
#include "store/store.h"

namespace tuft::den {

namespace {

// ---- the diary

constexpr kit::BoxStyle PAPER_STYLE = {.corners = 14, .shadow = {4, 12, shadow_colour(0.12), true},
                                       .ledge = {3, "#F3E4D6", true}, .fill = "#FFFDF7", .rings = {{{1, "#F3E4D6"}}}};
constexpr double LINE_GAP = 6;        // units between two lines of text
constexpr double BELOW_BASELINE = 5;  // units from the baseline of the text to the line on the paper

// Lined paper with text on it. The distance between the lines is computed from the font, because the height of a line
// of text isn't exactly the same on all screens.
class LinedPaper : public Panel {
public:
    explicit LinedPaper(std::string_view text) : Panel(Edges(40, 14, 16, 16)) {
        kit::apply_style(*this, PAPER_STYLE);
        column_ = &add<Column>(4);
        head = &column_->add<Row>(6);
        text_ = &column_->add(wrapped(kit::body_text(text, 15)));
        text_->set_line_gap(LINE_GAP);
    }

    void paint(Ctx& c) override {
        // An empty text is enough here, because the ascent and descent come from the font.
        const TextSize text_line = measure_text(snapped_font(text_->font()), "");
        const double line_height = text_line.ascent + text_line.descent + LINE_GAP;
        // The text's box is relative to the column, so both offsets are added to get a position on
        // the paper. With offsets of 14 and 30 and an ascent of 14, the first line is at 63.
        const double first_line = column_->box().y + text_->box().y + text_line.ascent + BELOW_BASELINE;
        // The paper's height decides how many lines there are, not the amount of text. With an
        // ascent of 14 and a descent of 4, they are 24 units apart.
        for (double y = first_line; y < size().y - 10; y += line_height) {
            c.fillStyle = Colour("rgba(124,194,232,.35)");
            c.fillRect(2, y, size().x - 4, 1);
            fill_disc(c, "#E8CDB8", {14, y - line_height / 2}, 3);  // a hole in the paper
        }
        // The red line of the margin.
        c.fillStyle = Colour("rgba(229,138,140,.45)");
        c.fillRect(28, 2, 2, size().y - 7);
    }

    Row* head;  // above the text

private:
    Column* column_;
    Label* text_;
};

std::string text_of(const DiaryPage& page, const Save& save) {
    std::string text;
    for (const std::string& line : page.lines) {
        const std::string words = daily::diary_text(line, save);
        // Entries without words are skipped before the line break is added, so they leave no blank
        // line: "A", "" and "B" become "A\nB".
        if (words.empty()) continue;
        if (!text.empty()) text += "\n";
        text += words;
    }
    return text;
}

// `date` points into `paper`, so it may be used only while the paper exists. Moving the unique_ptr
// doesn't move the panel, and the pointer stays valid.
struct DatedPaper {
    std::unique_ptr<LinedPaper> paper;
    Column* date;  // contains the date; more lines can be added below
};
DatedPaper dated_paper(const DiaryPage& page, const Save& save) {
    auto paper = std::make_unique<LinedPaper>(text_of(page, save));
    Column& date = paper->head->add<Column>(2);
    date.set_expand(true);
    date.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    date.add(wrapped(kit::label(daily::date_label(page.date), 15, PALETTE.plum, 600)));
    return {std::move(paper), &date};
}

}  // namespace

std::unique_ptr<Panel> diary_paper(const DiaryPage& page, const Save& save) { return dated_paper(page, save).paper; }

void show_new_diary_page(DenPanels& panels, const DiaryPage& page) {
    const Save& save = store()->get_save();
    auto [paper, date] = dated_paper(page, save);
    paper->id = "diaryPage";
    const std::string days = "Day " + std::to_string(save.days.count) + " together";
    date->add(wrapped(kit::label(days, 15, PALETTE.plum, 600)));
    // The look is copied into the function, because painting happens after this method has
    // returned.
    const auto paint_fip = [fip = save.fip_look()](Ctx& c, const Rect& box) { draw_sleeping_fip(c, box, fip); };
    paper->head->add(art_box(paint_fip, {150, 110}, {90, 66})).id = "diaryCv";

    auto wishes = std::make_unique<Row>(5);
    Label& title = wishes->add(kit::label("Today's wishes", 15, PALETTE.plum, 600));
    title.set_expand(true);
    title.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    // The icons are shown as open here, whatever `wish.done` says.
    for (const daily::WishState& wish : daily::todays_wishes(save)) wishes->add(wish_icon(wish.icon, false));

    auto close_button = kit::button("Lovely", kit::BIG, [&panels] { kit::close_modal(panels); });
    close_button->id = "diaryOk";
    // The rows take over the paper here, so everything that belongs on it has to be added before
    // this line.
    auto rows = kit::rows(kit::heading("Dear diary"), std::move(paper), std::move(wishes), std::move(close_button));
    kit::open_modal(panels, std::move(rows), "diary", kit::PRESS_GUARD_SECONDS);
    kit::play_sound("purr");
}

void show_diary_page(DenPanels& panels, const DiaryPage& page) {
    auto close_button = kit::button("Close", kit::BIG, [&panels] { kit::close_modal(panels); });
    close_button->id = "diaryOk";
    auto paper = diary_paper(page, store()->get_save());
    auto rows = kit::rows(kit::heading("Dear diary"), std::move(paper), std::move(close_button));
    kit::open_modal(panels, std::move(rows), "diary");
}

// ---- the fridge

void show_fridge_note(DenPanels& panels, std::function<void()> go_to_house) {
    Save& save = store()->get_save();
    auto note = kit::fridge_note(daily::fridge_note(save, daily_time_now()));
    // Stores the day of the current wishes, not the time used for the note. It happens as soon as
    // the dialog is built, however the player closes it.
    save.wishes.note_read_day = save.wishes.day;
    kit::Rows rows = kit::rows(kit::heading("On the fridge"), std::move(note));

    const auto close = [&panels] { kit::close_modal(panels); };
    auto stay_button = kit::button("Close", kit::BIG, close);
    // An empty function, the default, leaves a single "Close" button. Otherwise that button is
    // replaced by a softer one below "Off to the house".
    if (go_to_house) {
        // Both functions are copied, since the button is pressed after this method has returned.
        // The dialog closes first, so it is gone before `go_to_house` runs.
        const auto close_and_go = [close, go_to_house] {
            close();
            go_to_house();
        };
        rows.push_back(kit::button("Off to the house", kit::BIG, close_and_go));
        rows.back()->id = "fridgeGo";
        stay_button = kit::button("Stay in the den", kit::SOFT, close);
    }
    stay_button->id = "fridgeStay";
    rows.push_back(std::move(stay_button));
    kit::open_modal(panels, std::move(rows), "fridge");
    // Needed because `note_read_day` was changed above.
    panels.controller.on_save_changed();
}

}  // namespace tuft::den
