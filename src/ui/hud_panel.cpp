// What a player's panel shows, painted once after each change.
#include <algorithm>
#include <array>
#include <span>

#include "effects/ink.h"
#include "effects/lettering.h"
#include "effects/look.h"
#include "engine/draw.h"
#include "fonts.h"
#include "people/human_eject.h"
#include "people/items.h"
#include "players/controls.h"
#include "players/hud.h"
#include "players/resources.h"
#include "sprites/effects.h"
#include "sprites/ui.h"
#include "sprites/vehicles.h"
#include "vehicles/crew.h"
#include "vehicles/mech_record.h"

namespace {

// In panel units on the surface. The strip of roomAbove lies over the panel, so it shifts the
// middle down and leaves x alone. The drawing helpers below take their offsets from here, with
// down as positive.
constexpr Vec2 middle{Hud::hudSurfW / 2.0, Hud::roomAbove + Hud::hudSurfH / 2.0};
constexpr Color dark_grey{0x404040};

void put(SpriteId sprite, double frame, double right, double down, double size, double angle, Color colour,
         double alpha = 1) {
    draw_sprite_ext(sprite, frame, middle.x + right, middle.y + down, size, size, angle, colour, alpha);
}

// By the middle of the picture, wherever its origin is.
void put_centred(SpriteId sprite, double frame, double right, double down, double size, double angle,
                 Color colour) {
    // From the sprite's origin to the middle of its picture, before scaling: 40 wide with the
    // origin at 10 gives 10 to the right.
    const Vec2 off{sprite_get_width(sprite) / 2 - sprite_get_xoffset(sprite),
                   sprite_get_height(sprite) / 2 - sprite_get_yoffset(sprite)};
    // The offset has to be scaled and turned just as the sprite is. Its height is laid a quarter
    // turn from its width, and taking the sum away puts the middle of the picture, not the origin,
    // on the given point.
    const Vec2 turned = polar(off.x * size, angle) + polar(off.y * size, angle - 90);
    put(sprite, frame, right - turned.x, down - turned.y, size, angle, colour);
}

// No wider than the room that it has.
void write(const Text& text, double right, double down, double widest) {
    // Only the width gives way: a text 100 wide with room for 70 is drawn at 0.7 of its width and
    // full height. Shorter texts are not stretched, as the factor stops at 1.
    const double width = std::min(1.0, widest / string_width(text));
    draw_text_transformed(middle.x + right, middle.y + down, text, width, 1, 0);
}

// Call it just before drawing the sprite, with the size that the sprite will have. The outline set
// here stays in force for later drawing, so whatever must be plain calls shader_reset first.
void ink_of(SpriteId sprite, const Ink& ink = {.edge = 2, .line = 3}, double size = 1) {
    draw_inked(ink, sprite_get_texture(sprite, 0), size);
}

// ---- Bars of mechs and the ship

struct BarPlace {
    Vec2 at;  // its middle, from that of the panel
    // Factors on a bar of 280 by 32, so a width of 0.4 makes it 112 long.
    double width = 1, height = 1;
};

void draw_bar(SpriteId bar, double share, const BarPlace& place, Color colour) {
    constexpr double half = 140, half_high = 16;  // of the sprite
    // Where the filled part stops, counted from the middle of the bar: a share of 0 gives -140,
    // 0.25 gives -70 and 1 gives 140. Clamping keeps shares outside that range within the sprite.
    const double end = half * (2 * clamp(share, 0, 1) - 1);
    const Vec2 at = middle + place.at;
    // Clockwise from the top left. Source and target both come from here with the same end, so a
    // partly filled bar is cut off rather than squeezed.
    const auto corners = [end](double wide, double high, Vec2 from) {
        return std::array{
            from + Vec2{-half * wide, -half_high * high}, from + Vec2{end * wide, -half_high * high},
            from + Vec2{end * wide, half_high * high}, from + Vec2{-half * wide, half_high * high}};
    };
    const auto source = corners(1, 1, {}), target = corners(place.width, place.height, at);
    ink_of(bar);
    draw_sprite_quad(bar, look().time, {source[0], source[1], source[2], source[3]},
                     {target[0], target[1], target[2], target[3]}, {colour, colour, colour, colour},
                     hud().hudA);
}

constexpr Color heart_red = make_colour_rgb(255, 60, 70), steel = make_colour_rgb(200, 215, 240),
                warm = make_colour_rgb(255, 190, 64);

void draw_sign(SpriteId sign, Color colour, double right, double down, double size = 1) {
    ink_of(sign, {.edge = 1, .line = 3}, size);
    put(sign, 0, right, down, size, 0, colour, hud().hudA);
}

// A garage mends what has the spanner.
void draw_sign_of_health(const PlayerHud& player, double right, double down, double size = 1) {
    if (player.ofVehicle)
        draw_sign(spr::hud_spanner, steel, right, down, size);
    else
        draw_sign(spr::hud_heart, heart_red, right, down, size);
}

// Green, amber, red: how much is left is seen before it is measured.
Color health_colour(double share) {
    // The limits themselves fall on different sides: a share equal to low_health is still green,
    // while exactly 0.25 is already red.
    return !lt(share, PlayerHud::low_health) ? make_colour_rgb(70, 220, 90)
           : gt(share, 0.25)                 ? make_colour_rgb(255, 170, 40)
                                             : make_colour_rgb(255, 50, 45);
}

constexpr Color just_lost = make_colour_rgb(255, 225, 215);  // to a hit

void draw_health_bar(const PlayerHud& player, const BarPlace& place) {
    // The pale bar goes first and the present health covers its left part, so only the loss stays
    // visible. Falling from 0.8 to 0.5 leaves it pale from the middle of the bar to 84 right of
    // it, at full width.
    if (player.lostTmr.running()) draw_bar(spr::hud_bar, player.lostFrom, place, just_lost);
    draw_bar(spr::hud_bar, player.hudHpP, place, health_colour(player.hudHpP));
    // On the left end of the bar, which moves inwards as the bar gets narrower.
    draw_sign_of_health(player, place.at.x - 140 * place.width, place.at.y);
}

// Fills while energy is used. Who lets it fill up has to wait.
void draw_heat(const PlayerHud& player, const BarPlace& place) {
    // Overcharge takes precedence: as long as any is left, the bar shows that instead of the
    // energy, and the label changes with it.
    const bool too_hot = player.hudOverChargeP > 0;
    if (too_hot)
        draw_bar(spr::hud_bar_overcharge, player.hudOverChargeP, place, c_red);
    else
        draw_bar(spr::hud_bar, player.hudEnergyP, place, player.hudEnergyC);
    // The label ends 10 inside the right end of the bar; at a width of 1.05 that is 137 from its
    // middle.
    write(middle + place.at + Vec2{140 * place.width - 10, 0}, too_hot ? "TOO HOT" : "HEAT",
          {.side = HAlign::right, .alpha = hud().hudA});
    draw_sign(spr::hud_thermometer, warm, place.at.x - 140 * place.width, place.at.y);
}

// Who is aboard, and what: at the panel's foot, people from the left, mechs from the right.
constexpr double first_place = 130, next_place = 42;

void draw_head(const HumanLook& looks, Vec2 at, double size) {
    ink_of(looks.head, {.edge = 1, .line = 2}, size);
    put(looks.head, looks.headInd, at.x, at.y, size, 90, looks.headCol, hud().hudA);
}

void draw_crew(int slot, TypeObj kind, double row, double first = first_place) {
    GameObject* body = get(players()[slot].obj);
    // The body may be gone or of another type than the caller expects; then the row stays empty.
    const Crew* crew = body && body->typeObj == kind ? body->crew() : nullptr;
    if (!crew) return;
    // Heads go rightwards from here: -130, -88, -46 with the default first place.
    double right = -first;
    for (const Occupant& person : crew->human) {
        draw_head(person.record.looks, {right, row}, 1.35);
        right += next_place;
    }
}

double health_aboard(int slot) {
    const auto [record, rider] = aboard(slot);
    // A live rider's health comes before that in the record, and with neither the share counts as
    // full.
    return rider ? rider->hp / rider->maxHp : record ? record->hp / record->maxHp : 1;
}

// As full as he is well.
void draw_own_heart(double share, Vec2 at) {
    constexpr double half = 16, high = 13;
    // The whole heart in grey lies underneath, so the part that is lost shows as a dark top.
    draw_sign(spr::hud_heart, dark_grey, at.x, at.y);
    // Upper edge of the red part, which always reaches down to 13: a full share gives -13, half
    // gives 0, and none gives 13, where nothing is left to draw.
    const double top = high * (1 - 2 * clamp(share, 0, 1));
    const Vec2 to = middle + at;
    draw_sprite_quad(
        spr::hud_heart, 0, {{-half, top}, {half, top}, {half, half}, {-half, half}},
        {to + Vec2{-half, top}, to + Vec2{half, top}, to + Vec2{half, half}, to + Vec2{-half, half}},
        {heart_red, heart_red, heart_red, heart_red}, hud().hudA);
}

// The player's own head: it tells whose panel this is.
void draw_owner(int slot, Vec2 at) {
    GameObject* body = get(players()[slot].obj);
    // The lookups below run in rising precedence, each overwriting the one before: a person on
    // foot, one who was ejected, then the record aboard a vehicle. If none finds looks, no head is
    // drawn.
    const HumanLook* looks = nullptr;
    if (const objHuman* person = as<objHuman>(body)) looks = &person->looks;
    if (const objHumanEject* falls = as<objHumanEject>(body)) looks = &falls->looks;
    if (const HumanRecord* record = aboard(slot).record) looks = &record->looks;
    if (looks) draw_head(*looks, at, 1.5);
}

// Who else is aboard.
void draw_others(int slot, std::span<const Vec2> places) {
    GameObject* body = get(players()[slot].obj);
    const Crew* crew = body ? body->crew() : nullptr;
    if (!crew) return;
    const int own = crew->player_get_human(slot);
    // Stops when either the crew or the places run out, so people beyond the last place are left
    // out.
    for (int i = 0; i < crew->humans() && !places.empty(); ++i) {
        // The player's own head is the business of draw_owner. Skipping it uses up no place, so
        // the others close ranks.
        if (i == own) continue;
        draw_head(crew->human[static_cast<std::size_t>(i)].record.looks, places.front(), 1.8);
        places = places.subspan(1);
    }
}

void draw_mechs_aboard(int slot, double row) {
    GameObject* body = get(players()[slot].obj);
    const MechBays* bays = body ? body->mech_bays() : nullptr;
    if (!bays) return;
    // Mechs go leftwards from here, at 130, 88 and 46, towards the crew that grows from the other
    // side.
    double right = first_place;
    for (const MechRecord& mech : bays->mech) {
        // Frame 0 takes the colours of the mech; frame 1 goes over it in white, which leaves its
        // own colours as they are.
        for (const int layer : {0, 1}) {
            put(spr::mech_torso, layer, right, row, 0.45, 90, layer ? c_white : mech.looks.torsoCol,
                hud().hudA);
            put(spr::mech_head, layer, right, row, 0.45, 90, layer ? c_white : mech.looks.headCol,
                hud().hudA);
        }
        right -= next_place;
    }
}

// What mechs do with a key; the ship has a boost, too.
void draw_deed(Vec2 at, Control key) {
    // The frames are 0 for shoot1, 1 for shoot2 and 2 for any other key, which here means boost.
    ink_of(spr::hud_deed, {.edge = 1, .line = 3});
    put(spr::hud_deed,
        key == Control::shoot1   ? 0
        : key == Control::shoot2 ? 1
                                 : 2,
        at.x, at.y, 1, 0, steel, hud().hudA);
}

void draw_key_name(int slot, Vec2 at, Control key) {
    write(middle + at, control_name(slot, key), {.side = HAlign::centre, .widest = 50, .alpha = hud().hudA});
}

// With its name beside it, as wide as there is room.
void draw_deed_and_key(int slot, Vec2 at, double room, Control key) {
    constexpr double sign = 26, gap = 6;
    const std::string name = control_name(slot, key);
    // The name gets what the sign and the gap leave over. With a room of 108 that is 76, so a name
    // 152 wide is halved and the pair fills the room exactly; a short name keeps its size and
    // makes the pair narrower.
    const double size = std::min(1.0, (room - sign - gap) / string_width(name)),
                 width = sign + gap + size * string_width(name);
    // The pair is centred on the given point: the sign touches its left end, and the name is
    // aligned to its right end.
    draw_deed({at.x - width / 2 + sign / 2, at.y}, key);
    write(middle + at + Vec2{width / 2, 0}, name, {.side = HAlign::right, .size = size, .alpha = hud().hudA});
}

// Guns stand as their buttons lie: the first is the left one of a mouse, the right one of a gamepad.
void draw_ship(int slot, const PlayerHud& player) {
    const double alpha = hud().hudA, first = has_mouse(slot) ? -64 : 64;
    draw_health_bar(player, {{0, 24}});
    draw_heat(player, {{0, -24}, 1.05});
    const HudIcon &turret = player.hudTur, &repeater = player.hudRep;
    const bool ready = turret.cooldown <= 0;
    put(turret.sprite, turret.frame, -first, -130, 1, 0, ready ? player.hudEnergyC : c_red, alpha);
    // The copies shrink as they rise: the first at -194 with a size of 0.7, the second at -226
    // with 0.4.
    if (!ready)  // it leaves copies behind while it recovers
        for (const int copy : {1, 2})
            put(turret.sprite, turret.frame, -first, -162 - 32 * copy, 1 - 0.3 * copy, 0, c_red, alpha);
    // Drawn anew at each painting, so the repeater shakes by up to 8 either way only if the panel
    // is repainted while it cools down.
    const double jitter = repeater.cooldown > 0 ? random_range(-8, 8) : 0;
    put(repeater.sprite, repeater.frame, first, -130 + jitter, 1, 0, player.hudEnergyC, alpha);
    constexpr double foot = 68;
    draw_crew(slot, TypeObj::ship, foot);
    draw_mechs_aboard(slot, foot);
    draw_deed_and_key(slot, {0, foot}, 108, Control::boost);
    // Each name stands 70 below its gun, so shoot1 must keep the side of the repeater and shoot2
    // that of the turret.
    draw_key_name(slot, {first, -60}, Control::shoot1);
    draw_key_name(slot, {-first, -60}, Control::shoot2);
}

void draw_mech(int slot, const PlayerHud& player) {
    constexpr double foot = 62;
    draw_health_bar(player, {{0, 16}, 1, 0.7});
    draw_heat(player, {{0, -24}, 1, 0.7});
    draw_crew(slot, TypeObj::mech, foot, 136);
    const bool mouse = has_mouse(slot);
    // The two shooting keys swap places without a mouse. Their rooms span -107 to -35 and -21 to
    // 51, and boost has 64 to 154, so long names cannot run into each other.
    draw_deed_and_key(slot, {mouse ? -71.0 : 15.0, foot}, 72, Control::shoot1);
    draw_deed_and_key(slot, {mouse ? 15.0 : -71.0, foot}, 72, Control::shoot2);
    draw_deed_and_key(slot, {109, foot}, 90, Control::boost);
}

// Rings and dials show their first frame when full and their last when empty.
double gauge_frame(SpriteId gauge, double share) {
    const double frames = sprite_get_number(gauge);
    // With 10 frames, a full share gives 0 and half gives 5. An empty one would give 10, one past
    // the last, hence the limit of 9.
    return std::min(frames * (1 - clamp(share, 0, 1)), frames - 1);
}

// What hits have just taken is pale.
void draw_gauge(const PlayerHud& player, SpriteId gauge) {
    const double alpha = hud().hudA;
    // The fuller, pale gauge has to go first, or it would hide the present health. Both use the
    // outline that the caller set up for this sprite.
    if (player.lostTmr.running())
        put(gauge, gauge_frame(gauge, player.lostFrom), 0, 0, 1, 0, just_lost, alpha);
    put(gauge, gauge_frame(gauge, player.hudHpP), 0, 0, 1, 0, health_colour(player.hudHpP), alpha);
}

void draw_car(int slot, const PlayerHud& player) {
    draw_owner(slot, {-146, 60});
    // The dial is taken by the vehicle's health then, so the player's own needs a heart beside the
    // head.
    if (player.ofVehicle) draw_own_heart(health_aboard(slot), {-122, 38});
    ink_of(spr::hud_dial);
    draw_gauge(player, spr::hud_dial);
    draw_sign_of_health(player, 0, -82);
}

// ---- People

void draw_weapon(int weapon, int place, double size, Color colour, const Ink::Tone& outline) {
    const SpriteId picture = hwep(static_cast<Weapon>(weapon)).pickup;
    // Without a picture the niche simply stays empty.
    if (!picture) return;
    // A picture 100 wide gets at most 0.62. This has to be settled before the outline, which is
    // given the same size.
    size = std::min(size, 62 / sprite_get_width(picture));  // no longer than its niche
    ink_of(picture, {.edge = 2, .line = 2, .colour = outline}, size);
    constexpr ShaderValues<shOutlineLight> set;
    set("colorA", 0.13, 0.14, 0.16);  // guns are dark, like their niches
    put(picture, 0, place == 0 ? -138 : -76, -39, size, 45, colour);
}

void draw_weapons(const PlayerHud& player) {
    constexpr Color put_away{0xC8C8C8};
    const double alpha = hud().hudA;
    // With nothing in hand, both weapons lie in their fixed niches, equal in size and greyed.
    if (!player.hudWepEquip) {
        draw_weapon(player.hudWep1, 0, 1.7, put_away, {0.5, 0.55, 0.65, alpha});
        draw_weapon(player.hudWep2, 1, 1.7, put_away, {0.5, 0.55, 0.65, alpha});
        return;
    }
    // Once a weapon is out, hudWep1 is the one in hand and hudCurWep tells its niche. With
    // hudCurWep at 1, hudWep1 is drawn in the right niche and hudWep2 in the left.
    const int place = player.hudCurWep == 0 ? 0 : 1;
    // The weapon put away goes first, so that the larger one in hand lies on top where they meet.
    draw_weapon(player.hudWep2, 1 - place, 1.5, put_away, {0.5, 0.55, 0.65, alpha});
    draw_weapon(player.hudWep1, place, 2, c_white, {1, 1, 0, alpha});
}

void draw_items(const PlayerHud& player) {
    constexpr double first = -138, row = 12, distance = 55;
    // The health drawn before leaves an outline in force, which the soft light must not get. The
    // light comes ahead of the icons to lie behind the chosen one; with hudItmCur at 2 it is at
    // -28.
    shader_reset();
    put(spr::light_soft, 0, first + player.hudItmCur * distance, row + 2, 0.22, 0, c_aqua);
    draw_set_halign(HAlign::right);
    for (int i = 0; i < player.hudItms && i < static_cast<int>(player.hudItm.size()); ++i) {
        const ItemSlot& slot = player.hudItm[static_cast<std::size_t>(i)];
        // The first empty slot ends the row, so items are expected without gaps between them.
        if (slot.id == ItemId::none) break;
        const bool chosen = i == player.hudItmCur;
        const double x = first + i * distance, lift = chosen ? 3 : 0;
        const SpriteId icon = item_kind(slot.id).icon;
        ink_of(icon);
        // An icon 68 wide is halved. Those under 40 are scaled as if they were 40, so one of 20
        // becomes 17 wide and small things still look small.
        const double size = 34 / std::max(sprite_get_width(icon), 40.0);  // as wide as its pocket
        put_centred(icon, 0, x, row - lift, chosen ? size * 1.3 : size, 0,
                    chosen ? c_white : Color{0xC0C0C0});
        // A number is written only from two upwards; a single item goes without.
        if (slot.count < 2) continue;
        // The outline in force belongs to the icon's texture, so letters need one for the font.
        // The next icon sets its own again.
        draw_inked({.edge = 0, .line = 3}, font_get_texture(fnt::font_main));
        draw_set_colour(chosen ? c_aqua : c_white);
        write(slot.count, x + 24, row + 8, 40);
    }
    draw_set_halign(HAlign::left);
}

void draw_materials(int slot) {
    // Ends the outline left by the items. The numbers below also rely on the left alignment that
    // draw_items restores.
    shader_reset();
    draw_set_colour(c_white);
    for (const ResourceKind& kind : resource_kinds()) {
        const auto [right, down] = kind.place;
        // A crossed kind is drawn twice, at 60 and 120 degrees, and its crossed value is also the
        // frame of the second picture. Other kinds stand once at 90.
        const double turn = kind.crossed ? 30 : 0;
        put(kind.icon, 0, right, down, kind.size, 90 - turn, kind.tint);
        if (kind.crossed) put(kind.icon, kind.crossed, right, down, kind.size, 90 + turn, kind.tint);
        write(resources()[slot][kind.id], right + 18, down + 1, 70);
    }
}

// Beside his own.
void draw_health_in_vehicle(const PlayerHud& player) {
    // The own bar spans -83 to 29 and the vehicle's starts near 42, which leaves a gap for the
    // edge of the sign on the vehicle's left end.
    constexpr BarPlace own{{-27, -90}, 0.4, 0.94}, vehicle{{102, -90}, 0.43, 0.94};
    const double share = health_aboard(player.slot);
    draw_bar(spr::hud_bar, share, own, health_colour(share));
    draw_sign(spr::hud_heart, heart_red, -88, -90, 1.2);
    draw_health_bar(player, vehicle);
}

// Armour lies over the lower third of the health.
void draw_health(const PlayerHud& player) {
    if (player.ofVehicle) return draw_health_in_vehicle(player);
    const double alpha = hud().hudA;
    ink_of(spr::hud_health, {.edge = 0, .line = 2});
    draw_gauge(player, spr::hud_health);
    if (player.hudArmorP > 0) {
        constexpr double height = 0.36, bar = -90, lower = 9;
        // The armour is the same gauge squashed to 0.36 of its height. Squashing pulls its bar
        // from -90 to -32.4, towards the origin; adding -57.6 brings it back to -90, and 9 more
        // sets it at -81, low on the health.
        draw_sprite_ext(spr::hud_health, gauge_frame(spr::hud_health, player.hudArmorP), middle.x,
                        middle.y + bar * (1 - height) + lower, 1, height, 0, c_aqua, alpha);
    }
    draw_sign(spr::hud_heart, heart_red, -88, -90, 1.2);
}

// What a vehicle has where people have their guns, when space is dear.
void draw_instead_of_guns(int slot, const PlayerHud& player) {
    // The same two niches that draw_weapon uses, left and right.
    constexpr Vec2 places[] = {{-138, -39}, {-76, -39}};
    if (player.hudType == HudType::car) return draw_others(slot, places);
    // Only mechs and ships get this far, and both need their heat shown.
    draw_heat(player, {Hud::gauge, Hud::gauge_width});
    if (player.hudType == HudType::mech) {
        draw_deed(places[0], Control::shoot2);
        draw_deed(places[1], Control::boost);
        return;
    }
    const HudIcon &turret = player.hudTur, &repeater = player.hudRep;
    // As in draw_ship, the repeater takes the side of the first button: the left niche with a
    // mouse, the right one otherwise.
    const Vec2 first = places[has_mouse(slot) ? 0 : 1], second = places[has_mouse(slot) ? 1 : 0];
    put_centred(repeater.sprite, repeater.frame, first.x, first.y, 0.9, 0, player.hudEnergyC);
    put_centred(turret.sprite, turret.frame, second.x, second.y, 0.9, 0,
                turret.cooldown > 0 ? c_red : player.hudEnergyC);
}

void draw_human(int slot, const PlayerHud& player) {
    draw_owner(slot, {-144, -90});
    draw_health(player);
    draw_items(player);
    draw_materials(slot);
    // The layout brought us here, yet hudType can still name a vehicle. Both must be looked at:
    // the layout picks the arrangement, hudType what goes into the niches.
    if (player.hudType == HudType::human)
        draw_weapons(player);
    else
        draw_instead_of_guns(slot, player);
}

void paint_panel(int slot) {
    PlayerHud& player = hud()[slot];
    const int fine = Hud::fine();
    // Made anew only when the scale has changed. The width alone tells, since the height follows
    // from the same factor.
    if (player.hudSurf.width() != fine * Hud::hudSurfW)
        player.hudSurf = Surface(fine * Hud::hudSurfW, fine * (Hud::roomAbove + Hud::hudSurfH));
    surface_set_target(player.hudSurf);
    // Scales all that follows, so the drawing code keeps to panel units however fine the surface
    // is.
    matrix_set(matrix_build(0, 0, 0, fine, fine));
    // The surface keeps its last picture, so it is emptied to full transparency before the new
    // one.
    draw_clear_alpha(c_black, 0);
    draw_set_font(fnt::font_main);
    draw_set_alpha(1);
    draw_set_valign(VAlign::middle);
    ink_of(player.hudSpr(), {.line = 3});  // a wider line finds what lies beside it on its page
    put(player.hudSpr(), 0, 0, 0, 1, 0, dark_grey, hud().hudA);
    // The layout's number is the frame of the sprite, so the order of HudType and that of the
    // frames must agree.
    put(spr::hud_frame, static_cast<int>(player.layout()), 0, 0, 1, 0, player.rim(), hud().hudA);
    switch (player.layout()) {
        case HudType::ship:
            draw_ship(slot, player);
            break;
        case HudType::mech:
            draw_mech(slot, player);
            break;
        case HudType::car:
            draw_car(slot, player);
            break;
        case HudType::human:
            draw_human(slot, player);
            break;
    }
    // Alignment, shader, matrix and target are put back, as later drawing would otherwise be
    // scaled or land on this panel.
    draw_set_valign(VAlign::top);
    shader_reset();
    matrix_reset();
    surface_reset_target();
}

}  // namespace

void paint_next_panel() {
    // The first panel's surface stands for all of them, as they share one scale. Before it exists
    // there is nothing to compare.
    const Surface& first = hud()[0].hudSurf;
    if (surface_exists(first) && first.width() != Hud::fine() * Hud::hudSurfW)
        hud().refresh();  // a larger window
    // At most one panel is painted per call, which spreads the work when several have changed. A
    // negative slot means that none is waiting.
    if (const int slot = hud().next_to_paint(); slot >= 0) paint_panel(slot);
}
