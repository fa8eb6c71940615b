// Pictures of the game's user interface, for comparing it before and after a change: all icons, box styles, buttons,
// controls and dialogs of the library `kit`.
#include "kit/kit.h"
#include "sheet.h"
#include "view.h"

namespace tuft {
namespace {

// Defines five sheets whose constructors add them to the program's list of sheets before main()
// runs; a painter runs only when its sheet is asked for. The icon and style sheets paint straight
// onto the Ctx, at positions worked out from a running index. The button, control and dialog
// sheets instead build a tree of controls inside show_view. The tables of names and styles feed
// several of these painters, so a new entry also takes up space on sheets of fixed size.
constexpr std::string_view ICONS[] = {
    "bisc",        "home",      "snd_on",     "snd_off",   "pause",      "left",        "right",
    "drop",        "jump",      "swat",       "paw_on",    "paw_off",    "clock_dawn",  "clock_day",
    "clock_dusk",  "clock_night", "clock_rain", "clock_snow", "clock_sunny", "aud_sfx", "aud_music",
    "aud_amb",     "toy_ball",  "toy_wand",   "toy_mouse", "toy_throne", "knob",        "lock"};

// Draws an icon enlarged, and below that at its usual size. A toy is also drawn in grey, as the game shows toys that
// the player doesn't have yet. `x` is the middle of the large icon.
void draw_icon(Ctx& c, std::string_view name, double x, double y) {
    const bool is_toy = name.starts_with("toy_");
    const bool needs_dark_background = name == "swat";
    // This has to be painted before the icons, or it would cover them. It spans y - 6 to y + 104,
    // behind both sizes (the small one ends at y + 100), and leaves the caption at y + 134 on the
    // plain sheet.
    if (needs_dark_background) {
        c.fillStyle = PALETTE.plum;
        c.fillRect(x - 46, y - 6, 92, 110);
    }
    const double large_size = is_toy ? 66 : 72, usual_size = is_toy ? 44 : 24;
    const double usual_y = y + 76;
    kit::icon_texture(name, large_size).draw(c, {x - 36, y, 72, 72});
    kit::icon_texture(name, usual_size).draw(c, {x - usual_size / 2, usual_y, usual_size, usual_size});
    // With a size of 44, the grey copy spans x + 16 to x + 60. The next column's large icon starts
    // at x + 64, so a larger toy size would run into it.
    if (is_toy) {
        constexpr bool GREY = true;
        kit::icon_texture(name, usual_size, GREY).draw(c, {x + 16, usual_y, usual_size, usual_size});
    }
    caption(c, name, x, y + 134, 11, Align::center);
}

const Sheet ICON_SHEET{"icons", 900, 620, [](Ctx& c) {
    constexpr int COLUMNS = 9;
    for (int i = 0; const std::string_view name : ICONS) {
        // The 28 icons fill four rows: the last, with i = 27, lands in column 0 of row 3, at y =
        // 470, and its caption at y = 604 just fits the sheet height of 620. A 37th icon would
        // start a fifth row and need a taller sheet.
        const int column = i % COLUMNS, row = i / COLUMNS;
        draw_icon(c, name, 50 + 100 * column, 20 + 150 * row);
        i++;
    }
}};

// The name is more than a caption: draw_style and add_buttons compare it with fixed strings to
// choose the box width and the icon. Renaming an entry in the table without changing those
// comparisons changes its picture.
struct NamedKind {
    std::string_view name;
    kit::ButtonKind kind;
};
constexpr NamedKind BUTTON_KINDS[] = {
    {"soft", kit::SOFT}, {"big", kit::BIG},   {"modal", {kit::WHITE_STYLE}}, {"flat", kit::FLAT}, {"back", kit::BACK},
    {"icon", kit::ICON}, {"chip", kit::CHIP}, {"tab", kit::TAB},             {"card", kit::CARD}, {"lv", kit::LEVEL},
    {"cb", kit::CONTROL}, {"swat", kit::SWAT}, {"sw", kit::SWATCH},          {"gold", kit::GOLD}};
struct NamedStyle {
    std::string_view name;
    kit::BoxStyle style;
};
constexpr NamedStyle PANEL_STYLES[] = {
    {"pill", kit::PILL_STYLE},    {"modal_panel", kit::DIALOG_STYLE}, {"clockpill", kit::CLOCK_STYLE},
    {"codebox", kit::CODE_STYLE}, {"input", kit::INPUT_STYLE},        {"toast", kit::PLUM_TOAST_STYLE}};

// Draws a box in its five variants: normal, pressed, disabled, selected and recoloured.
void draw_style(Ctx& c, const NamedStyle& named, double x, double y) {
    const auto& [name, style] = named;
    const bool is_square = name == "cb" || name == "swat" || name == "sw" || name == "icon";
    caption(c, name, x + 30, y + 104, 11, Align::center);
    const auto draw_variant = [&](int column, const kit::BoxStyleSkin& skin, Skin::State state) {
        // Five boxes at steps of 92 end at 4 * 92 + 78 = 446, which stays within the 490 between
        // the two columns of the sheet.
        const Rect box{x + 92.0 * column, y + 10, is_square ? 60.0 : 78.0, 60};
        const float alpha = state.enabled ? 1 : float(skin.disabled_alpha());
        // The skin's painting is recorded first, so that one tint can fade the whole of it. Only a
        // disabled state gets an alpha from the skin; the others are drawn with 1.
        c.draw_tinted(c.record([&](Ctx& c) { skin.paint(c, box, state); }), {1, 1, 1, alpha});
    };
    const kit::BoxStyleSkin plain(style);
    draw_variant(0, plain, {});
    draw_variant(1, plain, {.pressed = true});
    draw_variant(2, plain, {.enabled = false});
    // Being selected or recoloured is set on the skin itself and not in Skin::State, so each of
    // these variants needs a skin of its own. Changing `plain` would alter any variant drawn with
    // it afterwards.
    kit::BoxStyleSkin selected(style);
    selected.selected = true;
    draw_variant(3, selected, {});
    kit::BoxStyleSkin recoloured(style);
    recoloured.fill_colour = Colour("#BFE5D3");
    draw_variant(4, recoloured, {});
}

const Sheet SKIN_SHEET{"skins", 1000, 1330, [](Ctx& c) {
    std::vector<NamedStyle> styles;
    // Only the style of a button kind matters here; its other properties show up on the sheet of
    // buttons.
    for (const NamedKind& kind : BUTTON_KINDS) styles.push_back({kind.name, kind.kind.style});
    styles.insert(styles.end(), std::begin(PANEL_STYLES), std::end(PANEL_STYLES));
    // The 14 button kinds and 6 panel styles make 20 entries in 10 rows. The last, i = 19, is at x
    // = 510, y = 1190, with its caption at 1294 of 1330. The division i / 2 happens on integers,
    // before the conversion, so that both entries of a pair share a row.
    for (size_t i = 0; i < styles.size(); i++)
        draw_style(c, styles[i], 20 + 490 * double(i % 2), 20 + 130 * double(i / 2));
}, "#E3D3EE"};

// Adds five buttons of one kind: normal, pressed, disabled, with an icon, and selected.
void add_buttons(Grid& grid, const NamedKind& named) {
    const auto& [name, kind] = named;
    const bool is_square = kind.min_size.x > 0;  // square buttons show an icon in place of text
    const bool is_swatch = name == "sw";         // colour samples have no icon
    const bool is_swat = name == "swat";         // the button that makes the Fip swat always has a large paw as its icon
    // Adds a button to the grid, which takes ownership, and returns a reference so that the caller
    // can still change its state. The swat check comes first and overrides any icon passed in. A
    // square button without an icon falls back to "pause", but a swatch drops even that.
    const auto add_button = [&](const std::string& text, std::string_view icon = "") -> Button& {
        Button& button = grid.add(kit::button(is_square ? "" : text, kind));
        if (icon.empty() && is_square) icon = "pause";
        if (is_swat) kit::set_icon(button, "swat", 44);
        else if (!icon.empty() && !is_swatch) kit::set_icon(button, icon, 22);
        button.set_layout_align(LayoutAlign::begin, LayoutAlign::centre);
        return button;
    };
    add_button(std::string(name));
    // No event for lifting the finger follows, so the button is still held down when the picture
    // is made.
    add_button("pressed").touch({.phase = TouchEvent::down});
    add_button("disabled").set_enabled(false);
    add_button("with icon", "home");
    kit::set_selected(add_button("selected"), true);
}

const Sheet BUTTON_SHEET{"buttons", 700, 1020, [](Ctx& c) {
    show_view(c, {0, 0, 700, 1020}, [](Control& page, RootView&) {
        // The five columns match the five buttons that add_buttons adds for each kind, which gives
        // each kind a row. A sixth button there would shift all later kinds unless this number
        // changes too.
        auto& grid = page.add<Margin>(Edges(20)).add<Grid>(5, 24, 24);
        for (const NamedKind& kind : BUTTON_KINDS) add_buttons(grid, kind);
    }, "#E3D3EE");
}};

// ---- a page with every control of the kit. Each function adds one part of the page.

void add_top_bar(Column& column) {
    // The icon must be set while `back` still owns the button: after std::move hands it to the top
    // bar, the pointer is null.
    auto back = kit::button("Den", kit::BACK);
    kit::set_icon(*back, "home", 18);
    auto biscuits = kit::pill(std::unique_ptr<Control>(kit::biscuit_count(128.0)));
    column.add(kit::top_bar(std::move(back), "A page with a title that is too long for its bar", std::move(biscuits)));
    auto& text = column.add(kit::body_text(
        "Catch the drops before they reach the floor. Your Fip is thirsty, and it won't wait for ever.", 15, INK, 600));
    text.set_wrap(Wrap::words);
}

void add_tabs_and_chips(Column& column) {
    auto& tabs = column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off).add<Row>(6);
    for (const std::string name : {"Coat", "Eyes", "Collar", "Accessories", "Human", "Hair", "Tops", "Faces"})
        kit::set_selected(tabs.add(kit::button(name, kit::TAB)), name == "Eyes");
    auto& chips = column.add<Flow>(8, 8, LayoutAlign::centre);
    // Two chips are selected at once, unlike the tabs above, where just one is.
    for (const std::string name : {"Solid", "Tabby", "Patches", "Tuxedo", "Bicolour", "Points"})
        kit::set_selected(chips.add(kit::button(name, kit::CHIP)), name == "Patches" || name == "Points");
    auto& swatches = column.add<Row>(8, LayoutAlign::centre);
    const Colour selected = "#9A9CA8";
    for (const Colour colour : {Colour("#F2A65A"), selected, Colour("#3A3442"), Colour("#F2A7B8")})
        swatches.add(kit::swatch(colour, {}, colour == selected));
}

// Adds a list of six levels, which can be scrolled. The last two levels are disabled.
void add_level_list(Column& column) {
    auto& list = column.add<ScrollArea>();
    list.set_expand(false, true);
    auto& grid = list.add<Grid>(2, 12);
    for (int i = 0; i < 6; i++) {
        Button& level = grid.add(kit::button("", kit::SOFT));
        level.set_min_size(0, 96);
        level.set_expand(true);
        auto& texts = level.add<Margin>(Edges(12)).add<Column>(0);
        texts.add(kit::label("Level " + std::to_string(i + 1), 13, PALETTE.plum)).set_alpha(0.8);
        // The second level has a long name to show how it wraps within its half of the grid.
        const char* name = i == 1 ? "The tap that never quite stops dripping" : "First drops";
        texts.add(kit::label(name, 17, INK, 600)).set_wrap(Wrap::words);
        texts.add(kit::star_row(3 - i, 18));
        level.set_enabled(i < 4);
    }
}

// Adds an empty text field, and one with text and the keyboard focus.
void add_text_fields(Column& column) {
    auto& fields = column.add<Row>(10);
    for (const std::string text : {"", "fip-1a2b3c"}) {
        auto& field = fields.add<TextField>(Font(17, 700, Typeface::nunito), INK);
        kit::apply_style(field, kit::INPUT_STYLE);
        field.set_padding({14, 10, 14, 10});
        field.set_placeholder("fip-…", INK.with_alpha(0.4f));
        field.set_caret_colour(PALETTE.plum);
        field.set_expand(true);
        field.set_text(text);
        // Only the field with text takes the focus, so the empty one can show its placeholder and
        // the other its caret.
        if (!text.empty()) field.take_focus();
    }
}

void add_bottom_rows(Column& column) {
    // A fixed time instead of the real clock keeps the pictures the same from run to run. The save
    // is 4,000,000 ms old, a little over 66 minutes.
    constexpr double NOW = 1.7e12, SAVE_MADE_AT = NOW - 4e6;  // in Unix milliseconds
    auto& row = column.add<Row>(10);
    row.add(kit::clock_pill()).show_time(NOW, new_save(SAVE_MADE_AT, 7));
    row.add<Spacer>();
    row.add(kit::icon_button("snd_on"));
    row.add(kit::icon_button("pause")).set_enabled(false);
    column.add(kit::row_of_two(kit::button("Back to house"), kit::button("Back to den")));
}

void add_all_controls(Control& page, RootView& root_view) {
    auto& column = kit::app_margin(page).add<Column>(12);
    add_top_bar(column);
    add_tabs_and_chips(column);
    add_level_list(column);
    column.add(kit::card()).add(kit::audio_settings());
    column.add(kit::toy_box(12));
    add_text_fields(column);
    add_bottom_rows(column);
    // The toast is added to the page, not to the column, so it takes no place among the rows.
    kit::show_toast(page, "Your Fip found a feather");
    // Runs one frame in which no time passes. It comes last, so that the frame includes the
    // controls added above.
    root_view.step(0);
}

// Shows the page on a tall phone, on a usual phone, on a tablet, and in a wide window.
const Sheet CONTROL_SHEET{"controls", 3000, 1240, [](Ctx& c) {
    const Rect views[] = {{20, 20, 540, 1200}, {580, 20, 540, 960}, {1140, 20, 640, 960}, {1800, 20, 1180, 960}};
    // The function runs anew for each view and builds a separate set of controls, so nothing
    // carries over from one size to the next.
    for (const Rect& view : views) show_view(c, view, add_all_controls);
}, "#B79BD0"};

// ---- dialogs

kit::Rows result_rows() {
    kit::Rows rows = kit::rows(kit::heading("Great pouncing!"));
    // `middle` refers to the control, not to its pointer in `rows`. It would stay valid even if a
    // later push_back moved the pointers to new memory.
    auto& middle = *rows.emplace_back(std::make_unique<Centre>());
    middle.add(kit::star_row(2, 40));
    rows.push_back(kit::paragraph("A new best for this level!", 17));
    rows.emplace_back(std::make_unique<Centre>())->add(kit::biscuit_count("+12", 22));
    rows.push_back(kit::button("Next level", kit::BIG));
    rows.push_back(kit::row_of_two(kit::button("Retry"), kit::button("Levels")));
    rows.push_back(kit::fine_print("You keep everything that you have earned, whatever you choose."));
    return rows;
}

kit::Rows share_rows() {
    // Used for a view 320 wide and one 800 wide, which shows the long code and link, without
    // spaces to break at, in both little and ample room.
    return kit::rows(kit::heading("Share your Fip"),
                     kit::paragraph("Anybody who types this code meets a Fip that looks just like yours."),
                     kit::code_box("fip-1a2b3c4d5e6f7g8h9i0"),
                     kit::link_box("https://example.org/tuftwick/#fip-1a2b3c4d5e6f7g8h9i0"),
                     kit::button("Copy this look to my Fip", kit::BIG), kit::button("Close"));
}

kit::Rows long_rows() {
    kit::Rows rows = kit::rows(kit::heading("The diary"));
    // Thirty paragraphs are far more than fit into the view's height of 460, which shows how a
    // dialog deals with too much content.
    for (int day = 1; day <= 30; day++) {
        const std::string text = "Day " + std::to_string(day) + ": slept on the sofa, then on the other sofa.";
        rows.push_back(kit::paragraph(text));
    }
    rows.push_back(kit::button("Done", kit::BIG));
    return rows;
}

const Sheet DIALOG_SHEET{"dialogs", 1740, 1000, [](Ctx& c) {
    struct View {
        Rect box;
        // A function and not a finished list, because the rows own their controls and are handed
        // over to the dialog. Each call makes new ones, which lets two views use share_rows.
        kit::Rows (*rows)();
    };
    const View views[] = {{{20, 20, 540, 960}, result_rows},
                          {{580, 20, 320, 480}, share_rows},
                          {{580, 520, 320, 460}, long_rows},
                          {{920, 20, 800, 960}, share_rows}};
    for (const View& view : views)
        show_view(c, view.box, [&](Control& page, RootView& root_view) {
            page.add(kit::page_background());
            kit::open_modal(page, view.rows());
            kit::show_toast(page, "Copied");
            // The 24 frames make 0.4 seconds. If the opening animation gets longer, this count has
            // to grow, or the picture shows a dialog that is still moving.
            for (int frame = 0; frame < 24; frame++) root_view.step(1 / 60.0);  // until the dialog is fully open
        });
}, "#B79BD0"};

}  // namespace
}  // namespace tuft
