/*
 * A generator makes one beam and steers it through a reference; the beam draws its own light, hums
 * and throws back what touches it. The beam is made one step after the generator, and from then on
 * the generator's step() tells it whether it is on. When the generator goes, it sets destr: the
 * beam stops acting at once and fades by itself.
 */
#include "enemies/electric.h"

#include "combat/strike.h"
#include "effects/camera.h"
#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "effects/look.h"
#include "effects/shake.h"
#include "sounds/combat.h"
#include "sounds/enemies.h"
#include "sounds/vehicles.h"
#include "sprites/enemies.h"
#include "world/game_speed.h"
#include "world/sfx.h"

// ---- Beam

void objSyndiElec::create() {
    objAllPar::create();
    gs_init(*this);
    typeObj = TypeObj::lasermaze;
    typePar = TypePar::laser;
    typeCollision = typeBCollision = creationClear = false;
    dmg = 1;
    image_speed = 0;
    image_blend = make_colour_rgb(50, 150, 255);
}

void objSyndiElec::step() {
    gs_step(*this);
    image_index += 0.5 * gs;
    image_angle += spin * gs;
    hum();
    if (destr)
        image_alpha -= 0.2 * gs;
    else
        image_alpha = on ? 1 : flickers ? 0.6 + 0.3 * look().sinn[19] : 0.2;
    sprite_index = on ? spr::elec_strand : spr::elec_strand_off;
    // From full strength a fading beam gets here after about five steps. One that is merely off
    // stays at 0.2.
    if (le(image_alpha, 0)) return instance_destroy(*this);
    lights().light.push_back({spr::elec_strand_l, image_index, x, y, image_xscale, image_yscale, image_angle,
                              image_blend, image_alpha * 0.6});
}

// Also while it is off.
void objSyndiElec::hum() {
    const objCamera* eye = camera();
    if (!eye || point_distance(position(), eye->position()) >= 700) return humming.stop();
    // The pitch is drawn anew only when the hum starts, so it does not waver while it plays.
    if (humming.silent()) pitch = 0.8 + look_random().real(0.4);
    humming.play_at(position(), {250, 1000}, snd::elec_hum, 0.1, pitch);
}

void objSyndiElec::contact(GameObject& by) {
    io = by;
    if (!on || destr) return;
    const auto reaches = [&](double aside, double down) {
        return by.place_meeting(by.x + aside, by.y + down, *this);
    };
    // Each test asks whether the other would meet the beam two pixels further on, and pushes it
    // the opposite way: a beam on its right gives -8. Y grows downwards. If opposite tests both
    // hold, the later one wins, so whoever is deep inside gets 8 sideways and -8 in height.
    if (reaches(2, 0)) by.hsadd = -8;
    if (reaches(-2, 0)) by.hsadd = 8;
    if (reaches(0, -2)) by.vsadd = 8;
    if (reaches(0, 2)) by.vsadd = -8;
    by.hs = by.vs = 0;
    strike(*this, by);
}

// ---- Generators

void ElecGenerator::create() {
    SyndiMachine::create();
    typeObj = TypeObj::fixed;
    creationClear = false;
    hp = maxHp = 30;
    burnHp = 5;
    image_blend = make_colour_rgb(128, 0, 0);
    // The step in between lets the creator set the angle, the length and the kind, which
    // on_alarm() reads.
    set_alarm(0, 1);
}

void ElecGenerator::on_alarm(int) {
    const Vec2 place = beam_place();
    auto& beam = instance_create<objSyndiElec>(place.x, place.y);
    beam.image_angle = image_angle;
    beam.image_xscale = elecLengthM;
    beam.spin = beam_spin();
    myElec = beam;
    if (!switches()) return;
    shiftOnTime = 50 + irandom(50);
    shiftOffTime = 100 + irandom(50);
    // A random first wait keeps generators from switching in unison.
    shiftTmr = random(shiftOnTime);
}

void ElecGenerator::step() {
    gs_step(*this);
    burn();
    // The old state is still in on when the next length is picked, so a beam about to go dark gets
    // the dark time, 100 to 150 steps.
    if (switches() && shiftTmr.due(gs, on ? shiftOffTime : shiftOnTime)) on = !on;
    if (objSyndiElec* beam = get_alive(myElec)) {
        beam->on = on;
        // The beam ignores this while it is on, so it shows as a warning in the dark phase alone.
        beam->flickers = lt(shiftTmr.steps(), 30);
    }
}

void ElecGenerator::hurt(GameObject& by) {
    const bool harmless = shielded() && !by.explosion;
    if (harmless)
        objAllPar::hurt(by);
    else
        SyndiMachine::hurt(by);
    shake_obj(*this, harmless ? 2 : 4, 0.5);
    sfx_play(x, y, snd::metal_hit, 1, harmless ? 0.6 + random(0.2) : 0.8 + random(0.5));
}

void ElecGenerator::blow_up() {
    SyndiMachine::blow_up(5, 0.3, 2);
    sfx_play(x, y, snd::explosion_small, 1, 0.8 + random(0.5));
    ef_scrap(position(), 2);
    add_decal({sprite_index, image_index, x, y, image_xscale, image_yscale, image_angle, 0x404040, 1});
}

void ElecGenerator::destroy() {
    if (objSyndiElec* beam = get_alive(myElec)) beam->destr = true;
}
