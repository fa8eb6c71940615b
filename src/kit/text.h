// Labels in the game's two fonts: Fredoka for what is said in big letters, Nunito for what is read.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "base/palette.h"
#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::kit {

std::unique_ptr<Label> label(std::string_view text, double size = 17, Colour colour = INK, int weight = 700);
std::unique_ptr<Label> body_text(std::string_view text, double size = 16, Colour colour = INK, int weight = 700);

// Centred and wrapped at words: a heading, a paragraph, fine print.
std::unique_ptr<Label> heading(std::string_view text, double size = 28);
std::unique_ptr<Label> paragraph(std::string_view text, double size = 16, Colour colour = INK);
std::unique_ptr<Label> fine_print(std::string_view text);

// A biscuit and how many: the label is called "n".
class BiscuitCount : public Row {
public:
    explicit BiscuitCount(std::string_view text, double size = 18);
    void set(double biscuits);
    void set(std::string_view text);

private:
    Label* n_;
};
std::unique_ptr<BiscuitCount> biscuit_count(double biscuits, double size = 18);
std::unique_ptr<BiscuitCount> biscuit_count(std::string_view text, double size = 18);

// A share code in its box, called "shareCode", and a link, called "shareLink": both break at any letter.
std::unique_ptr<Panel> code_box(std::string_view code);
std::unique_ptr<Label> link_box(std::string_view link);

}  // namespace tuft::kit
