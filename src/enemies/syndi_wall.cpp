/*
 * Keeps a gate of stacked, blinking beams shut until a person uses it with a key card. The first
 * alarm builds the slices, and step() then copies colour and scale to them. Use with a card sets
 * open, after which step() shrinks the beams and removes the gate; without a card it only shows
 * what is needed.
 */
#include "enemies/syndi_wall.h"

#include <algorithm>

#include "effects/fade_effects.h"
#include "effects/text_boxes.h"
#include "engine/draw.h"
#include "people/human.h"
#include "people/items.h"
#include "players/action_probe.h"
#include "sounds/enemies.h"
#include "sounds/ui.h"
#include "world/game_speed.h"
#include "world/sfx.h"

namespace {
constexpr Color bright = c_red, dim = make_colour_rgb(128, 0, 0);
}  // namespace

void objSyndiWall::create() {
    objAllPar::create();
    typeObj = TypeObj::wall;
    image_speed = 0;
    image_index = irandom(sprite_get_number(sprite_index) - 1);
    image_blend = bright;
    image_xscale = image_yscale = 1.1;
    layerDisM = 0.035;
    szAdd = -0.2;
    zheight = 8;
    // The slices wait for the alarm, so whoever creates the gate can still change its looks.
    set_alarm(0, 1);
}

void objSyndiWall::on_alarm(int) {
    if (!slices.empty()) return;
    image_blendTop = image_blend;
    stack_slices();
    // Each layer starts one frame after the one below: 3, 4, 5 and so on.
    for (int i = 0; i < layers; ++i) slices[static_cast<std::size_t>(i)].ind = image_index + i;
}

// It blinks, and once it is open its beams shrink away.
void objSyndiWall::step() {
    const double gs = game_speed().gs;
    if (open) {
        if (le(image_yscale, 0)) return instance_destroy(*this);
        // From 1.1 the beams are gone after about 22 steps at gs 1.
        image_yscale -= 0.05 * gs;
    }
    if (blinkTmr.due(gs, open ? 10 : 30)) image_blend = image_blend == bright ? dim : bright;
    // The slices have a colour and scale of their own; without this copy neither blinking nor
    // shrinking would reach them.
    for (Slice& slice : slices) {
        slice.col = image_blend;
        slice.xs = image_xscale;
        slice.ys = image_yscale;
    }
}

void objSyndiWall::use(GameObject& by, objPlayerAction& probe) {
    objHuman* person = as<objHuman>(&by);
    // The claim comes last, so that an open gate does not take the action from other things.
    if (open || !person || !probe.claim(Turn::things, "Unlock")) return;
    io = by;
    // Only the first maxItems slots are searched.
    const auto pockets = person->item.begin(), end = pockets + person->maxItems;
    const auto card =
        std::find_if(pockets, end, [](const ItemSlot& one) { return one.id == ItemId::syndicard; });
    if (card == end) return refuse();
    spend_item(*person, static_cast<int>(card - pockets));
    // Later uses stop at the check for open, so one gate costs one card.
    open = true;
    blinkTmr = 0;
    // A card opens the gate but buys no peace: whoever uses it is an enemy from now on.
    person->syndiEnemy = syndiEnemyTmrDef;
    sfx_play(x, y, snd::door_unlock, 1, 0.9 + random(0.3));
}

// Shows what is missing.
void objSyndiWall::refuse() const {
    sfx_play(x, y, snd::refuse, 1, 0.9 + random(0.3));
    ef_fade(position(), item_kind(ItemId::syndicard).icon, c_white, {.growth = 0.02, .start = 10});
    show_text({.text = "Syndicate soldiers drop the key card", .time = 120, .follow = *this, .yOffset = -64});
}
