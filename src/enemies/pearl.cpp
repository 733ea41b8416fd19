/*
 * Keeps the heart of a nest, from raising its fort to the worm that follows it. The alarm has the
 * fort built, which fills shield and eggsSpawned. Lost eggs are reported through egg_lost(), and
 * the last one makes the plates breakable. When the pearl breaks, it leaves a bursting effect that
 * creates the worm once it has played; clearId is handed from one to the next, so the objective
 * stays the same.
 */
#include "enemies/pearl.h"

#include "effects/camera.h"
#include "effects/shake.h"
#include "effects/text_boxes.h"
#include "enemies/gore.h"
#include "enemies/pearl_fort.h"
#include "enemies/swarm.h"
#include "enemies/worm.h"
#include "environment/breaking.h"
#include "players/profiles.h"
#include "sounds/enemies.h"
#include "world/game_speed.h"
#include "world/sfx.h"

void objVisPearl::create() {
    objAllPar::create();
    gs_init(*this);
    typeAiTarget = true;
    typePar = TypePar::vis;
    typeObj = TypeObj::pearl;
    team = Team::visitors;
    vis = true;
    hp = maxHp = 30;
    image_speed = 0;
    image_blend = visCol;
    auto& light = instance_create<objLight>(x, y);
    light.image_blend = image_blend;
    light.image_xscale = light.image_yscale = 2.5;
    light.image_alpha = 0.6;
    myLight = light;
    // The fort waits a step, so whoever creates the pearl can still clear spawnFort.
    set_alarm(0, 1);
}

void objVisPearl::on_alarm(int) {
    if (!spawnFort) return;
    spawnFort = false;
    raise_fort(*this);
    // Without eggs nothing would call egg_lost(), and the armour would hold for good.
    if (eggsSpawned == 0) open_armour();  // there was no room for any
}

// It spins up again after each hit.
void objVisPearl::step() {
    gs_step(*this);
    image_angle += spin * gs;
    spin += (2 - spin) * eased(0.2, gs);
    cola -= cola * eased(0.2, gs);
    const objCamera* eye = camera();
    if (eye && point_distance(position(), eye->position()) < 1000)
        music.play_at(position(), {500, 900}, snd::music_nest);
    else
        music.stop();
}

void objVisPearl::egg_lost() {
    // Broken eggs and cut vines both count here. With four eggs the fourth call opens the armour.
    if (++eggsDestroyed >= eggsSpawned) open_armour();
    tell_what_is_left();
}

void objVisPearl::tell_what_is_left() {
    const int eggs = eggsSpawned - eggsDestroyed;
    const std::string left = "Break its spiked eggs: " + std::to_string(eggs) + " left";
    // The number of the former text goes in and the new one is kept. has_told() takes a number
    // above zero as proof that the player has been told.
    words = show_text({.text = eggs > 0 ? left : "Now break its armour, then the pearl",
                       .bottom = visCol,
                       .time = eggs > 0 ? 100.0 : 200.0,
                       .follow = *this,
                       .yOffset = 64},
                      words);
}

void objVisPearl::remind() {
    if (!keep_text(words)) tell_what_is_left();
}

void objVisPearl::open_armour() {
    for (const Ref<objVisPearlShield> one : shield) {
        objVisPearlShield* plate = get_alive(one);
        if (!plate) continue;
        // From now on hits wear the plate down and it starts to turn. It takes on the pearl's
        // brighter colour to show this.
        plate->mortal = true;
        plate->image_blend = image_blend;
    }
}

bool objVisPearl::is_covered_from(const GameObject& blast) const {
    return explosion && collision_line<objVisPearlShield>(blast.x, blast.y, x, y);
}

void objVisPearl::hurt(GameObject& by) {
    io = by;
    if (is_covered_from(by)) {
        sfx_play(x, y, snd::deflect, 1, 0.8 + random(0.5));
        return;
    }
    gore_ring(position(), image_blend);
    sfx_play(x, y, snd::vis_break, 1, 0.8 + random(0.5));
    // Noted before death() is called, so the hit that breaks the pearl counts too. A negative
    // number belongs to no player and would index outside the array.
    if (by.player >= 0) hasHurtMe[static_cast<std::size_t>(by.player)] = true;
    for (const Ref<objVisPearlShield> one : shield)
        if (objVisPearlShield* plate = get(one)) plate->cola = 2;
    image_index = sprite_get_number(sprite_index) * (1 - hp / maxHp);
    hp -= by.dmg;
    cola = 1;
    spin = 0;
    shake_obj(*this, 6, 0.5);
    death(by);
    by.impact();
    by.death(*this);
}

void objVisPearl::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    splat_ground(position(), image_blend, 2 + random(0.5));
    sfx_play(x, y, snd::pearl_burst, 1, 0.8 + random(0.5));
    auto& bursting = instance_create<objVisPearlDestEf>(x, y);
    bursting.clearId = clearId;
    bursting.image_angle = image_angle;
    gore_bloom(position(), image_blend);
    // A copy, as gore_shard is a shared constant. With outward above zero the eight pieces fly
    // away from the middle instead of in random directions.
    Gore shard = gore_shard;
    shard.spread = 24;
    shard.outward = 4;
    throw_gore(position(), image_blend, shard, 8);
    gore_ring(position(), image_blend, 0.3);
    // Each player who has hit it gets the credit, not just the one with the last shot.
    for (int slot = 0; slot < players().count; ++slot)
        if (hasHurtMe[static_cast<std::size_t>(slot)]) stat_add(Stat::pearlsShattered, 1, slot);
    swarm().vis_swarm_add(5);
    instance_destroy(*this);
}

void objVisPearl::clean_up() {
    if (const objLight* light = get_alive(myLight)) {
        // The flash takes over the light's colour and strength, so it has to come before the light
        // is destroyed.
        light_flash(position(), light->image_blend, {.size = 2, .alpha = light->image_alpha});
        instance_destroy(myLight);
    }
    // The plates are not destroyed here: they fade in their own step() and go after about 20
    // steps.
    for (const Ref<objVisPearlShield> one : shield)
        if (objVisPearlShield* plate = get_alive(one)) plate->dest = true;
}

void objVisPearlDestEf::create() {
    gs_init(*this);
    image_speed = 0;
    image_blend = visCol;
    image_xscale = image_yscale = 2;
}

void objVisPearlDestEf::step() {
    gs_step(*this);
    image_angle += 8 * gs;
    start.count(gs);
    if (start.running()) return;
    image_index += 0.5 * gs;
    // After the 20 steps of start it plays at half a frame a step, so ten frames would take 20
    // steps more. Only then does the worm appear, turned as the burst was.
    if (lt(image_index, sprite_get_number(sprite_index))) return;
    auto& worm = instance_create<objGigaWorm>(x, y);
    worm.image_angle = image_angle;
    worm.clearId = clearId;
    show_text({.text = "Shoot the worm while its blades are away",
               .bottom = visCol,
               .time = 240,
               .follow = worm,
               .yOffset = -96});
    instance_destroy(*this);
}
