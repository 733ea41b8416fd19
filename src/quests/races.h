// Races over the roads.
#pragma once

class GameObject;

void q_load_races(int i, int j);             // tries to lay a route from this road cell
int place_in_race(const GameObject& racer);  // 0: none runs
void drive_to_race(GameObject& car);  // unlocked, and by itself: to the first checkpoint of the running race
bool is_led_to_start(const GameObject& car);  // to its place there, or out of the way
