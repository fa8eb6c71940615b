// The creator's live stage: the Fip and its human in their den, as the save has them at every moment. The Fip shows what it is like every few
// seconds, and both answer taps.
#pragma once
#include <optional>
#include <string_view>

#include "figures/fip_actor.h"
#include "figures/human_figure.h"
#include "rules/save.h"
#include "ui/control.h"

namespace tuft {

class CreatorStage : public Scene {
public:
    explicit CreatorStage(const Save& save);

    // Answers what it led to: "human", "blink", "bump" or "hop".
    std::string_view tap(Vec2 at);
    // The look has been changed: whoever got another one shows it.
    void changed();
    // The player has chosen something: the human is pleased.
    void picked();

    // Everything stands in a room 340 high and as wide as the stage allows; who stands in it moves closer together where that is narrow.
    struct Frame {
        double scale, width;
        double x(double of_800) const { return width / 2 + (of_800 - 400) * std::min(1.0, width / 800); }
    };
    static Frame frame_of(Vec2 size);
    Vec2 fip_at() const { return fip_.at(); }
    bool fip_ready() const { return fip_.figure.has_look(save_.fip_look()); }
    Vec2 human_at() const;

    // The Fip just sits there.
    bool calm() const { return fip_.options.pose == FipPose::sit && !fip_.task_controls_height; }

    void update(double dt) override;
    void paint(Ctx& c) override;
    bool touch(const Touch& touch) override;
    void on_laid_out() override;

private:
    Task be_itself();
    Task answer(FipPose pose);
    Task hop();
    void act(Task task);

    const Save& save_;
    FipActor fip_;
    HumanFigure human_;
    double clock_ = 0;
    double next_ = 5;          // when the Fip shows its personality again
    double bliss_until_ = -1;  // of the human
    int taps_ = 0;             // on the Fip
    struct Press {
        int finger;
        Vec2 at;
    };
    std::optional<Press> press_;
};

// The room behind them: the den's first one, with bunting and a little rug.
void paint_creator_room(Ctx& c, Vec2 size, const Save& save);

// With CREATOR_WEB_LOOK=1 the creator is plainer: the figures sit on a green floor and answer no taps, ready-made coats are discs of their colours.
bool plain_creator();
void paint_plain_stage(Ctx& c, Vec2 size, const Save& save, double t);
void paint_plain_coat(Ctx& c, const Rect& box, const FipLook& look);

}  // namespace tuft
