#include "people/human.h"

#include "effects/draw_lists.h"
#include "effects/look.h"
#include "engine/input.h"
#include "engine/sprite_data.h"
#include "environment/plants.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "players/controls.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "quests/quests.h"
#include "sounds/people.h"
#include "sprites/people.h"
#include "world/debug_switches.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/shore.h"

// ---- Set-up

void objHuman::create() {
    objAllPar::create();
    gs_init(*this);
    typeObj = TypeObj::human;
    typePar = TypePar::creature;
    typeAiTarget = true;
    team = Team::police;
    throwsDebris = false;
    hp = maxHp = -1;  // until a record is unpacked

    looks.scaleDef = 0.8 + random(0.4);
    image_xscale = image_yscale = looks.scaleDef;
    looks.headInd = irandom(sprite_get_number(looks.head) / 2 - 1) * 2;
    looks.torsoInd = irandom(sprite_get_number(looks.torso) / 3 - 1) * 3;
    tumble.bounces = 1 + random(2);
    cam.aheadSpdM = 1.05;
    cam.zoom = camZoomDef;

    onW = pos_cell(x);
    onH = pos_cell(y);
    biomeStart = world_grid().look(onW, onH).biome;
    idle.at = wander.to = soldier.last = position();
    idle.aim = choose(0, 90, 180, 270);
    const objHuman* leader = instance_nearest_nth<objHuman>(x, y, 1 + irandom(5));
    if (leader && leader != this && leader->by_ai()) follow = leader;
    myEm = audio_emitter_create();
    steps.snd1 = snd::step_grass_1, steps.snd2 = snd::step_grass_2;
    constexpr std::array<SoundId, 3> voices[] = {{snd::talk_a_1, snd::talk_a_2, snd::talk_a_3},
                                                 {snd::talk_b_1, snd::talk_b_2, snd::talk_b_3},
                                                 {snd::talk_c_1, snd::talk_c_2, snd::talk_c_3}};
    talk.lines = voices[irandom(2)];

    equip();
    set_alarm(set_up, 1);
}

// In the next frame, when whoever made the person has given it all that it needs.
void objHuman::on_alarm(int number) {
    switch (number) {
        case set_up:
            image_xscale = image_yscale = looks.scaleDef;
            mask_index = spr::mask_human;
            idle.at = position();
            take_max_hp();
            if (quest != QuestKind::none) quests_prep(*this);
            if (by_ai()) headDirSpdM = 0.2;
            if (syndi) wepEquip = true;
            hud().refresh();
            break;
        case forget_horn:
            honker = nullptr;
            break;
        case talk_again:
            talkCool = false;
            break;
        case close_menu:
            if (by_ai() || hud()[player].hudMenuG == HudMenu::none) break;
            customA = Gesture::none;
            close_menus(*this);
            break;
    }
}

void objHuman::equip() {
    const HandWeapon &first = hwep(wep), &second = hwep(wep2);
    back[0] = {{}, first.backDir, first.backDistance, first.backAngle};
    back[1] = {{}, -second.backDir, second.backDistance, -second.backAngle};
    torsoWepBend = torsoWepBendDef = first.torsoBend;
    hang_weapons();
}

// The drawn one is in the hands, all others hang on the back.
void objHuman::hang_weapons() {
    wepDraSpr = wepEquip ? hwep(wep).held : SpriteId();
    back[0].sprite = wepEquip ? SpriteId() : hwep(wep).back;
    back[1].sprite = hwep(wep2).back;
}

// What he gains is his at once: a half empty bar would look like a wound.
void objHuman::take_max_hp() {
    if (by_ai()) return;
    const double most = players_hp * (skill_learned(player, Skill::toughSkin) ? 2 : 1);
    hp += std::max(0.0, most - maxHp);
    maxHp = most;
}

// Its emitter takes the rustling with it.
void objHuman::clean_up() {
    if (quest == QuestKind::taxi) taxi_customer_leaves(*this);
}

void objHuman::key_press(int key) {
    if (game_flow().watched) return;  // the key is the menu's
    if (key == vk::enter) {
        sitTmr = sits() ? 0 : 100;
    }
    if (by_ai()) return;
    if (key == 'U' && debug_switches().showdebug) {
        human_extract(*this, human_load(player));
        set_alarm(set_up, 1);
    }
}

void objHuman::feed_hud(PlayerHud& panel) {
    panel.hudHpP = hp / maxHp;
    panel.hudCurWep = curWep;
    panel.hudWepEquip = wepEquip;
    show_belongings(*this, panel);
}

// ---- Step

void objHuman::step() {
    gs_step_driven(*this);
    set_speed(0);  // strides into vehicles and out of them last one step: anything may end them
    hd = headDir;
    cd = chassiDir;
    sizeG = 1;
    leg = looks.legDefSpr;
    if (!by_ai()) canDie = debug_switches().mortal && !is_resting(player);
    hold_action();
    cola -= cola * eased(0.1, gs);
    wantsWeapon.count(gs);
    respite.count(gs);
    jump.cool.count(gs);
    const bool helpless = tumble.die || frozen() || stunned.running() || sits();
    if (!by_ai() && helpless &&
        (control_released(player, Control::unequip) || control_pressed(player, Control::shoot1)))
        wantsWeapon = 120;
    if (tumble.die) return fall();
    if (!by_ai() && leaps()) act_on_landing();

    sway();
    if (boarding_.exitVeh) {
        walk_out_of_vehicle();
    } else if (boards()) {
        walk_to_vehicle();
    } else {
        upkeep();
        if (!frozen() && !is_held(player) && !stunned.running() && !sits() && !crippled) {
            if (!by_ai())
                follow_controls();
            else if (debug_switches().aiHumans && !seated())
                ai_human_step(*this);
            if (!instance_alive(*this)) return;
        }
        visit_house();
        handle_weapon();
        slide();
        leap_at_vehicle();
        move_body();
        pose();
    }
    settle();
}

void objHuman::act_on_landing() {
    if (control_pressed(player, Control::action)) pressedFor = prompt.shown();
    if (control_released(player, Control::action)) actsOnLanding = true;
    if (control_pressed(player, Control::boost)) keep_from_throwing();  // he meant the fence
}

// A tap of the action key uses things, holding it pulls a person who can't walk. On a seat the key is the
// vehicle's, and who was thrown down or looked into a menu may have let go of it unseen.
void objHuman::hold_action() {
    if (!by_ai() && (seated() || !control_held(player, Control::action))) actionHoldTmr = 0;
    if (actionHoldTmr.ends(gs)) act_around(*this, ActionKind::drag);
}

// Everybody breathes: the head rocks forward while the torso goes back. And the weapons hang where they
// belong.
void objHuman::sway() {
    const double breath = look().sinn[5];
    headAdd = lxy(hd) * breath;
    torsoAdd = lxy(cd) * -2 * breath;
    torsoScale = {};
    fric = fricWalk;
    hang_weapons();
    onWater = is_on_water(*this);
}

// What goes on whenever somebody is on foot, whether it can act or not.
void objHuman::upkeep() {
    jumpOverReady = run = false;
    audio_emitter_position(myEm, x, y);
    stay_in_bush(*this, myEm, rustles);
    if (cover.hides() && (player >= 0 || wepEquip))
        draw_lists().hidden.push_back({x, y, player >= 0 ? c_blue : c_red});
    justSwapped.count(gs);
    gren.cool.count(gs);
    cover.step(gs);

    const bool armed = wep != Weapon::none && wepEquip;
    aimA = armed ? 0.1 : 0;
    if (armed) torsoIndAdd = 2;
    torsoWepBend = wepEquip ? torsoWepBendDef : 0;
    if (wepDirBendReset) wepDirBend = 0;
    wepDirBendReset = true;
    wepDisM = 1;
    headIndAdd = 0;
    walkWobb = {};

    onW = pos_cell(x);
    onH = pos_cell(y);
    const Cell cell = world_grid().look(onW, onH);
    listen_to_floor(cell.floorEf);
    if (cell.syndi) enter_syndicate_ground(*this);
    syndiEnemy.count(gs);
    const double usual = swim ? 0.68 : dragging.empty() ? 1 : 0.84;
    moveM += (usual - moveM) * eased(0.2, gs);
    sitTmr.count(gs);
    drip();
}

void objHuman::listen_to_floor(FloorEf floor) {
    if (floor == steps.floor) return;
    steps.floor = floor;
    switch (floor) {
        case FloorEf::grass:
            steps.snd1 = snd::step_grass_1, steps.snd2 = snd::step_grass_2;
            break;
        case FloorEf::asphalt:
            steps.snd1 = snd::step_asphalt_1, steps.snd2 = snd::step_asphalt_2;
            break;
        case FloorEf::concrete:
            steps.snd1 = snd::step_concrete_1, steps.snd2 = snd::step_concrete_2;
            break;
        case FloorEf::ocean:
            steps.snd1 = snd::step_ocean_1, steps.snd2 = snd::step_ocean_2;
            break;
        default:
            break;  // sounds like the last one
    }
}
