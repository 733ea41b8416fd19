// Whom players mean: their shots, and the aim that they lock. Nobody needs steady hands for whoever fights
// him.
#pragma once

#include "engine/maths.h"

class GameObject;
class objAllPar;
class objHuman;

double aim_of_shot(const objHuman& person, Vec2 muzzle);  // where one from there will fly
const GameObject* meant_by(const objHuman& player);       // the enemy whom it will meet. Null: nobody
// For his aim to stay on; `wants`: also a passer-by.
objAllPar* find_lock(const objHuman& player, bool wants);
// No house or wall is between, and he sees it.
bool can_be_hit(const objHuman& player, const GameObject& one);
bool is_attacked(const objHuman& player);                  // by somebody in the picture, who may hide
bool is_harmless(const objHuman& player, objAllPar& one);  // a passer-by, or a car that was left
// A player who defends himself against creatures, soldiers or criminals has hit somebody else: no crime.
bool is_stray_shot(const GameObject& shot, objAllPar& hit);
bool has_fallen(const GameObject& one);  // and still tumbles, or is about to blow up
bool is_in_fight(objAllPar& one);  // it attacks players or will, or one of them has locked his aim on it
bool points_at(const GameObject& player, const objHuman& other);  // and not past him, at somebody else
