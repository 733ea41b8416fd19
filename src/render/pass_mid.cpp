// What is as high as a person: people themselves, vehicles, most props, the walls of houses.
#include "people/human.h"
#include "render/draw_lists.h"
#include "render/look.h"
#include "render/pass.h"

namespace {

// Turned by so much from how it lies.
template <int slow, int wave, int degrees>
void pickup(const Instance& self) {
    const double turn = slow * frame.time + degrees * look().sinn[wave];
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale, self.image_yscale,
                    self.image_angle + turn, self.image_blend, self.image_alpha);
}
constexpr auto spinning = pickup<1, 0, 0>, spinning_fast = pickup<2, 0, 0>, rocking = pickup<0, 7, 16>,
               rocking_slowly = pickup<0, 5, 8>, rocking_back = pickup<0, 5, -8>;

}  // namespace

// All of them pulse in the colour of their kind, and move a little, so that players find them.
void draw_mid_pickups() {
    const double pulse = 0.5 + 0.5 * look().sinn[10];
    flash(0, pulse, 0);
    each("objItemCash", spinning);
    flash(pulse, 0, pulse);
    each("objItemCell", spinning_fast);
    flash(2 * pulse, 2 * pulse, 0);
    for (const char* item : {"objItemTools", "objItemItem", "objItemCarKey", "objItemLost", "objHiddenPack"})
        each(item, rocking);
    flash(0.6 * pulse, 0.2 * pulse, 0);
    each("objItemWood", rocking_slowly);
    flash(pulse);
    each("objItemStone", rocking_back);
    flash(0);
}

namespace {
// Who leaps is drawn last, above what it clears.
void person(const objHuman& self) {
    if (!self.jumpOver.empty()) return;
    flash(self.cola, 0, 0);
    self.draw_human(self);
}
}  // namespace

void draw_mid_actors() {
    each("objBoat", plain);
    each("objMoto", plain);
    each(person);
    flash(0);
    each("objMech", plain);
    each("objVisRunner", plain);
    each("objCarParent", plain);
    each("objCarDoor", plain);
    each("objHeli", plain);
}

void draw_mid_props() {
    each("objShroom", shaken);
    each("objRock", shaken);
    each("objCrate", shaken);
    each("objFadeEfMid", plain);
    each("objSyndiTurrStation", shaken);
    each("objSyndiTurr", shaken);
    each("objBaseDoor", plain);
    each("objBaseWall", plain);
    each("objRpgMissile", plain);
    each("objTreeFloor", shaken);
    each("objBush", shaken);
    each("objBushFruit", shaken);
    each("objVisCrystal", shaken);
}

void draw_mid_buildings() {
    each("objBuild", wall);
    each("objTransport", wall);
    each("objSyndiElecGen", shaken);
    each("objSyndiElecSpin", shaken);
    each("objBasketGoal", plain);
    each("objStreetLight", shaken);
    each("objRoadLight", shaken);
}

void draw_mid_visitors() {
    each("objVisLineVine", shaken, 1024);
    each("objVisPar", shaken);
    for (const char* part : {"objVisPearlVine", "objEgg", "objVisPearl", "objVisPearlShield"})
        each(part, shaken, 1024);
    each("objGrenade", plain);
    each("objSonicGren", plain);
}

void draw_mid_plants_and_walls() {
    each("objFenceTop", fence);
    each("objGarageDoor", plain);
    each("objWheat", plants);
    each("objWall", wall);
    each("objSyndiWall", wall);
}

void draw_mid_drops() {
    flash(0);
    each("objEjectCash", plain);
    each("objEjectItem", plain);
    each("objEjectWep", plain);
    each("objVisPearlDestEf", shaken);
    for (const Ref<GameObject> leaping : draw_lists().topchar)
        if (const objHuman* self = as<objHuman>(get(leaping))) self->draw_human(*self);
}
