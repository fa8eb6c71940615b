#include "base/numbers.h"
#include "games/common/depth_sorter.h"
#include "games/common/game.h"
#include "games/sneak/picture.h"

namespace tuft {
namespace sneak {

static SoundStep pad(double hz) { return Tone{.hz = hz, .seconds = 0.05, .volume = 0.025, .end_hz = 140}; }
static SoundStep note(double hz) { return Tone{.hz = hz, .seconds = 0.22, .volume = 0.018}; }
static SoundStep laugh(double at, double hz, double seconds) { return Tone{.delay_ms = at, .hz = hz, .seconds = seconds, .volume = 0.05, .end_hz = hz + 60}; }

static const SoundTable SOUNDS = {
    {"pad0",    {pad(180)}},
    {"pad1",    {pad(195)}},
    {"pad2",    {pad(210)}},
    {"crinkle", {Sfx{.tag = "rustle"}, Sfx{.delay_ms = 250, .tag = "hmm"}}},
    {"clatter", {Sfx{.tag = "crash"}}},
    {"oi",      {Sfx{.tag = "caught"}, laugh(260, 700, 0.07), laugh(350, 760, 0.07), laugh(440, 820, 0.09)}},
    {"whoosh",  {Sfx{.tag = "boing"}}},
    {"bonus",   {Sfx{.tag = "crunch"}, Sfx{.delay_ms = 120, .tag = "coin"}}},
    {"munch",   {Sfx{.tag = "crunch"}}},
    {"tick",    {Tone{.hz = 1320, .seconds = 0.035, .volume = 0.035}}},
    {"note523", {note(523)}}, {"note587", {note(587)}}, {"note659", {note(659)}}, {"note698", {note(698)}}, {"note784", {note(784)}},
    {"win",     {Sfx{.tag = "win"}, Sfx{.delay_ms = 650, .tag = "brrrt"}}},
};

static Json told(const CellSet& seen) {
    Json cells = Json::array();
    for (int i = 0; i < CELLS; i++)
        if (seen[size_t(i)]) cells.push_back(i);
    return cells;
}

class SneakGame final : public GameOf<SneakRun> {
public:
    explicit SneakGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    void draw(Ctx& c) override {
        human_.update(human_shown(run), since_drawn());
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_room(c, run); });
        paint_steam(c, run);
        if (run.kitchen.treat && !eaten()) {
            paint_lure(c, treat_at());
            c.draw_cached(hash_of("sneak treat"), [&] { paint_treat(c, treat_at(), run.level.treat); });
        }
        paint_gaze(c, run);
        paint_noise(c, run);
        paint_way(c, run);
        paint_things(c);
        paint_ghost(c, run);
        draw_effects(c, run.effects);
        paint_bubble(c, run);
        draw_without_shake(c, [&](Ctx& c) {
            paint_display(c, run);
            paint_cards(c, run);
        });
    }

    bool eaten() const { return run.ending && run.ending->won; }
    Vec2 treat_at() const { return {middle_of(*run.kitchen.treat).x, GRID_TOP - 1}; }

    // What stands farther down covers what stands behind it: so tables and bins hide the Fip.
    void paint_things(Ctx& c) {
        DepthSorter things;
        const Kitchen& kitchen = run.kitchen;
        const auto still_thing = [&](double y, uint64_t key, auto paint) { things.add(y, [&c, key, paint] { c.draw_cached(key, paint); }); };
        for (const Block& table : kitchen.tables)
            still_thing(feet_on(table.last).y + 14, hash_of("sneak table", index_of(table.first)), [&c, &table] { paint_table(c, table); });
        for (const Block& island : kitchen.islands)
            still_thing(feet_on(island.last).y + 8, hash_of("sneak island", index_of(island.first)), [&c, &island] { paint_island(c, island); });
        for (int i = COLS; i < CELLS; i++) {
            const Cell cell = cell_of(i);
            const Vec2 feet = feet_on(cell);
            const uint64_t key = hash_of("sneak thing", i);
            switch (kitchen.at(cell)) {
                case CellKind::chair: still_thing(feet.y - 1, key, [=, &c, this] { paint_chair(c, feet, table_beside(cell)); }); break;
                case CellKind::bin: still_thing(feet.y + 6, key, [=, &c] { paint_bin(c, feet); }); break;
                case CellKind::plant: still_thing(feet.y + 2, key, [=, &c] { paint_plant(c, feet); }); break;
                case CellKind::packet: things.add(feet.y - 30, [=, &c, this] { paint_crisps(c, cell); }); break;
                default: break;
            }
        }
        if (kitchen.bonus && !run.has_eaten_bonus) things.add(feet_on(*kitchen.bonus).y - 20, [&] { paint_bonus(c, middle_of(*kitchen.bonus)); });
        if (run.spoon && !run.spoon->is_taken && !run.human.has_grasped_spoon()) things.add(feet_on(run.spoon->cell).y - 20, [&] { paint_lying_spoon(c, *run.spoon); });
        things.add(run.human.feet().y, [&] {
            human_.draw(c);
            paint_in_hand(c, run, human_);
        });
        const Cell under = run.fip.cell();
        const double fip_y = kitchen.at(under) == CellKind::bin ? feet_on(under).y + 1 : run.fip.place(kitchen).feet.y + 0.5;
        things.add(fip_y, [&] {
            paint_fip(c, run);
            if (run.kitchen.treat && eaten()) paint_treat(c, treat_at(), run.level.treat, std::clamp(1 - run.fip.state_t / Fip::MEAL_SECONDS, 0.0, 1.0));
        });
        things.paint();
    }

    // On which side of a chair a table stands: −1 left, 1 right, 0 none.
    int table_beside(Cell chair) const {
        for (const Block& table : run.kitchen.tables)
            if (chair.y >= table.first.y && chair.y <= table.last.y && chair.x >= table.first.x - 1 && chair.x <= table.last.x + 1)
                return table.first.x > chair.x ? 1 : -1;
        return 0;
    }

    void paint_crisps(Ctx& c, Cell cell) {
        const Vec2 at = middle_of(cell) + Vec2{0, 4};
        if (run.last_noise.cell == cell && run.last_noise.t < 0.5) return paint_packet(c, at, -0.25 + 0.12 * std::sin(60 * run.t));
        c.draw_cached(hash_of("sneak crisps", index_of(cell)), [&] { paint_packet(c, at, -0.25); });
    }

    void paint_bonus(Ctx& c, Vec2 at) {
        const auto kept = c.scoped_save();
        c.translate(at.x, at.y + 6);
        c.draw_cached(hash_of("sneak bonus"), [&] {
            soft_shadow(c, 0, 9, 14, 4, 0.18);
            additive_glow(c, {0, 0}, 28, 22, "#FFD97A", 0.5);
        });
        c.translate(0, 1.5 * std::sin(3 * run.t));
        c.draw_cached(hash_of("sneak bonus fish"), [&] { small_fish(c, {0, 0}, 1.5, true); });
        const double p = std::fmod(1.4 * run.t, 1);
        c.fillStyle = PALETTE.cream.with_alpha(float(1 - p));
        star(c, 11, -10 - 6 * p, 3.6);
    }

    // The treat calls louder than the little fish on the floor: it is what the Fip has come for.
    void paint_lure(Ctx& c, Vec2 at) {
        const auto kept = c.scoped_save();
        c.translate(at.x, at.y);
        {
            const auto breath = c.scoped_save();
            c.globalAlpha *= 0.6 + 0.4 * std::sin(3 * run.t);
            c.draw_cached(hash_of("sneak lure"), [&] { additive_glow(c, {0, -8}, 42, 32, "#FFD97A", 0.45); });
        }
        for (int i = 0; i < 3; i++) {
            const double p = std::fmod(0.7 * run.t + i / 3.0, 1);
            draw_star(c, {16.0 * (i - 1), -20 - 12 * p}, 5 * std::sin(PI * p), true);
        }
    }

    void paint_lying_spoon(Ctx& c, const Spoon& spoon) {
        const Vec2 at = middle_of(spoon.cell) + Vec2{0, 6};
        if (spoon.slide) {
            const double u = smoothstep(spoon.slide->progress);
            const Vec2 from = middle_of(spoon.slide->from) + Vec2{0, 6}, now = from + (at - from) * u;
            soft_shadow(c, now.x, now.y + 4, 18, 5, 0.16);
            return paint_spoon(c, now - Vec2{0, 8 * std::sin(PI * u)}, spoon.angle);
        }
        c.draw_cached(hash_of("sneak spoon", index_of(spoon.cell)), [&] {
            soft_shadow(c, at.x, at.y + 4, 20, 5, 0.18);
            paint_spoon(c, at, -0.5);
        });
        if (run.phase != Run::Phase::play) return;
        const double p = std::fmod(1.1 * run.t, 1);
        ring(c, PALETTE.plum.with_alpha(float(0.5 * (1 - p))), 2, {at.x, at.y + 2}, 16 + 8 * p, 9 + 4 * p);
    }

    // ---- for an outside driver

    void add_state(Json& state) const override {
        static constexpr std::string_view STATES[] = {"idle", "walk", "hop", "bat", "pop", "eat"}, MINDS[] = {"curious", "fetch", "laugh", "win"};
        const Fip& fip = run.fip;
        const Human& human = run.human;
        const auto thing = [](const std::optional<Cell>& cell, Json more) {
            if (!cell) return Json();
            more.update({{"c", cell->x}, {"r", cell->y}});
            return more;
        };
        Json log = Json::array();
        for (const auto& [at, cell] : run.catches) log.push_back({{"t", at}, {"spotted", json_pair(cell)}});
        const Json treat = run.kitchen.treat ? json_pair(*run.kitchen.treat) : Json();
        state.update({{"par", run.level.star_seconds}, {"spots", run.times_caught}, {"notice", run.suspicion},
                      {"grace", run.grace_left}, {"spotting", run.caught_t.has_value()},
                      {"bonus", thing(run.kitchen.bonus, {{"got", run.has_eaten_bonus}})}, {"crinkles", run.crinkles}, {"bats", run.bats},
                      {"seen", told(run.visible_cells)}, {"door", json_pair(run.kitchen.door)}, {"goal", treat}, {"log", log}});
        state["spoon"] = run.spoon ? thing(run.spoon->cell, {{"taken", run.spoon->is_taken}, {"sliding", run.spoon->slide.has_value()}}) : Json();
        state["fip"] = {{"c", fip.last_cell.x}, {"r", fip.last_cell.y}, {"cell", json_pair(fip.cell())},
                        {"moving", fip.step.has_value()}, {"popping", fip.flight.has_value()},
                        {"state", STATES[fip.state]}, {"hidden", run.is_fip_hidden()}, {"dir", fip.turn.dir}, {"turnK", fip.turn.progress},
                        {"target", fip.target ? thing(fip.target->cell, {{"bat", fip.target->is_spoon}}) : Json()}};
        state["human"] = json_point(human.at, {{"ang", human.angle}, {"step", human.chore_index}, {"int", human.distraction ? Json(MINDS[human.distraction->kind]) : Json()},
                                         {"walking", human.step.has_value()}});
        if (!run.ending || !run.ending->won) return;
        const auto [quick, unseen, bonus] = run.star_goals();
        state["end"].update({{"q", quick}, {"u", unseen}, {"b", bonus}});
    }

    void add_operations() {
        const auto cell = [](const Arguments& a) { return Cell{a.integer(0, -1), a.integer(1, -1)}; };
        // each cell with its letter, whether the Fip walks there, and whether it is hidden
        operations.add("grid", [this] {
            Json cells = Json::array();
            for (int i = 0; i < CELLS; i++) {
                const Cell at = cell_of(i);
                const CellKind spot = run.kitchen.at(at);
                const bool walks = (run.kitchen.fip_can_enter(at) && at != run.resting_spoon_cell()) || spot == CellKind::treat;
                cells.push_back({{"c", at.x}, {"r", at.y}, {"k", std::string(1, char(spot))}, {"walk", walks}, {"hide", hides_fip(spot)}});
            }
            return Json{{"nc", COLS}, {"nr", ROWS}, {"cells", cells}, {"stepDur", 1 / Fip::WALK_SPEED}, {"hopDur", Fip::HOP_SECONDS}};
        });
        // [seconds, each]: what the human will see, and where it will be
        operations.add("forecast", [this](const Arguments& a) {
            Json ahead = Json::array();
            const double seconds = std::clamp(a.number(0), 0.0, 60.0), each = std::clamp(a.number(1, 0.1), 0.01, 1.0);
            for (const auto& [seen, human] : run.forecast(seconds, each))
                ahead.push_back({{"seen", told(seen)}, {"hc", json_pair(human)}});
            return ahead;
        });
        operations.add("cellXY", [cell](const Arguments& a) { return json_pair(middle_of(cell(a))); });  // on the stage
        operations.add("cell_client", [this, cell](const Arguments& a) { return view_point(middle_of(cell(a)) + Vec2{0, 6}); });
        operations.add("tap_cell", [this, cell](const Arguments& a) {
            const StageTouch touch = {a.integer(2, 9), middle_of(cell(a))};
            run.touch(Run::TouchPhase::down, touch);
            run.touch(Run::TouchPhase::up, touch);
        });
        operations.add("dbg_noise", [this, cell](const Arguments& a) { run.crinkle_at(cell(a)); });
        operations.add("dbg_place", [this, cell](const Arguments& a) { run.put_fip(cell(a)); });
    }

    HumanFigure human_;
};

}  // namespace sneak

extern const GameEntry GAME_sneak;
const GameEntry GAME_sneak = game_entry<sneak::SneakGame, sneak::LEVELS>("sneak", sneak::SOUNDS);

}  // namespace tuft
