// The parts that most pages consist of: background, margins, top bar, cards and rows.
#pragma once
#include <memory>
#include <string_view>

#include "kit/box_styles.h"
#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::kit {

// Returns the margins that must stay free, because notches and rounded corners of the screen cover them. They are 0 if
// the control isn't in a RootView.
Edges safe_margins(const Control& control);

// Makes the background of a page, a soft gradient.
std::unique_ptr<Control> page_background();

// Adds a Margin for the contents of a page. The contents are centred, at most `max_width` wide, at least 16 units from
// the sides, and outside the safe margins.
Margin& app_margin(Control& host, double min_top = 8, double min_bottom = 12, double max_width = 560);
// Returns the padding that app_margin uses in a view of this width.
Edges app_margins(double view_width, const Edges& safe, double min_top = 8, double min_bottom = 12,
                  double max_width = 560);

// Makes the top bar of a page, with a title between two controls. Either control may be null. The title's id is
// "title".
std::unique_ptr<Row> top_bar(std::unique_ptr<Control> left, std::string_view title, std::unique_ptr<Control> right);

std::unique_ptr<Panel> panel(const BoxStyle& style = CARD_STYLE, Edges padding = 14);
std::unique_ptr<Panel> card();

// Makes a small panel with a row of controls: pill(icon("paw_on"), label("3"))
std::unique_ptr<Panel> pill_of(std::vector<std::unique_ptr<Control>> children);
template <class... C>
std::unique_ptr<Panel> pill(std::unique_ptr<C>... children) {
    std::vector<std::unique_ptr<Control>> list;
    (list.push_back(std::move(children)), ...);
    return pill_of(std::move(list));
}

// Makes a row of two controls that share its width equally.
std::unique_ptr<Row> row_of_two(std::unique_ptr<Control> left, std::unique_ptr<Control> right, double gap = 10);

// Makes a row of three stars, of which the first n are lit. Lit stars have the mark "on".
std::unique_ptr<Row> star_row(int n, double size = 18);

}  // namespace tuft::kit
