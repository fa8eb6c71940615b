// The sticker book: one page of the album at a time. What is still missing shows as a shadow, with a hint where to find it.
#include "base/text.h"
#include "den/panels/diary.h"
#include "den/panels/panels.h"
#include "den/panels/pictures.h"
#include "rules/daily/album.h"
#include "rules/daily/album_tables.h"

namespace tuft::den {

namespace {

constexpr double PLACE = 100, PICTURE = 68;               // of a sticker on the page, and what shows there while it is missing
constexpr double STICKER = 104;                           // one that is stuck on its place
constexpr double TILT = 4;                                // degrees, of one in three: stuck in by hand
constexpr float FAINT = 0.28f;                            // what is missing shows so faintly,
constexpr Colour DUSK(0.5f, 0.42f, 0.42f);                // and in this light: black would leave nothing of a little landscape
constexpr std::string_view FIRST_PAGE = "badges";         // until another was looked at

constexpr kit::BoxStyle PLACE_STYLE = {.corners = kit::ROUND, .fill = "#F8ECE2", .rings = {{{2, "#EFD9C9"}}},
                                       .corner_points = 24};
constexpr kit::BoxStyle NEW_STYLE = {.corners = 9, .fill = PALETTE.danger, .rings = {{{2, "white"}}}};
constexpr kit::BoxStyle DONE_STYLE = {.corners = 16, .fill = "#EBF7F0", .rings = {{{2, "#CFEBDD"}}}};
constexpr kit::BoxStyle REWARD_STYLE = {.corners = 16, .fill = "#FFF4DA", .rings = {{{2, "#FBE3A8"}}}};

bool is_new(const Sheet& sheet, std::string_view sticker) { return std::ranges::find(sheet.new_items, sticker) != sheet.new_items.end(); }

// What was earned since the player last looked is new, and takes the badge off the book's button.
void look_into(Sheet& sheet) {
    int count = 0;
    for (const auto& [id, day] : sheet.save.album.stickers)
        if (daily::find_sticker(id) && ++count > sheet.save.album.stickers_seen) sheet.new_items.push_back(id);
    if (std::exchange(sheet.save.album.stickers_seen, count) != count) sheet.controller.on_save_changed();
}

void turn_to_news(Sheet& sheet) {
    for (const daily::AlbumPage& page : daily::album_pages())
        if (std::ranges::any_of(page.stickers(), [&](const daily::Sticker& one) { return is_new(sheet, one.id); })) {
            sheet.selected_id = page.id;
            return;
        }
}

void add_tabs(Sheet& sheet) {
    Button* before = nullptr;
    for (const daily::AlbumPage& page : daily::album_pages()) {
        const daily::PageProgress progress = daily::page_progress(sheet.save, page.id);
        const std::string text = (progress.is_full ? "★ " : "") + std::string(page.name) + "  " + std::to_string(progress.held) + "/" + std::to_string(progress.total);
        Button& tab = sheet.tabs().add(kit::button(text, kit::TAB, [&sheet, id = page.id] { sheet.select_page(id); }));
        tab.set_layout_align(LayoutAlign::fill, LayoutAlign::begin);
        tab.id = "tab-" + std::string(page.id);
        const bool on = page.id == sheet.selected_id;
        kit::set_selected(tab, on);
        if (auto* strip = dynamic_cast<ScrollArea*>(sheet.tabs().parent()); strip && on) {
            if (sheet.is_opening) strip->scroll_to(before ? *before : tab);
            else if (sheet.is_turning_page) strip->reveal(tab);
        }
        before = &tab;
    }
}

void add_reward(Column& body, const daily::AlbumPage& page, bool done) {
    Panel& box = body.add(kit::panel(done ? DONE_STYLE : REWARD_STYLE, {12, 9, 12, 9}));
    box.id = "pageReward";
    Row& row = box.add<Row>(8);
    if (done) row.add(kit::icon("wish/star", 24));
    else row.add<PictureBox>(heart_icon(0, 24)).set_min_size(24, 24);
    std::string words = done ? "Page complete! " : "Fill the page for ";
    if (page.keepsake) words += (done ? "A " : "a ") + lower_first((*page.keepsake)->name) + " for the den (never sold)";
    else words += (done ? "The title “" : "the title “") + std::string(page.title) + "”";
    Label& label = row.add(wrapped(kit::body_text(words, 14, INK, 800)));
    label.set_expand(true);
    label.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
}

void add_sticker(Grid& grid, const daily::Sticker& one, const Sheet& sheet, bool tilted) {
    const bool have = daily::has_sticker(sheet.save, one.id);
    Column& cell = grid.add<Column>(4);
    cell.id = "stk-" + std::string(one.id);
    cell.set_expand(true);
    Control& holder = cell.add<Control>();
    holder.set_min_size(PLACE, PLACE);
    holder.set_layout_align(LayoutAlign::centre, LayoutAlign::begin);
    Panel& place = holder.add(kit::panel(PLACE_STYLE, 0));
    place.touch_filter = TouchFilter::ignore;
    if (!have) {
        Control& picture = place.add(sticker_shape(one.id, PICTURE, {.save = sheet.save}));
        picture.set_tint(DUSK);
        picture.set_alpha(FAINT);
        cell.add(wrapped(kit::label("?", 15, INK, 600), Align::center));
        cell.add(wrapped(kit::body_text(one.hint, 12, INK.with_alpha(0.7f)), Align::center));
        return;
    }
    Control& picture = holder.add(sticker_picture(one.id, STICKER, {.save = sheet.save}));
    picture.pin(0.5, 0.5);
    if (tilted) picture.set_render_transform({.rotation = TILT * PI / 180});
    if (is_new(sheet, one.id)) {
        Panel& tag = holder.add(kit::panel(NEW_STYLE, {7, 2, 7, 2}));
        tag.touch_filter = TouchFilter::ignore;
        tag.pin(1, 0, {2, 0});
        tag.add(kit::label("New", 12, "white", 600));
    }
    cell.add(wrapped(kit::label(one.name, 14, INK, 600), Align::center));
}

// ---- what two pages have beside their stickers

void add_titles(Sheet& sheet) {
    Column& body = sheet.body();
    body.add(section_heading("Days together: " + std::to_string(sheet.save.days.count)));
    const auto titles = daily::earned_titles(sheet.save);
    if (titles.empty()) {
        body.add(sheet_text("Finish a page to earn a title for your Fip's share card."));
        return;
    }
    body.add(section_heading("Your title"));
    Flow& flow = body.add<Flow>(6, 6);
    const auto choice = [&](std::optional<std::string> title) {
        Button& made = flow.add(kit::button(title.value_or("None"), TITLE, [&sheet, title] {
            sheet.save.album.title = title;
            sheet.controller.on_save_changed();
        }));
        made.id = "title-" + title.value_or("none");
        kit::set_selected(made, title.value_or("") == sheet.save.album.title.value_or(""));
    };
    choice({});
    for (const std::string_view title : titles) choice(std::string(title));
}

void add_diary(Column& body, const Save& save) {
    if (save.diary.pages.empty()) return;
    body.add(section_heading("Diary pages"));
    for (auto page = save.diary.pages.rbegin(); page != save.diary.pages.rend(); ++page) body.add(diary_paper(*page, save));
}

void fill_stickers(Sheet& sheet) {
    look_into(sheet);
    if (sheet.is_opening) turn_to_news(sheet);
    if (!daily::find_album_page(sheet.selected_id)) sheet.selected_id = FIRST_PAGE;
    const daily::AlbumPage& page = *daily::find_album_page(sheet.selected_id);
    const daily::PageProgress progress = daily::page_progress(sheet.save, page.id);
    const auto of = [](int n, size_t all) { return std::to_string(n) + " of " + std::to_string(all); };
    const std::string all = of(daily::sticker_count(sheet.save), daily::album_stickers().size());
    sheet.beside_title().add(kit::with_id(kit::label(all, 14, INK.with_alpha(0.7f), 600), "bookCount")).set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    add_tabs(sheet);

    Column& body = sheet.body();
    Row& head = body.add<Row>(8);
    head.add(kit::label(page.name, 20, PALETTE.plum, 600)).set_expand(true);
    head.add(kit::body_text(of(progress.held, size_t(progress.total)), 14, INK.with_alpha(0.7f), 800)).set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    add_reward(body, page, progress.is_full);
    if (!page.hint.empty()) {
        Row& hint = body.add<Row>(8);
        hint.id = "pageHint";
        hint.add(kit::icon("clock_snow", 24));
        hint.add(sheet_text(page.hint)).set_expand(true);
    }
    Grid& grid = body.add<Grid>(3, 10, 14);
    grid.id = "stickerGrid";
    for (size_t i = 0; i < page.stickers().size(); i++) add_sticker(grid, page.stickers()[i], sheet, (i + i / 3) % 3 == 1);
    if (page.id == "badges") add_titles(sheet);
    if (page.id == "diary") add_diary(body, sheet.save);
}

}  // namespace

const SheetKind STICKER_SHEET = {"book", "Sticker book", fill_stickers, true, "#FFF8F0"};

}  // namespace tuft::den
