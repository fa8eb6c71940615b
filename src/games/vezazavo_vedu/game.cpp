// Shows the mini-game "vezazavo_vedu": plays its sounds, draws its parts in the right order, and offers operations to
// programs that drive the game.
#include "games/common/game.h"

#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/vezazavo_vedu/fog.h"
#include "games/vezazavo_vedu/picture.h"
#include "platform/renderer.h"

namespace tuft {
namespace vezazavo_vedu {

// Connects a raindrop race to the screen, the speakers and external programs. The sound table and
// the level list are handed to a game entry at the end, together with a game class whose base
// holds the run. Each frame first brings the mist up to date with that run, then paints from back
// to front: the pane, the room around it, the figure on the sill, and finally the display and
// cards. The remaining methods turn the same run into JSON without changing it.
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

// Reads the race from `run` and keeps only what drawing needs between frames: the figure, the mist
// and the garden's texture.
class RaindropGame final : public GameOf<RaindropRun> {
public:
    // The base is constructed before the members, so `run.level` can already supply the seed for
    // the mist. The operations capture `this` and are valid only as long as the game exists.
    explicit RaindropGame(const GameOptions& options) : GameOf(options), fog_(run.level.seed) {
        operations.add("dbg_pick", [this](const Arguments& a) { return run.race.pick(a.integer(0, -1)); });
        // Does nothing outside the play phase, so a run can't be won during the opening or a
        // second time after its end.
        operations.add("dbg_finish_now", [this] {
            if (run.phase == Run::Phase::play) run.win_now();
        });
        operations.add("dbg_gulp", [this] { run.feed_gobbler(); });
    }

private:
    // ---- drawing ----

    void draw(Ctx& c) override {
        // Must come before draw_pane(), which shows the mist's texture. Otherwise, fresh wipes
        // would appear a frame late.
        fog_.update(run);
        draw_pane(c);
        // The room comes after the pane, because the garden and the rain reach beyond the pane's
        // edges. It can be cached because nothing in it moves.
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_room(c, view(), run.level); });
        draw_marks(c, run, Mark::on_sill);
        fip_.update(fip_on_sill(run), since_drawn());
        fip_.draw(c);
        draw_marks(c, run, Mark::in_front);
        draw_effects(c, run.effects);
        draw_hints(c, run);
        draw_display(c, run);
        draw_end_card(c, run);
        draw_lessons(c, run);
    }

    // Draws the pane with the garden behind it and the drops on it. Thunder makes all of that shake.
    void draw_pane(Ctx& c) {
        const Race& race = run.race;
        const auto kept = c.scoped_save();
        // The pane swings sideways by up to 2.2 units times `shake`, about 9 times a second (55 /
        // 2π). `kept` ends the shift with this method, so the room and the sill stay still.
        if (race.shake > 0) c.translate(2.2 * race.shake * std::sin(55 * run.t), 0);
        const Rect garden = garden_area();
        c.drawImage(garden_texture(c), garden.x, garden.y, garden.w, garden.h);
        draw_rain(c, run);
        // The flash lies over the garden and the rain but under the mist and the drops, which
        // therefore keep their contrast.
        if (race.flash > 0) fill_box(c, Colour("#FFFCF0").with_alpha(float(0.55 * race.flash)), PANE, 0);
        // Even the thickest mist lets 40% of the garden through. The opacity must go back to 1
        // before the marks and drops are drawn.
        c.globalAlpha = 0.6;
        c.drawImage(fog_.texture(), PANE.x, PANE.y, PANE.w, PANE.h);
        c.globalAlpha = 1;
        // Dividing by the level's strength gives the push that draw_wind() expects. With strength
        // 52, a wind of −26 becomes −0.5: lines at half strength that fly left.
        if (run.level.wind) draw_wind(c, PANE, run.t, race.wind / run.level.wind->strength);
        draw_effects(c, run.outside_effects);
        draw_marks(c, run, Mark::on_glass);
        draw_drops(c, run);
    }

    // Returns the area of the garden's picture. It is larger than the pane, so that shaking doesn't open a gap.
    static Rect garden_area() { return PANE.expanded(8); }

    // Returns the picture of the garden. It has only one pixel for each unit, which is enough because the garden is out
    // of focus.
    const TexturePtr& garden_texture(Ctx& c) {
        // The picture is made once, then again only when the GPU generation has changed, since a
        // texture from an earlier generation can't be reused.
        if (garden_texture_ && gpu_generation_ == gpu_generation()) return garden_texture_;
        const Rect area = garden_area();
        // Moves the area's corner (26, 58) to the texture's origin. draw_garden() fills its own
        // AREA with the same margin of 8, so change both margins together.
        const Picture picture = c.record([&](Ctx& into) {
            into.setTransform(Transform::translation(-area.x, -area.y));
            draw_garden(into);
        });
        DrawList list;
        // Cancels the screen's scale in the recorded commands, so that one unit becomes one pixel
        // and the texture measures 348 by 554.
        const Transform to_units = Transform::scaling(1 / c.pixels_per_unit);
        list.commands.push_back(DrawList::Stored{picture.list, to_units, {1, 1, 1, 1}, {}});
        garden_texture_ = render_texture(list, int(area.w), int(area.h));
        gpu_generation_ = gpu_generation();
        return garden_texture_;
    }

    // ---- for a program that drives the game ----

    static constexpr const char* PHASES[] = {"pick", "ready", "race", "after"};  // names of the values of Race::Phase

    Json drop_json(const Drop& drop) const {
        // Indexed by the kind's value, so the order must follow the enum, and a new kind needs a
        // name here.
        static constexpr const char* KINDS[] = {"racer", "bead", "runner", "gobbler"};  // names of Drop::Kind
        return {{"id", drop.id}, {"k", KINDS[drop.kind]}, {"x", drop.at.x}, {"y", drop.at.y}, {"r", drop.radius},
                {"vx", drop.velocity.x}, {"vy", drop.velocity.y}, {"steer", drop.steer}, {"boost", drop.boost},
                {"stuck", drop.is_resting()}, {"held", drop.is_held()}, {"bar", drop.bar != nullptr},
                {"mine", drop.id == run.race.own_id}, {"out", drop.is_gone},
                {"fin", drop.has_arrived() ? Json(drop.arrival_step * STEP) : Json()}};
    }

    void add_state(Json& state) const override {
        const Race& race = run.race;
        Json racers = Json::array();
        for (const Drop& racer : race.racers()) racers.push_back(drop_json(racer));
        const auto is_on_pane = [](const Drop& drop) { return drop.is_small() && !drop.is_gone; };
        const auto beads = std::ranges::count_if(race.drops, is_on_pane);
        // `place` is the current place until a final one is set; 0 means there is none yet. `mine`
        // is null while the player has no drop.
        state.update({{"race", PHASES[race.phase]}, {"rt", race.race_t},
                      {"mine", race.own_drop() ? drop_json(*race.own_drop()) : Json()}, {"racers", racers},
                      {"beads", beads}, {"place", race.final_place ? race.final_place : race.current_place()},
                      {"behind", race.seconds_behind}, {"taps", race.taps}, {"merges", race.racers_swallowed},
                      {"gobbled", race.gobbles}, {"shake", race.shake}, {"flash", race.flash}, {"wind", race.wind},
                      {"intro", run.intro_page}, {"stars", run.ending ? run.ending->stars : 0}});
    }

    // Some keys differ from add_state(): here `mine` is only the drop's id, and `place` stays 0
    // until the final place is known.
    void add_full_state(Json& all) const override {
        const Race& race = run.race;
        Json drops = Json::array();
        for (const Drop& drop : race.drops) drops.push_back(drop_json(drop));
        const std::optional<Vec2> best_tap = race.best_tap();
        all["st"] = {{"phase", PHASES[race.phase]}, {"t", race.t}, {"rt", race.race_t}, {"drops", drops},
                     {"mine", race.own_id}, {"ready", race.countdown}, {"place", race.final_place},
                     {"behind", race.seconds_behind}, {"shake", race.shake}, {"flash", race.flash}, {"taps", race.taps},
                     {"merges", race.racers_swallowed}, {"gobbled", race.gobbles}, {"afterT", race.since_arrival}};
        all.update({{"lastCount", run.last_count}, {"lastGust", race.gusts_begun() - 1},
                    {"aim", best_tap ? Json::array({best_tap->x, best_tap->y}) : Json()}});
    }

    FipFigure fip_;
    Fog fog_;
    TexturePtr garden_texture_;
    int gpu_generation_ = 0;  // value of gpu_generation() when `garden_texture_` was made
};

}  // namespace vezazavo_vedu

// A const at namespace scope is private to its source file by default. This declaration gives the
// entry external linkage, so that other files can refer to it.
extern const GameEntry GAME_vezazavo_vedu;
const GameEntry GAME_vezazavo_vedu =
    game_entry<vezazavo_vedu::RaindropGame, vezazavo_vedu::LEVELS>("vezazavo_vedu", vezazavo_vedu::SOUNDS);

}  // namespace tuft
