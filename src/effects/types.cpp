/*
 * Registers the effect types under their names, each with a parent type and, where given, a
 * sprite, a depth, collision handlers or a refusal to sleep. Parents listed here come before the
 * types that name them, as objFadeEf and objLightPar do; keep that order when adding one. The
 * parent isn't always the direct C++ base, since some shared bases have no entry.
 */
#include "effects/blast_look.h"
#include "effects/camera.h"
#include "effects/club_light.h"
#include "effects/debug_marks.h"
#include "effects/drown.h"
#include "effects/fade_effects.h"
#include "effects/fog_circle.h"
#include "effects/hud_note.h"
#include "effects/lights.h"
#include "effects/particle_emitter.h"
#include "effects/plx_over.h"
#include "effects/shake.h"
#include "effects/spare/fly_texture.h"
#include "effects/spin_floor.h"
#include "effects/tweens.h"
#include "effects/water.h"
#include "effects/wipes.h"
#include "sprites/combat.h"
#include "sprites/effects.h"
#include "sprites/enemies.h"
#include "sprites/environment.h"

void register_effects_types() {
    add_type<objCamera, Instance>("objCamera", {.sleeps = false});
    add_type<objCamFocus, GameObject>("objCamFocus");
    // Wipe, the C++ base of this and of objFadeFrom, has no entry here, so both name Instance as
    // their parent.
    add_type<objFadeTo, Instance>("objFadeTo", {.sleeps = false});
    add_type<objFadeToRespawn, objFadeTo>("objFadeToRespawn");
    add_type<objFadeFrom, Instance>("objFadeFrom", {.sleeps = false});
    add_type<objFadeEf, Instance>("objFadeEf");
    add_type<objFadeEfWater, objFadeEf>("objFadeEfWater");
    add_type<objFadeEfWaterTint, objFadeEf>("objFadeEfWaterTint");
    add_type<objFadeEfRainFloor, objFadeEf>("objFadeEfRainFloor", {.sprite = spr::water_glint});
    add_type<objFadeEfDecal, objFadeEf>("objFadeEfDecal");
    add_type<objFadeEfFloor, objFadeEf>("objFadeEfFloor", {.sleeps = false});
    add_type<objBlastFire, Instance>("objBlastFire");
    add_type<objEfExplosion, Instance>("objEfExplosion", {.sprite = spr::light_soft});
    add_type<objEfFogCirc, Instance>("objEfFogCirc", {.sprite = spr::fog_circle});
    add_type<objFadeEfText, objFadeEf>("objFadeEfText");
    // Its parent is objAllPar, unlike the other types with this prefix, which go under objFadeEf;
    // code that treats those as one family can't count on it.
    add_type<objFadeEfPhys, objAllPar>("objFadeEfPhys");
    add_type<objFadeEfGround, objFadeEf>("objFadeEfGround");
    add_type<objFadeEfMid, objFadeEf>("objFadeEfMid");
    add_type<objFadeEfHigh, objFadeEf>("objFadeEfHigh");
    add_type<objFadeEfWeather, objFadeEf>("objFadeEfWeather");
    add_type<objFadeEfSky, objFadeEf>("objFadeEfSky");
    add_type<objFadeEfDebug, objFadeEf>("objFadeEfDebug");
    add_type<objFadeEfDebugLine, objFadeEf>("objFadeEfDebugLine", {.sleeps = false});
    add_type<objBuildTest, Instance>("objBuildTest", {.sprite = spr::light_soft});
    add_type<objLightPar, Instance>("objLightPar");
    add_type<objLightAdv, objLightPar>("objLightAdv", {.sprite = spr::light_soft});
    add_type<objLight, objLightPar>("objLight", {.sprite = spr::light_soft});
    add_type<objLightElec, objLightPar>("objLightElec", {.sprite = spr::light_soft});
    add_type<objLightFlick, objLightPar>("objLightFlick", {.sprite = spr::light_soft});
    add_type<objLightPlx, objLightPar>("objLightPlx", {.sprite = spr::light_soft});
    // Two levels below objLightPar, by way of objLightPlx, so it has to stay below both.
    add_type<objLightClub, objLightPlx>("objLightClub", {.sprite = spr::light_soft});
    add_type<objChargeGlow, Instance>("objChargeGlow", {.sprite = spr::bullet_ball});
    add_type<objPlxOver, Instance>("objPlxOver");
    add_type<objPartEmit, Instance>("objPartEmit", {.sleeps = false});
    add_type<objShakeObj, Instance>("objShakeObj", {.sleeps = false});
    add_type<objResizeObj, Instance>("objResizeObj");
    add_type<objAlphaObj, Instance>("objAlphaObj");
    add_type<objDrown, Instance>("objDrown");
    // The one entry here that sets a depth; the wipes set theirs, -9999, in create().
    add_type<objFlyParTex, Instance>("objFlyParTex", {.sprite = spr::cloud_tile, .depth = -999});
    // Two handlers, because the lights descend from Instance and not from objAllPar: the first
    // alone would not name them.
    add_type<objSpinFloor, Instance>("objSpinFloor",
                                     {.sprite = spr::spin_floor,
                                      .collide = {on<objAllPar, &objSpinFloor::carry_thing>,
                                                  on<objLightPar, &objSpinFloor::carry_light>}});
    // The C++ base of both water tiles is WaterTile, which stops the animation in create() and has
    // no entry of its own.
    add_type<objWaterUnderlay, Instance>("objWaterUnderlay", {.sprite = spr::light_soft});
    add_type<objWaterOverlay, Instance>("objWaterOverlay", {.sprite = spr::swamp_cover});
    add_type<objHudNote, Instance>("objHudNote");
    add_type<objLine, Instance>("objLine");
}
