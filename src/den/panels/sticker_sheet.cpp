// The sticker book. It shows one page of the album at a time. A missing sticker is shown as a silhouette, with a hint
// about how to get it.
#include "base/text.h"
#include "den/panels/diary.h"
#include "den/panels/panels.h"
#include "den/panels/pictures.h"
#include "rules/daily/album.h"
#include "rules/daily/album_tables.h"

namespace tuft::den {

namespace {

constexpr double PLACE_SIZE = 100;                        // diameter of the round place for a sticker
constexpr double STICKER_SIZE = 104;
constexpr double SILHOUETTE_SIZE = 68;
constexpr float SILHOUETTE_OPACITY = 0.28f;
// The tint of a silhouette. It isn't black, so that the player can still recognise a sticker with a small landscape.
constexpr Colour SILHOUETTE_TINT(0.5f, 0.42f, 0.42f);
constexpr double TILT = 4;                                // degrees, for one sticker in each row
constexpr std::string_view FIRST_PAGE = "badges";         // selected until the player selects another page

constexpr kit::BoxStyle PLACE_STYLE = {.corners = kit::ROUND, .fill = "#F8ECE2", .rings = {{{2, "#EFD9C9"}}},
                                       .corner_points = 24};
constexpr kit::BoxStyle NEW_STYLE = {.corners = 9, .fill = PALETTE.danger, .rings = {{{2, "white"}}}};
constexpr kit::BoxStyle DONE_STYLE = {.corners = 16, .fill = "#EBF7F0", .rings = {{{2, "#CFEBDD"}}}};
constexpr kit::BoxStyle REWARD_STYLE = {.corners = 16, .fill = "#FFF4DA", .rings = {{{2, "#FBE3A8"}}}};

// ---- new stickers

bool is_new(const Sheet& sheet, std::string_view sticker) {
    return std::ranges::find(sheet.new_items, sticker) != sheet.new_items.end();
}

// Finds the stickers that the player has earned since they last opened the book, and marks them as seen in the save.
// The sheet still shows them as new until it closes.
void note_new_stickers(Sheet& sheet) {
    Album& album = sheet.save.album;
    int count = 0;
    for (const auto& [id, day] : album.stickers) {  // in the order in which they were earned
        if (!daily::find_sticker(id)) continue;
        count++;
        if (count > album.stickers_seen) sheet.new_items.push_back(id);
    }
    if (count == album.stickers_seen) return;
    album.stickers_seen = count;
    sheet.controller.on_save_changed();
}

// Selects the first page with a new sticker, if there is one.
void select_page_with_new_stickers(Sheet& sheet) {
    for (const daily::AlbumPage& page : daily::album_pages()) {
        const auto is_new_sticker = [&](const daily::Sticker& sticker) { return is_new(sheet, sticker.id); };
        if (!std::ranges::any_of(page.stickers(), is_new_sticker)) continue;
        sheet.selected_id = page.id;
        return;
    }
}

// ---- the page

void add_tabs(Sheet& sheet) {
    Button* previous_tab = nullptr;
    for (const daily::AlbumPage& page : daily::album_pages()) {
        const daily::PageProgress progress = daily::page_progress(sheet.save, page.id);
        const std::string text = (progress.is_full ? "★ " : "") + std::string(page.name) + "  " +
                                 std::to_string(progress.held) + "/" + std::to_string(progress.total);
        const auto select = [&sheet, id = page.id] { sheet.select_page(id); };
        Button& tab = sheet.tabs().add(kit::button(text, kit::TAB, select));
        tab.set_layout_align(LayoutAlign::fill, LayoutAlign::begin);
        tab.id = "tab-" + std::string(page.id);
        const bool is_selected = page.id == sheet.selected_id;
        kit::set_selected(tab, is_selected);

        auto* strip = dynamic_cast<ScrollArea*>(sheet.tabs().parent());
        if (strip && is_selected) {
            // When the book opens, the tab before the selected one is visible, too. It shows the player that the tabs
            // can be scrolled.
            if (sheet.is_opening) strip->scroll_to(previous_tab ? *previous_tab : tab);
            else if (sheet.is_turning_page) strip->reveal(tab);
        }
        previous_tab = &tab;
    }
}

// Adds a box that says what the player gets for filling the page.
void add_reward(Column& body, const daily::AlbumPage& page, bool is_full) {
    Panel& box = body.add(kit::panel(is_full ? DONE_STYLE : REWARD_STYLE, {12, 9, 12, 9}));
    box.id = "pageReward";
    Row& row = box.add<Row>(8);
    if (is_full) row.add(kit::icon("wish/star", 24));
    else row.add<PictureBox>(heart_icon(0, 24)).set_min_size(24, 24);

    std::string text = is_full ? "Page complete! " : "Fill the page for ";
    if (page.keepsake) {
        text += (is_full ? "A " : "a ") + lower_first((*page.keepsake)->name) + " for the den (never sold)";
    } else {
        text += (is_full ? "The title “" : "the title “") + std::string(page.title) + "”";
    }
    Label& label = row.add(wrapped(kit::body_text(text, 14, INK, 800)));
    label.set_expand(true);
    label.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
}

void add_new_tag(Control& holder) {
    Panel& tag = holder.add(kit::panel(NEW_STYLE, {7, 2, 7, 2}));
    tag.touch_filter = TouchFilter::ignore;
    tag.pin(1, 0, {2, 0});
    tag.add(kit::label("New", 12, "white", 600));
}

void add_sticker(Grid& grid, const daily::Sticker& sticker, const Sheet& sheet, bool is_tilted) {
    Column& cell = grid.add<Column>(4);
    cell.id = "stk-" + std::string(sticker.id);
    cell.set_expand(true);
    Control& holder = cell.add<Control>();
    holder.set_min_size(PLACE_SIZE, PLACE_SIZE);
    holder.set_layout_align(LayoutAlign::centre, LayoutAlign::begin);
    Panel& place = holder.add(kit::panel(PLACE_STYLE, 0));
    place.touch_filter = TouchFilter::ignore;

    if (!daily::has_sticker(sheet.save, sticker.id)) {
        Control& silhouette = place.add(sticker_shape(sticker.id, SILHOUETTE_SIZE, {.save = sheet.save}));
        silhouette.set_tint(SILHOUETTE_TINT);
        silhouette.set_alpha(SILHOUETTE_OPACITY);
        cell.add(wrapped(kit::label("?", 15, INK, 600), Align::center));
        cell.add(wrapped(kit::body_text(sticker.hint, 12, INK.with_alpha(0.7f)), Align::center));
        return;
    }
    Control& picture = holder.add(sticker_picture(sticker.id, STICKER_SIZE, {.save = sheet.save}));
    picture.pin(0.5, 0.5);
    if (is_tilted) picture.set_render_transform({.rotation = TILT * PI / 180});
    if (is_new(sheet, sticker.id)) add_new_tag(holder);
    cell.add(wrapped(kit::label(sticker.name, 14, INK, 600), Align::center));
}

void add_stickers(Sheet& sheet, const daily::AlbumPage& page) {
    Grid& grid = sheet.body().add<Grid>(3, 10, 14);
    grid.id = "stickerGrid";
    for (size_t i = 0; i < page.stickers().size(); i++) {
        const size_t row = i / 3;
        const bool is_tilted = (i + row) % 3 == 1;  // one sticker in each row, each time in a different column
        add_sticker(grid, page.stickers()[i], sheet, is_tilted);
    }
}

// ---- below the stickers of the pages "badges" and "diary"

// Adds buttons for choosing one of the titles that the player has earned, or none.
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
    const auto add_choice = [&](std::optional<std::string> title) {
        const auto select = [&sheet, title] {
            sheet.save.album.title = title;
            sheet.controller.on_save_changed();
        };
        Button& button = flow.add(kit::button(title.value_or("None"), TITLE, select));
        button.id = "title-" + title.value_or("none");
        kit::set_selected(button, title.value_or("") == sheet.save.album.title.value_or(""));
    };
    add_choice(std::nullopt);
    for (const std::string_view title : titles) add_choice(std::string(title));
}

// Adds all pages of the diary, the newest first.
void add_diary(Column& body, const Save& save) {
    if (save.diary.pages.empty()) return;
    body.add(section_heading("Diary pages"));
    for (auto page = save.diary.pages.rbegin(); page != save.diary.pages.rend(); ++page) {
        body.add(diary_paper(*page, save));
    }
}

// ---- the sheet

std::string count_text(int held, size_t total) { return std::to_string(held) + " of " + std::to_string(total); }

// Shows beside the sheet's title how many stickers the player has, over all pages.
void add_album_count(Sheet& sheet) {
    const std::string count = count_text(daily::sticker_count(sheet.save), daily::album_stickers().size());
    Label& label = sheet.beside_title().add(kit::label(count, 14, INK.with_alpha(0.7f), 600));
    label.id = "bookCount";
    label.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
}

// Adds the page's name, and the number of its stickers that the player has.
void add_page_title(Column& body, const daily::AlbumPage& page, const daily::PageProgress& progress) {
    Row& row = body.add<Row>(8);
    row.add(kit::label(page.name, 20, PALETTE.plum, 600)).set_expand(true);
    const std::string count = count_text(progress.held, size_t(progress.total));
    Label& label = row.add(kit::body_text(count, 14, INK.with_alpha(0.7f), 800));
    label.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
}

void add_hint(Column& body, std::string_view hint) {
    Row& row = body.add<Row>(8);
    row.id = "pageHint";
    row.add(kit::icon("clock_snow", 24));
    row.add(sheet_text(hint)).set_expand(true);
}

void fill_stickers(Sheet& sheet) {
    note_new_stickers(sheet);
    if (sheet.is_opening) select_page_with_new_stickers(sheet);
    if (!daily::find_album_page(sheet.selected_id)) sheet.selected_id = FIRST_PAGE;
    const daily::AlbumPage& page = *daily::find_album_page(sheet.selected_id);
    const daily::PageProgress progress = daily::page_progress(sheet.save, page.id);

    add_album_count(sheet);
    add_tabs(sheet);
    Column& body = sheet.body();
    add_page_title(body, page, progress);
    add_reward(body, page, progress.is_full);
    if (!page.hint.empty()) add_hint(body, page.hint);
    add_stickers(sheet, page);
    if (page.id == "badges") add_titles(sheet);
    if (page.id == "diary") add_diary(body, sheet.save);
}

}  // namespace

const SheetKind STICKER_SHEET = {
    .id = "book", .title = "Sticker book", .fill = fill_stickers, .is_exclusive = true, .background = "#FFF8F0"};

}  // namespace tuft::den
