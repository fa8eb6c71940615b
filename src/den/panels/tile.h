// What lies in the tray below the den while the player decorates: a picture above a word.
#pragma once
#include "den/panels/style.h"
#include "rules/den/thing.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class Tile : public Button {
public:
    Tile(std::string_view name, std::string_view words, const kit::ButtonKind& kind, std::unique_ptr<Control> picture, kit::PressHandler press);
    std::string shown_text() const override { return words_; }

private:
    std::string words_;
};

// A spare thing. A tap puts it into the den; pulled up out of the tray it goes with the finger.
class SpareTile : public Tile {
public:
    static constexpr double PULL = 14;  // units up, and so far into the den before a flat way counts

    SpareTile(DenPanels& panels, ThingId thing, int count);

    bool touch(const Touch& t) override;
    bool intercept_touch(const Touch& t) override;
    bool accepts_resting_finger() const override { return pulled_; }
    void on_removed() override;
    void shake();

private:
    void hold(Vec2 in_view);
    void let_go();

    DenPanels& panels_;
    ThingId thing_;
    Vec2 start_;
    int finger_ = -1;      // rests on it,
    bool pulled_ = false;  // and has pulled the thing out
    WeakRef<> held_;       // its picture under the finger, until that is over the den
};

}  // namespace tuft::den
