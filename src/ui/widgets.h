// The basic controls: text, pictures, buttons, sliders and text fields. They have no style of their own. Functions in
// src/kit make them in the game's style.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/image.h"
#include "platform/text.h"
#include "ui/control.h"

namespace tuft {

// Where text may be broken into lines.
enum class Wrap : uint8_t {
    off,
    words,    // between words; within a word only if it is longer than a line
    letters,  // anywhere, for codes and links
};

// Breaks text into lines that are at most `width` wide. Line breaks in the text are kept.
std::vector<std::string> wrap_lines(const Font& font, std::string_view text, double width, Wrap wrap);
// Returns the text. If it is too wide, its end is replaced by "…".
std::string with_ellipsis(const Font& font, std::string_view text, double width);
// Returns the font, made smaller if the text is wider than `width`, but by no more than a quarter.
Font font_that_fits(Font font, std::string_view text, double width);

class Label : public Control {
public:
    explicit Label(std::string text = {}, Font font = {}, Colour colour = {});

    void set_text(std::string_view text);
    const std::string& text() const { return text_; }
    const Font& font() const { return font_; }
    void set_colour(Colour colour);
    Colour colour() const { return colour_; }
    void set_align(Align align);      // left by default
    void set_wrap(Wrap wrap);         // off by default
    Wrap wrap() const { return wrap_; }
    void set_line_gap(double units);  // extra space between lines; may be negative
    // Shows the text in one line. If it is too wide, a smaller font is used, and if that isn't enough, its end is
    // replaced by "…". The label can be made as narrow as its layout wants.
    void set_ellipsis(bool on);

    std::string shown_text() const override { return text_; }
    void paint(Ctx& c) override;

protected:
    double content_width() const override;
    double content_height(double width) const override;

private:
    std::vector<std::string> lines_to_paint(const Font& font) const;

    std::string text_;
    Font font_;
    Colour colour_;
    Align align_ = Align::left;
    Wrap wrap_ = Wrap::off;
    double line_gap_ = 0;
    bool ellipsis_ = false;
};

// A small picture and its size in units. Its texture is made for each pixel density, so it is always sharp.
struct Icon {
    double w = 0, h = 0;
    std::function<TexturePtr(double pixels_per_unit)> texture;

    Icon() = default;
    Icon(double width, double height, std::function<TexturePtr(double)> make_texture)
        : w(width), h(height), texture(std::move(make_texture)) {}
    Icon(double width, double height, TexturePtr fixed) : Icon(width, height, [fixed](double) { return fixed; }) {}
    explicit operator bool() const { return texture != nullptr; }
    // Draws the icon as large as fits into the box, undistorted and centred.
    void draw(Ctx& c, const Rect& box) const;
};

// Shows an icon as large as fits, undistorted and centred.
class PictureBox : public Control {
public:
    explicit PictureBox(Icon icon = {}) : icon_(std::move(icon)) {}
    void set_icon(Icon icon);
    const Icon& icon() const { return icon_; }
    void paint(Ctx& c) override;

private:
    Icon icon_;
};

// Shows a picture that a function draws. The function is only called again after redraw(), or for a new size. A
// PaintBox receives no touches.
class PaintBox : public Control {
public:
    using Painter = std::function<void(Ctx&, Vec2 size)>;
    explicit PaintBox(Painter painter) : painter_(std::move(painter)) { touch_filter = TouchFilter::ignore; }
    void paint(Ctx& c) override { painter_(c, size()); }

private:
    Painter painter_;
};

// Fills its box with one colour, for example to dim a page. It receives no touches.
class ColourBox : public Control {
public:
    explicit ColourBox(Colour colour) : colour_(colour) { touch_filter = TouchFilter::ignore; }
    void paint(Ctx& c) override;

private:
    Colour colour_;
};

// A button calls on_press when the finger that holds it down lifts while still over it. Its children are drawn on its
// face, and move down with the face while the button is pressed. Touches that the children don't use reach the button.
class Button : public Control {
public:
    static constexpr double MIN_TOUCH_SIZE = 44;  // smaller buttons can also be touched next to their box

    enum class IconSide : uint8_t { left, above };

    explicit Button(std::string text = {}, std::function<void()> on_press = {});

    std::function<void()> on_press;
    // Called with true when a finger presses the button down, and with false when the finger lifts or leaves the
    // button. Set this for buttons that players hold down, such as arrow keys.
    std::function<void(bool is_down)> on_pressed_changed;

    void set_text(std::string_view text);
    const std::string& text() const { return text_; }
    std::string driver_text;  // text for programs that drive the game, if it differs from text(): "II" for a pause icon
    void set_icon(Icon icon, IconSide side = IconSide::left);
    const Icon& icon() const { return icon_; }

    // Style of the contents. kit::style_button sets it together with the skin.
    struct Look {
        Font font;
        Colour colour, disabled_colour;
        Edges padding;
        double press_depth = 0;  // how far text, icon and children move down while the button is pressed
        double gap = 10;         // between icon and text
        bool operator==(const Look&) const = default;
    };
    void set_look(const Look& look);
    const Look& look() const { return look_; }

    bool pressed() const { return pressed_; }  // whether lifting the finger now would call on_press
    void press();                              // calls on_press, unless the button is disabled
    void cancel_press();                       // makes the finger that holds the button do nothing when it lifts

    std::string shown_text() const override { return driver_text.empty() ? text_ : driver_text; }
    void set_enabled(bool on) override;
    void paint(Ctx& c) override;
    Rect touch_area() const override;
    bool touch(const Touch& t) override;
    bool accepts_resting_finger() const override { return on_pressed_changed != nullptr; }
    void on_removed() override { cancel_press(); }

protected:
    double content_width() const override;
    double content_height(double width) const override;
    Skin::State skin_state() const override { return {enabled(), pressed_}; }

private:
    void set_pressed(bool on);
    double icon_gap() const;
    void paint_with_icon_above(Ctx& c, const Rect& room, const TextSize& text_size) const;
    void paint_with_icon_left(Ctx& c, const Rect& room, const TextSize& text_size) const;

    std::string text_;
    Icon icon_;
    IconSide icon_side_ = IconSide::left;
    Look look_;
    int finger_ = -1;  // the finger that holds the button; -1 if there is none
    bool pressed_ = false;
};

// A horizontal slider. Its value moves in steps.
class Slider : public Control {
public:
    Slider(double min, double max, double step) : min_(min), max_(max), step_(step) {
        touch_filter = TouchFilter::stop;
    }

    std::function<void(double)> on_change;   // called with each new value that the player chooses
    std::function<void(double)> on_release;  // called with the final value when the finger or arrow key is released

    void set_value(double value);  // rounds to the nearest step; doesn't call on_change
    double value() const { return value_; }

    struct Look {
        Colour track, filled;  // colours of the whole bar, and of the part up to the knob
        double thickness = 8, radius = 4;
        Icon knob;
        double knob_size = 20;
    };
    void set_look(Look look);

    void paint(Ctx& c) override;
    Rect touch_area() const override;
    bool touch(const Touch& t) override;
    bool intercept_touch(const Touch& t) override;
    bool key(const KeyEvent& key) override;
    std::string shown_text() const override;

protected:
    double content_width() const override { return look_.knob_size; }
    double content_height(double) const override { return look_.knob_size; }

private:
    void change_value(double value);

    double min_, max_, step_;
    double value_ = 0;
    Look look_;

    // The finger that holds the slider.
    int finger_ = -1;         // -1 if there is none
    Vec2 start_;              // where the finger came down, in view units
    bool is_drag_ = false;    // whether the finger has moved along the slider
    bool has_moved_ = false;  // whether the finger has moved in any direction, and so can't tap any more
};

// A single line of text that the player can edit.
class TextField : public Control {
public:
    explicit TextField(Font font = {}, Colour colour = {});

    std::function<void(const std::string&)> on_change;  // called with each new text that the player enters
    std::function<void(const std::string&)> on_submit;  // called when the player presses Enter

    void set_text(std::string_view text);  // moves the caret to the end; doesn't call on_change
    const std::string& text() const { return text_; }
    void set_max_letters(int letters);     // the player can't enter more letters than this; 300 by default
    // Selects the whole text, so that the next letter replaces it. Players do it with Ctrl+A or a double tap.
    void select_all();
    void set_placeholder(std::string_view text, Colour colour);
    void set_caret_colour(Colour colour);
    void set_padding(Edges padding);
    void set_caret(int letters);           // moves the caret to after this many letters
    int caret() const;                     // number of letters before the caret
    void take_focus();

    std::string shown_text() const override { return text_; }
    void paint(Ctx& c) override;
    bool touch(const Touch& t) override;
    bool key(const KeyEvent& key) override;
    bool type_text(std::string_view text) override;
    void on_focus_changed(bool has_focus) override;

protected:
    static constexpr double MIN_TEXT_WIDTH = 40;
    double content_width() const override { return padding_.horizontal() + MIN_TEXT_WIDTH; }
    double content_height(double width) const override;

private:
    void edit(std::string text, size_t caret);
    void restart_blinking();
    double x_of(size_t byte) const;
    size_t byte_at(double x) const;
    void scroll_to_caret();
    void paint_text(Ctx& c, double line_top, const TextSize& line) const;

    std::string text_, placeholder_;
    Font font_;
    Colour colour_, placeholder_colour_, caret_colour_;
    Edges padding_;
    int max_letters_ = 300;
    size_t caret_ = 0;              // byte index of the letter after the caret
    bool is_all_selected_ = false;
    double scroll_ = 0;             // how far text that is too long is moved to the left, in units

    Vec2 last_tap_at_;
    double last_tap_ms_ = -1e9;

    bool has_focus_ = false, caret_shown_ = false;
    Timeline::Ticket blinking_ = 0;
};

}  // namespace tuft
