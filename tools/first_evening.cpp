// first_evening [--from SEED] [--games N] [--jobs N] [PLAYER ...]: how long players live who don't look for
// danger, in the first five minutes of N new worlds, and what kills them. One of them alone, with his last
// hits: --from SEED --games 1.
#include <cmath>
#include <cstdio>
#include <deque>

#include "engine/game_loop.h"
#include "engine/input.h"
#include "keys_player.h"
#include "many_games.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "world/biome.h"
#include "world/grid.h"
#include "world/players.h"

namespace {

constexpr int evening = 300 * second;

// ---- What befalls the player

struct Evening {
    bool dead = false;
    int steps = 0, stars = 0;  // lived, and the most that he ever had
    // Longer text is cut to fit. Five hits of at most 119 characters make 595, so the whole story
    // has room.
    char killer[24] = "", story[700] = "";
};
// The evening being played. It points to a local of play(), so it holds only while that runs.
Evening* now = nullptr;

// The first match wins: a vehicle that belongs to the police counts as police, and as traffic only
// if it belongs to nobody above. The words are literals, so a caller may keep the pointer.
const char* side_of(const GameObject& by) {
    if (by.player >= 0) return "himself";
    if (by.police) return "police";
    if (by.syndi) return "syndicate";
    if (by.vis) return "visitors";
    return is<objVehiclePar>(by) ? "traffic" : "people";
}

// Runs after each step and finds hits by comparing health with that of the step before. tell()
// then hands over what has been gathered.
class Watch {
public:
    void look() {
        // This is the clock of live(): without look() in each step an evening would end only by
        // death.
        ++now->steps;
        const GameObject* body = get(players()[0].obj);
        if (!body) return;
        if (const WantedEntry* entry = wanted().of_player(0)) now->stars = std::max(now->stars, entry->level);
        const objHuman* person = as<objHuman>(body);
        // Armor is added, or a hit that it takes up would go unseen. A car has none.
        const double health = body->hp + (person ? person->armor : 0);
        constexpr double fire = 0.1;  // costs less in a step
        // Only the same body is compared. Getting into a car swaps his health for that of the car,
        // which is no hit.
        if (last == body && health < before - fire) note(*body, before - health);
        last = body;
        before = health;
    }
    void tell(Evening& result) const {
        std::snprintf(result.killer, sizeof result.killer, "%s", killer);
        std::string all;
        for (const std::string& hit : hits) all += hit;
        std::snprintf(result.story, sizeof result.story, "%s", all.c_str());
    }

private:
    Ref<const GameObject> last;
    double before = 0;
    const char* killer = "a blast";
    int hit_at = 0;
    std::deque<std::string> hits;

    // Cars blow up for nobody: who hurt him shortly before has done it.
    void note(const GameObject& body, double damage) {
        const GameObject* by = get(body.shooter);
        // With police as the last to hit him at 40 s, a blast from nobody at 55 s is still put
        // down to them. If the next one comes at 80 s, 25 s after the last hit, it is a blast and
        // nothing more. Hits by nobody renew the time, too.
        if (by)
            killer = side_of(*by);
        else if (now->steps - hit_at > 20 * second)
            killer = "a blast";
        hit_at = now->steps;
        const Biome* place = world_grid().look_at(body.x, body.y).biome;
        char words[120];
        // Health now plus damage gives the health before the hit, if he wears no armor: 9 left
        // after a loss of 3 reads 3.0 of 12.0.
        std::snprintf(words, sizeof words, "        %3d s, %s: %.1f of %.1f by %s from %.0f px, %s\n",
                      now->steps / second, as<objHuman>(&body) ? "on foot" : "in a car", damage,
                      body.hp + damage, by ? std::string(by->object_name()).c_str() : "a blast",
                      by ? point_distance(by->position(), body.position()) : 0,
                      place ? std::string(place->name).c_str() : "");
        hits.push_back(words);
        if (hits.size() > 5) hits.pop_front();
    }
};
// Global, since the lambda that play() gives to watch_steps() captures nothing.
Watch watch;

// False once life or the evening is over.
bool live(int steps = 1) {
    while (steps-- > 0 && me() && now->steps < evening) pass();
    // Players have to stop at false, as me() may be null from then on.
    return me() && now->steps < evening;
}

// ---- Players

void shoot() {
    input_mouse_move(random(1920), random(1080));
    input_mouse_button(mb_left, true);
    live(20);
    input_mouse_button(mb_left, false);
}

// Runs, drives and shoots wherever his fingers fall.
void aimless() {
    for (bool goes_on = true; goes_on;) {
        for (const char key : {'W', 'A', 'S', 'D'}) hold(key, false);
        // Two draws from four keys: of 16 pairs 8 go diagonally, 4 straight on, and 4 press
        // against each other.
        hold(choose('W', 'A', 'S', 'D'));
        hold(choose('W', 'A', 'S', 'D'));
        hold(vk::shift, choose(true, false));
        goes_on = live(20 + irandom(100));
        if (irandom(2) == 0) tap('E');
        if (irandom(4) == 0) shoot();
    }
}

// Stands and reads.
void stands() { live(evening); }

// Walks from street to street, and away from enemies.
void walks() {
    Walker legs;
    while (live()) {
        // Looked up anew for each goal, since enemies come and go.
        const std::vector<const GameObject*> enemies = enemies_in_sight();
        Vec2 best;
        // Stays below zero if none of the twelve tries finds a street outside the syndicate's
        // ground; then the next step tries again.
        double most = -1;
        for (int tries = 0; tries < 12; ++tries) {
            const Vec2 far = me()->position() + polar(random_range(400, 1200), random(360));
            const CellIndex to = get_nearest_road(far.x, far.y, 20);
            if (to.i < 0 || world_grid().at(to.i, to.j).syndi) continue;
            const Vec2 place =
                Vec2{cell_pos(to.i), cell_pos(to.j)} + Vec2{choose(118.0, -118.0), choose(118.0, -118.0)};
            // The room of a place is the distance to its nearest enemy, at most 2000. With no
            // enemy about, all places are equal and the first one is kept.
            double room = 2000;
            for (const GameObject* enemy : enemies)
                room = std::min(room, point_distance(enemy->position(), place));
            if (room > most) most = room, best = place;
        }
        if (most < 0) continue;
        // He has 20 seconds to get there, and looks round every 30 steps: more enemies than at the
        // start call for a new goal. Once steps have passed, only the size of the list may be
        // used, as those it points to may be gone.
        for (int steps = 0; steps < 20 * second && live() && !legs.go(best, 60); ++steps)
            if (steps % 30 == 29 && enemies_in_sight().size() > enemies.size()) break;
        if (enemies_in_sight().empty()) legs.stop(), live(2 * second);
    }
}

// Takes the nearest car, and drives about by road.
void drives() {
    Driver wheel;
    Walker legs;
    while (live()) {
        // Also when he has lost his car on the way. The driver starts afresh, so that nothing
        // remembered from the old car steers the new one.
        if (!at_wheel()) {
            take_car(20 * second, any_car);
            wheel = {};
            continue;
        }
        // Below 30 % he brakes step by step, and gets out only when the car has all but stopped.
        if (at_wheel()->hp < at_wheel()->maxHp * 0.3) {
            wheel.brake();
            if (std::fabs(at_wheel()->spd) > 0.5) continue;
            // Kept before he gets out, because at_wheel() no longer gives him the car after that.
            const Vec2 wreck = at_wheel()->position();
            get_out();
            // The goal lies 300 pixels ahead of him and moves along, so he keeps going until he is
            // 250 pixels from the wreck.
            while (live() && point_distance(me()->position(), wreck) < 250)  // it may blow up
                legs.go(me()->position() + polar(300, point_direction(wreck, me()->position())), 40);
            legs.stop();
            continue;
        }
        wheel.roam();
    }
}

// ---- The table

struct Row {
    const char *name, *words;
    void (*play)();
};
constexpr Row rows[] = {
    {"stands", "who stands and reads", stands},
    {"walks", "who walks from street to street", walks},
    {"drives", "who takes cars and drives about", drives},
    {"aimless", "who presses keys by chance", aimless},
};

Evening play(const Row& row) {
    Evening result;
    // Has to be set before the watch starts, since look() writes through it in each step. The
    // arrival comes before the watch, so it costs none of the five minutes.
    now = &result;
    arrive_by_car();
    watch_steps([] { watch.look(); });
    row.play();
    result.dead = !me();
    watch.tell(result);
    return result;
}

void tell(const Row& row, const ManyGames& all) {
    const std::vector<Evening> found = all.play(Evening{}, [&row] { return play(row); });
    int dead = 0, wanted = 0;
    for (const Evening& one : found) dead += one.dead, wanted += one.stars > 0;
    std::printf("%-34s %d of %d die, %d are ever wanted\n", row.words, dead, all.games, wanted);
    // Survivors give an empty word, the dead their killer.
    all.tell_ends(found, [](const Evening& one) { return one.dead ? std::string("by ") + one.killer : ""; });
    if (all.games == 1 && dead > 0) std::printf("%s", found[0].story);
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "evenings");
    for (const Row& row : all.chosen(rows)) tell(row, all);
}
