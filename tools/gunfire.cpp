// gunfire [--from SEED] [--games N] [--jobs N] [ROW ...]: who runs and who drives away from shots in the
// streets of new worlds, and when is it there as before?
#include <array>
#include <cmath>
#include <cstdio>
#include <map>

#include "effects/world_view.h"
#include "fighter.h"
#include "keys_player.h"
#include "many_games.h"
#include "people/human_weapons.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "vehicles/vehicle.h"
#include "world/grid.h"

namespace {

struct Shooting {
    const char *name, *words;
    bool hunted;  // by two officers, who can't kill him
};
constexpr Shooting shootings[] = {{"gunfight", "He fires for a minute", false},
                                  {"battle", "Two officers fight him for a minute", true}};

struct Phase {
    const char* words;
    int from, to;  // seconds
};
// The end second is not counted. Ten seconds from the start of play() and second 0, with the first
// shot, belong to no phase: "first 10 s" holds the nine looks of seconds 1 to 9, which is also
// what mean() divides by.
constexpr Phase phases[] = {{"before", -15, 0},     {"first 10 s", 1, 10}, {"then", 10, 60},
                            {"10 s after", 60, 70}, {"next 20 s", 70, 90}, {"next 30 s", 90, 120}};

// In the picture, in all seconds.
struct Street {
    // Sums over looks, so somebody in view for five seconds counts five times until tell() takes
    // the mean. held_up is a part of run, and close a part of drive and stand together.
    int run = 0, stay = 0, held_up = 0;  // passers-by; of those who run, who get nowhere
    int drive = 0, stand = 0, left = 0;  // cars in the lanes; those that their drivers have left
    int close = 0;                       // driven ones within 350 px of him
    void operator+=(const Street& other) {
        run += other.run, stay += other.stay, held_up += other.held_up;
        drive += other.drive, stand += other.stand, left += other.left, close += other.close;
    }
};
using Streets = std::array<Street, std::size(phases)>;

bool is_in_lane(Vec2 at) {
    // The smaller offset decides, so that streets along either axis pass: offsets of 100 and 30
    // are in a lane, 100 and 100 are not.
    const Vec2 off = at - Vec2{cell_pos(pos_cell(at.x)), cell_pos(pos_cell(at.y))};
    return world_grid().look_at(at.x, at.y).roadSpr >= 0 && std::min(std::fabs(off.x), std::fabs(off.y)) < 80;
}

class Witness {
public:
    // Speeds come from comparing two looks, so the limits in here are px per second and hold only
    // if the calls are a second apart.
    Street look() {  // once a second
        Street street;
        before = std::exchange(places, {});
        for (const objHuman& one : instances<objHuman>()) {
            // sees() comes last, so that places keeps just those who pass the other tests.
            if (!one.by_ai() || one.police || one.syndi || one.seated() || !gt(one.hp, 0) || !sees(one))
                continue;
            const bool runs = one.aiState == AiState::flee;
            ++(runs ? street.run : street.stay);
            street.held_up += runs && way_of(one) < 40;
        }
        for (const objVehiclePar& car : instances<objVehiclePar>()) {
            if (car.police || !is_in_lane(car.position()) || !sees(car)) continue;
            // A driven car that moved 12 px since the last look stands, one that moved 20 drives.
            // One without an entry from the last look counts as driving.
            ++(car.human.empty() ? street.left : way_of(car) < 20 ? street.stand : street.drive);
            street.close += !car.human.empty() && point_distance(car.position(), me()->position()) < 350;
        }
        return street;
    }

private:
    std::map<Birth, Vec2> places, before;  // a second ago
    bool sees(const GameObject& one) {
        // Noted even outside the picture, so that somebody who comes into it in the next second
        // already has a way to measure.
        places[one.core.birth] = one.position();
        return world_view().rect().contains(one.position());
    }
    double way_of(const GameObject& one) const {
        const auto was = before.find(one.core.birth);
        // Far above both limits: who is new is neither held up nor standing.
        return was == before.end() ? 1000 : point_distance(was->second, one.position());
    }
};

// Needs him on foot, which the loop in play() checks before each call. Step 0 satisfies all three
// intervals, so the aim, the first shot and the officers come at once.
void fight(const Shooting& shooting, int steps) {
    if (steps % second == 0) on_foot()->aimDir = random(360);
    if (steps % 20 == 0) hum_shoot(*on_foot());
    if (!shooting.hunted || steps % (10 * second) != 0) return;
    // Renewed every ten seconds. Officers still there count, so that just the gaps are filled up
    // to two.
    set_stars(*me(), 1);
    while (instance_number<objGov>() < 2) send_officer(free_place(300), human_popo);
}

Streets play(const Shooting& shooting) {
    Streets result{};
    arrive_by_car();
    go_to_town();
    // The zeros stay in the mean, since tell() divides by all.games.
    if (!on_foot()) return result;
    const Vec2 here = me()->position();
    on_foot()->wep = Weapon::assault;
    on_foot()->wepEquip = true;
    on_foot()->equip();
    Witness witness;
    // Starts ten seconds before the first phase: the street settles, and the witness has earlier
    // places to compare with.
    for (int steps = -25 * second; steps < 120 * second && on_foot(); ++steps) {
        // Set anew before each step, so that neither hits, an empty magazine nor a push changes
        // the shooting or its place.
        on_foot()->hp = on_foot()->maxHp;
        on_foot()->ammo = 1000;
        on_foot()->x = here.x, on_foot()->y = here.y;
        if (steps >= 0 && steps < 60 * second) fight(shooting, steps);
        // From here on the street is to calm down by itself, so nothing of the hunt may stay. It
        // happens before pass(), so the look at second 60 is already without officers.
        if (steps == 60 * second) {
            wanted() = {};
            for (objGov& one : instances<objGov>()) instance_destroy(one);
        }
        pass();
        // The step may have ended him, and look() reads his position.
        if (steps % second != 0 || !me()) continue;
        const Street street = witness.look();
        for (std::size_t i = 0; i < std::size(phases); ++i)
            if (steps >= phases[i].from * second && steps < phases[i].to * second) result[i] += street;
    }
    return result;
}

void tell(const Shooting& shooting, const ManyGames& all) {
    std::printf("%s\n", shooting.words);
    const std::vector<Streets> found = all.play(Streets{}, [&] { return play(shooting); });
    for (std::size_t i = 0; i < std::size(phases); ++i) {
        Street sum;
        for (const Streets& one : found) sum += one[i];
        const auto mean = [&](int count) {
            // The 1.0 keeps the division from being whole-numbered. 540 runners counted in 10
            // games over the 9 seconds of "first 10 s" make 6.00 at a time.
            return 1.0 * count / all.games / (phases[i].to - phases[i].from);
        };
        std::printf(
            "    %-12speople: %.2f run (%.2f get nowhere), %.2f don't; cars: %.2f drive, %.2f stand, "
            "%.2f of them close by; %.2f left by their drivers\n",
            phases[i].words, mean(sum.run), mean(sum.held_up), mean(sum.stay), mean(sum.drive),
            mean(sum.stand), mean(sum.close), mean(sum.left));
    }
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "gunfire");
    for (const Shooting& shooting : all.chosen(shootings)) tell(shooting, all);
}
