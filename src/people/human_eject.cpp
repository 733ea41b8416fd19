#include "people/human_eject.h"

#include "effects/fade_effects.h"
#include "effects/look.h"
#include "engine/draw.h"
#include "people/hand_over.h"
#include "people/persons.h"
#include "people/player_people.h"
#include "players/hud.h"
#include "sprites/people.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/players.h"

HumanRecord new_life(int slot) {
    HumanRecord record = human_load(slot);
    if (game_flow().gameMode == GameMode::base) record.wep = Weapon::none;  // clicks give orders there
    record.ammo = hwep(record.wep).magazine;
    record.backup = hwep(record.wep).backup;
    return record;
}

Ref<GameObject> drop_player(const HumanRecord& record, Vec2 at) {
    auto& falling = instance_create<objHumanEject>(at.x, at.y);
    falling.zs = 2;
    falling.zscale = 4;
    falling.carry(record);
    falling.open_canopy();
    return falling;
}

void bring_back_the_fallen(Vec2 to) {
    for (int slot = 0; slot < players().count; ++slot)
        if (players()[slot].has_fallen()) players()[slot].obj = drop_player(new_life(slot), to);
}

void objHumanEject::create() {
    Faller::create();
    typeObj = TypeObj::human;
    typePar = TypePar::creature;
    legInd = 26;
    torsoIndAdd = 1;
}

void objHumanEject::carry(const HumanRecord& record) {
    humArray = record;
    looks = record.looks;
    leg = looks.legDefSpr;
    player = record.player;
    team = record.team;
}

void objHumanEject::face(double dir) {
    chassiDir = headDir = dir;
    legDir = dir + 180;
}

// What it will have when it lands.
void objHumanEject::feed_hud(PlayerHud& panel) {
    panel.hudHpP = humArray.hp / humArray.maxHp;
    panel.hudCurWep = 0;
    panel.hudWepEquip = false;
    show_belongings(humArray, panel);
}

void objHumanEject::step() {
    shootSz += (zscale - shootSz) * eased(0.1, gs);
    Faller::step();
}

// Tells friends apart from afar.
static Color canopy_colour(int player) { return merge_colour(player_colour(player), c_white, 0.3); }

void objHumanEject::draw_canopy() const {
    const auto& wave = look().sinn;
    draw_sprite_ext(spr::eject_canopy, 0, x, y, shootSz + 0.2 * wave[18], shootSz - 0.2 * wave[19], chassiDir,
                    canopy_colour(player), 1);
}

void objHumanEject::drop_canopy() {
    ef_fade<objFadeEfGround>(position(), spr::eject_canopy, canopy_colour(player),
                             {.alpha = 1,
                              .angle = chassiDir,
                              .size = 0.8,
                              .growth = -0.01,
                              .spin = choose(2.0, -2.0),
                              .start = 5,
                              .disSpd = 0.05});
}

void objHumanEject::land(bool on_closed_ground) {
    drop_canopy();
    if (on_closed_ground) return;
    auto& person = instance_create<objHumanPlayer>(x, y);
    update_targets(*this, person);
    human_extract(person, humArray);
    person.chassiDir = person.headDir = person.aimDir = chassiDir;
    person.legDir = legDir;
    give_to_player(player, person);
    person.come_off_roof();
}
