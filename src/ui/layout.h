// Containers: controls that place their children. Layout is a single pass: the parent asks each child for its needed
// width, then for the height that it needs at its final width, and then sets its box. Containers let touches through to
// the controls beneath them.
#pragma once
#include <vector>

#include "ui/control.h"

namespace tuft {

// Places its children in a line, `gap` units apart. Children that expand share the length that is left over. If none
// does, `align` says whether the children are at the beginning, in the centre or at the end of the line. Each child's
// own LayoutAlign sets its place across the line.
class BoxLayout : public Control {
protected:
    enum class Direction : uint8_t { row, column };

    BoxLayout(Direction direction, double gap, LayoutAlign align)
        : is_column_(direction == Direction::column), gap_(gap), align_(align) {}
    double content_width() const override;
    double content_height(double width) const override;
    void arrange() override;

private:
    std::vector<double> child_lengths(const std::vector<Control*>& children, double length, double width) const;
    double total_gap(const std::vector<Control*>& children) const;
    static double height_within(const Control& child, double available_width);

    bool is_column_;
    double gap_;
    LayoutAlign align_;
};

class Row : public BoxLayout {
public:
    explicit Row(double gap = 0, LayoutAlign align = LayoutAlign::begin) : BoxLayout(Direction::row, gap, align) {}
};

class Column : public BoxLayout {
public:
    explicit Column(double gap = 0, LayoutAlign align = LayoutAlign::begin)
        : BoxLayout(Direction::column, gap, align) {}
};

// Places its children in a fixed number of columns, row by row. Columns with a child that expands share the
// width that is left over.
class Grid : public Control {
public:
    Grid(int columns, double gap) : Grid(columns, gap, gap) {}
    Grid(int columns, double column_gap, double row_gap)
        : columns_(columns < 1 ? 1 : size_t(columns)), column_gap_(column_gap), row_gap_(row_gap) {}

protected:
    double content_width() const override;
    double content_height(double width) const override;
    void arrange() override;

private:
    std::vector<double> column_widths(const std::vector<Control*>& children, double width) const;
    std::vector<double> row_heights(const std::vector<Control*>& children, const std::vector<double>& widths) const;

    size_t columns_;
    double column_gap_, row_gap_;
};

// Places its children in lines that wrap at its width, like words. Children that expand fill their line.
class Flow : public Control {
public:
    explicit Flow(double column_gap = 0, double row_gap = 0, LayoutAlign align = LayoutAlign::begin)
        : column_gap_(column_gap), row_gap_(row_gap), align_(align) {}

protected:
    double content_height(double width) const override;
    void arrange() override;

private:
    struct Line {
        std::vector<Control*> children;
        std::vector<double> widths;  // one for each child
        double height = 0;
    };
    std::vector<Line> wrap_children(double width) const;
    void measure(Line& line, double width) const;

    double column_gap_, row_gap_;
    LayoutAlign align_;
};

// Puts its children on top of each other, with padding around them.
class Margin : public Control {
public:
    explicit Margin(Edges padding = {}) : padding_(padding) {}
    void set_padding(Edges padding);
    const Edges& padding() const { return padding_; }

protected:
    double content_width() const override;
    double content_height(double width) const override;
    void arrange() override;

private:
    Edges padding_;
};

// A Margin with a background: a card, a pill, the frame of a dialog. Unlike other containers, it stops touches.
class Panel : public Margin {
public:
    explicit Panel(Edges padding = {}) : Margin(padding) { touch_filter = TouchFilter::stop; }
    Panel(std::shared_ptr<Skin> skin, Edges padding) : Panel(padding) { set_skin(std::move(skin)); }
};

// Shows its children in their needed size, centred.
class Centre : public Control {
protected:
    double content_height(double width) const override;
    void arrange() override;
};

// A simple skin for panels: one colour, rounded corners, and a border of another colour.
class PlainSkin : public Skin {
public:
    Colour colour;
    double radius = 0;
    Edges border;  // widths, in units
    Colour border_colour;

    explicit PlainSkin(Colour face, double corner_radius = 0, Edges border_widths = {}, Colour border_paint = {})
        : colour(face), radius(corner_radius), border(border_widths), border_colour(border_paint) {}
    void paint(Ctx& c, const Rect& box, const State& state) const override;
};
// Makes a PlainSkin: add<Panel>(plain_skin("#FFF6EC", 22, {0, 0, 0, 4}, PALETTE.wall_deep), 14)
inline std::shared_ptr<PlainSkin> plain_skin(Colour face, double corner_radius = 0, Edges border_widths = {},
                                             Colour border_colour = {}) {
    return std::make_shared<PlainSkin>(face, corner_radius, border_widths, border_colour);
}

// An empty control that takes up the spare length of a row or column.
class Spacer : public Control {
public:
    Spacer() { set_expand(true, true); }
};

}  // namespace tuft
