// The shop: things, rooms, wallpapers and floors, each with what it costs, what it takes, or what the player can do with it.
#include "base/numbers.h"
#include "base/text.h"
#include "den/panels/panels.h"
#include "den/panels/shop_items.h"
#include "rules/care.h"
#include "rules/den/rooms.h"
#include "rules/den/unlocks.h"
#include "rules/results.h"
#include "ui/root_view.h"

namespace tuft::den {

namespace {

constexpr Vec2 PICTURE{96, 64};
constexpr float MISSING = 0.45f;  // how clearly a picture shows that can't be had yet
constexpr kit::BoxStyle NEW_STYLE = {.corners = 9, .fill = PALETTE.danger};

// What the shop says of an item to this player.
struct Offer {
    ShopItem item;
    std::string card, button;   // their ids
    std::string about;
    std::string need = {};      // not to be had before this
    bool collected = false;     // there's only one, and the player has it
    int cost = 0;
    std::string_view use = {};  // what the player can do with it, having it: "Place it"
    kit::PressHandler on_use = {};
};

std::unique_ptr<Button> offer_button(Sheet& sheet, const Offer& offer) {
    const bool has = !offer.use.empty() && offer.need.empty();
    auto made = kit::button("", has ? USE : BUY);
    const auto idle = [&](std::string text) {
        Button::Look look = made->look();
        look.font = Font(14, 600);
        made->set_look(look);
        made->set_text(text);
        made->set_enabled(false);
    };
    const double short_of = offer.cost - sheet.save.biscuits;
    if (!offer.need.empty()) {
        idle(offer.need);
        made->driver_text = "🔒 " + offer.need;
        kit::set_icon(*made, "lock", 15);
    } else if (has) {
        made->set_text(offer.use);
        made->on_press = offer.on_use;
    } else if (offer.collected) {
        idle("Collected");
    } else if (short_of > 0) {
        idle(std::to_string(offer.cost) + " · need " + number_text(short_of) + " more");
        kit::set_icon(*made, "bisc", 16);
    } else {
        made->set_text(offer.cost ? "Buy " + std::to_string(offer.cost) : "Collect · free");
        if (offer.cost) kit::set_icon(*made, "bisc", 18);
        made->on_press = [&controller = sheet.controller, item = offer.item] { buy(controller, item); };
    }
    return made;
}

void add_card(Sheet& sheet, Grid& grid, const Offer& offer) {
    Panel& card = grid.add(den::card());
    card.id = offer.card;
    card.set_expand(true);
    Column& column = card.add<Column>(4);
    ArtBox& picture = column.add(picture_of(offer.item, PICTURE));
    if (!offer.need.empty()) {  // on a white card a white veil looks like a faded picture, and costs less
        auto& veil = picture.add<ColourBox>(Colour(1, 1, 1, 1 - MISSING));
        veil.touch_filter = TouchFilter::ignore;
        veil.fill_parent();
    }
    column.add(wrapped(kit::label(name_of(offer.item), 16, INK, 600), Align::center));
    Label& about = column.add(wrapped(kit::body_text(offer.about, 12, INK.with_alpha(0.6f), 800), Align::center));
    about.set_min_size(40, 15);
    about.set_expand(false, true);  // the buttons of a row stand on one line
    column.add(offer_button(sheet, offer)).id = offer.button;
    if (!offer.use.empty() || std::ranges::find(sheet.new_items, seen_key(offer.item)) == sheet.new_items.end()) return;
    Panel& fresh = card.add(kit::panel(NEW_STYLE, {7, 1, 7, 1}));
    fresh.touch_filter = TouchFilter::ignore;
    fresh.pin(0, 0, {6, 6});
    fresh.add(kit::label("New", 11, "white", 600));
}

// ---- what is offered

std::string about(const ShopEntry& entry, int spare) {
    if (entry.owned > 0) return "You have " + std::to_string(entry.owned) + (spare > 0 ? " · in your tray" : "");
    if (entry.state == ShopEntry::State::locked) return "Unlocks at " + entry.unlock_text;
    if (!entry.id->use) return "Decoration";
    return std::string(CARE_NEEDS[size_t(entry.id->use->need)].name) + (entry.id->used_from() == Thing::UsedFrom::on ? " · hop on" : "");
}

Offer offer_of(Sheet& sheet, ThingId id) {
    const ShopEntry entry = shop_entry(id, sheet.save);
    const int spare = spare_count(sheet.save, id);
    const std::string name(id.text());
    Offer offer{.item = id, .card = "shop-" + name, .button = "buy-" + name, .about = about(entry, spare), .cost = entry.cost};
    if (entry.state == ShopEntry::State::locked) offer.need = entry.unlock_text;
    offer.collected = entry.state == ShopEntry::State::owned;
    if (spare > 0) offer.use = "Place it";
    offer.on_use = [&panels = sheet.panels, id] {
        panels.close_sheets();
        panels.controller.set_mode(DenController::Mode::deco);
        if (panels.controller.place_spare(id)) panels.controller.toast("Drag it where you like, then tap Done");
    };
    return offer;
}

Offer offer_of(Sheet& sheet, Covering covering) {
    const CoveringState state = *covering_state(sheet.save, covering);
    const bool wall = covering.kind == CoveringKind::wall;
    const std::string name = (wall ? "look-wall-" : "look-floor-") + std::to_string(covering.index);
    Offer offer{.item = covering, .card = "shop-" + name, .button = "buy" + name, .about = wall ? "Wallpaper" : "Flooring", .cost = state.cost};
    if (state.state == CoveringState::State::locked) offer.need = state.unlock_text;
    if (state.state == CoveringState::State::owned) offer.use = "Use it";
    offer.on_use = [&panels = sheet.panels, covering] {
        panels.close_sheets();
        panels.open_coverings(covering.kind);
    };
    return offer;
}

std::string room_words(const DenRoomDef& room, const Save& save) {
    if (std::ranges::find(save.den.rooms, room.id, &DenRoom::id) != save.den.rooms.end()) return "Open";
    std::string words = "Unlocks with " + unlock_label(room.unlock);
    const auto earned = std::ranges::find(DEN_ACHIEVEMENTS, room.unlock.achievement, &Achievement::id);
    const bool still_to_earn = earned != DEN_ACHIEVEMENTS.end() && !save.achievements.has(earned->id);
    if (still_to_earn) words += " (" + lower_first(earned->desc) + ")";
    return words;
}

void add_rooms(Column& body, const Save& save) {
    body.add(section_heading("Rooms"));
    Column& rooms = body.add<Column>(8);
    for (const DenRoomDef& room : den_rooms()) {
        Panel& card = rooms.add(den::card(card_style(18), {12, 10, 12, 12}));
        card.id = "room-" + std::string(room.id);
        Row& row = card.add<Row>(10);
        Label& name = row.add(kit::label(room.name, 15, INK, 600));
        name.set_layout_align(LayoutAlign::begin, LayoutAlign::centre);
        auto text = kit::body_text(room_words(room, save), 13, INK.with_alpha(0.7f), 800);
        Label& words = row.add(wrapped(std::move(text), Align::right));
        words.set_expand(true);
        words.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    }
}

// What is new says so for as long as the shop stays open; it has been seen from now on.
void note_news(Sheet& sheet) {
    std::vector<std::string> fresh;
    for (const ThingId id : new_things(sheet.save)) fresh.push_back(seen_key(id));
    for (const Covering covering : new_coverings(sheet.save)) fresh.push_back(seen_key(covering));
    if (fresh.empty()) return;
    for (std::string& mark : fresh) {
        sheet.save.inventory.seen.add(mark);
        sheet.new_items.push_back(std::move(mark));
    }
    sheet.controller.on_save_changed();
}

void fill_shop(Sheet& sheet) {
    note_news(sheet);
    sheet.beside_title().add(kit::biscuit_count(sheet.save.biscuits)).id = "shopBisc";
    Column& body = sheet.body();
    RootView* root_view = sheet.root_view();
    if (sheet.is_opening && root_view) root_view->ignore_presses(body, RootView::IRREVERSIBLE_GUARD_SECONDS);
    body.add(sheet_text("Stars unlock new things (you have " + number_text(stars_total(sheet.save)) +
                  " ★). Buy them with biscuits from your games, then place them in Decorate."));
    Grid& things = body.add<Grid>(2, 10);
    for (const ThingId id : things_for_sale()) add_card(sheet, things, offer_of(sheet, id));
    add_rooms(body, sheet.save);
    body.add(section_heading("Walls and floors"));
    Grid& coverings = body.add<Grid>(2, 10);
    for (const Covering covering : coverings_for_sale()) add_card(sheet, coverings, offer_of(sheet, covering));
    body.add(kit::fine_print("Biscuits are earned by playing. Nothing here costs real money."));
}

}  // namespace

const SheetKind SHOP_SHEET = {"shop", "Den shop", fill_shop};

}  // namespace tuft::den
