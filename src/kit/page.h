// What pages are framed with: ground, margins, top bar, cards, rows.
#pragma once
#include <memory>
#include <string_view>

#include "kit/box_styles.h"
#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::kit {

// How far notches and round corners reach into the view; nothing while the control isn't in a RootView.
Edges safe_margins(const Control& control);

// A soft gradient behind a page.
std::unique_ptr<Control> page_background();

// Adds the frame for a page's column to the host: at most so wide and centred, at least 16 from the sides and clear of the safe margins.
Margin& app_margin(Control& host, double top_min = 8, double bottom_min = 12, double widest = 560);
// Its margins on a view of this width.
Edges app_margins(double view_width, const Edges& safe, double top_min = 8, double bottom_min = 12, double widest = 560);

// The left control, the title in the middle (called "title"), the right control; either side may be empty.
std::unique_ptr<Row> top_bar(std::unique_ptr<Control> left, std::string_view title, std::unique_ptr<Control> right);

// Panels: a box around its content.
std::unique_ptr<Panel> panel(const BoxStyle& style = CARD_STYLE, Edges padding = 14);
std::unique_ptr<Panel> card();

// A pill around a row: pill(icon("paw_on"), label("3")).
std::unique_ptr<Panel> pill_of(std::vector<std::unique_ptr<Control>> children);
template <class... C>
std::unique_ptr<Panel> pill(std::unique_ptr<C>... children) {
    std::vector<std::unique_ptr<Control>> list;
    (list.push_back(std::move(children)), ...);
    return pill_of(std::move(list));
}

// Two controls that share the width.
std::unique_ptr<Row> row_of_two(std::unique_ptr<Control> a, std::unique_ptr<Control> b, double gap = 10);

// Three stars, the first n lit. Lit ones are marked "on".
std::unique_ptr<Row> star_row(int n, double size = 18);

}  // namespace tuft::kit
