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
constexpr double LEADING = 6, UNDER = 5;  // between its lines; from the feet of the letters to the line

// The lines lie under the words, whatever size the screen gives these.
class Paper : public Panel {
public:
    explicit Paper(std::string_view text) : Panel(Edges(40, 14, 16, 16)) {
        kit::apply_style(*this, PAPER_STYLE);
        column_ = &add<Column>(4);
        head = &column_->add<Row>(6);
        words_ = &column_->add(wrapped(kit::body_text(text, 15)));
        words_->set_line_gap(LEADING);
    }

    void paint(Ctx& c) override {
        const TextSize line = measure_text(snapped_font(words_->font()), "");
        const double step = line.ascent + line.descent + LEADING;
        const double first = column_->box().y + words_->box().y + line.ascent + UNDER;
        for (double y = first; y < size().y - 10; y += step) {
            c.fillStyle = Colour("rgba(124,194,232,.35)");
            c.fillRect(2, y, size().x - 4, 1);
            fill_disc(c, "#E8CDB8", {14, y - step / 2}, 3);
        }
        c.fillStyle = Colour("rgba(229,138,140,.45)");
        c.fillRect(28, 2, 2, size().y - 7);
    }

    Row* head;

private:
    Column* column_;
    Label* words_;
};

}  // namespace

std::unique_ptr<Panel> diary_paper(const DiaryPage& page, const Save& save, bool asleep) {
    std::string text;
    for (const std::string& line : page.lines)
        if (const std::string words = daily::diary_text(line, save); !words.empty()) text += (text.empty() ? "" : "\n") + words;
    auto paper = std::make_unique<Paper>(text);
    Column& date = paper->head->add<Column>(2);
    date.set_expand(true);
    date.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    date.add(wrapped(kit::label(daily::date_label(page.date), 15, PALETTE.plum, 600)));
    if (!asleep) return paper;
    date.add(wrapped(kit::label("Day " + std::to_string(save.days.count) + " together", 15, PALETTE.plum, 600)));
    paper->head->add(art_box([fip = save.fip_look()](Ctx& c, const Rect& box) { draw_sleeping_fip(c, box, fip); }, {150, 110}, {90, 66})).id = "diaryCv";
    return paper;
}

void show_new_diary_page(DenPanels& panels, const DiaryPage& page) {
    const Save& save = store()->get_save();
    auto paper = diary_paper(page, save, true);
    paper->id = "diaryPage";
    auto today = std::make_unique<Row>(5);
    Label& words = today->add(kit::label("Today's wishes", 15, PALETTE.plum, 600));
    words.set_expand(true);
    words.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    for (const daily::WishState& wish : daily::todays_wishes(save)) today->add(wish_icon(wish.icon, false));
    auto on = kit::button("Lovely", kit::BIG, [&panels] { kit::close_modal(panels); });
    on->id = "diaryOk";
    kit::open_modal(panels, kit::rows(kit::heading("Dear diary"), std::move(paper), std::move(today), std::move(on)), "diary", kit::PRESS_GUARD_SECONDS);
    kit::play_sound("purr");
}

void show_diary_page(DenPanels& panels, const DiaryPage& page) {
    auto shut = kit::button("Close", kit::BIG, [&panels] { kit::close_modal(panels); });
    shut->id = "diaryOk";
    kit::open_modal(panels, kit::rows(kit::heading("Dear diary"), diary_paper(page, store()->get_save()), std::move(shut)), "diary");
}

// ---- the fridge

void show_fridge_note(DenPanels& panels, std::function<void()> then) {
    Save& save = store()->get_save();
    auto note = kit::fridge_note(daily::fridge_note(save, daily_time_now()));
    save.wishes.note_read_day = save.wishes.day;
    const auto close = [&panels] { kit::close_modal(panels); };
    auto stay = kit::button(then ? "Stay in the den" : "Close", then ? kit::SOFT : kit::BIG, close);
    stay->id = "fridgeStay";
    kit::Rows rows = kit::rows(kit::heading("On the fridge"), std::move(note));
    if (then) {
        rows.push_back(kit::button("Off to the house", kit::BIG, [close, then] { close(); then(); }));
        rows.back()->id = "fridgeGo";
    }
    rows.push_back(std::move(stay));
    kit::open_modal(panels, std::move(rows), "fridge");
    panels.controller.on_save_changed();
}

}  // namespace tuft::den
