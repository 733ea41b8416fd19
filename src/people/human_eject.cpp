#include "people/human_eject.h"

#include "engine/draw.h"
#include "people/hand_over.h"
#include "people/persons.h"
#include "people/player_people.h"
#include "render/fade_effects.h"
#include "render/look.h"
#include "render/particle_systems.h"
#include "render/shake.h"
#include "ui/controls.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/players.h"

Ref<GameObject> drop_player(int slot, Vec2 at) {
    auto& falling = instance_create<objHumanEject>(at.x, at.y);
    falling.zs = 2;
    falling.zscale = 4;
    falling.carry(human_load(slot));
    return falling;
}

void objHumanEject::create() {
    objAllPar::create();
    gs_init(*this);
    typeObj = TypeObj::human;
    typePar = TypePar::creature;
    typeCollision = typeBCollision = false;
    legInd = 26;
    shake_obj(*this, 8, 0.5);
    set_alarm(0, 1);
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

void objHumanEject::on_alarm(int) {
    maxHp = 1;
    torsoIndAdd = 1;
    if (player >= 0) hud()[player].hudTypeG = HudType::human;
}

void objHumanEject::feed_hud(PlayerHud& panel) {
    panel.hudHead = looks.head;
    panel.hudHeadInd = looks.headInd;
    panel.hudHpP = 0;
}

void objHumanEject::step() {
    gs_step_driven(*this);
    camZoom = 1 + zscale * 0.1;
    zscale += zs * gs * 0.005;
    if (gt(zs, -5)) zs -= 0.15 * gs;
    drift();
    shootSz += (zscale - shootSz) * eased(0.1, gs);
    if (le(zscale, 0.8) && lt(zs, 0)) land();
}

void objHumanEject::drift() {
    control_step(*this, false);
    constexpr double fastest = 6;
    const auto steer = [this](double& speed, double input) {
        if (eq(input, 0)) speed -= speed * 0.01 * gs;
        speed = clamp(speed + input * 0.3 * gs, -fastest, fastest);
    };
    steer(hs, hmove);
    steer(vs, vmove);
    const double way = hs != 0 || vs != 0 ? point_direction(0, 0, hs, vs) : chassiDir;
    face(chassiDir + angle_difference(way, chassiDir) * eased(0.2, gs));
    x += hs * gs;
    y += vs * gs;
}

void objHumanEject::draw_canopy() const {
    const auto& wave = look().sinn;
    draw_sprite_ext(spr::eject_canopy, 0, x, y, shootSz + 0.2 * wave[18], shootSz - 0.2 * wave[19], chassiDir,
                    c_white, 0.6);
}

void objHumanEject::touch_down() {
    auto& canopy = instance_create<objFadeEfGround>(x, y);
    canopy.sprite_index = spr::eject_canopy;
    canopy.image_alpha = canopy.image_xscale = canopy.image_yscale = 0.8;
    canopy.image_angle = chassiDir;
    canopy.xsadd = canopy.ysadd = -0.01;
    canopy.start = 5;
    canopy.spin = choose(2, -2);
    canopy.disSpd = 0.05;

    auto& ring = instance_create<objFadeEfHigh>(x, y);
    ring.sprite_index = spr::fx_ring;
    ring.image_blend = c_yellow;
    ring.image_alpha = 0.8;
    ring.image_xscale = ring.image_yscale = ring.xsadd = ring.ysadd = 0.2;

    ParticleSystems& systems = particle_systems();
    constexpr int rim = 20;
    for (int i = 0; i < rim; ++i) {
        const Vec2 edge = polar(22, i * 360.0 / rim);
        for (int n = 0; n < 3; ++n)
            part_particles_create(systems.psAbove, x + edge.x + random_range(-4, 4),
                                  y + edge.y + random_range(-4, 4), systems.types.ptCrash, 1);
    }
}

// Over closed ground the player is lost.
void objHumanEject::land() {
    touch_down();
    if (world_grid().look_at(x, y).block) {
        player_fell();
    } else {
        auto& person = instance_create<objHumanPlayer>(x, y);
        update_targets(*this, person);
        human_extract(person, humArray);
        person.chassiDir = person.headDir = person.aimDir = chassiDir;
        person.legDir = legDir;
        players()[player].obj = person;
        hud()[player].hudTypeG = HudType::human;
    }
    instance_destroy(*this);
}
