/*
 * Runs through the frames of its picture at game speed.
 */
#include "effects/plx_over.h"

#include "world/game_speed.h"

void objPlxOver::step() { image_index += indspd * game_speed().gs; }
