// How far the running game has come: from an empty room over the tour and the arrival to its end.
#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/maths.h"
#include "world/countdown.h"

enum class GameMode : unsigned char { world, base };

// What was chosen in the pause: the room waits meanwhile, and goes on with it.
enum class PauseReturn : unsigned char { none, restart, abandonQuest };

// What outlives a game, and how the next one is to be.
struct Session {
    bool fastStart = false;           // games begin without the tour
    bool emptyStreets = false;        // nobody comes along, on foot or by car
    bool inYard = false;              // worlds are the same small one: making/yard.h
    std::string loadLv;               // the saved level to go on in; empty for a new world
    std::optional<int> lvSeedWanted;  // brings the same world again
    int lvSeed = 0;                   // of the running one
    Vec2 respawn_point;  // where players come back after all of them died; x 0: at the start of the main path
    PauseReturn pauseRet = PauseReturn::none;
};
Session& session();

struct GameFlow {
    GameMode gameMode = GameMode::world;
    bool ready = false;    // the world is complete
    bool spawned = false;  // the players were started
    bool allDead = false;
    std::string lastEnd;   // how the last player fell, in words
    bool watched = false;  // it is the view behind the main menu: nobody arrives to play
    bool save = false;     // the level is to be saved at the start of the next frame

    // Until who has died is back. It runs while nobody is after his friends.
    static constexpr double fallenWaitDef = 15 * 60;
    Countdown fallenWait = fallenWaitDef;

    // The tour over the new world, before the players arrive. It has its own clock: slow motion leaves it
    // alone.
    struct Shot {
        Vec2 from, speed;  // of the camera, in pixels and pixels a 60th of a second
    };
    static constexpr int startShowDef = 4;
    std::array<Shot, startShowDef> shots;
    bool setShows = false;  // the shots were chosen
    int startShow = 0;      // the running shot
    double startShowTime = 0, startWaitFlick = 0;
    double startShowBlackA = 1;  // how black the screen is
    bool startShowDone = session().fastStart || session().inYard;

    bool autoSpawn = true;  // else the players come when a key is pressed, and a panel shows until then
    double introA = 0;      // how much of it is seen. It hides their own panels

    // The drive in, which ends with everybody getting out: 0 on the way, 1 arrived, 2 the black bars slide
    // away, 3 they are gone.
    int startReady = 0;
    static constexpr double startDriveMax = 900;
    double startDrive = 0;  // the car is on its way for so long; they get out wherever it has got to by then
    static constexpr double startWaitDef = 50;
    Countdown startWait = startWaitDef;  // the car stands this long before they get out
    double blackBar = 1;                 // height of the bars

    int curArea = 0;      // area record of the place that the players see
    double gridNoOn = 0;  // mean distance of the players from the start, in steps of the path
};

GameFlow& game_flow();

Vec2 start_point();  // where players arrive: the respawn point, or the start of the main path

// Begins a game in the running room.
void begin_game(GameMode mode);

// ---- What whoever notices it tells the game

void players_arrived();  // the start car has let everybody out
void players_fall_in();  // brings everybody from the sky, at the start point
