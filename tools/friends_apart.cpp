// friends_apart [--from SEED] [--games N] [--jobs N] [--minutes N] [--players N]: is anybody shut out of
// play? Friends go about in each new world, on foot and in whatever stands about. Each wants somewhere of his
// own and tries another way where none leads on; two insist, and now and then one is away. Nothing kills
// them. Names whoever gets nowhere for 20 seconds though he tries, and leaves a scene for the playtest that
// ends there. And it tells how long they were under what lies on the screen, and had to wait at its edge.
#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <optional>

#include "effects/world_view.h"
#include "engine/input.h"
#include "game/playtest/things.h"
#include "game/playtest/words.h"
#include "many_games.h"
#include "outlook.h"
#include "people/human.h"
#include "people/wanted.h"
#include "players/hud.h"
#include "quests/quests.h"
#include "vehicles/heli.h"
#include "vehicles/vehicle.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"

namespace {

// Time is counted in game steps, 60 to the second, so too_long is 20 * 60 = 1200 of them.
constexpr int second = 60, too_long = 20 * second;
int minutes = 3, friends = 4;

// What happens, as lines of a scene: the same seed and lines give the same game.
class Recorder {
public:
    explicit Recorder(int seed) {
        lines = "seed " + std::to_string(seed) + "\nplayers " + std::to_string(friends);
        for (int slot = 0; slot < friends; ++slot) lines += " pad";
        lines += "\nimmortal\nstart world\n";
    }
    // Each step of the game has to go through here, or the counts in the scene no longer fit.
    // Health is filled up after the step, for whatever body the player has by then, a vehicle as
    // well.
    void step() {
        ++passed;
        game_step();
        for (const Player& player : players())
            if (GameObject* body = get(player.obj)) body->hp = 1e6;
    }
    // Quiet steps are gathered and written as one line before the next event: ten of them and a
    // press give "step 10" and then the press. Events of the same step follow without a count
    // between them.
    void tell(const std::string& line) {
        if (passed > 0) lines += "step " + std::to_string(passed) + "\n";
        passed = 0;
        lines += line + "\n";
    }
    // The line is written before the command runs, and Absent is swallowed, so the attempt stands
    // in the scene even where nothing came of it.
    template <class Command>
    void run(const std::string& name, const std::string& rest, const Command& command) {
        tell("try " + name + " " + rest);
        try {
            Words words(rest);
            command(words);
        } catch (const Absent&) {
        }
    }
    void save(const std::string& file) {
        tell("picture shut_out");
        std::ofstream(file) << lines;
    }

private:
    std::string lines;
    int passed = -1;  // `start` takes the first one
};

// One friend at one pad. play() asks decide() every few steps; that picks one way to act, and
// hold() and push() pass on what has changed, to the scene and the game alike. All friends draw
// from the same Chance, so the order in which they are asked is part of what a seed means.
class Friend {
public:
    Friend(int slot, Chance& chance, Recorder& scene) : pad(slot), chance(chance), scene(scene) {}

    // True while he tries to get somewhere. Who has stayed too long takes any way there is.
    bool decide(int steps, int stayed) {
        const GameObject* body = get_alive(players()[pad].obj);
        away = std::max(0, away - steps);
        if (!body || away > 0) {
            let_go();
            return false;
        }
        // With 6 steps between decisions this is one in 600, about once a minute. He is then away
        // for 10 to 39 seconds.
        if (chance.one_in(60 * second / steps)) away = (10 + chance.below(30)) * second;
        const double way = point_distance(body->position(), goal);
        // To come nearer by 20 px or less is no progress: from a nearest of 500, 485 leaves
        // in_vain running, and 479 sets it back to 0.
        if (way < nearest - 20) {
            nearest = way;
            in_vain = 0;
        }
        in_vain += steps;
        // patience begins at 0, so the very first decision already counts as giving up, and
        // chooses a goal.
        if (way < 150 || in_vain > patience) choose_goal(body->position(), in_vain > patience);
        // The order matters: an open menu goes before all else, and the helicopter is asked for
        // before vehicles in general, so that landing wins over driving.
        if (hud()[pad].hudMenuG != HudMenu::none)
            close_menu();
        else if (stayed > 10 * second && !insists() && !is<objVehiclePar>(*body))
            take_any_way(body->position());
        else if (is<objHeli>(*body) && (gets_out || stayed > 5 * second))
            land();
        else if (is<objVehiclePar>(*body))
            drive(*body, stayed);
        else
            walk(*body);
        // An odd slot never counts as trying, so only the even ones can be found shut out. True
        // also means that he has a living body, which play() relies on.
        return !insists();
    }

private:
    int pad;
    Chance& chance;
    Recorder& scene;
    Vec2 goal, was;
    double nearest = 0, turned = 0;
    int in_vain = 0, patience = 0, away = 0;
    bool gets_out = false;
    std::array<bool, 32> down{};
    std::array<int, 2> stick{};

    bool insists() const { return pad % 2 == 1; }  // and keeps the picture where it is
    // Who gets nowhere goes to a friend.
    void choose_goal(Vec2 from, bool gave_up) {
        // The draw may hit himself, somebody dead or somebody close by. Then the goal is a random
        // point 300 to 2799 px away, as it is for who has not given up.
        const GameObject* other = get_alive(players()[chance.below(friends)].obj);
        goal = gave_up && other && point_distance(other->position(), from) > 200
                   ? other->position()
                   : from + polar(300 + chance.below(2500), chance.below(360));
        gets_out = gave_up;
        nearest = point_distance(from, goal);
        in_vain = 0;
        patience = (insists() ? 40 : 2 + chance.below(4)) * second;
    }
    std::string name() const { return "pad " + std::to_string(pad) + " "; }
    void hold(int button, const char* letter, bool pressed) {
        bool& was = down[static_cast<std::size_t>(button - gp::face1)];
        // Decisions come ten times a second. Without this the scene would fill with presses that
        // change nothing.
        if (was == pressed) return;
        was = pressed;
        scene.tell(name() + (pressed ? "hold " : "release ") + letter);
        input_gamepad_button(pad, button, pressed);
    }
    void push(Vec2 way) {
        // Rounded to tenths first, so that the game gets the very value the scene holds: 0.707
        // becomes 7 and is sent as 0.7. Smaller changes of direction are not sent at all.
        const std::array<int, 2> now{static_cast<int>(std::lround(way.x * 10)),
                                     static_cast<int>(std::lround(way.y * 10))};
        if (now == stick) return;
        stick = now;
        scene.tell(name() + "stick left " + std::to_string(now[0] / 10.0) + " " +
                   std::to_string(now[1] / 10.0));
        input_gamepad_axis(pad, gp::axislh, now[0] / 10.0);
        input_gamepad_axis(pad, gp::axislv, now[1] / 10.0);
    }
    void let_go() {
        push({});
        hold(gp::face1, "a", false);
        hold(gp::face2, "b", false);
        hold(gp::face3, "x", false);
        hold(gp::stickl, "stickl", false);
        hold(gp::shoulderr, "rb", false);
    }

    void close_menu() {
        let_go();
        hold(gp::face2, "b", chance.one_in(4));
    }
    void take_any_way(Vec2 from) {
        // Less than 3 px since the last call means that something holds him, and one of eight
        // directions is drawn. Otherwise he keeps the one he has.
        if (point_distance(from, was) < 3) turned = chance.below(8) * 45;
        was = from;
        let_go();
        push(polar(1, turned));
        hold(gp::stickl, "stickl", chance.one_in(10));
    }
    void land() {
        let_go();
        hold(gp::face2, "b", true);
    }

    // Straight there; round what stops him, and over it.
    void walk(const GameObject& body) {
        // Half a second without progress. From then on he may swerve by up to 135 degrees to
        // either side of the goal, until he gets nearer again.
        const bool stopped = in_vain > second / 2;
        if (!stopped) turned = 0;
        if (stopped && chance.one_in(6)) turned = chance.below(7) * 45 - 135;
        push(polar(1, point_direction(body.position(), goal) + turned));
        const bool by_car = body.collision_circle<objVehiclePar>(body.x, body.y, 90);
        // down[0] is this same button: if it went down at the last decision it comes up now, so a
        // press lasts one decision.
        hold(gp::face1, "a", by_car && !down[0] && chance.one_in(12));
        hold(gp::face2, "b", false);
        hold(gp::face3, "x", false);
        hold(gp::stickl, "stickl", stopped && chance.one_in(4));
        hold(gp::shoulderr, "rb", chance.one_in(300));
    }

    // Backs off what stops him, and gets out in the end.
    void drive(const GameObject& body, int stayed) {
        const double turn = angle_difference(point_direction(body.position(), goal), body.image_angle);
        // Once stuck for over a second he changes about by the second: back until 2, forward until
        // 3, back until 4. The steering is mirrored meanwhile, so that the nose still turns
        // towards the goal.
        const bool back = in_vain > second && in_vain / second % 2 == 1;
        push({clamp(turn / -30, -1, 1) * (back ? -1 : 1), 0});
        hold(gp::face1, "a", !back);
        hold(gp::face3, "x", back);
        hold(gp::stickl, "stickl", false);
        hold(gp::face2, "b",
             !down[1] && (stayed > 10 * second || (in_vain > 2 * second && chance.one_in(20))));
    }
};

// What lies over somebody for longer than a moment.
constexpr const char* covers[] = {"a panel", "the map and its signs", "the quest's card", "stars"};
struct Seen {
    Outlook outlook;
    std::array<int, std::size(covers)> under{};
};

// cover is the place in covers, so both must keep the same order. The friends share one picture,
// hence everybody's panel and stars are tried, not just his own.
bool is_under(std::size_t cover, Vec2 at) {
    constexpr double figure = 20;
    const auto lies = [at](const Rect& place) { return place.grown(figure).contains(at); };
    const auto on_disc = [at](Vec2 middle, double radius) {
        return point_distance(at, middle) < radius + figure;
    };
    bool found = false;
    for (int slot = 0; slot < friends; ++slot) {
        const int count = wanted().notorAm[static_cast<std::size_t>(slot)];
        found |= cover == 0 && hud()[slot].hudMenu == HudMenu::none && lies(hud().panel_on_screen(slot));
        found |= cover == 3 && count > 0 && lies(hud()[slot].stars_on_screen(count));
    }
    if (cover == 1)
        for (const ObjectiveSign& sign : objective_signs()) found |= on_disc(sign.at, 32);
    return found || (cover == 1 && on_disc(minimap_middle, minimap_radius)) ||
           (cover == 2 && gt(quests().card.black, 0) && lies(Quests::Card::place));
}

class Watch {
public:
    void look(Seen& seen) {
        seen.outlook.look();
        for (int slot = 0; slot < friends; ++slot) {
            const GameObject* body = get_alive(players()[slot].obj);
            if (!body || !players()[slot].is_followed()) continue;
            const Vec2 at = world_view().on_screen(body->position());
            for (std::size_t cover = 0; cover < std::size(covers); ++cover) {
                // Steps in a row. Those after the first 60 count: 90 steps under a panel add 30,
                // and a second or less adds nothing.
                int& since = under[static_cast<std::size_t>(slot)][cover];
                since = is_under(cover, at) ? since + 1 : 0;
                seen.under[cover] += since > second;
            }
        }
    }

private:
    std::array<std::array<int, std::size(covers)>, maxPlayers> under{};
};

// steps tells how the game went: -1 if it broke off, 0 if nobody was shut out, and from too_long
// up how long the player got nowhere. Players count from 1 here.
struct ShutOut {
    int steps = 0, player = 0;  // the first one, and for how long
    double x = 0, y = 0;
    char body[32] = "";
    Seen seen;
};

void go_elsewhere(Chance& chance, Recorder& scene) {
    constexpr const char* districts[] = {"bio_city",        "bio_rich",   "bio_suburb", "bio_industry",
                                         "bio_ruined_city", "bio_forest", "bio_farm",   "bio_swamp"};
    constexpr const char* vehicles[] = {"car_adel", "car_lorry", "mc_moto", "objMech", "heli_normo"};
    if (chance.one_in(5))
        scene.run("look", chance.of({"boat_jet", "boat_shoss"}), look);
    else
        scene.run("look", std::string(chance.of(districts)) + " " + std::to_string(chance.below(20)), look);
    for (int count = chance.below(3); count > 0; --count)
        scene.run("put", std::string(chance.of(vehicles)) + " " + std::to_string(100 + 150 * count) + " 60",
                  put);
}

ShutOut play(int seed, const std::string& folder) {
    Chance chance(static_cast<unsigned>(seed));
    Recorder scene(seed);
    // Chance drives the friends and this the game. Both hang on the seed, so that a game can be
    // had again.
    random_fix(seed);
    while (input_gamepad_connect() >= 0) continue;
    std::vector<int> pads{0, 1, 2, 3};
    pads.resize(static_cast<std::size_t>(friends));
    choose_players(pads);
    start_game("world");
    scene.step();
    for (int left = 60 * second; left > 0 && !game_flow().spawned; --left) scene.step();
    std::vector<Friend> all;
    for (int slot = 0; slot < friends; ++slot) all.emplace_back(slot, chance, scene);
    struct Stay {
        Vec2 at;
        int steps = 0;
    };
    std::array<Stay, maxPlayers> stays;
    Watch watch;
    ShutOut found;
    // He decides every 6 steps, and who is more than 150 px from where his stay began has got
    // somewhere.
    constexpr int each = 6, enough = 150;
    for (int step = 0; step < minutes * 60 * second; step += each) {
        // 45 seconds are a whole number of 6-step turns, so the moment is not stepped over. It
        // comes at step 0 too: three minutes see four places.
        if (step % (45 * second) == 0) go_elsewhere(chance, scene);
        for (int slot = 0; slot < friends; ++slot) {
            Stay& stay = stays[static_cast<std::size_t>(slot)];
            const bool tries = all[static_cast<std::size_t>(slot)].decide(each, stay.steps);
            const GameObject* body = get_alive(players()[slot].obj);
            // tries has to be asked first, as body may be null without it. For who insists the
            // stay begins anew every time, so he never brings more than 6 steps to decide().
            if (!tries || point_distance(body->position(), stay.at) > enough) {
                // The game goes on after somebody is found, to learn how long it lasts, and ends
                // here once such a stay is over.
                if (stay.steps >= too_long) return found;
                stay = {body ? body->position() : Vec2{}};
            }
            stay.steps += each;
            if (!tries || stay.steps < too_long || (found.steps > 0 && found.player != slot + 1)) continue;
            if (found.steps == 0) scene.save(folder + std::to_string(seed) + ".txt");
            found = {stay.steps, slot + 1, body->x, body->y, "", found.seen};
            std::snprintf(found.body, sizeof found.body, "%s", std::string(body->object_name()).c_str());
        }
        for (int i = 0; i < each; ++i) {
            scene.step();
            watch.look(found.seen);
        }
    }
    return found;
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "apart");
    minutes = number_after("--minutes", minutes, {argv + 1, argv + argc});
    friends = number_after("--players", friends, {argv + 1, argv + argc});
    const std::string folder = program_data_folder() + "../apart/";
    std::filesystem::create_directories(folder);
    int number = all.first, shut_out = 0;
    Seen seen;
    for (const ShutOut& one : all.play(ShutOut{-1}, [&](int seed) { return play(seed, folder); })) {
        if (one.steps < 0) std::printf("%d broke off\n", number);
        if (one.steps >= too_long)
            std::printf("%d: player %d got nowhere for %d seconds, %s at %.0f, %.0f\n", number, one.player,
                        one.steps / second, one.body, one.x, one.y);
        // A game that broke off counts as well, and so makes the program return 1.
        shut_out += one.steps < 0 || one.steps >= too_long;
        ++number;
        seen.outlook.add(one.seen.outlook);
        for (std::size_t i = 0; i < std::size(covers); ++i) seen.under[i] += one.seen.under[i];
    }
    seen.outlook.tell();
    for (std::size_t i = 0; i < std::size(covers); ++i)
        std::printf("%s under %s for %.2f%%", i > 0 ? "," : "each is", covers[i],
                    seen.outlook.share(seen.under[i]));
    std::printf("\n");
    std::printf("%d of %d games shut somebody out\n", shut_out, all.games);
    return shut_out > 0 ? 1 : 0;
}
