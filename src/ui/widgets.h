// The controls with a use of their own: text, pictures, buttons, sliders, text fields. They come unadorned; kit/kit.h makes them in the
// game's look.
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

enum class Wrap : uint8_t {
    off,
    words,    // a word is broken only where it alone is too wide
    letters,  // anywhere: codes and links
};

// Breaks a text into lines no wider than `width`; line breaks in the text stay.
std::vector<std::string> wrap_lines(const Font& font, std::string_view text, double width, Wrap wrap);
// The text, or as much of it as fits with "…" at its end.
std::string with_ellipsis(const Font& font, std::string_view text, double width);
// The font in which it fits, but at most a quarter smaller.
Font font_that_fits(Font font, std::string_view text, double width);

class Label : public Control {
public:
    explicit Label(std::string text = {}, Font font = {}, Colour colour = {});

    void set_text(std::string_view text);
    const std::string& text() const { return text_; }
    const Font& font() const { return font_; }
    void set_colour(Colour colour);
    Colour colour() const { return colour_; }
    void set_align(Align align);      // left at first
    void set_wrap(Wrap wrap);         // its height follows its width
    void set_line_gap(double extra);  // more room between its lines, or less
    Wrap wrap() const { return wrap_; }
    void set_ellipsis(bool on);       // one line, first smaller, then cut with "…" where it is too long: it can be as narrow as its min_size

    std::string shown_text() const override { return text_; }
    void paint(Ctx& c) override;

protected:
    double content_width() const override;
    double content_height(double width) const override;

private:
    std::string text_;
    Font font_;
    Colour colour_;
    Align align_ = Align::left;
    Wrap wrap_ = Wrap::off;
    double line_gap_ = 0;
    bool ellipsis_ = false;
};

// A small picture and the size at which it shows, in units. It is drawn anew for every pixel density, so it stays sharp.
struct Icon {
    double w = 0, h = 0;
    std::function<TexturePtr(double pixels_per_unit)> texture;

    Icon() = default;
    Icon(double width, double height, std::function<TexturePtr(double)> source) : w(width), h(height), texture(std::move(source)) {}
    Icon(double width, double height, TexturePtr always) : Icon(width, height, [always](double) { return always; }) {}
    explicit operator bool() const { return texture != nullptr; }
    // As large as fits into the box, undistorted and centred.
    void draw(Ctx& c, const Rect& box) const;
};

// Shows a texture as large as fits, undistorted and centred.
class PictureBox : public Control {
public:
    explicit PictureBox(Icon icon = {}) : icon_(std::move(icon)) {}
    void set_icon(Icon icon);
    const Icon& icon() const { return icon_; }
    void paint(Ctx& c) override;

private:
    Icon icon_;
};

// Shows whatever a function draws, and lets touches through. It is called again after redraw().
class PaintBox : public Control {
public:
    using Painter = std::function<void(Ctx&, Vec2 size)>;
    explicit PaintBox(Painter painter) : painter_(std::move(painter)) { touch_filter = TouchFilter::ignore; }
    void paint(Ctx& c) override { painter_(c, size()); }

private:
    Painter painter_;
};

// One colour all over: a page's background, a veil, a dimmer.
class ColourBox : public Control {
public:
    explicit ColourBox(Colour colour) : colour_(colour) { touch_filter = TouchFilter::ignore; }
    void paint(Ctx& c) override;

private:
    Colour colour_;
};

// Acts when the finger lifts over it. Its own children lie on its skin and move down with it; they let its touches through.
class Button : public Control {
public:
    static constexpr double MIN_TOUCH_SIZE = 44;  // a smaller button takes what falls beside it, too

    enum class IconSide : uint8_t { left, above };

    explicit Button(std::string text = {}, std::function<void()> on_press = {});

    std::function<void()> on_press;
    std::function<void(bool down)> on_pressed_changed;  // when a finger comes to rest on it, and when it lifts or leaves: for keys that are held

    void set_text(std::string_view text);
    const std::string& text() const { return text_; }
    std::string driver_text;  // what an outside driver reads on a button that shows other signs: "II" for a drawn one
    void set_icon(Icon icon, IconSide side = IconSide::left);
    const Icon& icon() const { return icon_; }

    // How its text stands on its skin; kit::style_button sets all of it.
    struct Look {
        Font font;
        Colour colour, disabled_colour;
        Edges padding;
        double press_depth = 0;  // how far text, icon and children move down while it is pressed
        double gap = 10;         // between icon and text
        bool operator==(const Look&) const = default;
    };
    void set_look(const Look& look);
    const Look& look() const { return look_; }

    bool pressed() const { return pressed_; }  // a finger is on it, and lifting it would act
    void press();                              // as if tapped; nothing when disabled
    void cancel_press();                       // the finger that holds it will do nothing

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
    std::string text_;
    Icon icon_;
    IconSide side_ = IconSide::left;
    Look look_;
    int finger_ = -1;
    bool pressed_ = false;
};

// A horizontal slider. Its values lie on a grid of steps.
class Slider : public Control {
public:
    Slider(double low, double high, double step) : low_(low), high_(high), step_(step) {
        touch_filter = TouchFilter::stop;
    }

    std::function<void(double)> on_change;   // with each new value, by finger or by key
    std::function<void(double)> on_release;  // when a finger lifts off it, or a key that has moved it

    void set_value(double value);  // to the nearest step; on_change isn't called
    double value() const { return value_; }

    struct Look {
        Colour track, filled;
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
    void change(double value);
    double low_, high_, step_;
    double value_ = 0;
    int finger_ = -1;
    Vec2 start_;            // where the finger came down
    bool mine_ = false;     // it has moved along the slider,
    bool strayed_ = false;  // or elsewhere: then it taps nothing
    Look look_;
};

// One line of text that the player writes.
class TextField : public Control {
public:
    explicit TextField(Font font = {}, Colour colour = {});

    std::function<void(const std::string&)> on_change, on_submit;  // each new text; Enter

    void set_text(std::string_view text);  // the caret goes to its end; on_change isn't called
    const std::string& text() const { return text_; }
    void set_max_letters(int letters);     // what is typed or pasted beyond it is left out; 300 at first
    // The next letter takes the place of the whole text. Ctrl+A does it, and two taps at one place of the field.
    void select_all();
    void set_placeholder(std::string_view text, Colour colour);
    void set_caret_colour(Colour colour);
    void set_padding(Edges padding);
    void set_caret(int column);  // in letters from the left
    int caret() const;
    void take_focus();

    std::string shown_text() const override { return text_; }
    void paint(Ctx& c) override;
    bool touch(const Touch& t) override;
    bool key(const KeyEvent& key) override;
    bool type_text(std::string_view text) override;
    void on_focus_changed(bool on) override;

protected:
    double content_width() const override { return padding_.horizontal() + 40; }
    double content_height(double width) const override;

private:
    void edit(std::string text, size_t caret);
    void blink();
    double column_x(size_t byte) const;
    size_t column_at(double x) const;
    std::string text_, placeholder_;
    Font font_;
    Colour colour_, placeholder_colour_, caret_colour_;
    Edges padding_;
    size_t caret_ = 0;   // in bytes
    int max_letters_ = 300;
    bool selected_ = false;
    Vec2 tapped_at_;
    double tapped_ms_ = -1e9;
    double scroll_ = 0;  // how far a long text is moved to the left
    bool has_focus_ = false, caret_shown_ = false;
    Timeline::Ticket blinking_ = 0;
};

}  // namespace tuft
