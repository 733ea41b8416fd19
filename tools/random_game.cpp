/*
 * Writes a random game as a list of text commands, such as "hold w" or "step 20". A Game does all
 * of it in its constructor: header lines, a start, then rounds of either some small random input
 * or a whole aim until the steps are used up, and two closing lines. Every line goes through
 * add(), and all time through wait(), which keeps the two counters that steer the main loop. The
 * choices come from one Chance made from the seed, so an extra draw anywhere shifts those after
 * it. Keys and sticks stay held from one round to the next unless a later line lets go.
 */
#include "random_game.h"

#include "chance.h"

namespace {

constexpr const char* ways[] = {"w", "a", "s", "d"};
// Repeats in these tables are weights: "e" fills 3 of the 25 places here, "r" only one.
constexpr const char* keys[] = {
    "w", "a", "s", "d", "shift", "e",     "e",      "e",      "q",      "r",      "f",       "space",    "1",
    "2", "3", "z", "x", "c",     "enter", "escape", "mouse1", "mouse1", "mouse2", "wheelup", "wheeldown"};
constexpr const char* menu_keys[] = {"w", "s", "s", "up", "down", "enter", "enter", "e", "mouse1"};
constexpr const char* buttons[] = {"a",    "a",     "b",      "x",      "y",      "lb",
                                   "rb",   "rb",    "lt",     "rt",     "up",     "down",
                                   "left", "right", "stickl", "stickr", "select", "start"};
constexpr const char* verbs[] = {"press", "press", "hold", "release"};
constexpr const char* vehicles[] = {
    "car_oso",    "car_vann",    "car_lorry", "car_adel", "car_trav",   "car_taxi", "car_vus",      "car_lux",
    "car_eraser", "car_vengine", "car_popo",  "car_mili", "car_panzer", "car_ambu", "car_enforcer", "mc_moto",
    "heli_normo", "heli_caryer", "objMech",   "objMech",  "objShip",    "objShip",  "mc_moto"};
// A subset of vehicles, for lean_out().
constexpr const char* with_windows[] = {"car_adel", "car_trav", "car_popo",
                                        "car_ambu", "car_taxi", "car_enforcer"};
constexpr const char* things[] = {"objCivilian",  "objGov",     "objSyndi",     "objVisRunner", "objVisSlime",
                                  "objVisCharge", "objVisLine", "objVisTri",    "objItemWep",   "objWepBox",
                                  "objAmmoBox",   "objItemBox", "objItemTools", "objItemCash",  "objItemWood",
                                  "objItemStone", "objItemCell"};
constexpr const char* sights[] = {"objEventTrigger", "objEventTrigger", "objEventTrigger", "objDigSpot",
                                  "boat_jet",        "boat_shoss",      "bio_city",        "bio_rich",
                                  "bio_suburb",      "bio_industry",    "bio_ruined_city", "bio_syndi",
                                  "bio_forest",      "bio_farm"};
// raze() uses these names both to look and to hurt, so each must suit both commands.
constexpr const char* strongholds[] = {"objVisPearl",         "objVisCrystal",   "objSyndiTower",
                                       "objSyndiTurrStation", "objSyndiElecGen", "objEgg",
                                       "objGigaWorm",         "objBuild",        "objPoliceStation"};
// help() compares with "Taxi", so that spelling has to match there.
constexpr const char* quests[] = {"Race", "Taxi", "Lost", "Escort", "Vehicle"};
constexpr const char* weapons[] = {"Pistol", "Assault", "Repeater", "Rpg",       "Uzi",
                                   "Sniper", "Blaster", "Revolver", "objWepBox", "objWepBox"};
constexpr const char* items[] = {"Grenade", "Syndicard", "Silver",    "Shovel",
                                 "Sonido",  "Bullet",    "Ammunition"};

// What a control is called on a keyboard, and on a gamepad.
struct Key {
    // use() picks one of the two names, depending on who plays and on what device.
    const char *key, *button;
};
// On a gamepad horn and boost share "rt", so letting go of one lets go of the other.
constexpr Key action{"e", "a"}, close{"q", "b"}, build_menu{"z", "up"}, skill_menu{"x", "down"},
    horn{"f", "rt"}, next_item{"3", "right"}, shoot{"mouse1", "rb"}, hook{"mouse2", "lb"},
    boost{"space", "rt"};
// What somebody may tap at any moment; action has two of the nine places, and hook is left out.
constexpr Key in_haste[] = {action, action, close, build_menu, skill_menu, horn, next_item, shoot, boost};

std::string whole(int number) { return std::to_string(number); }

class Game {
public:
    // The last round is never cut short: with 5 steps left, an aim that waits 700 still runs to
    // its end and leaves the count at -695. Rounds that only press something cost no steps, so the
    // number of lines has no fixed limit.
    Game(unsigned seed, int steps) : chance(seed), left(steps) {
        players = 1 + chance.below(4);
        on_pads = chance.one_in(4);
        add("seed " + whole(static_cast<int>(seed)));
        add("hertz " + hertz());
        add("players " + whole(players) + (on_pads ? " pad" : ""));
        begin();
        while (left > 0) {
            if (chance.one_in(10))
                follow_an_aim();
            else
                press_something();
            // Without this check a long row of small inputs could sit in a pause or with nobody
            // alive. An aim can pass 1000 steps by itself, and then the check follows directly
            // after it.
            if (since_check < 1000) continue;
            look_up();
            if (chance.one_in(6)) add("picture seen");
        }
        add("goes_on");
        add("state");
    }
    Scene scene;

private:
    void add(const std::string& line) { scene.push_back(line); }
    // Steps written in any other way would be missing from both counters, and the main loop would
    // run too long and check too late.
    void wait(int steps) {
        add("step " + whole(steps));
        since_check += steps;
        left -= steps;
    }
    std::string hertz() { return chance.of({"60", "60", "30", "144"}); }
    // May name a pad that use() gives to nobody: with two players and a keyboard, use() knows only
    // pad 0, but this can also yield 1.
    std::string pad() { return "pad " + whole(chance.below(players)) + " "; }
    // Draws both offsets from -reach up to reach - 1, so -120 to 119 by default. The three steps
    // let the thing appear before the next command. A reach of 0 would leave nothing to draw from.
    void put(const char* thing, int reach = 120) {
        add(std::string("put ") + thing + " " + whole(chance.below(2 * reach) - reach) + " " +
            whole(chance.below(2 * reach) - reach));
        wait(3);
    }

    // Also called in the middle of a scene, after an aim, so nothing here may rely on being first.
    // The menu takes both branches below: its choices may have started a game, which then gets the
    // long wait as well.
    void begin() {
        const std::string place = chance.of({"world", "world", "world", "yard", "yard", "base", "menu"});
        add("start " + place);
        wait(20);
        if (place == "menu") choose_in_menus();
        if (place != "base" && place != "yard" && !chance.one_in(6)) wait(900);  // most games skip the tour
    }
    void choose_in_menus() {
        for (int choices = 10 + chance.below(30); choices > 0; --choices) {
            // Moves the pointer now and then, so that "mouse1" from menu_keys does not click the
            // same spot each time.
            if (chance.one_in(4))
                add("mouse " + whole(700 + chance.below(520)) + " " + whole(300 + chance.below(500)));
            add(std::string("press ") + chance.of(menu_keys));
            wait(1 + chance.below(60));
        }
    }
    // Out of the pause, with somebody alive.
    void look_up() {
        add("goes_on");
        since_check = 0;
    }

    // ---- By chance

    void press_something() {
        // Three of the nine numbers only let time pass. Verb and key are drawn apart from each
        // other, so a release may come without a hold, and a hold may last into the following
        // rounds.
        switch (chance.below(9)) {
            case 0:
            case 1:
                return add(std::string(chance.of(verbs)) + " " + chance.of(keys));
            case 2:
                return go_somewhere();
            case 3:
                return add("mouse " + whole(chance.below(1920)) + " " + whole(chance.below(1080)));
            case 4:
                return add(pad() + chance.of(verbs) + " " + chance.of(buttons));
            case 5:
                // Each axis is -1, 0 or 1; "0 0" lets the stick go.
                return add(pad() + "stick " + chance.of({"left", "left", "right"}) + " " +
                           whole(chance.below(3) - 1) + " " + whole(chance.below(3) - 1));
            case 6:
                if (chance.one_in(6)) put(chance.of(things));
                return;
            default:
                return wait(1 + chance.below(60));
        }
    }
    // Lets go of all four keys first, since any may still be held from before; otherwise opposite
    // ways could be held together. The new key remains held on return, so callers go on while
    // moving.
    void go_somewhere() {
        for (const char* way : ways) add(std::string("release ") + way);
        add(std::string("hold ") + chance.of(ways));
        wait(20 + chance.below(100));
    }

    // ---- With an aim

    // By the own device of a player.
    void use(const char* verb, int player, Key key) {
        // With a keyboard, player 0 becomes -1 and gets the key, and player 1 gets pad 0. When all
        // are on pads, player 0 has pad 0 and player 1 has pad 1.
        const int number = player - !on_pads;
        add(number < 0 ? std::string(verb) + " " + key.key
                       : "pad " + whole(number) + " " + verb + " " + key.button);
    }
    // Waits 1 to steps afterwards, so steps must be at least 1.
    void tap(Key key, int steps = 3, int player = 0) {
        use("press", player, key);
        wait(1 + chance.below(steps));
    }
    // One after the other, not at once: with four players the last tap comes 3 to 90 steps after
    // the first.
    void all_tap(Key key) {
        for (int player = 0; player < players; ++player) tap(key, 30, player);
    }
    void walk_through_menu(int rows) {
        for (; rows > 0; --rows) {
            if (on_pads)
                add(std::string("pad 0 press ") + chance.of({"left", "right", "up", "down"}));
            else
                add(std::string("press ") + chance.of(ways));
            wait(2);
        }
    }
    // Comes between, whatever somebody is about.
    void interrupt() {
        // Three of the nine numbers tap a key in haste, two hurt a little, and the rest are one
        // each.
        switch (chance.below(9)) {
            case 0:
                return add(pad() + "unplug");
            case 1:
                return add("hertz " + hertz());
            case 2:  // saves the level, which goes on from the file
                add("press f2");
                wait(2);
                add("press p");
                return wait(60);
            case 3:
                add("press escape");
                wait(20);
                return add("press escape");
            case 4:
                return add("try hurt player");
            case 5:
            case 6:
                return add("try hurt player 1");
            default:
                return tap(chance.of(in_haste));
        }
    }
    // Stands in for wait() wherever an aim can bear a disturbance: in one of eight cases something
    // comes between this step of the aim and the next.
    void go_on(int steps) {
        wait(1 + chance.below(steps));
        if (chance.one_in(8)) interrupt();
    }

    void follow_an_aim() {
        // An aim is a fixed order of inputs, which would be lost on a pause or on a dead player.
        look_up();
        add("rich");
        using Aim = void (Game::*)();
        // An aim runs only if it is listed here, and it must take no arguments and return nothing.
        // Seven of them are listed twice and so come up twice as often as the others.
        constexpr Aim aims[] = {
            &Game::build,    &Game::build,    &Game::move_in,     &Game::move_in,  &Game::learn,
            &Game::visit,    &Game::visit,    &Game::dig,         &Game::arm,      &Game::ride,
            &Game::ride,     &Game::hook_up,  &Game::drag,        &Game::help,     &Game::help,
            &Game::raze,     &Game::inherit,  &Game::fall_apart,  &Game::put_down, &Game::save_in_haste,
            &Game::walk_off, &Game::walk_off, &Game::shipwrecked, &Game::lean_out, &Game::lean_out};
        (this->*chance.of(aims))();
        if (chance.one_in(12)) begin();  // another evening
    }
    void build() {
        tap(build_menu, 20);
        walk_through_menu(chance.below(6));
        tap(action);
        for (int turns = chance.below(4); turns > 0; --turns) tap(next_item);
        // Moves between the two taps of action, so the place where the second one lands differs
        // from the first.
        if (chance.one_in(2)) go_somewhere();
        tap(action);
        go_on(60);
        tap(build_menu);
        go_on(600);
    }
    void move_in() {
        tap(build_menu, 20);
        // A fixed way instead of walk_through_menu(), because this aim needs this very entry; it
        // depends on the order of the menu.
        add(on_pads ? "pad 0 press right" : "press d");  // the house
        wait(2);
        tap(action);
        tap(action);
        tap(build_menu);
        go_on(100);
        wait(700);
        add("try look home " + whole(chance.below(3)));
        wait(5);
        // The first half of the condition is needed: the method draws from players - 1, which
        // would be 0 for somebody alone.
        if (players > 1 && chance.one_in(2)) sleep_while_friends_leave();
        for (int choices = 1 + chance.below(6); choices > 0; --choices) {
            all_tap(action);
            go_on(200);
            if (chance.one_in(3)) walk_through_menu(1);
        }
        tap(close);
    }
    // Player 0 taps action to get in, while a friend between 1 and players - 1 taps before, after
    // or both. The friend's early tap turns the later one into the opposite, so both orders get
    // played.
    void sleep_while_friends_leave() {  // or get in, or out
        put(chance.of(vehicles), 150);
        const int friends_number = 1 + chance.below(players - 1);
        if (chance.one_in(2)) tap(action, 90, friends_number);
        tap(action, 90);
        wait(chance.below(90));
        tap(action, 10, friends_number);
        tap(action, 60);
        tap(chance.one_in(2) ? action : close, 60, friends_number);
        wait(200);
    }
    void inherit() {  // what falls out of a wreck
        put("ship", 250);
        if (chance.one_in(3)) tap(action, 90, chance.below(players));
        // Between 100 and 299, so the ship may or may not be finished; the 300 steps leave time
        // for what follows from it.
        add("try hurt objShip " + whole(100 + chance.below(200)));
        wait(300);
        add("try look objMech");
        wait(5);
        tap(action, 100, chance.below(players));
        go_on(200);
    }
    void fall_apart() {  // at both sides of the picture, within a second
        for (const char* way : ways) add(std::string("release ") + way);
        // The key goes one way and the sticks the other, which parts a keyboard player from the
        // friends on pads.
        add("hold a");
        for (int pad = 0; pad < players; ++pad) add("pad " + whole(pad) + " stick left 1 0");
        wait(100 + chance.below(300));
        // One blow for each player, 1 to 60 steps apart, so that the next falls while the last one
        // is still being dealt with.
        for (int player = 0; player < players; ++player) {
            add("try hurt player 2000");
            wait(1 + chance.below(60));
        }
        for (int pad = 0; pad < players; ++pad) add("pad " + whole(pad) + " stick left 0 0");
        wait(500);
    }
    // All who leave share one direction, drawn once, so they pull away from the one who stays
    // together. If both axes come out as 0, the sticks rest and only a held key moves anybody.
    void walk_off() {  // all but one, who is busy
        const int stays = chance.below(players);
        for (const char* way : ways) add(std::string("release ") + way);
        const std::string x = whole(chance.below(3) - 1), y = whole(chance.below(3) - 1);
        if (stays > 0 || on_pads) add(std::string("hold ") + chance.of(ways));
        // The reverse of the sum in use(): with a keyboard, pad 0 belongs to player 1, so it is
        // skipped when stays is 1.
        for (int pad = 0; pad < players; ++pad)
            if (pad + !on_pads != stays) add("pad " + whole(pad) + " stick left " + x + " " + y);
        for (int taps = 20 + chance.below(60); taps > 0; --taps) tap(chance.of(in_haste), 60, stays);
    }
    void put_down() {  // the own controls, while friends go on
        const int away = chance.below(players);
        if (chance.one_in(2)) {
            put(chance.of(vehicles), 80);
            tap(action, 60, away);
        }
        if (chance.one_in(3)) tap(build_menu, 10, away);
        for (const char* way : ways) add(std::string("release ") + way);
        add(std::string("hold ") + chance.of(ways));
        for (int pad = 0; pad < players; ++pad) {
            // As a factor this is 0 for the player who is away, whose stick is thus centred, and 1
            // for the others, who each get a direction of their own.
            const bool goes = pad + !on_pads != away;
            add("pad " + whole(pad) + " stick left " + whole(goes * (chance.below(3) - 1)) + " " +
                whole(goes * (chance.below(3) - 1)));
        }
        // One long wait without any input. After the 4000 the main loop is past its 1000 and
        // checks at once.
        wait(chance.one_in(4) ? 4000 : 1400);
    }
    void save_in_haste() {
        // No step lies between these two, so the pause is asked for right upon the save.
        add("press p");
        add("press escape");
        wait(20);
        add(std::string("try choose ") + chance.of({"Resume", "Restart", "Quit"}));
        // Only 1 to 3 steps, so that backspace can arrive while the choice is still being carried
        // out.
        wait(1 + chance.below(3));
        if (chance.one_in(2)) add("press backspace");
        wait(60);
    }
    void shipwrecked() {  // before the arrival
        add("start world");
        // Ends after 480 to 779 steps, short of the 900 that begin() mostly waits.
        wait(480 + chance.below(300));
        add("try hurt objCarPlain 5000");
        wait(300);
    }
    void learn() {
        tap(skill_menu, 20);
        for (int choices = chance.below(8); choices > 0; --choices) {
            walk_through_menu(1);
            tap(action);
        }
        go_on(10);
        tap(close);
    }
    void visit() {  // a shop, something buried, or a street of another district
        add(std::string("try look ") + chance.of(sights) + " " + whole(chance.below(20)));
        wait(30);
        tap(action, 60);
        for (int choices = chance.below(8); choices > 0; --choices) {
            // May move by no row at all, which then takes the same entry again.
            walk_through_menu(chance.below(3));
            tap(action);
            go_on(20);
        }
        tap(close, 60);
    }
    void dig() {
        add("carry Shovel");
        for (int blows = 1 + chance.below(5); blows > 0; --blows) {
            // A fresh spot for each blow, close by, so every tap has something to dig at.
            put("objDigSpot", 20);
            tap(action);
            if (chance.one_in(3)) tap(chance.of(in_haste));
            go_on(80);
        }
    }
    void arm() {
        put(chance.of(weapons), 10);
        tap(action, 30);
        add(std::string("carry ") + chance.of(items));
        for (int enemies = chance.below(4); enemies > 0; --enemies) put(chance.of(things), 300);
        add(std::string("try aim ") + chance.of(things));
        for (int shots = 2 + chance.below(6); shots > 0; --shots) {
            use("hold", 0, chance.one_in(3) ? horn : shoot);
            go_on(60);
            // Either of the two may have been held above, so both are released; releasing just one
            // could leave the other held for the rest of the scene.
            use("release", 0, shoot);
            use("release", 0, horn);
            tap(next_item);
        }
    }
    void get_in(const char* vehicle) {
        put(vehicle, 60);
        // Half the time everybody tries to get in, otherwise only player 0, and the friends stay
        // outside.
        if (chance.one_in(2))
            all_tap(action);
        else
            tap(action);
        wait(60);
    }
    void ride() {
        get_in(chance.of(vehicles));
        for (int ways_taken = 2 + chance.below(4); ways_taken > 0; --ways_taken) {
            go_somewhere();
            if (chance.one_in(2)) tap(chance.of(in_haste), 20, chance.below(players));
            go_on(60);
        }
        if (chance.one_in(2)) all_tap(action);
    }
    void lean_out() {  // and shoot, whatever happens to the car or boat and to who is in it
        add("try look " + chance.of({"bio_city", "bio_suburb", "objGarageDoor", "boat_shoss"}));
        for (int player = 0; player < players; ++player) {
            put(chance.of(weapons), 10);
            tap(action, 20, player);
        }
        put(chance.of(with_windows), 60);
        all_tap(action);
        wait(60);
        for (int turns = 3 + chance.below(8); turns > 0; --turns) {
            // Favours player 0: among four players he shoots in 1/4 + 3/4 * 1/4, or 7 of 16 turns.
            const int player = chance.one_in(4) ? 0 : chance.below(players);
            // Ends what this player still holds from an earlier turn. The step in between keeps
            // release and hold apart, so that the hold counts as a new one. The last hold is not
            // ended here and goes on after the aim.
            use("release", player, shoot);
            wait(1);
            use("hold", player, shoot);
            wait(1 + chance.below(20));
            happen_to_car(player);
            go_on(chance.one_in(3) ? 200 : 30);
        }
    }
    void happen_to_car(int player) {
        switch (chance.below(9)) {
            case 0:
            case 1:  // it burns, or blows up
                // Powers of two from 1 to 2048, so small and deadly blows are equally likely: half
                // of the draws stay at 32 or below.
                return add("try hurt player " + whole(1 << chance.below(12)));
            case 2:
                return add("try look " + chance.of({"objGarageDoor", "boat_jet", "goal", "objSyndiTower"}));
            case 3:
                return tap(action, 60, chance.below(players));  // somebody gets out, or in
            case 4:
                return add(pad() + "unplug");
            case 5:
                return wait(chance.one_in(4) ? 2000 : 300);  // some rest
            case 6:
                return add("try quest " + std::string(chance.of(quests)));
            case 7:
                return tap(chance.of(in_haste), 20, player);
            default:
                return go_somewhere();
        }
    }
    void hook_up() {
        get_in("objMech");
        put(chance.one_in(2) ? chance.of(things) : chance.of(vehicles), 300);
        for (int throws = 1 + chance.below(5); throws > 0; --throws) {
            add("try aim " + chance.of({"objHuman", "objCarParent", "objShip", "objWreckPar", "objRock"}));
            // Held for up to 90 steps before the release, so a throw has time to catch and pull,
            // with an interruption possible meanwhile.
            use("hold", 0, hook);
            go_on(90);
            use("release", 0, hook);
            tap(chance.of(in_haste));
        }
    }
    void drag() {  // whom somebody has run over
        put("objCivilian", 20);
        add("try hurt objCivilian " + whole(1 + chance.below(5)));
        wait(60);
        // Stays down through the walk, and is released only at the end; letting go earlier would
        // end the dragging before anybody has moved.
        use("hold", 0, action);
        wait(40);
        go_somewhere();
        go_on(60);
        use("release", 0, action);
    }
    void help() {
        const std::string kind = chance.of(quests);
        // The taxi comes before the quest, since its passengers are answered with the horn below,
        // not with action.
        if (kind == "Taxi") get_in("car_taxi");
        add("try quest " + kind);
        for (int words = 0; words < 2; ++words) {  // asks, and agrees
            wait(20);
            tap(kind == "Taxi" ? horn : action);
        }
        if (chance.one_in(2)) get_in(chance.of(vehicles));
        for (int tries = chance.below(8); tries > 0; --tries) {
            add("try look goal");
            go_on(200);
            tap(action);
        }
        // Two of three times the quest is left as it stands; otherwise it is given up through the
        // pause menu.
        if (!chance.one_in(3)) return;
        add("press escape");
        wait(20);
        add("try choose Abandon");
        wait(20);
    }
    void raze() {
        // Drawn once and kept, so that the blows hit the kind of thing that was looked up.
        const std::string what = chance.of(strongholds);
        add("try look " + what + " " + whole(chance.below(4)));
        wait(20);
        for (int hits = 1 + chance.below(8); hits > 0; --hits) {
            add("try hurt " + what + " " + whole(1 + chance.below(400)));
            go_on(60);
        }
    }

    Chance chance;
    bool on_pads = false;  // also the first player
    // left falls below zero when the last round overruns.
    int players = 1, left, since_check = 0;
};

}  // namespace

// The scene is complete once the constructor returns, and it is moved out of the temporary Game.
Scene random_game(unsigned seed, int steps) { return Game(seed, steps).scene; }
