#include "base/numbers.h"
#include "games/common/depth_sorter.h"
#include "games/common/game.h"
#include "games/sneak/picture.h"

namespace tuft {
namespace sneak {

static SoundStep footstep(double hz) { return Tone{.hz = hz, .seconds = 0.05, .volume = 0.025, .end_hz = 140}; }
static SoundStep note(double hz) { return Tone{.hz = hz, .seconds = 0.22, .volume = 0.018}; }
static SoundStep laugh(double delay_ms, double hz, double seconds) {
    return Tone{.delay_ms = delay_ms, .hz = hz, .seconds = seconds, .volume = 0.05, .end_hz = hz + 60};
}

static const SoundTable SOUNDS = {
    {"pad0",    {footstep(180)}},
    {"pad1",    {footstep(195)}},
    {"pad2",    {footstep(210)}},
    {"crinkle", {Sfx{.tag = "rustle"}, Sfx{.delay_ms = 250, .tag = "hmm"}}},
    {"clatter", {Sfx{.tag = "crash"}}},
    {"oi",      {Sfx{.tag = "caught"}, laugh(260, 700, 0.07), laugh(350, 760, 0.07), laugh(440, 820, 0.09)}},
    {"whoosh",  {Sfx{.tag = "boing"}}},
    {"bonus",   {Sfx{.tag = "crunch"}, Sfx{.delay_ms = 120, .tag = "coin"}}},
    {"munch",   {Sfx{.tag = "crunch"}}},
    {"tick",    {Tone{.hz = 1320, .seconds = 0.035, .volume = 0.035}}},
    {"note523", {note(523)}},
    {"note587", {note(587)}},
    {"note659", {note(659)}},
    {"note698", {note(698)}},
    {"note784", {note(784)}},
    {"win",     {Sfx{.tag = "win"}, Sfx{.delay_ms = 650, .tag = "brrrt"}}},
};

// Names for a program that drives the game, in the order of the enums.
static constexpr std::string_view FIP_STATE_NAMES[] = {"idle", "walk", "hop", "bat", "pop", "eat"};
static constexpr std::string_view DISTRACTION_NAMES[] = {"curious", "fetch", "laugh", "win"};

// Returns the indices of all cells in the set.
static Json json_cells(const CellSet& cells) {
    Json indices = Json::array();
    for (int i = 0; i < CELLS; i++)
        if (cells[size_t(i)]) indices.push_back(i);
    return indices;
}

// Adds a cell's column and row to `fields`. Returns null if there is no cell.
static Json json_thing(const std::optional<Cell>& cell, Json fields) {
    if (!cell) return Json();
    fields.update({{"c", cell->x}, {"r", cell->y}});
    return fields;
}

class SneakGame final : public GameOf<SneakRun> {
public:
    explicit SneakGame(const GameOptions& options) : GameOf(options) { add_kitchen_operations(); }

private:
    // ---- drawing ----

    void draw(Ctx& c) override {
        human_.update(human_options(run), since_drawn());
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_room(c, run); });
        draw_pots(c, run);
        if (run.kitchen.treat && !has_won()) draw_waiting_treat(c);
        draw_gaze(c, run);
        draw_noise(c, run);
        draw_fip_path(c, run);
        draw_things_by_depth(c);
        draw_hidden_fip(c, run);
        draw_effects(c, run.effects);
        draw_human_speech(c, run);
        draw_without_shake(c, [&](Ctx& c) {
            draw_display(c, run);
            draw_cards(c, run);
        });
    }

    bool has_won() const { return run.ending && run.ending->won; }
    Vec2 treat_place() const { return {middle_of(*run.kitchen.treat).x, GRID_TOP - 1}; }

    // Draws the treat on the counter with a pulsing glow and rising stars, so that the player sees where to go.
    void draw_waiting_treat(Ctx& c) {
        const Vec2 at = treat_place();
        {
            const auto kept = c.scoped_save();
            c.translate(at.x, at.y);
            draw_treat_glow(c);
            for (int i = 0; i < 3; i++) {
                const double progress = std::fmod(0.7 * run.t + i / 3.0, 1);
                draw_star(c, {16.0 * (i - 1), -20 - 12 * progress}, 5 * std::sin(PI * progress), true);
            }
        }
        c.draw_cached(hash_of("sneak treat"), [&] { draw_treat(c, at, run.level.treat); });
    }

    void draw_treat_glow(Ctx& c) {
        const auto kept = c.scoped_save();
        c.globalAlpha *= 0.6 + 0.4 * std::sin(3 * run.t);
        c.draw_cached(hash_of("sneak lure"), [&] { additive_glow(c, {0, -8}, 42, 32, "#FFD97A", 0.45); });
    }

    // Draws everything that stands or lies on the floor. Things nearer to the viewer cover those behind them, so tables
    // and bins hide the Fip.
    void draw_things_by_depth(Ctx& c) {
        DepthSorter things;
        add_furniture(things, c);
        add_small_things(things, c);
        things.add(run.human.feet().y, [&] {
            human_.draw(c);
            draw_thing_in_hand(c, run, human_);
        });
        things.add(fip_depth(), [&] {
            draw_fip_figure(c, run);
            if (run.kitchen.treat && has_won()) draw_eaten_treat(c);
        });
        things.paint();
    }

    // Adds the tables, the islands and all things that cover one cell.
    void add_furniture(DepthSorter& things, Ctx& c) {
        const Kitchen& kitchen = run.kitchen;
        const auto add_cached = [&](double y, uint64_t key, auto paint) {
            things.add(y, [&c, key, paint] { c.draw_cached(key, paint); });
        };
        for (const Block& table : kitchen.tables) {
            const uint64_t key = hash_of("sneak table", index_of(table.first));
            add_cached(feet_on(table.last).y + 14, key, [&c, &table] { draw_table(c, table); });
        }
        for (const Block& island : kitchen.islands) {
            const uint64_t key = hash_of("sneak island", index_of(island.first));
            add_cached(feet_on(island.last).y + 8, key, [&c, &island] { draw_island(c, island); });
        }
        for (int i = COLS; i < CELLS; i++) {
            const Cell cell = cell_of(i);
            const Vec2 feet = feet_on(cell);
            const uint64_t key = hash_of("sneak thing", i);
            switch (kitchen.at(cell)) {
                case CellKind::chair:
                    add_cached(feet.y - 1, key, [=, &c, this] { draw_chair(c, feet, table_side(cell)); });
                    break;
                case CellKind::bin: add_cached(feet.y + 6, key, [=, &c] { draw_bin(c, feet); }); break;
                case CellKind::plant: add_cached(feet.y + 2, key, [=, &c] { draw_potted_plant(c, feet); }); break;
                case CellKind::packet: things.add(feet.y - 30, [=, &c, this] { draw_lying_packet(c, cell); }); break;
                default: break;
            }
        }
    }

    // Adds the bonus treat and the spoon, unless they are gone.
    void add_small_things(DepthSorter& things, Ctx& c) {
        const std::optional<Cell>& bonus = run.kitchen.bonus;
        if (bonus && !run.has_eaten_bonus)
            things.add(feet_on(*bonus).y - 20, [&] { draw_bonus(c, middle_of(*bonus)); });
        const bool is_spoon_on_floor = run.spoon && !run.spoon->is_taken && !run.human.has_grasped_spoon();
        if (is_spoon_on_floor) things.add(feet_on(run.spoon->cell).y - 20, [&] { draw_spoon_on_floor(c, *run.spoon); });
    }

    // Returns the y by which the Fip is sorted. On the cell of a bin, the Fip is behind the bin.
    double fip_depth() const {
        const Cell cell = run.fip.cell();
        if (run.kitchen.at(cell) == CellKind::bin) return feet_on(cell).y + 1;
        return run.fip.place(run.kitchen).feet.y + 0.5;
    }

    // Draws the treat while the Fip eats it. The food shrinks until the plate is empty.
    void draw_eaten_treat(Ctx& c) {
        const double size = std::clamp(1 - run.fip.seconds_in_state / Fip::MEAL_SECONDS, 0.0, 1.0);
        draw_treat(c, treat_place(), run.level.treat, size);
    }

    // Returns the side of a chair on which its table is: −1 left, 1 right, 0 if there is none.
    int table_side(Cell chair) const {
        for (const Block& table : run.kitchen.tables) {
            const bool is_beside = chair.y >= table.first.y && chair.y <= table.last.y &&
                                   chair.x >= table.first.x - 1 && chair.x <= table.last.x + 1;
            if (is_beside) return table.first.x > chair.x ? 1 : -1;
        }
        return 0;
    }

    // Draws a packet of crisps. It shakes for a moment after it has crinkled.
    void draw_lying_packet(Ctx& c, Cell cell) {
        constexpr double ANGLE = -0.25;
        const Vec2 at = middle_of(cell) + Vec2{0, 4};
        const bool shakes = run.last_noise.cell == cell && run.last_noise.t < 0.5;
        if (shakes) return draw_packet(c, at, ANGLE + 0.12 * std::sin(60 * run.t));
        c.draw_cached(hash_of("sneak crisps", index_of(cell)), [&] { draw_packet(c, at, ANGLE); });
    }

    // Draws the bonus treat, which glows and floats up and down, with a star that rises from it.
    void draw_bonus(Ctx& c, Vec2 at) {
        const auto kept = c.scoped_save();
        c.translate(at.x, at.y + 6);
        c.draw_cached(hash_of("sneak bonus"), [&] {
            soft_shadow(c, 0, 9, 14, 4, 0.18);
            additive_glow(c, {0, 0}, 28, 22, "#FFD97A", 0.5);
        });
        c.translate(0, 1.5 * std::sin(3 * run.t));
        c.draw_cached(hash_of("sneak bonus fish"), [&] { draw_bonus_fish(c, {0, 0}, 1.5, true); });
        const double progress = std::fmod(1.4 * run.t, 1);
        c.fillStyle = PALETTE.cream.with_alpha(float(1 - progress));
        star(c, 11, -10 - 6 * progress, 3.6);
    }

    void draw_spoon_on_floor(Ctx& c, const Spoon& spoon) {
        const Vec2 at = middle_of(spoon.cell) + Vec2{0, 6};
        if (spoon.slide) return draw_sliding_spoon(c, spoon, at);
        c.draw_cached(hash_of("sneak spoon", index_of(spoon.cell)), [&] {
            soft_shadow(c, at.x, at.y + 4, 20, 5, 0.18);
            draw_spoon(c, at, -0.5);
        });
        if (run.phase != Run::Phase::play) return;
        // a ring that shows that the spoon can be tapped
        const double progress = std::fmod(1.1 * run.t, 1);
        const Colour colour = PALETTE.plum.with_alpha(float(0.5 * (1 - progress)));
        ring(c, colour, 2, {at.x, at.y + 2}, 16 + 8 * progress, 9 + 4 * progress);
    }

    // Draws the spoon while it spins through the air, a little above the floor. `end` is where it will land.
    void draw_sliding_spoon(Ctx& c, const Spoon& spoon, Vec2 end) {
        const double progress = smoothstep(spoon.slide->progress);
        const Vec2 start = middle_of(spoon.slide->from) + Vec2{0, 6};
        const Vec2 at = start + (end - start) * progress;
        soft_shadow(c, at.x, at.y + 4, 18, 5, 0.16);
        draw_spoon(c, at - Vec2{0, 8 * std::sin(PI * progress)}, spoon.angle);
    }

    // ---- for a program that drives the game ----

    void add_state(Json& state) const override {
        Json catches = Json::array();
        for (const auto& [play_t, cell] : run.catches) catches.push_back({{"t", play_t}, {"spotted", json_pair(cell)}});
        const Json treat = run.kitchen.treat ? json_pair(*run.kitchen.treat) : Json();
        state.update({{"par", run.level.star_seconds},
                      {"spots", run.times_caught},
                      {"notice", run.suspicion},
                      {"grace", run.grace_seconds_left},
                      {"spotting", run.caught_t.has_value()},
                      {"bonus", json_thing(run.kitchen.bonus, {{"got", run.has_eaten_bonus}})},
                      {"crinkles", run.crinkles},
                      {"bats", run.bats},
                      {"seen", json_cells(run.visible_cells)},
                      {"door", json_pair(run.kitchen.door)},
                      {"goal", treat},
                      {"log", catches}});
        state["spoon"] = run.spoon ? spoon_state(*run.spoon) : Json();
        state["fip"] = fip_state();
        state["human"] = human_state();
        if (!has_won()) return;
        const StarGoals goals = run.star_goals();
        state["end"].update({{"q", goals.is_quick}, {"u", goals.is_unseen}, {"b", goals.has_bonus}});
    }

    static Json spoon_state(const Spoon& spoon) {
        return json_thing(spoon.cell, {{"taken", spoon.is_taken}, {"sliding", spoon.slide.has_value()}});
    }

    Json fip_state() const {
        const Fip& fip = run.fip;
        const Json target = fip.target ? json_thing(fip.target->cell, {{"bat", fip.target->is_spoon}}) : Json();
        return {{"c", fip.last_cell.x},
                {"r", fip.last_cell.y},
                {"cell", json_pair(fip.cell())},
                {"moving", fip.step.has_value()},
                {"popping", fip.flight.has_value()},
                {"state", FIP_STATE_NAMES[fip.state]},
                {"hidden", run.is_fip_hidden()},
                {"dir", fip.turn.dir},
                {"turnK", fip.turn.progress},
                {"target", target}};
    }

    Json human_state() const {
        const Human& human = run.human;
        const Json distraction = human.distraction ? Json(DISTRACTION_NAMES[human.distraction->kind]) : Json();
        return json_point(human.at, {{"ang", human.angle},
                                     {"step", human.chore_index},
                                     {"int", distraction},
                                     {"walking", human.step.has_value()}});
    }

    // Returns every cell with the letter of its kind, whether the Fip can go there, and whether it is hidden there.
    Json grid_state() const {
        Json cells = Json::array();
        for (int i = 0; i < CELLS; i++) {
            const Cell cell = cell_of(i);
            const CellKind kind = run.kitchen.at(cell);
            const bool can_enter = run.kitchen.fip_can_enter(cell) && cell != run.resting_spoon_cell();
            cells.push_back({{"c", cell.x},
                             {"r", cell.y},
                             {"k", std::string(1, char(kind))},
                             {"walk", can_enter || kind == CellKind::treat},
                             {"hide", hides_fip(kind)}});
        }
        return {{"nc", COLS},
                {"nr", ROWS},
                {"cells", cells},
                {"stepDur", 1 / Fip::WALK_SPEED},
                {"hopDur", Fip::HOP_SECONDS}};
    }

    Json forecast_state(double seconds, double interval) const {
        Json forecasts = Json::array();
        for (const auto& [visible_cells, human_cell] : run.forecast(seconds, interval))
            forecasts.push_back({{"seen", json_cells(visible_cells)}, {"hc", json_pair(human_cell)}});
        return forecasts;
    }

    // Adds the operations that only this game has:
    //   grid                             returns what each cell holds
    //   forecast seconds [interval]      returns what the human will see, and where it will be
    //   cellXY column row                returns the middle of a cell on the stage
    //   cell_client column row           returns where to touch a cell, in view units
    //   tap_cell column row [finger]     taps a cell
    //   dbg_noise column row             makes a packet of crisps crinkle on a cell
    //   dbg_place column row             puts the Fip on a cell
    void add_kitchen_operations() {
        const auto cell = [](const Arguments& a) { return Cell{a.integer(0, -1), a.integer(1, -1)}; };
        operations.add("grid", [this] { return grid_state(); });
        operations.add("forecast", [this](const Arguments& a) {
            const double seconds = std::clamp(a.number(0), 0.0, 60.0);
            const double interval = std::clamp(a.number(1, 0.1), 0.01, 1.0);
            return forecast_state(seconds, interval);
        });
        operations.add("cellXY", [cell](const Arguments& a) { return json_pair(middle_of(cell(a))); });
        operations.add("cell_client", [this, cell](const Arguments& a) {
            return view_point(middle_of(cell(a)) + Vec2{0, 6});
        });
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
