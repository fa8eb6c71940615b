/*
 * Builds a tilted paper note with one bulleted row for each fridge line, in the given order, and a
 * magnet at its top edge. fridge_note makes the frame and the panel, and the two helpers fill the
 * panel. An empty list still gives a note with its magnet.
 */
#include "kit/fridge_note.h"

#include "art/shapes.h"
#include "kit/page.h"
#include "kit/text.h"

namespace tuft::kit {

namespace {

constexpr BoxStyle NOTE_STYLE = {
    .corners = 14, .shadow = {5, 12, shadow_colour(0.14), true}, .ledge = {2, "#EAD58E", true}, .fill = "#FFF5CC"};

void add_line(Column& column, const daily::FridgeLine& line) {
    Row& row = column.add<Row>(10);
    PaintBox& bullet = row.add<PaintBox>([](Ctx& c, Vec2) {
        fill_disc(c, PALETTE.mint_deep, {7, 12}, 5);
        fill_disc(c, "rgba(255,255,255,.45)", {7, 10.5}, 2);
    });
    bullet.set_min_size(12, 22);
    Label& text = row.add(label(line.text, 17, INK, 500));
    text.set_wrap(Wrap::words);
    // The width of 40 is only a lower limit: the label expands into the rest of the row and wraps
    // its words there.
    text.set_min_size(40, 0);
    text.id = line.id;
    text.set_expand(true);
}

void add_magnet(Panel& note) {
    PaintBox& magnet = note.add<PaintBox>([](Ctx& c, Vec2 size) {
        fill_disc(c, PALETTE.rose_deep, size * 0.5, 11);
        fill_disc(c, "#F9C1BF", size * 0.5 - Vec2{3, 3}, 5);
    });
    magnet.set_min_size(24, 24);
    // Sits at the middle of the top edge, moved up by 10 units, which fits into the frame's top
    // margin of 12.
    magnet.pin(0.5, 0, {0, -10});
}

}  // namespace

std::unique_ptr<Control> fridge_note(const std::vector<daily::FridgeLine>& lines) {
    // The note is slightly tilted. The margin leaves space for its corners and the magnet.
    auto frame = std::make_unique<Margin>(Edges(4, 12, 4, 4));
    Panel& note = frame->add(panel(NOTE_STYLE, {16, 24, 16, 16}));
    note.id = "fridgeNote";
    note.set_render_transform({.rotation = -1.2 * PI / 180});
    Column& column = note.add<Column>(8);
    for (const daily::FridgeLine& line : lines) add_line(column, line);
    add_magnet(note);
    return frame;
}

}  // namespace tuft::kit
