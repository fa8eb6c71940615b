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

// What has just happened, as a sign that fades.
static void paint_sign(Ctx& c, const Sign& sign, double facing) {
    const auto kept = c.scoped_save();
    c.globalAlpha = std::clamp(1.5 * (1 - sign.t / 0.9), 0.0, 1.0);
    c.translate(sign.at.x, sign.at.y);
    c.beginPath();
    switch (sign.kind) {
        case Sign::achoo:
            c.translate(46 * facing * smoothstep(2.5 * sign.t), 0);  // out of the nose and away, so that the face can be seen
            c.scale(0.7 + 0.5 * smoothstep(4 * sign.t));
            for (int i = 0; i < 14; i++) {
                const double angle = i * PI / 7, r = i % 2 ? 9 : 18;
                i ? c.lineTo(r * std::cos(angle), r * std::sin(angle)) : c.moveTo(r, 0);
            }
            c.closePath();
            c.fillStyle = PALETTE.butter;
            c.fill();
            c.strokeStyle = outline_colour(PALETTE.butter);
            c.lineWidth = 1.8;
            c.stroke();
            c.fillStyle = PALETTE.cream;
            for (const Vec2 dot : {Vec2{-4, -1}, {3, 2}, {0, -5}}) fill_disc(c, dot, 2);
            return;
        case Sign::pop: {
            const double r = 10 + 30 * sign.t;
            for (int i = 0; i < 8; i++) {
                const Vec2 way = {std::cos(i * PI / 4), std::sin(i * PI / 4)};
                c.moveTo(0.6 * r * way.x, 0.6 * r * way.y);
                c.lineTo(r * way.x, r * way.y);
            }
            c.strokeStyle = "rgba(183,155,208,.95)";
            c.lineWidth = 2;
            break;
        }
        case Sign::plip: {
            const double r = 6 + 16 * sign.t;
            for (int i = -1; i <= 1; i++) {
                c.moveTo(0.7 * i * r, -0.4 * r);
                c.lineTo(i * r, -r);
            }
            c.strokeStyle = WATER_DEEP;
            c.lineWidth = 2.4;
            break;
        }
    }
    c.stroke();
}

class DripGame final : public GameOf<DripRun> {
public:
    using GameOf::GameOf;

private:
    void draw(Ctx& c) override {
        const bool soapy = run.level.slip > 0;
        const Rect room = view().expanded(7);  // as far as a soaking shakes it
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_kitchen(c, room); });
        paint_stream(c, run);
        // A drop falls in front of the Fip's face, or past it into the sink behind.
        paint_drops(c, true);
        draw_cached_layer(c, 1, [&](Ctx& c) { paint_rim(c, room, soapy); });
        if (soapy) paint_glints(c);
        draw_effects(c, run.in_sink);

        paint_fip(c, run);
        paint_bowl(c, run);
        paint_drops(c, false);
        paint_tap(c, run);
        paint_human(c, run, human_, since_drawn());
        for (const Bubble& bubble : run.bubbles) paint_bubble(c, bubble.at, bubble.radius, bubble.t);
        draw_effects(c, run.effects);
        for (const Sign& sign : run.signs) paint_sign(c, sign, run.fip.turn.facing());
        paint_hints(c, run);
        paint_display(c, run);
        paint_flyers(c);
        paint_cards(c, run);
    }

    void paint_drops(Ctx& c, bool past) {
        for (const Drop& drop : run.drops)
            if (drop.judged == past) {
                paint_drop(c, drop.at, 5.5, std::min(1.8, 1 + drop.vy / 900));
                paint_glint(c, drop.at - Vec2{1.5, 2}, 6, run.t);
            }
    }

    void paint_glints(Ctx& c) {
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

    void paint_flyers(Ctx& c) {
        const Vec2 to = bar_end(run);
        for (const Flyer& flyer : run.flyers) {
            const double way = smoothstep(flyer.t);
            paint_drop(c, {lerp(flyer.from.x, to.x, way), lerp(flyer.from.y, to.y, way) - 60 * std::sin(PI * way)}, 4.5);
        }
    }

    void add_state(Json& state) const override {
        static constexpr std::string_view GUSH[] = {"off", "reach", "gush", "leave"};
        const Vec2 face = run.fip.face();
        Json drops = Json::array();
        for (const Drop& drop : run.drops) drops.push_back(json_point(drop.at));
        state.update({{"caught", run.caught},
                      {"goal", run.level.goal},
                      {"thirst", run.thirst()},
                      {"missed", run.misses},
                      {"sneezes", run.sneezes},
                      {"soaks", run.soaks},
                      {"bubbleHits", run.bubble_hits},
                      {"timeLeft", run.time_left},
                      {"released", run.released},
                      {"fipX", run.fip.x},
                      {"faceX", face.x},
                      {"faceY", face.y},
                      {"tipX", run.tip},
                      {"lap", run.fip.lap > 0},
                      {"stun", run.fip.stunned > 0},
                      {"dir", run.fip.turn.dir},
                      {"turnK", run.fip.turn.progress},
                      {"dirS", run.fip.turn.facing()},
                      {"drops", drops},
                      {"bubbles", run.bubbles.size()},
                      {"tap", GUSH[run.gush.state]}});
    }

    HumanFigure human_;
};

}  // namespace drip

extern const GameEntry GAME_drip;
const GameEntry GAME_drip = game_entry<drip::DripGame, drip::LEVELS>("drip", drip::SOUNDS);

}  // namespace tuft
