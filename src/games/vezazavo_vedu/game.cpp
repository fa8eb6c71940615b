#include "games/common/game.h"

#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/vezazavo_vedu/fog.h"
#include "games/vezazavo_vedu/picture.h"
#include "platform/renderer.h"

namespace tuft {
namespace vezazavo_vedu {

static const SoundTable SOUNDS = {
    {"tap",         {Sfx{.tag = "tap", .volume = 0.5}, Tone{.hz = 2500, .seconds = 0.09, .volume = 0.018}}},
    {"plink",       {Sfx{.tag = "drip", .volume = 0.2}}},
    {"plink_far",   {Sfx{.tag = "drip", .volume = 0.4}}},
    {"on_bar",      {Sfx{.tag = "drip", .volume = 0.5}}},
    {"merge",       {Sfx{.tag = "drip", .volume = 0.35}}},
    {"merge_mine",  {Sfx{.tag = "drip", .volume = 0.8}}},
    {"splash",      {Sfx{.tag = "splash", .volume = 0.3}}},
    {"splash_mine", {Sfx{.tag = "splash", .volume = 0.7}}},
    {"pick",        {Sfx{.tag = "pick", .volume = 0.5}}},
    {"chirp",       {Sfx{.tag = "chirp", .volume = 0.7}}},
    {"gobble",      {Sfx{.tag = "lap", .volume = 0.6}}},
    {"spit",        {Sfx{.tag = "boing", .volume = 0.4}}},
    {"whoosh",      {Sfx{.tag = "hop", .volume = 0.3}}},
    {"rumble",      {Sfx{.tag = "thump", .volume = 0.5}, Tone{.delay_ms = 160, .hz = 48, .seconds = 0.9, .volume = 0.08, .end_hz = 36}}},
    {"count",       {Sfx{.tag = "drip", .volume = 0.5}}},
    {"go",          {Tone{.hz = 660, .seconds = 0.16, .volume = 0.04}, Tone{.delay_ms = 90, .hz = 880, .seconds = 0.16, .volume = 0.04}}},
    {"star",        {Sfx{.tag = "star", .volume = 0.7}}},
};

class RaindropGame final : public GameOf<RaindropRun> {
public:
    explicit RaindropGame(const GameOptions& options) : GameOf(options), fog_(run.level.seed) {
        operations.add("dbg_pick", [this](const Arguments& a) { return run.race.pick(a.integer(0, -1)); });
        operations.add("dbg_finish_now", [this] {  // the own drop falls from just above the sill
            if (run.phase == Run::Phase::play) run.win_now();
        });
        operations.add("dbg_gulp", [this] { run.feed_gobbler(); });
    }

private:
    void draw(Ctx& c) override {
        fog_.follow(run);
        {
            // Thunder rattles the pane.
            const auto kept = c.scoped_save();
            if (run.race.shake > 0) c.translate(2.2 * run.race.shake * std::sin(55 * run.t), 0);
            c.drawImage(garden(c), PANE.x - 8, PANE.y - 8, PANE.w + 16, PANE.h + 16);
            paint_rain(c, run);
            if (run.race.flash > 0) fill_box(c, Colour("#FFFCF0").with_alpha(float(0.55 * run.race.flash)), PANE, 0);
            c.globalAlpha = 0.6;
            c.drawImage(fog_.texture(), PANE.x, PANE.y, PANE.w, PANE.h);
            c.globalAlpha = 1;
            if (run.level.wind) paint_wind(c, PANE, run.t, run.race.wind / run.level.wind->force);
            draw_effects(c, run.outside);
            paint_marks(c, run, Mark::glass);
            paint_drops(c, run);
        }
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_room(c, view(), run.level); });
        paint_marks(c, run, Mark::sill);
        fip_.update(fip_shown(run), since_drawn());
        fip_.draw(c);
        paint_marks(c, run, Mark::air);
        draw_effects(c, run.effects);
        paint_hints(c, run);
        paint_display(c, run);
        paint_end(c, run);
        paint_lessons(c, run);
    }

    // It is out of focus: a small picture of it, softly enlarged, is all that is needed.
    const TexturePtr& garden(Ctx& c) {
        if (garden_ && gpu_generation_ == gpu_generation()) return garden_;
        const Rect all = PANE.expanded(8);
        const Picture picture = c.record([&](Ctx& into) {
            into.setTransform(Transform::translation(-all.x, -all.y));
            paint_garden(into);
        });
        DrawList list;
        const Transform to_units = Transform::scaling(1 / c.pixels_per_unit);
        list.commands.push_back(DrawList::Stored{picture.list, to_units, {1, 1, 1, 1}, {}});
        garden_ = render_texture(list, int(all.w), int(all.h));
        gpu_generation_ = gpu_generation();
        return garden_;
    }

    // ---- for an outside driver

    Json drop_json(const Drop& d) const {
        static constexpr const char* KINDS[] = {"racer", "bead", "runner", "gobbler"};
        return {{"id", d.id}, {"k", KINDS[d.kind]}, {"x", d.at.x}, {"y", d.at.y}, {"r", d.radius}, {"vx", d.velocity.x}, {"vy", d.velocity.y},
                {"steer", d.steer}, {"boost", d.boost}, {"stuck", d.stuck > 0}, {"held", d.held > 0}, {"bar", d.bar != nullptr},
                {"mine", d.id == run.race.mine}, {"out", d.out}, {"fin", d.arrived < 0 ? Json() : Json(d.arrived * STEP)}};
    }

    static constexpr const char* PHASES[] = {"pick", "ready", "race", "after"};

    void add_state(Json& state) const override {
        const Race& race = run.race;
        Json racers = Json::array();
        for (const Drop& d : race.racers()) racers.push_back(drop_json(d));
        const auto beads = std::count_if(race.drops.begin(), race.drops.end(), [](const Drop& d) { return d.small() && !d.out; });
        state.update({{"race", PHASES[race.phase]}, {"rt", race.race_t},
                      {"mine", race.own() ? drop_json(*race.own()) : Json()}, {"racers", racers},
                      {"beads", beads}, {"place", race.place ? race.place : race.place_now()}, {"behind", race.behind}, {"taps", race.taps},
                      {"merges", race.merges}, {"gobbled", race.gobbled}, {"shake", race.shake}, {"flash", race.flash}, {"wind", race.wind},
                      {"intro", run.intro_page}, {"stars", run.ending ? run.ending->stars : 0}});
    }

    void add_full_state(Json& all) const override {
        const Race& race = run.race;
        Json drops = Json::array();
        for (const Drop& d : race.drops) drops.push_back(drop_json(d));
        const auto aim = race.aim();
        all["st"] = {{"phase", PHASES[race.phase]}, {"t", race.t}, {"rt", race.race_t}, {"drops", drops}, {"mine", race.mine}, {"ready", race.countdown},
                     {"place", race.place}, {"behind", race.behind}, {"shake", race.shake}, {"flash", race.flash}, {"taps", race.taps},
                     {"merges", race.merges}, {"gobbled", race.gobbled}, {"afterT", race.after_t}};
        all.update({{"lastCount", run.counted}, {"lastGust", race.gusts_begun() - 1}, {"aim", aim ? Json::array({aim->x, aim->y}) : Json()}});
    }

    FipFigure fip_;
    Fog fog_;
    TexturePtr garden_;
    int gpu_generation_ = 0;  // the one that garden_ was made in
};

}  // namespace vezazavo_vedu

extern const GameEntry GAME_vezazavo_vedu;
const GameEntry GAME_vezazavo_vedu =
    game_entry<vezazavo_vedu::RaindropGame, vezazavo_vedu::LEVELS>("vezazavo_vedu", vezazavo_vedu::SOUNDS);

}  // namespace tuft
