// Containers: controls that place their children. A layout is one pass: how wide must it be, how high is it at that width, and then each
// child gets its place. They let touches through to what lies beneath.
#pragma once
#include <vector>

#include "ui/control.h"

namespace tuft {

// Children in a line, `gap` apart. Those that expand share the length that is left over; when none does, `align` says where they stand: at the
// beginning, in the middle or at the end. Across the line each follows its own LayoutAlign.
class BoxLayout : public Control {
protected:
    BoxLayout(bool down, double gap, LayoutAlign align) : down_(down), gap_(gap), align_(align) {}
    double content_width() const override;
    double content_height(double width) const override;
    void arrange() override;

private:
    std::vector<double> lengths(const std::vector<Control*>& children, double room, double width) const;
    static double width_in(const Control& child, double room);
    bool down_;
    double gap_;
    LayoutAlign align_;
};

class Row : public BoxLayout {
public:
    explicit Row(double gap = 0, LayoutAlign align = LayoutAlign::begin) : BoxLayout(false, gap, align) {}
};

class Column : public BoxLayout {
public:
    explicit Column(double gap = 0, LayoutAlign align = LayoutAlign::begin) : BoxLayout(true, gap, align) {}
};

// Children in so many columns, row by row. Columns with an expanding child share the width that is left over.
class Grid : public Control {
public:
    Grid(int columns, double gap) : Grid(columns, gap, gap) {}
    Grid(int columns, double column_gap, double row_gap) : columns_(columns < 1 ? 1 : columns), column_gap_(column_gap), row_gap_(row_gap) {}

protected:
    double content_width() const override;
    double content_height(double width) const override;
    void arrange() override;

private:
    std::vector<double> widths(const std::vector<Control*>& children, double width) const;
    std::vector<double> heights(const std::vector<Control*>& children, const std::vector<double>& widths) const;
    int columns_;
    double column_gap_, row_gap_;
};

// Children in lines that break where the width ends, like words. Those that expand fill their line.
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
        std::vector<double> widths;
        double height = 0;
    };
    std::vector<Line> lines(double width) const;
    double column_gap_, row_gap_;
    LayoutAlign align_;
};

// Children on top of each other, inside margins. A Margin lets touches through, a Panel is solid.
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

// A card, a pill, a dialog's frame: a skin behind its content.
class Panel : public Margin {
public:
    explicit Panel(Edges padding = {}) : Margin(padding) { touch_filter = TouchFilter::stop; }
    Panel(std::shared_ptr<Skin> skin, Edges padding) : Panel(padding) { set_skin(std::move(skin)); }
};

// Children at their smallest size, in the middle.
class Centre : public Control {
protected:
    double content_height(double width) const override;
    void arrange() override;
};

// A plain skin for panels: one colour, round corners, edges of another colour.
class PlainSkin : public Skin {
public:
    Colour colour;
    double radius = 0;
    Edges edge;  // widths
    Colour edge_colour;

    explicit PlainSkin(Colour face, double corners = 0, Edges widths = {}, Colour edges = {})
        : colour(face), radius(corners), edge(widths), edge_colour(edges) {}
    void paint(Ctx& c, const Rect& box, const State& state) const override;
};
// add<Panel>(plain_skin("#FFF6EC", 22, {0, 0, 0, 4}, PALETTE.wall_deep), 14)
inline std::shared_ptr<PlainSkin> plain_skin(Colour face, double corners = 0, Edges widths = {}, Colour edges = {}) {
    return std::make_shared<PlainSkin>(face, corners, widths, edges);
}

// An empty control that takes the free length of a row or column.
class Spacer : public Control {
public:
    Spacer() { set_expand(true, true); }
};

}  // namespace tuft
