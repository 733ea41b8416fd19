// Trees, bushes and crops. Their upper halves sway in the wind, each in its own time.
#include <algorithm>

#include "effects/look.h"
#include "environment/plants.h"
#include "environment/tree.h"
#include "environment/wheat.h"
#include "picture/pass.h"
#include "sprites/environment.h"
#include "vehicles/craft.h"
#include "world/day_clock.h"
#include "world/players.h"

namespace {

// ---- Trees: crowns above each other, the highest of which is drawn above people

constexpr int trunk = 2;  // slices that fit below the lowest crown

// Players see where they walk and drive: crowns clear up over them, down to `least`.
double over_players(const objTreeTop& self, double least) {
    double shows = 1;
    for (const Player& player : players()) {
        const GameObject* body = get(player.obj);
        if (!body || is<objCraftPar>(*body)) continue;  // those may fly
        const double reach = self.sprite_width() * 0.5 + 40;
        shows = std::min(shows, point_distance(self.position(), body->position()) / reach);
    }
    return clamp(3 * shows - 2, least, 1);
}

DrawRecord crown(const objTreeTop& self, int slice, int height, double alpha) {
    DrawRecord record = slice_record(self, slice, height, alpha);
    const Vec2 bent = gust(self) * (2.4 * height * height);
    record.x += bent.x;
    record.y += bent.y;
    record.angle += self.wobble.now();
    return record;
}

void low_crowns(const objTreeTop& self) {
    const double shows = over_players(self, 0.1);
    for (int i = 0; i + 1 < static_cast<int>(self.slices.size()); ++i)
        draw_record(crown(self, i, trunk + i, look().treeA * shows));
}

void high_crown(const objTreeTop& self) {
    if (self.slices.empty()) return;
    const int count = static_cast<int>(self.slices.size());
    sway(frame.time * 0.02 + self.x + self.y, 0.004);
    draw_record(crown(self, count - 1, trunk + count, over_players(self, 0.32)));
}

// ---- Trunks

void fallen_trunk(const objTreeFloor& self) {
    flash(self.cola);
    shaken(self);
}

// While a tree falls, its crowns come down from where they stood.
void fallen_crowns(const objTreeFloor& self) {
    const Vec2 above = lean(self, self.layerDisM) * std::max(1 - self.fall / self.fallMax, 0.0);
    for (int i = 0; i < self.layers; ++i) {
        DrawRecord record = self.crown(i);
        record.x += above.x * (trunk + i);
        record.y += above.y * (trunk + i);
        draw_record(record);
    }
}

// ---- Bushes: two halves that turn against each other

void bush(const Bush& self) {
    const double turn = self.wobble.now();
    const Vec2 step = lean(self, self.layerDisM * self.layerDisM * frame.zoom),
               shake{self.xshake, self.yshake};
    const Vec2 low = self.position() + shake + step, high = low + step;
    sway(frame.time * 0.01 + self.x + self.y, 0.003);
    draw_sprite_ext(self.sprite_index, self.lowInd, low.x, low.y, self.image_xscale, self.image_yscale,
                    self.lowAng + turn + self.shake, merge_colour(self.image_blend, c_black, 0.3),
                    self.image_alpha);
    draw_sprite_ext(self.sprite_index, self.image_index, high.x, high.y, 0.7 * self.image_xscale,
                    0.7 * self.image_yscale, 180 + self.image_angle - turn + self.shake, self.image_blend,
                    self.image_alpha);
}

void fruit_bush(const objBushFruit& self) {
    bush(self);
    if (!self.hasFruit) return;
    const Vec2 high = lean(self, 2 * self.layerDisM * self.layerDisM * frame.zoom);
    draw_sprite_ext(spr::bush_fruit, 0, self.x + self.xshake + high.x, self.y + self.yshake + high.y,
                    0.7 * self.image_xscale, 0.7 * self.image_yscale,
                    self.fruitAng - self.wobble.now() + self.shake, self.fruitCol, self.image_alpha);
}

// One slice of a patch.
void ears(const objWheat& self, int i, double alpha) {
    sway(frame.time * 0.02 + self.x + self.y, 0.002);
    const Vec2 wind = self.sway();
    DrawRecord ears = slice_record(self, i, i + 1, alpha);
    ears.x += wind.x * i;
    ears.y += wind.y * i;
    ears.angle += self.shake;
    ears.colour =
        merge_colour(ears.colour, make_colour_rgb(235, 140, 20), 0.8 * moon_share());  // or it turns grey
    // What is higher is nearer to the eye, and stalks reach over those of the next patch: no gap shows.
    const double reach = 1 + self.layerDisM / frame.zoom * (i + 1) + 0.03 * i;
    ears.xscale *= reach;
    ears.yscale *= reach;
    // The moon takes all colour from what is pale: at night it is a deeper gold.
    const double night = clamp(day_clock().darkAm / 0.7, 0, 1);
    ears.colour = merge_colour(ears.colour, make_colour_rgb(176, 104, 0), (i > 0 ? 0.8 : 0) * night);
    draw_record(ears);
}

// They show at the edges of a field only, so the lowest are enough.
void stalks(const objWheat& self) {
    if (self.slices.size() > 1) ears(self, 0, look().treeA);
}

void crop_tops(const objWheat& self) {
    if (!self.slices.empty()) ears(self, static_cast<int>(self.slices.size()) - 1, 1);
}

}  // namespace

void draw_bushes() {
    each(fallen_trunk);
    flash(0);
    each(fallen_crowns);
    each<objBush>(bush);
    each(fruit_bush);
    flash(0);
}

void draw_trees() {
    if (gt(look().treeA, 0)) each(low_crowns);
}

// All that is low first, or a patch would show its dark stalks on top of the next one.
void draw_crops() {
    if (gt(look().treeA, 0)) each(stalks);  // from far away, only the ears are left
    each(crop_tops);
    flash(0);
}

void draw_tree_tops() {
    each(high_crown);
    flash(0);
}
