// Tile: a button with a picture and some words below it. The tray of DecoDock consists of tiles, and so do the choices
// in photo mode.
#pragma once
#include "den/panels/style.h"
#include "rules/den/thing.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class Tile : public Button {
public:
    Tile(std::string_view id, std::string_view words, const kit::ButtonKind& kind, std::unique_ptr<Control> picture,
         kit::PressHandler on_press);
    std::string shown_text() const override { return words_; }

private:
    std::string words_;
};

// The tile of a spare thing. A tap puts the thing into the den. The player can also drag the thing out of the tray.
class SpareTile : public Tile {
public:
    static constexpr double DRAG_DISTANCE = 14;  // units that a finger has to move up to drag the thing out

    // `count` is the number of spare things of this kind.
    SpareTile(DenPanels& panels, ThingId thing, int count);

    void shake();

    // ---- Control: called by the root view
    bool touch(const Touch& t) override;
    bool intercept_touch(const Touch& t) override;
    bool accepts_resting_finger() const override { return is_dragging_; }
    void on_removed() override;

private:
    bool starts_drag(const Touch& t) const;
    void drag_to(Vec2 in_view);
    void end_drag();

    DenPanels& panels_;
    ThingId thing_;
    int finger_ = -1;             // the finger on the tile, or −1 if there is none
    Vec2 finger_start_;           // the point where `finger_` came down, in view units
    bool is_dragging_ = false;    // whether `finger_` drags the thing
    // A picture of the thing that follows the finger. It is hidden while the finger is over the den, because the den
    // then draws the thing itself.
    WeakRef<> dragged_picture_;
};

}  // namespace tuft::den
