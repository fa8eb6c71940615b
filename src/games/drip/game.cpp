// Shows the mini-game "drip": plays its sounds, and draws its parts in the right order.
#include "games/common/game.h"
#include "games/drip/picture.h"

namespace tuft {
namespace drip {

static const SoundTable SOUNDS = {
    {"drip",   {Tone{.hz = 1500, .seconds = 0.06, .volume = 0.04, .end_hz = 2300}}},
    {"lap",    {Tone{.hz = 520, .seconds = 0.07, .volume = 0.12, .end_hz = 860}, Tone{.delay_ms = 70, .hz = 760, .seconds = 0.06, .volume = 0.09, .end_hz = 1100}}},
    {"plink",  {Tone{.hz = 950, .seconds = 0.08, .volume = 0.04, .end_hz = 520}, Noise{.seconds = 0.05, .volume = 0.03, .low_cut_hz = 3200}}},
    {"plip",   {Tone{.hz = 1250, .seconds = 0.07, .wave = Wave::triangle, .volume = 0.06, .end_hz = 700}}},
    {"sneeze", {Tone{.hz = 620, .seconds = 0.12, .wave = Wave::triangle, .volume = 0.08, .end_hz = 900}, Noise{.delay_ms = 160, .seconds = 0.28, .volume = 0.2, .low_cut_hz = 1400},
                Tone{.delay_ms = 160, .hz = 900, .seconds = 0.22, .wave = Wave::triangle, .volume = 0.08, .end_hz = 260}}},
    {"soak",   {Noise{.seconds = 0.7, .volume = 0.22, .low_cut_hz = 700}, Tone{.hz = 400, .seconds = 0.4, .volume = 0.08, .end_hz = 180}}},
    {"gush",   {Noise{.seconds = 1.3, .volume = 0.1, .low_cut_hz = 500}}},
    {"shake",  {Noise{.seconds = 0.35, .volume = 0.12, .low_cut_hz = 2600}}},
    {"pop",    {Tone{.hz = 1900, .seconds = 0.05, .volume = 0.08, .end_hz = 2700}}},
    {"tick",   {Tone{.hz = 880, .seconds = 0.05, .wave = Wave::square, .volume = 0.03}}},
    {"win",    {Sfx{.tag = "win"}, Sfx{.delay_ms = 500, .tag = "purr"}}},
    {"fail",   {Tone{.hz = 500, .seconds = 0.18, .volume = 0.08, .end_hz = 380}, Sfx{.delay_ms = 900, .tag = "meow"}}},
    {"swivel", {}},
};

// ---- marks. Each is drawn around (0, 0); `t` is the number of seconds since it appeared. ----

// Draws the cloud of a sneeze, which flies away from the nose, so that the face stays visible.
static void sneeze_cloud(Ctx& c, double t, double facing) {
    c.translate(46 * facing * smoothstep(2.5 * t), 0);
    c.scale(0.7 + 0.5 * smoothstep(4 * t));
    c.beginPath();
    c.moveTo(18, 0);
    for (int i = 1; i < 14; i++) {
        const double angle = i * PI / 7, r = i % 2 ? 9 : 18;
        c.lineTo(r * std::cos(angle), r * std::sin(angle));
    }
    c.closePath();
    c.fillStyle = PALETTE.butter;
    c.fill();
    c.strokeStyle = outline_colour(PALETTE.butter);
    c.lineWidth = 1.8;
    c.stroke();
    c.fillStyle = PALETTE.cream;
    for (const Vec2 dot : {Vec2{-4, -1}, {3, 2}, {0, -5}}) fill_disc(c, dot, 2);
}

// Draws rays that fly in all directions, for a burst soap bubble.
static void pop_rays(Ctx& c, double t) {
    const double r = 10 + 30 * t;
    c.beginPath();
    for (int i = 0; i < 8; i++) {
        const Vec2 direction = {std::cos(i * PI / 4), std::sin(i * PI / 4)};
        c.moveTo(0.6 * r * direction.x, 0.6 * r * direction.y);
        c.lineTo(r * direction.x, r * direction.y);
    }
    c.strokeStyle = "rgba(183,155,208,.95)";
    c.lineWidth = 2;
    c.stroke();
}

// Draws three rays that fly upward, for a drop that has hit the Fip's head.
static void splash_rays(Ctx& c, double t) {
    const double r = 6 + 16 * t;
    c.beginPath();
    for (int i = -1; i <= 1; i++) {
        c.moveTo(0.7 * i * r, -0.4 * r);
        c.lineTo(i * r, -r);
    }
    c.strokeStyle = DEEP_WATER;
    c.lineWidth = 2.4;
    c.stroke();
}

// Draws a mark, which fades at the end. `facing` is the direction in which the Fip looks, −1 (left) to 1 (right).
static void draw_mark(Ctx& c, const Mark& mark, double facing) {
    const auto kept = c.scoped_save();
    c.globalAlpha = std::clamp(1.5 * (1 - mark.t / Mark::SECONDS), 0.0, 1.0);
    c.translate(mark.at.x, mark.at.y);
    switch (mark.kind) {
        case Mark::sneeze: return sneeze_cloud(c, mark.t, facing);
        case Mark::pop: return pop_rays(c, mark.t);
        case Mark::splash_on_head: return splash_rays(c, mark.t);
    }
}

// ---- the control ----

class DripGame final : public GameOf<DripRun> {
public:
    using GameOf::GameOf;

private:
    void draw(Ctx& c) override {
        const bool is_soapy = run.level.slipperiness > 0;
        const Rect room = view().expanded(7);  // a soaking shakes the screen by up to 7 units
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_kitchen(c, room); });
        draw_gush(c, run);
        draw_drops_in_sink(c);
        draw_cached_layer(c, 1, [&](Ctx& c) { draw_rim_and_cabinet(c, room, is_soapy); });
        if (is_soapy) draw_rim_shine(c);
        draw_effects(c, run.sink_effects);

        draw_fip_on_rim(c, run);
        draw_water_bowl(c, run);
        draw_drops_in_front(c);
        draw_tap(c, run);
        draw_human(c, run, human_, since_drawn());
        for (const Bubble& bubble : run.bubbles) draw_soap_bubble(c, bubble.at, bubble.radius, bubble.t);
        draw_effects(c, run.effects);
        for (const Mark& mark : run.marks) draw_mark(c, mark, run.fip.turn.facing());
        draw_hints(c, run);
        draw_display(c, run);
        draw_flying_drops(c);
        draw_cards(c, run);
    }

    // A drop first falls in front of the Fip. Once it has missed the Fip, it falls into the sink, behind the rim.
    void draw_drops_in_front(Ctx& c) {
        for (const Drop& drop : run.drops) {
            if (!drop.has_passed_fip) draw_falling_drop(c, drop);
        }
    }
    void draw_drops_in_sink(Ctx& c) {
        for (const Drop& drop : run.drops) {
            if (drop.has_passed_fip) draw_falling_drop(c, drop);
        }
    }
    void draw_falling_drop(Ctx& c, const Drop& drop) {
        draw_drop(c, drop.at, 5.5, std::min(1.8, 1 + drop.fall_speed / 900));
        draw_glint(c, drop.at - Vec2{1.5, 2}, 6, run.t);
    }

    // Draws spots of light that move on the wet rim.
    void draw_rim_shine(Ctx& c) {
        c.strokeStyle = "rgba(255,255,255,.9)";
        c.lineWidth = 2;
        c.beginPath();
        for (int i = 0; i < 3; i++) {
            const double x = 110 + 90 * i + 6 * std::sin(2 * run.t + i);
            c.moveTo(x, 515);
            c.lineTo(x + 18, 515);
        }
        c.stroke();
    }

    // Draws the caught drops that fly to the thirst bar in an arc.
    void draw_flying_drops(Ctx& c) {
        const Vec2 end = thirst_bar_end(run);
        for (const FlyingDrop& drop : run.flying_drops) {
            const double progress = smoothstep(drop.progress);
            const double x = lerp(drop.from.x, end.x, progress);
            const double y = lerp(drop.from.y, end.y, progress) - 60 * std::sin(PI * progress);
            draw_drop(c, {x, y}, 4.5);
        }
    }

    void add_state(Json& state) const override {
        // in the order of Gush::State
        static constexpr std::string_view GUSH_STATES[] = {"off", "reach", "gush", "leave"};
        const Vec2 face = run.fip.face();
        Json drops = Json::array();
        for (const Drop& drop : run.drops) drops.push_back(json_point(drop.at));
        state.update({{"caught", run.caught},
                      {"goal", run.level.goal},
                      {"thirst", run.quenched()},
                      {"missed", run.missed},
                      {"sneezes", run.sneezes},
                      {"soaks", run.soaks},
                      {"bubbleHits", run.bubble_hits},
                      {"timeLeft", run.time_left},
                      {"released", run.released},
                      {"fipX", run.fip.x},
                      {"faceX", face.x},
                      {"faceY", face.y},
                      {"tipX", run.spout_x},
                      {"lap", run.fip.is_lapping()},
                      {"stun", run.fip.is_stunned()},
                      {"dir", run.fip.turn.dir},
                      {"turnK", run.fip.turn.progress},
                      {"dirS", run.fip.turn.facing()},
                      {"drops", drops},
                      {"bubbles", run.bubbles.size()},
                      {"tap", GUSH_STATES[run.gush.state]}});
    }

    HumanFigure human_;
};

}  // namespace drip

extern const GameEntry GAME_drip;
const GameEntry GAME_drip = game_entry<drip::DripGame, drip::LEVELS>("drip", drip::SOUNDS);

}  // namespace tuft
