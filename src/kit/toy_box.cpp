#include "kit/toy_box.h"

#include "base/palette.h"
#include "kit/icons.h"
#include "kit/text.h"

namespace tuft::kit {

std::unique_ptr<Grid> toy_box(double stars) {
    auto grid = std::make_unique<Grid>(4, 8);
    grid->id = "toys";
    for (const Toy& toy : TOYS) {
        const bool got = stars >= toy.stars_needed;
        Column& column = grid->add<Column>(3);
        column.id = "toy";
        column.set_expand(true);
        column.set_mark("locked", !got);
        column.set_alpha(got ? 1 : 0.6);
        auto& picture = column.add<PictureBox>(icon_texture(toy.icon, 44, !got));
        picture.set_min_size(44, 44);
        auto& name = column.add(body_text(got ? std::string(toy.name) : std::to_string(toy.stars_needed) + " ★", 11, INK, 800));
        name.set_align(Align::center);
        name.set_wrap(Wrap::words);
    }
    return grid;
}

}  // namespace tuft::kit
