// What people do with the weapons that they carry.
#pragma once

class objHuman;
class objItemWep;

bool hum_shoot(objHuman& person);                 // what it has in its hands: has it fired, or clicked?
bool hum_reload(objHuman& person);                // also half full: has it begun, or clicked?
void hum_swap_start(objHuman& person, int slot);  // changes to this one, and draws it
void hum_swap(objHuman& person, int slot);        // when the hands are down
// Throws it to the ground; null if there is none.
objItemWep* hwep_unequip(objHuman& person, bool from_back = false);
