/*
 * Keeps the one game speed that objects copy into their own `gs` at each step.
 */
#include "world/game_speed.h"

void GameSpeed::set_hz(double steps_a_second) {
    hz = steps_a_second;
    gsDef = 60 / hz;
}

void GameSpeed::hold(double factor, double steps, bool players_too) {
    holdsPlayers = players_too;
    gs = factor * gsDef;
    gsCustomTmr = steps;
}

void GameSpeed::step() {
    // Counts by gsDef, not gs: at a standstill gs is 0, and the effect would never end.
    gsCustomTmr -= gsDef;
    if (gt(gsCustomTmr, 0)) return;
    gsCustomTmr = 0;
    gs += (gsDef - gs) * eased(0.03, gsDef);
}

GameSpeed& game_speed() {
    static GameSpeed speed;
    return speed;
}

void gs_init(GameObject& me) { me.gs = game_speed().gs; }
void gs_step(GameObject& me) { me.gs = game_speed().gs; }
void gs_step_driven(GameObject& me) { me.gs = me.player >= 0 ? game_speed().gsPlayer() : game_speed().gs; }
