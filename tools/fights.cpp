// fights [--from SEED] [--games N] [--jobs N] [FIGHT ...]: who wins against officers in the yard, by mouse,
// by gamepad, and by gamepad with the aim locked? And how many of the officers' shots come from outside the
// picture?
#include <cmath>
#include <cstdio>
#include <cstring>

#include "combat/bullets.h"
#include "combat/firing.h"
#include "effects/world_view.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/view.h"
#include "keys_player.h"
#include "many_games.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "vehicles/kinds.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"

namespace {

struct Fight {
    const char *name, *words;
    int officers;
    double distance;      // 0: anywhere in the picture
    bool drawn;           // the weapon, or he only clicks
    bool runs;            // to and fro
    bool parked = false;  // a car, behind his back
};
constexpr Fight fights[] = {
    {"clicks1", "only clicks and runs, 1 officer", 1, 0, false, true},
    {"clicks2", "only clicks and runs, 2 officers", 2, 0, false, true},
    {"clicks4", "only clicks and runs, 4 officers", 4, 0, false, true},
    {"near", "stands, 1 officer at 200 px", 1, 200, true, false},
    {"far", "stands, 1 officer at 350 px", 1, 350, true, false},
    {"edge", "stands, 1 officer at 480 px", 1, 480, true, false},
    {"two", "runs, weapon drawn, 2 officers", 2, 0, true, true},
    {"car", "stands, 1 officer at 350 px, a car behind", 1, 350, true, false, true},
};

enum class Hand : unsigned char { mouse, stick, lock };
constexpr const char* name_of(Hand hand) {
    return hand == Hand::mouse ? "mouse" : hand == Hand::stick ? "stick" : "locked";
}

struct Result {
    bool won = false;
    double health = 0;
    int shots = 0, unseen = 0;     // of the officers, and from outside the picture
    int fighting = 0, moving = 0;  // steps of theirs
};

// ---- The player's hands. They react late, and never aim quite well.

class Player {
public:
    explicit Player(Hand device) : hand(device) {
        if (hand == Hand::mouse) return;
        input_gamepad_connect();
        players()[0].device = Device::gamepad;
        players()[0].pad = 0;
    }

    void fight(const GameObject* enemy) {
        constexpr int reaction = 15;
        watched = enemy && get(foe) == enemy ? watched + 1 : 0;
        foe = Ref<const GameObject>();
        if (enemy) foe = *enemy;
        const bool shoots = watched >= reaction;
        if (shoots) point_at(enemy->position());
        const bool down = shoots && watched % 8 < 4;
        if (hand == Hand::mouse) return input_mouse_button(mb_left, down);
        input_gamepad_button(0, gp::shoulderr, down);
        if (hand == Hand::lock) input_gamepad_button(0, gp::shoulderl, shoots);
    }

    void run_about(Vec2 home) {
        if (--straight <= 0) {
            straight = 40 + irandom(60);
            const Vec2 here = me()->position();
            const bool far = point_distance(here, home) > 200;
            way = far ? std::round(point_direction(here, home) / 90) * 90 : choose(0, 90, 180, 270);
        }
        const Vec2 push = lxy(way);
        if (hand == Hand::mouse) {
            hold('D', push.x > 0.5), hold('A', push.x < -0.5), hold('S', push.y > 0.5),
                hold('W', push.y < -0.5);
            return hold(vk::shift);
        }
        input_gamepad_axis(0, gp::axislh, push.x);
        input_gamepad_axis(0, gp::axislv, push.y);
        clicks = !clicks && on_foot() && !on_foot()->run;
        input_gamepad_button(0, gp::stickl, clicks);
    }

private:
    Hand hand;
    Ref<const GameObject> foe;
    int watched = 0, steady = 0, straight = 0;
    Vec2 slip;        // of the mouse, in pixels
    double turn = 0;  // of the thumb, in degrees
    double way = 0;
    bool clicks = false;

    void point_at(Vec2 at) {
        if (--steady <= 0) {
            steady = 15 + irandom(20);
            slip = polar(random(12), random(360));
            turn = random_range(-4, 4);
        }
        if (hand == Hand::mouse) {
            const Vec2 place = at + slip - Vec2{camera_get_view_x(), camera_get_view_y()};
            return input_mouse_move(place.x / camera_get_view_width() * gui_width,
                                    place.y / camera_get_view_height() * gui_height);
        }
        const Vec2 push = lxy(wrap_angle(point_direction(me()->position(), at) + turn));
        input_gamepad_axis(0, gp::axisrh, push.x);
        input_gamepad_axis(0, gp::axisrv, push.y);
    }
};

// ---- The officers

Vec2 free_place(double distance) {
    for (int tries = 0;; ++tries) {
        const double way = distance > 0 ? distance : random_range(300, 550);
        const Vec2 at = me()->position() + polar(way, random(360));
        const bool taken =
            world_grid().look_at(at.x, at.y).water || collision_circle<objAllPar>(at.x, at.y, 24);
        if (!taken || tries > 300) return at;
    }
}

void send_officer(Vec2 at) {
    auto& officer = instance_create<objGov>(at.x, at.y);
    human_extract(officer, new_human(human_popo));
    officer.aiState = AiState::soldier;
    officer.chassiDir = officer.headDir = officer.aimDir = point_direction(at, me()->position());
    officer.destOutsideView = false;
}

const GameObject* nearest_officer(bool in_picture) {
    const objGov* nearest = nullptr;
    const auto way = [](const objGov& one) { return point_distance(one.position(), me()->position()); };
    for (const objGov& one : instances<objGov>())
        if (gt(one.hp, 0) && (!in_picture || world_view().rect().contains(one.position())) &&
            (!nearest || way(one) < way(*nearest)))
            nearest = &one;
    return nearest;
}

// What they did since the last call.
void watch_officers(Result& result) {
    for (const objGov& one : instances<objGov>())
        if (one.soldier.sees && gt(one.hp, 0)) {
            ++result.fighting;
            result.moving += gt(point_distance(0, 0, one.hs, one.vs), 0.5);
        }
    static Birth last = 0;
    const Birth from = std::exchange(last, next_birth());
    for (const objBulletPar& shot : instances<objBulletPar>()) {
        const GameObject* by = get(shot.shooter);
        if (shot.core.birth < from || !by || !by->police) continue;
        ++result.shots;
        result.unseen += !world_view().rect().contains(by->position());
    }
}

// ---- A fight

Result play(const Fight& fight, Hand hand) {
    Result result;
    input_reset();
    session().emptyStreets = true;
    start_game("yard");
    for (int steps = 0; steps < 60 * second && !on_foot(); ++steps) game_step();
    if (!on_foot()) return result;
    Player player(hand);
    on_foot()->wepEquip = fight.drawn;
    on_foot()->equip();
    pass(5);
    set_stars(*me(), 1);
    const Vec2 home = me()->position();
    for (int i = 0; i < fight.officers; ++i) send_officer(free_place(fight.distance));
    if (fight.parked) {
        const double behind = point_direction(nearest_officer(false)->position(), home);
        put_vehicle(car_taxi, home + polar(80, behind), 0);
    }
    watch_officers(result);
    for (int steps = 0; steps < 60 * second && me() && nearest_officer(false); ++steps) {
        player.fight(nearest_officer(true));
        if (fight.runs) player.run_about(home);
        pass();
        watch_officers(result);
    }
    result.won = me() && !nearest_officer(false);
    if (me()) result.health = me()->hp;
    return result;
}

void tell(const Fight& fight, const ManyGames& all) {
    std::printf("%-44s", fight.words);
    Result sum;
    for (const Hand hand : {Hand::mouse, Hand::stick, Hand::lock}) {
        int won = 0;
        double health = 0;
        for (const Result& one : all.play(Result{}, [&] { return play(fight, hand); }))
            won += one.won, health += one.health, sum.shots += one.shots, sum.unseen += one.unseen,
                sum.fighting += one.fighting, sum.moving += one.moving;
        std::printf("%s %3.0f %% / %4.1f   ", name_of(hand), 100.0 * won / all.games, health / all.games);
    }
    std::printf("%d of %d, %.0f %%\n", sum.unseen, sum.shots, 100.0 * sum.moving / std::max(1, sum.fighting));
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "fought");
    std::printf(
        "Fights won / health left of 15; officers' shots from outside the picture, steps in which they "
        "move\n");
    for (const Fight& fight : all.chosen(fights)) tell(fight, all);
}
