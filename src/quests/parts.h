// What the sources of the quests share, and people who wait for players.
#pragma once

#include "engine/audio.h"
#include "quests/kinds.h"

class objCarParent;

inline constexpr Color quest_orange = c_orange, quest_purple = make_colour_rgb(128, 0, 128);

// ---- Beginning
// Null: somebody waits already, or has no way from there to the road.
objHuman* wait_for_taxi(Vec2 kerb, Vec2 road, const HumanKind& kind);
bool is_running(const objHuman& giver);  // this giver's quest, that is
bool turned_down(objHuman& giver);       // the players have another quest: says so
void begin(objHuman& giver, const std::string& text);
void set_goal(Vec2 goal);

// ---- On the way
inline constexpr double minutes_to_spare = 20;  // to read what is asked, turn round and miss a turning
bool out_of_time();                             // the clock of the quest runs on
Vec2 goal();
Vec2 arrow_begins_at();  // whom it leads
double way_left();       // from there
void lead_to_giver();
bool giver_has_moved();                            // from where he was asked
bool is_by_car();                                  // somebody of the players
objCarParent* car_lent_by(const objHuman& giver);  // null: none
const objCarParent* car_that_waits();              // it, for players on foot, until they go on without it

// ---- People
void forget_quest(HumanTraits& person, AiState then);      // it is like everybody else again
void forget_quest(objHuman& person, AiState then);         // and leaves once nobody sees it
Ref<GameObject>* place_in_escort(const objHuman& person);  // it holds what the person rides in; null: none
struct TextBox;
TextBox quest_words(const objHuman& speaker, const char* text);  // as a giver speaks
void agree(objHuman& giver, const std::string& text);
void remind(objHuman& giver, const std::string& text);
void turn_down(objHuman& giver);

// ---- Marks in the world
double wave(std::size_t number);
void mark(SpriteId sprite, Vec2 at, double size, Color colour, double alpha, double frame = 0);
constexpr double goal_size(double reach) { return reach / 200; }  // of a goal's marks, so that they end there
void mark_person(Ref<GameObject> one, Color colour, double alpha);
void mark_car(const GameObject& car);                         // that players are to take: the blue ring
void mark_giver(bool found, Color colour, bool halo = true);  // bobs: a question mark, or a tick

// ---- Below the card at the top of the screen
inline constexpr double clock_foot = 200, patience_foot = 230;
void draw_time_left(Color colour);
void draw_patience();  // of a taxi's customer

// ---- The end
int cash_of_all();  // what each player has at least
void slow_motion();
void quest_sound(SoundId what, double gain, double pitch, Falloff falloff = {1000, 5000});
