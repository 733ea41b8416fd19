// Friends draw the fire of who is badly hurt, so that he can get away: nobody waits long for the others to
// fall.
#pragma once

void draw_fire_off_wounded();  // in each step
