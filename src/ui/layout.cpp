#include "ui/layout.h"

#include <numeric>

namespace tuft {

namespace {

double sum(const std::vector<double>& values) { return std::accumulate(values.begin(), values.end(), 0.0); }

// A child, column or line that takes up a part of a length.
struct Part {
    double min_length = 0;
    double share = 0;  // weight when the spare length is divided; 0 if the part doesn't expand
};

// Divides a length between parts and returns the length of each. Parts with a share expand in proportion to it. No
// part is shorter than its minimum, so the total may be longer than `length`.
std::vector<double> distribute(double length, const std::vector<Part>& parts) {
    std::vector<double> lengths;
    std::vector<bool> expands;
    for (const Part& part : parts) {
        lengths.push_back(part.min_length);
        expands.push_back(part.share > 0);
    }
    // If a part's share is shorter than its minimum, the part gets the minimum, and the rest is
    // divided again without it.
    for (bool is_settled = false; !is_settled;) {
        is_settled = true;
        double length_to_share = length, total_share = 0;
        for (size_t i = 0; i < parts.size(); i++) {
            if (expands[i]) total_share += parts[i].share;
            else length_to_share -= parts[i].min_length;
        }
        for (size_t i = 0; i < parts.size(); i++) {
            if (!expands[i]) continue;
            lengths[i] = length_to_share * parts[i].share / total_share;
            if (lengths[i] >= parts[i].min_length) continue;
            lengths[i] = parts[i].min_length;
            expands[i] = false;
            is_settled = false;
        }
    }
    return lengths;
}

// Returns where aligned content begins if the available length is `spare` units longer than the content.
double aligned_start(LayoutAlign align, double spare) {
    if (align == LayoutAlign::centre) return spare / 2;
    return align == LayoutAlign::end ? spare : 0;
}

}  // namespace

// ---- rows and columns ----

double BoxLayout::total_gap(const std::vector<Control*>& children) const {
    return gap_ * (double(children.size()) - 1);
}

// Returns the height that a child needs if this width is available. Unless it fills that width, it may be narrower.
double BoxLayout::height_within(const Control& child, double available_width) {
    const bool fills_width = align_x_of(child) == LayoutAlign::fill;
    const double width = fills_width ? available_width : std::min(available_width, child.needed_width());
    return child.needed_height(width);
}

// Returns the children's lengths along the line, which is `length` long. `width` is the width of the whole layout.
std::vector<double> BoxLayout::child_lengths(const std::vector<Control*>& children, double length, double width) const {
    std::vector<Part> parts;
    for (const Control* child : children) {
        const double min_length = is_column_ ? height_within(*child, width) : child->needed_width();
        const bool expands = is_column_ ? expands_y_of(*child) : expands_x_of(*child);
        parts.push_back({min_length, expands ? expand_share_of(*child) : 0});
    }
    return distribute(length - total_gap(children), parts);
}

double BoxLayout::content_width() const {
    double widest = 0, total = 0;
    for (const Control* child : layout_children()) {
        widest = std::max(widest, child->needed_width());
        total += child->needed_width() + gap_;
    }
    return is_column_ ? widest : std::max(0.0, total - gap_);
}

double BoxLayout::content_height(double width) const {
    const auto children = layout_children();
    if (children.empty()) return 0;
    if (is_column_) {
        double total = -gap_;
        for (const Control* child : children) total += height_within(*child, width) + gap_;
        return total;
    }
    const auto widths = child_lengths(children, width, width);
    double highest = 0;
    for (size_t i = 0; i < children.size(); i++) highest = std::max(highest, height_within(*children[i], widths[i]));
    return highest;
}

void BoxLayout::arrange() {
    const auto children = layout_children();
    if (children.empty()) return;
    const double length = is_column_ ? size().y : size().x;
    const auto lengths = child_lengths(children, length, size().x);
    double start = aligned_start(align_, length - sum(lengths) - total_gap(children));
    for (size_t i = 0; i < children.size(); i++) {
        const Rect area = is_column_ ? Rect{0, start, size().x, lengths[i]} : Rect{start, 0, lengths[i], size().y};
        place_child(*children[i], area);
        start += lengths[i] + gap_;
    }
}

// ---- grid ----

std::vector<double> Grid::column_widths(const std::vector<Control*>& children, double width) const {
    std::vector<Part> columns(std::min(columns_, children.size()));
    for (size_t i = 0; i < children.size(); i++) {
        Part& column = columns[i % columns_];
        column.min_length = std::max(column.min_length, children[i]->needed_width());
        if (expands_x_of(*children[i])) column.share = 1;
    }
    return distribute(width - column_gap_ * (double(columns.size()) - 1), columns);
}

std::vector<double> Grid::row_heights(const std::vector<Control*>& children, const std::vector<double>& widths) const {
    std::vector<double> heights((children.size() + columns_ - 1) / columns_);
    for (size_t i = 0; i < children.size(); i++) {
        double& height = heights[i / columns_];
        height = std::max(height, children[i]->needed_height(widths[i % columns_]));
    }
    return heights;
}

double Grid::content_width() const {
    const auto children = layout_children();
    if (children.empty()) return 0;
    const auto widths = column_widths(children, 0);
    return sum(widths) + column_gap_ * (double(widths.size()) - 1);
}

double Grid::content_height(double width) const {
    const auto children = layout_children();
    if (children.empty()) return 0;
    const auto heights = row_heights(children, column_widths(children, width));
    return sum(heights) + row_gap_ * (double(heights.size()) - 1);
}

void Grid::arrange() {
    const auto children = layout_children();
    if (children.empty()) return;
    const auto widths = column_widths(children, size().x);
    const auto heights = row_heights(children, widths);
    double x = 0, y = 0;
    for (size_t i = 0; i < children.size(); i++) {
        const size_t column = i % columns_, row = i / columns_;
        const bool starts_next_row = column == 0 && i > 0;
        if (starts_next_row) {
            x = 0;
            y += heights[row - 1] + row_gap_;
        }
        place_child(*children[i], {x, y, widths[column], heights[row]});
        x += widths[column] + column_gap_;
    }
}

// ---- flow ----

std::vector<Flow::Line> Flow::wrap_children(double width) const {
    constexpr double ROUNDING_ERROR = 1e-6;
    std::vector<Line> lines;
    double next_x = 0;
    for (Control* child : layout_children()) {
        const double child_width = child->needed_width();
        if (lines.empty() || next_x + child_width > width + ROUNDING_ERROR) {
            lines.emplace_back();
            next_x = 0;
        }
        lines.back().children.push_back(child);
        next_x += child_width + column_gap_;
    }
    for (Line& line : lines) measure(line, width);
    return lines;
}

// Sets the widths of a line's children, and the line's height.
void Flow::measure(Line& line, double width) const {
    std::vector<Part> parts;
    for (const Control* child : line.children)
        parts.push_back({child->needed_width(), expands_x_of(*child) ? expand_share_of(*child) : 0});
    line.widths = distribute(width - column_gap_ * (double(parts.size()) - 1), parts);
    for (size_t i = 0; i < parts.size(); i++)
        line.height = std::max(line.height, line.children[i]->needed_height(line.widths[i]));
}

double Flow::content_height(double width) const {
    double height = 0;
    for (const Line& line : wrap_children(width)) {
        const double gap = height > 0 ? row_gap_ : 0;
        height += line.height + gap;
    }
    return height;
}

void Flow::arrange() {
    double y = 0;
    for (const Line& line : wrap_children(size().x)) {
        const double spare = size().x - sum(line.widths) - column_gap_ * (double(line.widths.size()) - 1);
        double x = aligned_start(align_, spare);
        for (size_t i = 0; i < line.widths.size(); i++) {
            place_child(*line.children[i], {x, y, line.widths[i], line.height});
            x += line.widths[i] + column_gap_;
        }
        y += line.height + row_gap_;
    }
}

// ---- margins and panels ----

void Margin::set_padding(Edges padding) {
    if (padding_ == padding) return;
    padding_ = padding;
    relayout();
}

double Margin::content_width() const { return Control::content_width() + padding_.horizontal(); }

double Margin::content_height(double width) const {
    return Control::content_height(width - padding_.horizontal()) + padding_.vertical();
}

void Margin::arrange() {
    const double width = size().x - padding_.horizontal(), height = size().y - padding_.vertical();
    for (Control* child : layout_children()) place_child(*child, {padding_.left, padding_.top, width, height});
}

void PlainSkin::paint(Ctx& c, const Rect& box, const State&) const {
    const Rect face{box.x + border.left, box.y + border.top, box.w - border.horizontal(), box.h - border.vertical()};
    const bool has_border = face != box;
    c.beginPath();
    c.roundRect(box.x, box.y, box.w, box.h, radius);
    c.fillStyle = has_border ? border_colour : colour;
    c.fill();
    if (!has_border) return;

    // The inner area has smaller corners than the border around it. Only the bottom border has no effect on the
    // corners: it is meant to look like a ledge.
    const auto inner_radius = [this](double border_width) { return std::max(0.0, radius - border_width); };
    const double radii[] = {inner_radius(std::max(border.left, border.top)),
                            inner_radius(std::max(border.right, border.top)),
                            inner_radius(border.right), inner_radius(border.left)};
    c.beginPath();
    c.roundRect(face.x, face.y, face.w, face.h, radii);
    c.fillStyle = colour;
    c.fill();
}

// ---- centre ----

double Centre::content_height(double width) const {
    double highest = 0;
    for (const Control* child : layout_children()) {
        const double child_width = std::min(width, child->needed_width());
        highest = std::max(highest, child->needed_height(child_width));
    }
    return highest;
}

void Centre::arrange() {
    for (Control* child : layout_children()) {
        const double w = child->needed_width(), h = child->needed_height(w);
        place_child(*child, {(size().x - w) / 2, (size().y - h) / 2, w, h});
    }
}

}  // namespace tuft
