#include "ui/layout.h"

#include <numeric>

namespace tuft {

namespace {
double sum(const std::vector<double>& values) { return std::accumulate(values.begin(), values.end(), 0.0); }

// Shares out `room` over things of which each has a least length: those that expand get equal parts, by their shares, but none less than
// its least.
struct Stretch {
    double least, share;  // share 0: doesn't expand
};
std::vector<double> stretched(const std::vector<Stretch>& things, double room) {
    std::vector<double> lengths;
    std::vector<bool> open;
    for (const Stretch& t : things) {
        lengths.push_back(t.least);
        open.push_back(t.share > 0);
    }
    for (bool settled = false; !settled;) {
        settled = true;
        double left = room, shares = 0;
        for (size_t i = 0; i < things.size(); i++) (open[i] ? shares : left) += open[i] ? things[i].share : -things[i].least;
        for (size_t i = 0; i < things.size(); i++) {
            if (!open[i]) continue;
            lengths[i] = left * things[i].share / shares;
            if (lengths[i] >= things[i].least) continue;
            lengths[i] = things[i].least;
            open[i] = settled = false;
        }
    }
    return lengths;
}

double offset_of(LayoutAlign align, double left) {
    if (align == LayoutAlign::centre) return left / 2;
    return align == LayoutAlign::end ? left : 0;
}
}  // namespace

// ---- rows and columns ----

double BoxLayout::width_in(const Control& child, double room) { return align_x_of(child) == LayoutAlign::fill ? room : std::min(room, child.needed_width()); }

std::vector<double> BoxLayout::lengths(const std::vector<Control*>& children, double room, double width) const {
    std::vector<Stretch> things;
    for (const Control* c : children) {
        const double least = down_ ? c->needed_height(width_in(*c, width)) : c->needed_width();
        things.push_back({least, (down_ ? expands_y_of(*c) : expands_x_of(*c)) ? share_of(*c) : 0});
    }
    return stretched(things, room - gap_ * (double(children.size()) - 1));
}

double BoxLayout::content_width() const {
    double longest = 0, all = 0;
    const auto children = layout_children();
    for (const Control* c : children) {
        longest = std::max(longest, c->needed_width());
        all += c->needed_width() + gap_;
    }
    return down_ ? longest : std::max(0.0, all - gap_);
}

double BoxLayout::content_height(double width) const {
    const auto children = layout_children();
    if (children.empty()) return 0;
    if (down_) {
        double all = -gap_;
        for (const Control* c : children) all += c->needed_height(width_in(*c, width)) + gap_;
        return all;
    }
    const auto widths = lengths(children, width, width);
    double highest = 0;
    for (size_t i = 0; i < children.size(); i++) highest = std::max(highest, children[i]->needed_height(width_in(*children[i], widths[i])));
    return highest;
}

void BoxLayout::arrange() {
    const auto children = layout_children();
    if (children.empty()) return;
    const double room = down_ ? size().y : size().x;
    const auto lengths = this->lengths(children, room, size().x);
    double at = offset_of(align_, room - sum(lengths) - gap_ * (double(children.size()) - 1));
    for (size_t i = 0; i < children.size(); i++) {
        place_child(*children[i], down_ ? Rect{0, at, size().x, lengths[i]} : Rect{at, 0, lengths[i], size().y});
        at += lengths[i] + gap_;
    }
}

// ---- grid ----

std::vector<double> Grid::widths(const std::vector<Control*>& children, double width) const {
    std::vector<Stretch> columns(size_t(std::min<int>(columns_, int(children.size()))));
    for (size_t i = 0; i < children.size(); i++) {
        Stretch& column = columns[i % size_t(columns_)];
        column.least = std::max(column.least, children[i]->needed_width());
        if (expands_x_of(*children[i])) column.share = 1;
    }
    return stretched(columns, width - column_gap_ * (double(columns.size()) - 1));
}

std::vector<double> Grid::heights(const std::vector<Control*>& children, const std::vector<double>& widths) const {
    std::vector<double> rows((children.size() + size_t(columns_) - 1) / size_t(columns_));
    for (size_t i = 0; i < children.size(); i++) {
        double& row = rows[i / size_t(columns_)];
        row = std::max(row, children[i]->needed_height(widths[i % size_t(columns_)]));
    }
    return rows;
}

double Grid::content_width() const {
    const auto children = layout_children();
    if (children.empty()) return 0;
    const auto columns = widths(children, 0);
    return sum(columns) + column_gap_ * (double(columns.size()) - 1);
}

double Grid::content_height(double width) const {
    const auto children = layout_children();
    if (children.empty()) return 0;
    const auto rows = heights(children, widths(children, width));
    return sum(rows) + row_gap_ * (double(rows.size()) - 1);
}

void Grid::arrange() {
    const auto children = layout_children();
    if (children.empty()) return;
    const auto columns = widths(children, size().x);
    const auto rows = heights(children, columns);
    double x = 0, y = 0;
    for (size_t i = 0; i < children.size(); i++) {
        const size_t column = i % size_t(columns_), row = i / size_t(columns_);
        if (!column && i) {
            x = 0;
            y += rows[row - 1] + row_gap_;
        }
        place_child(*children[i], {x, y, columns[column], rows[row]});
        x += columns[column] + column_gap_;
    }
}

// ---- flow ----

std::vector<Flow::Line> Flow::lines(double width) const {
    std::vector<Line> all;
    double at = 0;  // where the next child would begin
    for (Control* c : layout_children()) {
        const double w = c->needed_width();
        if (all.empty() || at + w > width + 1e-6) {
            all.emplace_back();
            at = 0;
        }
        all.back().children.push_back(c);
        at += w + column_gap_;
    }
    for (Line& line : all) {
        std::vector<Stretch> things;
        for (const Control* c : line.children) things.push_back({c->needed_width(), expands_x_of(*c) ? share_of(*c) : 0});
        line.widths = stretched(things, width - column_gap_ * (double(things.size()) - 1));
        for (size_t i = 0; i < things.size(); i++) line.height = std::max(line.height, line.children[i]->needed_height(line.widths[i]));
    }
    return all;
}

double Flow::content_height(double width) const {
    double h = 0;
    for (const Line& line : lines(width)) h += line.height + (h > 0 ? row_gap_ : 0);
    return h;
}

void Flow::arrange() {
    double y = 0;
    for (const Line& line : lines(size().x)) {
        double x = offset_of(align_, size().x - sum(line.widths) - column_gap_ * (double(line.widths.size()) - 1));
        for (size_t i = 0; i < line.widths.size(); i++) {
            place_child(*line.children[i], {x, y, line.widths[i], line.height});
            x += line.widths[i] + column_gap_;
        }
        y += line.height + row_gap_;
    }
}

// ---- margins ----

void Margin::set_padding(Edges padding) {
    if (padding_ == padding) return;
    padding_ = padding;
    relayout();
}

double Margin::content_width() const { return Control::content_width() + padding_.horizontal(); }
double Margin::content_height(double width) const { return Control::content_height(width - padding_.horizontal()) + padding_.vertical(); }

void Margin::arrange() {
    for (Control* child : layout_children())
        place_child(*child, {padding_.left, padding_.top, size().x - padding_.horizontal(), size().y - padding_.vertical()});
}

void PlainSkin::paint(Ctx& c, const Rect& box, const State&) const {
    const Rect face{box.x + edge.left, box.y + edge.top, box.w - edge.horizontal(), box.h - edge.vertical()};
    c.beginPath();
    c.roundRect(box.x, box.y, box.w, box.h, radius);
    if (face == box) {
        c.fillStyle = colour;
        c.fill();
        return;
    }
    // The edge is a ledge around the face, whose corners are rounder where it is thinner.
    c.fillStyle = edge_colour;
    c.fill();
    auto corner = [this](double a, double b) { return std::max(0.0, radius - std::max(a, b)); };
    const double radii[] = {corner(edge.left, edge.top), corner(edge.right, edge.top), std::max(0.0, radius - edge.right), std::max(0.0, radius - edge.left)};
    c.beginPath();
    c.roundRect(face.x, face.y, face.w, face.h, radii);
    c.fillStyle = colour;
    c.fill();
}

// ---- centre ----

double Centre::content_height(double width) const {
    double h = 0;
    for (const Control* child : layout_children()) h = std::max(h, child->needed_height(std::min(width, child->needed_width())));
    return h;
}

void Centre::arrange() {
    for (Control* child : layout_children()) {
        const double w = child->needed_width(), h = child->needed_height(w);
        place_child(*child, {(size().x - w) / 2, (size().y - h) / 2, w, h});
    }
}

}  // namespace tuft
