// The interface kit, for the eye: every control, face, icon, button and dialog.
#include "kit/kit.h"
#include "sheet.h"
#include "view.h"

namespace tuft {
namespace {

constexpr std::string_view ICONS[] = {"bisc",       "home",       "snd_on",     "snd_off",   "pause",     "left",       "right",      "drop",        "jump",
                                      "swat",       "paw_on",     "paw_off",    "clock_dawn", "clock_day", "clock_dusk", "clock_night", "clock_rain", "clock_snow",
                                      "clock_sunny", "aud_sfx",   "aud_music",  "aud_amb",   "toy_ball",  "toy_wand",   "toy_mouse",  "toy_throne",  "knob", "lock"};

const Sheet ICON_SHEET{"icons", 900, 620, [](Ctx& c) {
    double x = 50, y = 20;
    for (std::string_view name : ICONS) {
        const bool toy = name.starts_with("toy_");
        const double px = toy ? 44 : 24;
        if (name == "swat") {
            c.fillStyle = PALETTE.plum;
            c.fillRect(x - 46, y - 6, 92, 110);
        }
        kit::icon_texture(name, toy ? 66 : 72).draw(c, {x - 36, y, 72, 72});
        kit::icon_texture(name, px).draw(c, {x - px / 2, y + 76, px, px});
        if (toy) kit::icon_texture(name, px, true).draw(c, {x + 16, y + 76, px, px});
        caption(c, name, x, y + 134, 11, Align::center);
        x += 100;
        if (x > 870) x = 50, y += 150;
    }
}};

struct Kind {
    std::string_view name;
    kit::ButtonKind kind;
};
constexpr Kind KINDS[] = {{"soft", kit::SOFT}, {"big", kit::BIG}, {"modal", {kit::WHITE_STYLE}}, {"flat", kit::FLAT},
                          {"back", kit::BACK}, {"icon", kit::ICON}, {"chip", kit::CHIP}, {"tab", kit::TAB}, {"card", kit::CARD},
                          {"lv", kit::LEVEL}, {"cb", kit::CONTROL}, {"swat", kit::SWAT}, {"sw", kit::SWATCH}, {"gold", kit::GOLD}};
struct Worn {
    std::string_view name;
    kit::BoxStyle style;
};
constexpr Worn PANELS[] = {{"pill", kit::PILL_STYLE}, {"modal_panel", kit::DIALOG_STYLE}, {"clockpill", kit::CLOCK_STYLE},
                           {"codebox", kit::CODE_STYLE}, {"input", kit::INPUT_STYLE}, {"toast", kit::PLUM_TOAST_STYLE}};

// Every face: up, pressed, disabled, selected, and in another colour.
const Sheet SKIN_SHEET{"skins", 1000, 1330, [](Ctx& c) {
    std::vector<Worn> faces;
    for (const Kind& kind : KINDS) faces.push_back({kind.name, kind.kind.style});
    faces.insert(faces.end(), std::begin(PANELS), std::end(PANELS));
    for (size_t i = 0; i < faces.size(); i++) {
        const auto& [name, worn] = faces[i];
        const double x = 20 + 490 * double(i % 2), y = 20 + 130 * double(i / 2);
        const bool round = name == "cb" || name == "swat" || name == "sw" || name == "icon";
        caption(c, name, x + 30, y + 104, 11, Align::center);
        const Skin::State states[] = {{}, {.pressed = true}, {.enabled = false}, {}, {}};
        for (int state = 0; state < 5; state++) {
            kit::BoxStyleSkin face(worn);
            face.selected = state == 3;
            if (state == 4) face.fill_colour = Colour("#BFE5D3");
            const Rect box{x + 92.0 * state, y + 10, round ? 60.0 : 78.0, 60};
            c.draw_tinted(c.record([&](Ctx& c) { face.paint(c, box, states[state]); }), {1, 1, 1, state == 2 ? float(face.disabled_alpha()) : 1});
        }
    }
}, "#E3D3EE"};

// Every kind of button: up, pressed, disabled; with an icon; selected.
const Sheet BUTTON_SHEET{"buttons", 700, 1020, [](Ctx& c) {
    show_view(c, {0, 0, 700, 1020}, [](Control& page, RootView&) {
        auto& grid = page.add<Margin>(Edges(20)).add<Grid>(5, 24, 24);
        for (const auto& [kind_name, kind] : KINDS) {
            const bool square = kind.min_size.x > 0, swat = kind_name == "swat", swatch = kind_name == "sw";
            const std::string name = square ? "" : std::string(kind_name);
            auto add = [&](std::string text, std::string_view icon) -> Button& {
                Button& b = grid.add(kit::button(square ? "" : text, kind));
                if (swat) kit::set_icon(b, "swat", 44);
                else if (!icon.empty() || (square && !swatch)) kit::set_icon(b, icon.empty() ? "pause" : icon, 22);
                b.set_layout_align(LayoutAlign::begin, LayoutAlign::centre);
                return b;
            };
            add(name, "");
            add("pressed", "").touch({});  // a finger comes down on it
            add("disabled", "").set_enabled(false);
            add("with icon", swatch ? "" : "home");
            kit::set_selected(add("selected", ""), true);
        }
    }, "#E3D3EE");
}};

void everything(Control& page, RootView& root_view) {
    auto& app = kit::app_margin(page);
    auto& column = app.add<Column>(12);
    auto biscuits = kit::pill(std::unique_ptr<Control>(kit::biscuit_count(128.0)));
    auto back = kit::button("Den", kit::BACK);
    kit::set_icon(*back, "home", 18);
    column.add(kit::top_bar(std::move(back), "A page with a title that is too long for its bar", std::move(biscuits)));
    auto& blurb = column.add(kit::body_text("Catch the drops before they reach the floor. Your Fip is thirsty, and it won't wait for ever.", 15, INK, 600));
    blurb.set_wrap(Wrap::words);

    auto& tabs = column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off).add<Row>(6);
    for (const char* name : {"Coat", "Eyes", "Collar", "Accessories", "Human", "Hair", "Tops", "Faces"})
        kit::set_selected(tabs.add(kit::button(name, kit::TAB)), name[1] == 'y');
    auto& chips = column.add<Flow>(8, 8, LayoutAlign::centre);
    for (const char* name : {"Solid", "Tabby", "Patches", "Tuxedo", "Bicolour", "Points"})
        kit::set_selected(chips.add(kit::button(name, kit::CHIP)), name[0] == 'P');
    auto& swatches = column.add<Row>(8, LayoutAlign::centre);
    for (const Colour colour : {Colour("#F2A65A"), Colour("#9A9CA8"), Colour("#3A3442"), Colour("#F2A7B8")})
        swatches.add(kit::swatch(colour, {}, colour == Colour("#9A9CA8")));

    auto& list = column.add<ScrollArea>();
    list.set_expand(false, true);
    auto& grid = list.add<Grid>(2, 12);
    for (int i = 0; i < 6; i++) {
        Button& level = grid.add(kit::button("", kit::SOFT));
        level.set_min_size(0, 96);
        level.set_expand(true);
        auto& words = level.add<Margin>(Edges(12)).add<Column>(0);
        words.add(kit::label("Level " + std::to_string(i + 1), 13, PALETTE.plum)).set_alpha(0.8);
        auto& name = words.add(kit::label(i == 1 ? "The tap that never quite stops dripping" : "First drops", 17, INK, 600));
        name.set_wrap(Wrap::words);
        words.add(kit::star_row(3 - i, 18));
        level.set_enabled(i < 4);
    }
    auto& sounds = column.add(kit::card());
    sounds.add(kit::audio_settings());
    column.add(kit::toy_box(12));
    auto& fields = column.add<Row>(10);
    for (const char* text : {"", "fip-1a2b3c"}) {
        auto& field = fields.add<TextField>(Font(17, 700, Typeface::nunito), INK);
        kit::apply_style(field, kit::INPUT_STYLE);
        field.set_padding({14, 10, 14, 10});
        field.set_placeholder("fip-…", INK.with_alpha(0.4f));
        field.set_caret_colour(PALETTE.plum);
        field.set_expand(true);
        field.set_text(text);
        if (*text) field.take_focus();
    }
    auto& bottom = column.add<Row>(10);
    bottom.add(kit::clock_pill()).show_time(1.7e12, new_save(1.7e12 - 4e6, 7));
    bottom.add<Spacer>();
    bottom.add(kit::icon_button("snd_on"));
    bottom.add(kit::icon_button("pause")).set_enabled(false);
    column.add(kit::row_of_two(kit::button("Back to house"), kit::button("Back to den")));
    kit::show_toast(page, "Your Fip found a feather");
    root_view.step(0);
}

// The same page on a tall phone, in the window of 540 × 960, in one of 320 × 480, and in a wide one.
const Sheet CONTROL_SHEET{"controls", 3000, 1240, [](Ctx& c) {
    for (const Rect& view : {Rect{20, 20, 540, 1200}, Rect{580, 20, 540, 960}, Rect{1140, 20, 640, 960}, Rect{1800, 20, 1180, 960}}) show_view(c, view, everything);
}, "#B79BD0"};

kit::Rows result_rows() {
    kit::Rows rows = kit::rows(kit::heading("Great pouncing!"));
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
    return kit::rows(kit::heading("Share your Fip"),
                     kit::paragraph("Anybody who types this code meets a Fip that looks just like yours."),
                     kit::code_box("fip-1a2b3c4d5e6f7g8h9i0"),
                     kit::link_box("https://example.org/tuftwick/#fip-1a2b3c4d5e6f7g8h9i0"),
                     kit::button("Copy this look to my Fip", kit::BIG), kit::button("Close"));
}

kit::Rows long_rows() {
    kit::Rows rows = kit::rows(kit::heading("The diary"));
    for (int day = 1; day <= 30; day++) rows.push_back(kit::paragraph("Day " + std::to_string(day) + ": slept on the sofa, then on the other sofa."));
    rows.push_back(kit::button("Done", kit::BIG));
    return rows;
}

const Sheet DIALOG_SHEET{"dialogs", 1740, 1000, [](Ctx& c) {
    struct View { Rect box; kit::Rows (*rows)(); };
    for (const View& view : {View{{20, 20, 540, 960}, result_rows}, View{{580, 20, 320, 480}, share_rows},
                             View{{580, 520, 320, 460}, long_rows}, View{{920, 20, 800, 960}, share_rows}})
        show_view(c, view.box, [&](Control& page, RootView& root_view) {
            page.add(kit::page_background());
            kit::open_modal(page, view.rows());
            kit::show_toast(page, "Copied");
            for (int frame = 0; frame < 24; frame++) root_view.step(1 / 60.0);  // until it has grown
        });
}, "#B79BD0"};

}  // namespace
}  // namespace tuft
