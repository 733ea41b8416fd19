// Half a minute of a busy street as the game would play it: music, engines, voices, a chase with its siren, a
// fight.
#pragma once
#include <string>

#include "sound/lib/signal.h"

// Mixes it with the game's own sound engine. Prints how loud the whole is against what we want, and for each
// event in how many of 24 bands it is louder than everything else together: what stands out is heard.
Sound play_scene(const std::string& sound_file);
