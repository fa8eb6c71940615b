// CreatorStage shows the Fip and its human at the top of the creator page, with the looks that are in the save. Every
// few seconds, the Fip takes a pose that suits its personality. Both figures respond to taps.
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

    // Taps the figure that is nearer to this point. Returns "human" if it is the human. If it is the Fip, returns its
    // response: "blink", "bump" or "hop".
    std::string_view tap(Vec2 at);
    // Shows the looks that are in the save now. Call this after changing them. If the Fip has a new personality, it
    // takes a pose that suits it.
    void update_looks();
    // Makes the human look happy for a moment. Call this after the player has chosen something.
    void make_human_happy();

    // The scene is always 340 scene units high, and as wide as the control allows.
    struct SceneFit {
        static constexpr double FULL_WIDTH = 800;  // width of the scene for which the figures' positions are given

        double scale;  // size of one scene unit, in the control's own units
        double width;  // width of the scene, in scene units
        // Converts an x position for a scene 800 units wide to this scene. In a narrower scene, the figures are closer
        // to the middle.
        double fitted_x(double x) const {
            return width / 2 + (x - FULL_WIDTH / 2) * std::min(1.0, width / FULL_WIDTH);
        }
    };
    static SceneFit fit_scene(Vec2 control_size);

    // fip_at() and human_at() return the positions of the figures, in the control's own units.
    Vec2 fip_at() const { return fip_.at(); }
    Vec2 human_at() const;
    // Returns whether the Fip is already drawn with the look that is in the save.
    bool is_fip_up_to_date() const { return fip_.figure.has_look(save_.fip_look()); }
    // Returns whether the Fip just sits there, so that half the frame rate is enough.
    bool is_calm() const { return fip_.options.pose == FipPose::sit && !fip_.task_controls_height; }

    void update(double dt) override;
    void paint(Ctx& c) override;
    bool touch(const Touch& touch) override;
    void on_laid_out() override;

private:
    void start(Task task);
    Task show_personality();
    Task hold_pose(FipPose pose);
    Task hop_twice();

    const Save& save_;
    FipActor fip_;
    HumanFigure human_;

    // now_, next_pose_at_ and human_happy_until_ are times in seconds since the stage was created.
    double now_ = 0;
    double next_pose_at_ = 5;   // when the Fip takes the next pose that suits its personality
    double human_happy_until_ = -1;

    int fip_taps_ = 0;         // number of taps on the Fip so far
    struct Press {
        int finger;
        Vec2 at;
    };
    std::optional<Press> press_;  // the finger that is down
};

// Paints the room behind the figures: the den's first room, with bunting and a small rug.
void paint_creator_room(Ctx& c, Vec2 size, const Save& save);

// ---- A plainer look of the creator page, in plain.cpp. Players get it if they start the game with CREATOR_WEB_LOOK=1.
// The figures sit on a green floor and don't respond to taps. Ready-made coats are shown as discs in their colours.
bool is_plain_creator();
void paint_plain_stage(Ctx& c, Vec2 size, const Save& save, double t);
void paint_plain_coat(Ctx& c, const Rect& box, const FipLook& look);

}  // namespace tuft
