/*
 * Builds the labels of pages and dialogs, which differ in font, colour, alignment and wrapping.
 * label and body_text make a plain one, and most of the others pass theirs through centred, which
 * takes it over, changes it and gives it back. Texts are copied into the label, so the caller's
 * string may go away afterwards.
 */
#include "kit/text.h"

#include "base/numbers.h"
#include "kit/icons.h"
#include "kit/page.h"

namespace tuft::kit {

std::unique_ptr<Label> label(std::string_view text, double size, Colour colour, int weight) {
    return std::make_unique<Label>(std::string(text), Font(size, weight, tuft::Typeface::fredoka), colour);
}

std::unique_ptr<Label> body_text(std::string_view text, double size, Colour colour, int weight) {
    return std::make_unique<Label>(std::string(text), Font(size, weight, tuft::Typeface::nunito), colour);
}

static std::unique_ptr<Label> centred(std::unique_ptr<Label> label, Wrap wrap, double min_width = 0) {
    label->set_align(Align::center);
    label->set_wrap(wrap);
    label->set_min_size(min_width, 0);
    return label;
}

std::unique_ptr<Label> heading(std::string_view text, double size) {
    return centred(label(text, size, PALETTE.plum), Wrap::words);
}

std::unique_ptr<Label> paragraph(std::string_view text, double size, Colour colour) {
    // Scales the alpha of the caller's colour: 0.5 becomes 0.425. fine_print sets a fixed alpha
    // instead.
    return centred(body_text(text, size, colour.with_scaled_alpha(0.85f)), Wrap::words, 200);
}

std::unique_ptr<Label> fine_print(std::string_view text) {
    auto made = centred(body_text(text, 12, INK.with_alpha(0.6f)), Wrap::words, 200);
    made->set_mark("fine", true);
    return made;
}

// ---- biscuits ----

BiscuitCount::BiscuitCount(std::string_view text, double size) : Row(5) {
    add(icon("bisc", size + 2));
    // The row owns the label. number_ only points to it for set, so the label must stay in the
    // row.
    number_ = &add(label(text, size));
    number_->id = "n";
}

void BiscuitCount::set(std::string_view text) { number_->set_text(text); }
// Formats the number and hands it to the overload for text, so both change the same label.
void BiscuitCount::set(double biscuits) { set(number_text(biscuits)); }

std::unique_ptr<BiscuitCount> biscuit_count(std::string_view text, double size) {
    return std::make_unique<BiscuitCount>(text, size);
}
std::unique_ptr<BiscuitCount> biscuit_count(double biscuits, double size) {
    return biscuit_count(number_text(biscuits), size);
}

// ---- codes and links ----

std::unique_ptr<Panel> code_box(std::string_view code) {
    auto box = panel(CODE_STYLE, {12, 10, 12, 10});
    box->id = "shareCode";
    auto text = std::make_unique<Label>(std::string(code), Font(20, 700, tuft::Typeface::mono), INK);
    // The text has been moved into the box, so the id is set through the reference that add
    // returns.
    box->add(centred(std::move(text), Wrap::letters)).id = "text";
    return box;
}

std::unique_ptr<Label> link_box(std::string_view link) {
    // A link usually has no spaces, so wrapping by words would find no place to break it.
    auto made = centred(body_text(link, 12, INK.with_alpha(0.7f)), Wrap::letters, 200);
    made->id = "shareLink";
    return made;
}

}  // namespace tuft::kit
