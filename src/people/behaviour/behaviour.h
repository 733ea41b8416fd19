// What people do who act by themselves. ai_human_step runs one step of what their aiState names; a state may
// name another one, which counts from the next step on.
//
//     wander.cpp       strolling, and going home
//     company.cpp      standing at a post, following, guarding, being brought somewhere
//     talk.cpp         chats
//     flee.cpp         away from danger
//     soldier.cpp      fighting
//     post.cpp         where officers and soldiers fight from
//     guard.cpp        keeping an eye on armed players
//     targets.cpp      finding somebody to fight, and searching for who got away
//     quest_giver.cpp  racers and customers of taxis
//     paramedic.cpp    bringing who can't walk to the ambulance
//     vehicles.cpp     getting into them
//     walking.cpp      single steps
//     detour.cpp       the way round what a step can't avoid
#pragma once

#include <optional>

#include "people/human.h"

void ai_state_wander(objHuman& person);
void ai_state_idle(objHuman& person);
void ai_state_flee(objHuman& person);
void ai_state_quest(objHuman& person);
void ai_state_follow(objHuman& person);
void ai_state_soldier(objHuman& person);
void ai_state_protect(objHuman& person);
void ai_state_escort(objHuman& person);
void ai_state_talk(objHuman& person);
void ai_state_ambu(objHuman& person);

// ---- What several of them do
void stand_still(objHuman& person);
void keep_post(objHuman& person);  // stands there, or goes there
bool swims(const objHuman& person);
std::optional<Vec2> next_stop(objHuman& person, Vec2 goal);  // on the way round what holds it up
void look_around(objHuman& person, bool restless);           // restless people also turn on the spot
void stroll_to(objHuman& person, Vec2 goal);                 // and hurries where cars drive
bool has_way_to(const objHuman& person, Vec2 goal);          // straight there, past no walls
void ai_randomly_talk(objHuman& person);                     // with who stands next to it
bool sees(const objHuman& person, GameObject& target);       // past what hides it
bool ai_search_target(objHuman& person);                     // for who got away. False: has given up
void ai_find_target(objHuman& person);
GameObject* ai_police_find_target(objHuman& officer);  // somebody who is wanted, or well remembered
void keep_watch(const objHuman& officer);              // for all who are wanted, whomever it hunts
bool take_post(objHuman& person);                      // goes there, or stands there. False: finds none
void stand_guard(objHuman& guard);
GameObject* enemy_of_comrade(const objHuman& guard);  // who is seen by another guard near by
void shout(objHuman& person);                         // there is somebody to fight
void be_puzzled(objHuman& person);
void answer_horn(objHuman& person);  // who waits for players

const GameObject* car_that_burns_near(Vec2 place);   // and will blow up
void get_in(objHuman& person, GameObject& vehicle);  // by its nearest door
bool is_lost(const GameObject& vehicle);             // it burns, or a player has taken it
void return_to(objHuman& person, GameObject& vehicle, bool boards = true);  // or waits beside it
