// Labels in the game's fonts. Titles and buttons use Fredoka, and longer text uses Nunito.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "base/palette.h"
#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::kit {

// Make a label. `label` uses the font Fredoka, and `body_text` uses Nunito.
std::unique_ptr<Label> label(std::string_view text, double size = 17, Colour colour = INK, int weight = 700);
std::unique_ptr<Label> body_text(std::string_view text, double size = 16, Colour colour = INK, int weight = 700);

// Make labels that are centred and wrapped, for pages and dialogs.
std::unique_ptr<Label> heading(std::string_view text, double size = 28);
std::unique_ptr<Label> paragraph(std::string_view text, double size = 16, Colour colour = INK);
std::unique_ptr<Label> fine_print(std::string_view text);

// A number of biscuits, with an icon beside it. The id of the number's label is "n".
class BiscuitCount : public Row {
public:
    explicit BiscuitCount(std::string_view text, double size = 18);
    void set(double biscuits);
    void set(std::string_view text);

private:
    Label* number_;
};
std::unique_ptr<BiscuitCount> biscuit_count(double biscuits, double size = 18);
std::unique_ptr<BiscuitCount> biscuit_count(std::string_view text, double size = 18);

// Make a box with the code of a Fip (id "shareCode"), and a label with a link to the Fip (id "shareLink"). In both,
// lines can break between any two letters.
std::unique_ptr<Panel> code_box(std::string_view code);
std::unique_ptr<Label> link_box(std::string_view link);

}  // namespace tuft::kit
