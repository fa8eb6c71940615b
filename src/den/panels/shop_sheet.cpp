// The shop: things for the den, its rooms, wallpapers and floors. Each item has a card with a button. The button buys
// the item, uses it, or says why it can't be bought.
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

constexpr Vec2 PICTURE_SIZE{96, 64};
constexpr float LOCKED_OPACITY = 0.45f;  // opacity of a locked item's picture
constexpr kit::BoxStyle NEW_STYLE = {.corners = 9, .fill = PALETTE.danger};

// An item of the shop, and the contents of its card.
struct Offer {
    ShopItem item;
    std::string card_id, button_id;
    std::string description;
    int cost = 0;
    std::string unlock_text = {};        // says how to unlock the item; empty if it is unlocked
    bool is_collected = false;           // whether the player owns this thing and can't get another one
    // The text of the button if the player can use the item, such as "Place it". Empty if the player doesn't own the
    // item, or can't use it now.
    std::string_view use_text = {};
    kit::PressHandler on_use = {};
};

// ---- cards

// Disables a button, and shows the reason as its text.
void disable(Button& button, std::string_view reason) {
    Button::Look look = button.look();
    look.font = Font(14, 600);
    button.set_look(look);
    button.set_text(reason);
    button.set_enabled(false);
}

std::unique_ptr<Button> offer_button(Sheet& sheet, const Offer& offer) {
    const bool is_locked = !offer.unlock_text.empty();
    const bool can_use = !offer.use_text.empty() && !is_locked;
    const double missing_biscuits = offer.cost - sheet.save.biscuits;
    auto button = kit::button("", can_use ? USE : BUY);
    if (is_locked) {
        disable(*button, offer.unlock_text);
        button->driver_text = "🔒 " + offer.unlock_text;
        kit::set_icon(*button, "lock", 15);
    } else if (can_use) {
        button->set_text(offer.use_text);
        button->on_press = offer.on_use;
    } else if (offer.is_collected) {
        disable(*button, "Collected");
    } else if (missing_biscuits > 0) {
        disable(*button, std::to_string(offer.cost) + " · need " + number_text(missing_biscuits) + " more");
        kit::set_icon(*button, "bisc", 16);
    } else {
        button->set_text(offer.cost ? "Buy " + std::to_string(offer.cost) : "Collect · free");
        if (offer.cost) kit::set_icon(*button, "bisc", 18);
        button->on_press = [&controller = sheet.controller, item = offer.item] { buy(controller, item); };
    }
    return button;
}

void add_new_tag(Panel& card) {
    Panel& tag = card.add(kit::panel(NEW_STYLE, {7, 1, 7, 1}));
    tag.touch_filter = TouchFilter::ignore;
    tag.pin(0, 0, {6, 6});
    tag.add(kit::label("New", 11, "white", 600));
}

void add_card(Sheet& sheet, Grid& grid, const Offer& offer) {
    Panel& card = grid.add(den::card());
    card.id = offer.card_id;
    card.set_expand(true);
    Column& column = card.add<Column>(4);
    ArtBox& picture = column.add(picture_of(offer.item, PICTURE_SIZE));
    if (!offer.unlock_text.empty()) {
        // Fades the picture by drawing transparent white over it. On a white card, this looks the same as a transparent
        // picture, and costs less.
        auto& veil = picture.add<ColourBox>(Colour(1, 1, 1, 1 - LOCKED_OPACITY));
        veil.touch_filter = TouchFilter::ignore;
        veil.fill_parent();
    }
    column.add(wrapped(kit::label(name_of(offer.item), 16, INK, 600), Align::center));
    auto text = kit::body_text(offer.description, 12, INK.with_alpha(0.6f), 800);
    Label& description = column.add(wrapped(std::move(text), Align::center));
    description.set_min_size(40, 15);
    description.set_expand(false, true);  // so that the buttons of neighbouring cards line up
    column.add(offer_button(sheet, offer)).id = offer.button_id;

    const bool is_new = std::ranges::find(sheet.new_items, seen_key(offer.item)) != sheet.new_items.end();
    if (is_new && offer.use_text.empty()) add_new_tag(card);
}

// ---- things

// Returns a text such as "Unlocks at 3★ in Diri". Every sticker that unlocks a thing is for a nap in the house, and the
// button below the text names that nap.
std::string locked_description(const ShopEntry& entry) {
    if (entry.id->unlock.by == Unlock::By::sticker) return "Unlocks after a nap in the house";
    return "Unlocks at " + entry.unlock_text;
}

std::string thing_description(const ShopEntry& entry, int spare) {
    if (entry.owned > 0) return "You have " + std::to_string(entry.owned) + (spare > 0 ? " · in your tray" : "");
    if (entry.state == ShopEntry::State::locked) return locked_description(entry);
    if (!entry.id->use) return "Decoration";
    const std::string need(CARE_NEEDS[size_t(entry.id->use->need)].name);
    const bool is_climbed_on = entry.id->used_from() == Thing::UsedFrom::on;
    return need + (is_climbed_on ? " · hop on" : "");
}

Offer offer_for(Sheet& sheet, ThingId id) {
    const ShopEntry entry = shop_entry(id, sheet.save);
    const int spare = spare_count(sheet.save, id);
    const std::string name(id.text());
    Offer offer{.item = id, .card_id = "shop-" + name, .button_id = "buy-" + name,
                .description = thing_description(entry, spare), .cost = entry.cost};
    if (entry.state == ShopEntry::State::locked) offer.unlock_text = entry.unlock_text;
    offer.is_collected = entry.state == ShopEntry::State::owned;
    if (spare > 0) offer.use_text = "Place it";
    offer.on_use = [&panels = sheet.panels, id] {
        panels.close_sheets();
        panels.controller.set_mode(DenController::Mode::deco);
        const bool was_placed = panels.controller.place_spare(id);
        if (was_placed) panels.controller.toast("Drag it where you like, then tap Done");
    };
    return offer;
}

// ---- rooms

std::string room_text(const DenRoomDef& room, const Save& save) {
    const bool is_open = std::ranges::find(save.den.rooms, room.id, &DenRoom::id) != save.den.rooms.end();
    if (is_open) return "Open";
    std::string text = "Unlocks with " + unlock_label(room.unlock);
    const auto achievement = std::ranges::find(DEN_ACHIEVEMENTS, room.unlock.achievement, &Achievement::id);
    const bool is_missing = achievement != DEN_ACHIEVEMENTS.end() && !save.achievements.has(achievement->id);
    if (is_missing) text += " (" + lower_first(achievement->desc) + ")";
    return text;
}

// Adds a card for each room. Rooms aren't for sale. The card says how to unlock the room.
void add_rooms(Column& body, const Save& save) {
    body.add(section_heading("Rooms"));
    Column& rooms = body.add<Column>(8);
    for (const DenRoomDef& room : den_rooms()) {
        Panel& card = rooms.add(den::card(card_style(18), {12, 10, 12, 12}));
        card.id = "room-" + std::string(room.id);
        Row& row = card.add<Row>(10);
        Label& name = row.add(kit::label(room.name, 15, INK, 600));
        name.set_layout_align(LayoutAlign::begin, LayoutAlign::centre);
        auto text = kit::body_text(room_text(room, save), 13, INK.with_alpha(0.7f), 800);
        Label& label = row.add(wrapped(std::move(text), Align::right));
        label.set_expand(true);
        label.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    }
}

// ---- wallpapers and floors

Offer offer_for(Sheet& sheet, Covering covering) {
    const CoveringState state = *covering_state(sheet.save, covering);
    const bool is_wallpaper = covering.kind == CoveringKind::wall;
    const std::string name = (is_wallpaper ? "look-wall-" : "look-floor-") + std::to_string(covering.index);
    Offer offer{.item = covering, .card_id = "shop-" + name, .button_id = "buy" + name,
                .description = is_wallpaper ? "Wallpaper" : "Flooring", .cost = state.cost};
    if (state.state == CoveringState::State::locked) offer.unlock_text = state.unlock_text;
    if (state.state == CoveringState::State::owned) offer.use_text = "Use it";
    offer.on_use = [&panels = sheet.panels, covering] {
        panels.close_sheets();
        panels.open_coverings(covering.kind);
    };
    return offer;
}

// ---- the sheet

// Marks all new items as seen in the save. The sheet still shows them as new until it closes.
void note_new_items(Sheet& sheet) {
    std::vector<std::string> new_keys;
    for (const ThingId id : new_things(sheet.save)) new_keys.push_back(seen_key(id));
    for (const Covering covering : new_coverings(sheet.save)) new_keys.push_back(seen_key(covering));
    if (new_keys.empty()) return;
    for (const std::string& key : new_keys) {
        sheet.save.inventory.seen.add(key);
        sheet.new_items.push_back(key);
    }
    sheet.controller.on_save_changed();
}

void fill_shop(Sheet& sheet) {
    note_new_items(sheet);
    sheet.beside_title().add(kit::biscuit_count(sheet.save.biscuits)).id = "shopBisc";
    Column& body = sheet.body();
    // Ignores presses for a moment after the shop has opened, so that a quick second tap doesn't buy anything by
    // mistake.
    RootView* root_view = sheet.root_view();
    if (sheet.is_opening && root_view) root_view->ignore_presses(body, RootView::IRREVERSIBLE_GUARD_SECONDS);

    body.add(sheet_text("Stars unlock new things (you have " + number_text(stars_total(sheet.save)) +
                        " ★). Buy them with biscuits from your games, then place them in Decorate."));
    Grid& things = body.add<Grid>(2, 10);
    for (const ThingId id : things_for_sale()) add_card(sheet, things, offer_for(sheet, id));
    add_rooms(body, sheet.save);
    body.add(section_heading("Walls and floors"));
    Grid& coverings = body.add<Grid>(2, 10);
    for (const Covering covering : coverings_for_sale()) add_card(sheet, coverings, offer_for(sheet, covering));
    body.add(kit::fine_print("Biscuits are earned by playing. Nothing here costs real money."));
}

}  // namespace

const SheetKind SHOP_SHEET = {.id = "shop", .title = "Den shop", .fill = fill_shop};

}  // namespace tuft::den
