/*
 * Turns the saved result of a level into the heading, message and rows of the results panel. Stars
 * decide first: quitting and biscuits affect the wording only if no star was won.
 */
#include "pages/play/earnings.h"

#include "base/numbers.h"
#include "kit/kit.h"

namespace tuft {

std::string Earnings::title() const {
    static constexpr std::string_view WON[] = {"Nice one!", "Great pouncing!", "Purr-fect!"};
    // One star picks the first text and three pick the last. min() keeps a higher number inside
    // the array.
    if (saved.stars > 0) return std::string(WON[std::min(saved.stars, 3) - 1]);
    return saved.quit ? "See you soon" : "Nearly!";
}

std::string Earnings::message() const {
    // A first win has no earlier best to beat, so it gets the ordinary message even if newBest is
    // set.
    if (saved.stars > 0) return saved.newBest && saved.prevBest > 0 ? "A new best for this level!" : "Your Fip is very pleased with itself.";
    if (saved.biscuits == 1) return "You kept the biscuit you earned.";
    if (saved.biscuits) return "You kept the " + number_text(saved.biscuits) + " biscuits you earned.";
    return "Have another go whenever you like.";
}

// A row of its own width, in the middle.
static std::unique_ptr<Control> centred(std::unique_ptr<Control> row) {
    row->set_fit(Fit::centre, Fit::centre);
    return row;
}

kit::Rows earnings_rows(const Earnings& r) {
    kit::Rows rows;
    rows.push_back(kit::h2(r.title()));
    if (r.saved.stars > 0) rows.push_back(centred(kit::stars(r.saved.stars, 40)));
    rows.push_back(kit::p(r.message(), 17));
    rows.push_back(centred(kit::bisc("+" + number_text(r.saved.biscuits), 22)));
    // Adds a line only if there are names, so a level without news leaves no half-empty sentence.
    auto news = [&](std::string_view before, const std::string& names, std::string_view after = "") {
        if (!names.empty()) rows.push_back(kit::p(std::string(before) + names + std::string(after), 17, STYLE_D.plum));
    };
    news("You found: ", r.found, " (it's in your den)");
    news("New in the den shop: ", r.things);
    news("A new den room is open: ", r.rooms);
    return rows;
}

}  // namespace tuft
