#include "people/player_hurt.h"

#include <algorithm>
#include <cmath>

#include "combat/explosion.h"
#include "combat/flash_dmg.h"
#include "combat/grenade.h"
#include "economy/event_trigger.h"
#include "effects/lights.h"
#include "effects/look.h"
#include "effects/text_boxes.h"
#include "engine/view.h"
#include "people/human_figure.h"
#include "players/hud.h"
#include "players/hud_effects.h"
#include "players/resources.h"
#include "sounds/people.h"
#include "sprites/effects.h"
#include "world/game_flow.h"
#include "world/sfx.h"

namespace {

// It lies on his clothes for a moment: he himself can still be seen under heavy fire.
void blot(const GameObject& hurt) {
    const Vec2 at = hurt.position() + polar(14, random(360));  // not over his face
    ef_fade<objFadeEfSky>(
        at, spr::fx_blood, c_white,
        {.frame = blood_shapes + random(4), .alpha = 0.9, .angle = random(360), .size = 0.4, .start = 5});
}

// Red light grows out from behind the player's panel, further after a hard hit.
void flash_panel(PlayerHud& panel, double damage) {
    if (std::abs(look().time - panel.flashed) < fastestFlash) return;
    panel.flashed = look().time;
    ef_fade<objFadeEfHudBar>(panel.middle(), panel.hudSpr(), c_red,
                             {.alpha = 0.9, .growth = 0.002 + damage * 0.001, .start = 6, .disSpd = 0.08})
        .panel = panel.slot;
}

std::string words_about(const GameObject& who, const GameObject& by, const GameObject* killer) {
    if (has_hull(by) && !by.explosion) return "Run over";
    const objExplosion* blast = as<objExplosion>(&by);
    const std::string deed = by.explosion || is<objGrenade>(by) ? "Blown up" : "Shot";
    if (killer == &who)
        return deed + (blast && blast->sparesThrower ? " by your own grenade" : " by your own shot");
    if (killer && killer->player >= 0) return deed + " by a friend";
    if (killer && killer->syndi)
        return deed + (killer->typeObj == TypeObj::human ? " by syndicate guards" : " by syndicate guns");
    if (killer && killer->police) return deed + " by the police";
    if (killer && killer->vis) return "Killed by visitors";
    if (killer && killer->typeObj == TypeObj::human) return deed + " by a passer-by";
    return is<objDmgPar>(by) || is<objFlashDmg>(by) ? "Struck down" : deed;  // who did it may be gone
}

// With the way to where one bite or one bandage heals him, if he can pay for it.
std::string words_of_danger(const GameObject& hurt) {
    std::string alarm = "Nearly dead!";
    if (resources()[hurt.player][Resource::itmCash] < 1) return alarm;
    const std::string way = way_to_shop(hurt.position(), {Opens::restaurant, Opens::hospital});
    return way.empty() ? alarm : alarm + " " + way;
}

}  // namespace

void point_to(const GameObject& hurt, Vec2 source, double steps) {
    auto& mark = instance_create<objHurtEf>(hurt.x, hurt.y);
    mark.follow = hurt;
    mark.start = steps;
    mark.image_angle = point_direction(hurt.position(), source);
    mark.image_blend = make_colour_rgb(255, 50, 30);  // seen on red ground, too
    mark.image_xscale = 0.8;
    mark.image_yscale = 0.2;
    mark.image_alpha = 1;
}

void player_fell(const GameObject& who, const GameObject& by, const GameObject* killer) {
    game_flow().lastEnd = words_about(who, by, killer);
    if (std::ranges::none_of(players(), &Player::lives)) return;
    const Color own = player_colour(who.player);
    show_text({.text = player_name(who.player) + " has died" + after_colon(game_flow().lastEnd),
               .y = -200,
               .fromEye = true,  // the picture leaves the place where he fell
               .top = own,
               .bottom = own,
               .time = 150});
}

// Two heartbeats, a ring that closes in on him, and words: where to go.
void player_in_danger(GameObject& hurt) {
    sfx_play_general(snd::heartbeat, 1, 1);
    hud()[hurt.player].danger = show_text(
        {.text = words_of_danger(hurt),
         .top = words_for(hurt.player),
         .bottom = c_red,
         .time = 150,
         .follow = hurt,
         .yOffset = -64,
         .panel = players().count > 1 ? hurt.player : -1});  // friends would stand in each other's words
    ef_fade<objFadeEfSky>(hurt.position(), spr::fx_ring, c_red,
                          {.alpha = 0.8, .size = 3, .growth = -0.06, .start = 30, .disSpd = 0.05});
}

void lead_to_healers() {
    for (TextBox& box : text_boxes().stext) {
        const GameObject* hurt = get(box.follow);
        if (hurt && hurt->player >= 0 && box.number == hud()[hurt->player].danger)
            box.text = words_of_danger(*hurt);
    }
}

void player_hurt(GameObject& hurt) {
    const GameObject* by = get(hurt.io);
    if (hurt.player < 0 || !by) return;
    const GameObject* attacker = get(hurt.shooter);
    const bool own_fault = attacker == &hurt;  // then the blast itself shows where it came from
    point_to(hurt, (attacker && !own_fault ? attacker : by)->position(), 40);
    const double strength = std::min(by->dmg, 10.0);  // a vehicle's may be far greater
    for (int i = 0; i < 1 || i < static_cast<int>(strength / 2); ++i) blot(hurt);
    PlayerHud& panel = hud()[hurt.player];
    panel.hudShake = 8;
    flash_panel(panel, strength);
}
