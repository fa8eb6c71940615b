/*
 * Builds a grid with a picture and a caption for each entry of TOYS, in the order of the table.
 * Nothing is updated later, so a new number of stars needs a new grid.
 */
#include "kit/toy_box.h"

#include "base/palette.h"
#include "kit/icons.h"
#include "kit/text.h"

namespace tuft::kit {

static void add_toy(Grid& grid, const Toy& toy, bool is_unlocked) {
    constexpr double ICON_SIZE = 44;
    Column& column = grid.add<Column>(3);
    column.id = "toy";
    column.set_expand(true);
    column.set_mark("locked", !is_unlocked);
    column.set_alpha(is_unlocked ? 1 : 0.6);

    const bool is_grey = !is_unlocked;
    auto& picture = column.add<PictureBox>(icon_texture(toy.icon, ICON_SIZE, is_grey));
    picture.set_min_size(ICON_SIZE, ICON_SIZE);
    const std::string text = is_unlocked ? std::string(toy.name) : std::to_string(toy.stars_needed) + " ★";
    auto& caption = column.add(body_text(text, 11, INK, 800));
    caption.set_align(Align::center);
    caption.set_wrap(Wrap::words);
}

std::unique_ptr<Grid> toy_box(double stars) {
    auto grid = std::make_unique<Grid>(4, 8);
    grid->id = "toys";
    // Reaching the number is enough: 7 stars unlock the toys for 3 and 7, and the next one shows
    // "12 ★".
    for (const Toy& toy : TOYS) add_toy(*grid, toy, stars >= toy.stars_needed);
    return grid;
}

}  // namespace tuft::kit
