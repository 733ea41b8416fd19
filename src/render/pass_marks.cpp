// What lies between the layers: marks on the ground, beams, effects, shots.
#include "render/look.h"
#include "render/particle_systems.h"
#include "render/pass.h"

void draw_marks() {
    each("objDigSpot", plain);
    part_system_drawit(particle_systems().psBelow);
}

void draw_beams() {
    gpu_set_blendmode(Blend::add);
    each("objSyndiElec", plain, 1024);
    gpu_set_blendmode(Blend::normal);
}

void draw_quest_rings() {}

void draw_effects() {
    part_system_drawit(particle_systems().psMid);
    part_system_drawit(particle_systems().psMidA);
    each("objChargeGlow", plain);
    each("objTurrShield", plain);
    each("objFadeEfHigh", plain);
    each("objEfExplosion", plain);
    gpu_set_blendmode(Blend::add);
    each("objHurtEf", plain);
    each("objEfFogCirc", plain);
    gpu_set_blendmode(Blend::normal);
    each("objBulletFade", plain);
    each("objBulletPar", plain);
}
