#include "picture/words.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <string_view>
#include <utility>

#include "economy/event_trigger.h"
#include "effects/camera.h"
#include "effects/fade_effects.h"
#include "effects/hud_note.h"
#include "effects/ink.h"
#include "effects/plate.h"
#include "effects/text_boxes.h"
#include "engine/view.h"
#include "fonts.h"
#include "people/wanted.h"
#include "picture/pass.h"
#include "players/hud.h"
#include "quests/marks.h"
#include "quests/quests.h"
#include "sprites/effects.h"
#include "world/debug_switches.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/players.h"

namespace {

// In pixels of the screen, as everything here.
struct Words {
    std::string_view key, text;  // "E - Drive" shows a key, and what it does
    double key_wide = 0;
    Vec2 at, half;  // middle of their plate, and half of its size
    double size;
    Color top, bottom;
    double alpha, shake, scaleShake;
    Aside* aside;
    std::optional<Vec2> speaker;
    const GameObject* meant = nullptr;  // by its key: marked
    bool below = false;                 // what it is about
    bool warns = false, chat = false;

    Rect plate() const { return {at.x - half.x, at.y - half.y, at.x + half.x, at.y + half.y}; }
    Rect key_place() const {
        constexpr double gap = 5;
        const double left = at.x - half.x + gap;
        return {left, at.y - half.y + gap, left + key_wide, at.y + half.y - gap};
    }
};

constexpr double smallest = 0.85;      // of all letters: what is read across a living room
constexpr double plate_height = 1.12;  // of a line

Vec2 on_screen(Vec2 place) { return (place - Vec2{frame.view.left, frame.view.top}) * (1 / frame.zoom); }

Words words(std::string_view text, Vec2 place, double scale, Color top, Color bottom, double alpha,
            Aside& aside) {
    const double size = std::max(smallest, 1.6 * scale);
    const double line = string_height("A") * size;
    constexpr std::string_view does = " - ";
    const std::size_t end = text.find(does);
    const std::string_view key = end == text.npos ? "" : text.substr(0, end);
    if (!key.empty()) text.remove_prefix(end + does.size());
    const double key_wide = key.empty() ? 0 : std::max(line, string_width(key) * size + line * 0.55);
    return {.key = key,
            .text = text,
            .key_wide = key_wide,
            .at = on_screen(place),
            .half = {(string_width(text) * size + key_wide) / 2 + line * 0.45, line * plate_height / 2},
            .size = size,
            .top = merge_colour(top, c_white, 0.6),  // a hint of who speaks is enough
            .bottom = merge_colour(merge_colour(bottom, top, 0.7), c_white, 0.45),
            .alpha = std::min(1.0, 2.5 * alpha),
            .shake = 0,
            .scaleShake = 0,
            .aside = &aside,
            .speaker = {}};
}

// Of the corners round a thing, along it and across. Pictures of people and mechs are wider than their masks.
Vec2 half_size(const GameObject& thing) {
    constexpr double space = 8;
    const double least = thing.typeObj == TypeObj::mech ? 52 : thing.typeObj == TypeObj::human ? 24 : 12;
    return {std::max(least, std::abs(thing.sprite_width()) / 2) + space,
            std::max(least, std::abs(thing.sprite_height()) / 2) + space};
}

// The upright box around those corners.
Rect place_of(const GameObject& thing) {
    const Vec2 half = half_size(thing), along = rot_cord(half.x, 0, thing.image_angle),
               across = rot_cord(0, half.y, thing.image_angle);
    const Vec2 reach{std::abs(along.x) + std::abs(across.x), std::abs(along.y) + std::abs(across.y)};
    const Vec2 from = on_screen(thing.position() - reach), to = on_screen(thing.position() + reach);
    return {from.x, from.y, to.x, to.y};
}

// Words hang a little above the world, so they drift away from the middle of the picture.
Vec2 place_of(const TextBox& box) {
    const Vec2 anchor = Vec2{box.x, box.y} + (box.fromEye ? frame.eye : Vec2{}),
               drift{box.driftX, box.driftY + box.yOffset};
    return anchor + drift + (anchor - frame.eye) * 0.08;
}

// What its key takes, without hiding any of it.
void stand_beside(Words& one, const GameObject& thing) {
    constexpr double tip = 18;
    const Rect place = place_of(thing);
    const double away = one.half.y + tip;
    one.meant = &thing;
    one.at = {one.speaker->x, one.below ? place.bottom + away : place.top - away};
}

// What a player has to know of himself.
void stand_over_panel(Words& one, int slot) {
    constexpr double tip = 32;
    const Rect panel = hud().panel_on_screen(slot);
    one.speaker = Vec2{(panel.left + panel.right) / 2, panel.top - Hud::tab()};
    one.at = *one.speaker - Vec2{0, one.half.y + tip};
}

// Beside a warning nobody chats, and friends who stand together read the same words once, in white. Words
// that were silent in their first picture stay so: none jump from one to the other.
void hush(std::vector<Words>& all) {
    constexpr double together = 400;
    const bool danger = std::ranges::any_of(all, &Words::warns);
    for (auto one = all.rbegin(); one != all.rend(); ++one) {
        if (one->meant) continue;
        const auto first = std::find_if(all.rbegin(), one, [&one](const Words& other) {
            return !other.aside->silent && !other.meant && other.key == one->key && other.text == one->text &&
                   point_distance(other.at, one->at) < together;
        });
        one->aside->silent |= (one->chat && danger) || (first != one && !one->aside->known);
        if (one->aside->silent && first != one && first->top != one->top)
            first->top = first->bottom = c_white;
    }
    std::erase_if(all, [](const Words& one) { return one.aside->silent; });
    std::ranges::stable_partition(all, &Words::warns);
}

// Warnings first, then the latest. What is said outside the picture isn't heard.
std::vector<Words> all_words() {
    constexpr Rect heard{-64, -64, gui_width + 64, gui_height + 64};
    std::vector<Words> all;
    std::vector<TextBox>& boxes = text_boxes().stext;
    for (auto box = boxes.rbegin(); box != boxes.rend(); ++box) {
        if (box->panel >= 0 && players()[box->panel].has_fallen()) continue;
        const bool anywhere = box->fromEye || box->panel >= 0;
        if (!anywhere && !heard.contains(on_screen({box->x, box->y}))) continue;
        all.push_back(
            words(box->text, place_of(*box), box->scale, box->top, box->bottom, box->alpha, box->aside));
        all.back().shake = box->shake;
        all.back().scaleShake = box->scaleShake;
        all.back().below = box->yOffset > 0;
        all.back().warns = box->warns;
        all.back().chat = box->chat;
        if (box->panel >= 0) {
            stand_over_panel(all.back(), box->panel);
        } else if (const GameObject* speaker = get(box->follow)) {
            all.back().speaker = on_screen(speaker->position());
            if (box->marks) stand_beside(all.back(), *speaker);
        }
    }
    hush(all);
    for (objFadeEfText& one : instances<objFadeEfText>())
        all.push_back(words(one.text, one.position(), one.image_xscale * 0.5, one.image_blend,
                            one.image_blend2, one.image_alpha, one.aside));
    return all;
}

std::vector<Rect>& shown_plates() {
    static std::vector<Rect> plates;
    return plates;
}

// Below the quest's card, or the line of keys.
double highest_words() { return gt(quests().card.black, 0) ? 110 : 76; }

// From one to the other, as the crow flies.
double gap_between(const Rect& a, const Rect& b) {
    return std::hypot(std::max({0.0, a.left - b.right, b.left - a.right}),
                      std::max({0.0, a.top - b.bottom, b.top - a.bottom}));
}

Vec2 inside_picture(Vec2 at, Vec2 half) {
    constexpr double edge = 16;
    return {clamp(at.x, edge + half.x, gui_width - edge - half.x),
            clamp(at.y, highest_words() + half.y, gui_height - edge - half.y)};
}

Rect plate_at(Vec2 at, Vec2 half) { return {at.x - half.x, at.y - half.y, at.x + half.x, at.y + half.y}; }

bool is_free(const std::vector<Rect>& taken, const Rect& plate) {
    return std::ranges::none_of(taken, [&plate](const Rect& one) { return one.overlaps(plate); });
}

// With the names of the signs round it, while these are new, and the key that leads to the large one.
Rect map_and_signs() {
    constexpr double names = 170, key = 90;
    Rect map = Hud::map_on_screen;
    if (gt(hud().names_of_finds(), 0.1)) map.left -= names, map.bottom += key;
    return map;
}

// What words lie on: some things they never hide, others only where there is no better place nearby.
struct Beneath {
    std::vector<Rect> taken, people;

    double people_under(const Rect& plate) const {
        constexpr double each = 150;  // pixels that words go aside rather than hide somebody
        return each * static_cast<double>(std::ranges::count_if(
                          people, [&plate](const Rect& one) { return one.overlaps(plate); }));
    }
};

// The place closest to whom they are about: above or below whatever is in the way, on their own side if that
// has room; else beside it. They stay where they went, rather than go to and fro.
Vec2 find_place(const Beneath& beneath, const Words& words) {
    const Vec2 half = words.half, home = inside_picture(words.at, half);
    const Vec2 now = words.aside->known ? words.at + words.aside->by : home;
    const Rect thing = words.meant     ? place_of(*words.meant)
                       : words.speaker ? square_around(*words.speaker, 40)
                                       : plate_at(home, half);
    const Vec2 middle{(thing.left + thing.right) / 2, (thing.top + thing.bottom) / 2};
    Vec2 best = home;
    double least = 1e9;
    const auto consider = [&](Vec2 at) {
        const Rect plate = plate_at(at, half);
        const bool other_side = !words.meant && (at.y > middle.y) != words.below;
        const double way = gap_between(plate, thing) + 0.8 * point_distance(at, home) +
                           0.4 * point_distance(at, now) + 60 * other_side;
        if (way >= least || point_distance(inside_picture(at, half), at) > 1) return;
        if (!is_free(beneath.taken, plate)) return;
        if (const double cost = way + beneath.people_under(plate); cost < least) best = at, least = cost;
    };
    consider(home);
    if (least < 60 && eq(point_distance(home, now), 0)) return best;  // nothing is in the way
    constexpr double apart = 2;
    for (const auto* all : {&beneath.taken, &beneath.people})
        for (const Rect& one : *all) {
            for (const double y : {one.top - half.y - apart, one.bottom + half.y + apart})
                consider({home.x, y});
            for (const double y :
                 {home.y, thing.top - half.y - apart, middle.y, thing.bottom + half.y + apart})
                for (const double x : {one.left - half.x - apart, one.right + half.x + apart})
                    consider({x, y});
        }
    return best;
}

// Of who is wanted, with the words below them.
std::vector<Rect> shown_stars() {
    std::vector<Rect> all;
    for (int slot = 0; slot < players().count; ++slot) {
        if (!wanted().of_player(slot) && wanted().notorAm[static_cast<std::size_t>(slot)] == 0) continue;
        constexpr int most = 5;  // so that nothing moves when another one comes
        all.push_back(hud()[slot].stars_on_screen(most).grown(4));
    }
    return all;
}

// The panels, the map, who plays, who speaks, and the signs of quests and of the police.
std::vector<Rect> taken_places(const std::vector<Words>& all) {
    std::vector<Rect> taken = hud().panels_on_screen();
    for (Rect& panel : taken) panel.top -= Hud::tab();
    taken.push_back(map_and_signs());
    if (debug_switches().showcontrols) taken.push_back(Hud::help_on_screen);
    constexpr double figure = 28;
    const double with_ring = players().count > 1 ? 40 * ring_size() : figure;  // and its dots
    const auto keep_clear = [&taken](Vec2 at, double radius) {
        taken.push_back(square_around(at, radius / frame.zoom));
    };
    for (const Player& player : players())
        if (GameObject* body = get(player.obj)) {
            keep_clear(on_screen(body->position()), with_ring);
            if (gt(body->acting().aimA, 0)) keep_clear(on_screen(body->acting().shoot1), 20);
        }
    for (const Words& one : all) {
        if (one.speaker) keep_clear(*one.speaker, figure);
        if (one.meant) taken.push_back(place_of(*one.meant));
    }
    if (gt(quests().questIconA, 0.1))
        for (const objQuestIcon& icon : instances<objQuestIcon>())
            if (gt(icon.image_alpha, 0.2)) keep_clear(on_screen(in_sight(icon.position())), 36);
    for (const objHudNote& note : instances<objHudNote>())
        keep_clear(on_screen(beside_panels(note.position())), 36);
    if (const GameObject* giver = get(quests().questGiver); giver && quests().inQuest)
        keep_clear(on_screen(giver->position() + Vec2{0, -64}), 40);
    if (camera() && gt(quests().arrow.alpha, 0.1)) keep_clear(on_screen(quest_arrow_at()), 44);
    constexpr Rect card = Quests::Card::place, frame_rate{30, 60, 130, 100};
    constexpr double middle = (card.left + card.right) / 2, clock = 100;  // half of its width
    if (quests_foot() > card.bottom)
        taken.push_back({middle - clock, card.bottom, middle + clock, quests_foot()});
    taken.push_back(frame_rate);
    for (const Rect& stars : shown_stars()) taken.push_back(stars);
    return taken;
}

// And whatever else fights or walks about, and the rings where players go in.
std::vector<Rect> people_in_sight() {
    constexpr double figure = 26, ring = 44;
    std::vector<Rect> people;
    for (const objEventTrigger& door : instances<objEventTrigger>())
        if (frame.view.contains(door.position()))
            people.push_back(square_around(on_screen(door.position()), ring / frame.zoom));
    for (const objAllPar& one : collision_rectangle_list<objAllPar>(frame.view.left, frame.view.top,
                                                                    frame.view.right, frame.view.bottom))
        if (one.typeAiTarget && one.player < 0 && one.typeObj != TypeObj::vehicle)
            people.push_back(square_around(on_screen(one.position()), figure / frame.zoom));
    return people;
}

// They give way gently: nothing on the screen jumps. The first has the best place. It appears as soon as the
// others have made way, and those for which there is no room are not shown: no words ever touch.
void arrange(std::vector<Words>& all) {
    Beneath beneath;
    if (!all.empty()) beneath = {taken_places(all), people_in_sight()};
    std::vector<Rect> words;
    std::vector<bool> fits;
    const double steps = std::exchange(text_boxes().undrawn, 0);
    for (Words& one : all) {
        const Vec2 place = find_place(beneath, one), goal = place - one.at;
        fits.push_back(is_free(words, plate_at(place, one.half)));
        if (fits.back()) {
            constexpr double gap = 8;  // closer ones look like one pile
            words.push_back(plate_at(place, one.half));
            beneath.taken.push_back(words.back().grown(gap));
        }
        Aside& aside = *one.aside;
        const Vec2 way = goal - aside.by;
        const double far = point_distance({}, way), slowest = 6 * steps;
        const double share = far > slowest ? std::max(eased(0.2, steps), slowest / far) : 1;
        aside.by = aside.known ? aside.by + way * share : goal;
        aside.known = true;
        one.at = inside_picture(one.at + aside.by, one.half);
    }
    shown_plates().clear();
    for (std::size_t i = all.size(); i-- > 0;) {
        const Rect plate = all[i].plate();
        if (fits[i] && is_free(shown_plates(), plate))
            shown_plates().push_back(plate);
        else
            all[i].alpha = 0;
    }
}

// Speech points at its speaker, wherever it had to make way to.
void draw_tip(const Words& one) {
    const Rect plate = one.plate();
    if (!one.speaker || plate.contains(*one.speaker)) return;
    constexpr double corner = 24, half = 11, length = 20;
    const Vec2 who = *one.speaker;
    const bool beside = who.y > plate.top && who.y < plate.bottom;
    const Vec2 root = beside ? Vec2{who.x < plate.left ? plate.left : plate.right,
                                    clamp(who.y, plate.top + half, plate.bottom - half)}
                             : Vec2{clamp(who.x, plate.left + corner, plate.right - corner),
                                    who.y < plate.top ? plate.top : plate.bottom};
    if (one.meant) {  // somebody else may be between them
        constexpr double near = 40;
        if (beside || !place_of(*one.meant).grown(near).contains(root)) return;
    }
    const double away = point_distance(root, who);
    const Vec2 way = (who - root) * (1 / away), side = beside ? Vec2{0, 1} : Vec2{1, 0};
    const auto wedge = [&](double wide, double far, Color tone) {
        constexpr Vec2 paint{0.5, 0.5};  // its middle: one tone
        const Vec2 tip = root + way * far;
        draw_sprite_quad(spr::px_white, 0, {paint, paint, paint, paint},
                         {root - side * wide, root + side * wide, tip, tip}, {tone, tone, tone, tone},
                         one.alpha);
    };
    constexpr Color dark = make_colour_rgb(14, 16, 22);
    wedge(half + 3, length + 6, merge_colour(dark, one.top, 0.5));  // on dark ground, too
    wedge(half, length, dark);
}

// Several things may stand close to each other. Who stands in a doorway needs none.
void draw_corners(const Words& one) {
    if (!one.meant || !is<objAllPar>(*one.meant)) return;
    const GameObject& thing = *one.meant;
    const Vec2 half = half_size(thing);
    const double arm = std::min({half.x, half.y, 40.0}) * 0.45;
    for (const auto& [width, colour] : {std::pair{8.0, c_black}, {4.0, one.top}}) {
        draw_set_colour(colour);
        draw_set_alpha(one.alpha);
        for (const double right : {-1.0, 1.0})
            for (const double down : {-1.0, 1.0}) {
                const auto place = [&](double x, double y) {
                    return on_screen(thing.position() + rot_cord(right * x, down * y, thing.image_angle));
                };
                const Vec2 corner = place(half.x, half.y);
                for (const Vec2 end : {place(half.x - arm, half.y), place(half.x, half.y - arm)})
                    draw_line_width(corner.x, corner.y, end.x, end.y, width);
            }
    }
    draw_set_alpha(1);
    draw_set_colour(c_white);
}

void draw_key_of(const Words& one) {
    if (one.key.empty()) return;
    const Rect place = one.key_place();
    draw_key(place, one.alpha, one.top);
    constexpr Color dark = make_colour_rgb(14, 16, 22);
    const double size = 0.9 * one.size;
    draw_text_transformed_colour((place.left + place.right) / 2, one.at.y - 2, one.key, size, size, 0, dark,
                                 dark, dark, dark, one.alpha);
}

double tremble(double by) { return look_random().real(2 * by) - by; }

void draw_letters(const Words& one) {
    constexpr ShaderValues<shOutlineLight> set;
    set("steps", 0, 3 / one.size);
    const double size = one.size + tremble(one.scaleShake);
    const Vec2 by{tremble(one.shake), tremble(one.shake)};
    draw_text_transformed_colour(one.at.x + one.key_wide / 2 + by.x, one.at.y + by.y, one.text, size, size, 0,
                                 one.top, one.top, one.bottom, one.bottom, one.alpha);
}

}  // namespace

Vec2 beside_panels(Vec2 place) {
    const Vec2 at = on_screen(place);
    const double half = 36 / frame.zoom;
    return in_sight(place + (inside_picture(at, {half, half}) - at) * frame.zoom);
}

Vec2 in_sight(Vec2 place) {
    const Vec2 from = on_screen(place);
    const double half = 36 / frame.zoom;
    Vec2 at = from;
    const auto leave = [&at, half](const Rect& one, double share = 1) {  // towards the middle of the screen
        if (!square_around(at, half).overlaps(one)) return;
        const Vec2 way{one.left + one.right < gui_width ? one.right + half - at.x : one.left - half - at.x,
                       one.top + one.bottom < gui_height ? one.bottom + half - at.y : one.top - half - at.y};
        at = at + (std::abs(way.y) < std::abs(way.x) ? Vec2{0, way.y} : Vec2{way.x, 0}) * share;
    };
    for (const Rect& panel : hud().panels_on_screen()) leave(panel);
    for (const Rect& stars : shown_stars()) leave(stars);
    const Vec2 off = at - minimap_middle;
    const double reach = minimap_radius + 112 + half, away = point_distance({}, off);
    if (away < reach) {  // the signs that count what is found lie round its lower left side
        if (off.x < 0 && off.y > 0)
            at = minimap_middle + off * (reach / away);
        else if (off.x < 0)
            at.x = minimap_middle.x - std::sqrt(reach * reach - off.y * off.y);
        else if (off.y > 0)
            at.y = minimap_middle.y + std::sqrt(reach * reach - off.x * off.x);
    }
    for (const Rect& names : Hud::names_on_screen) leave(names, hud().names_of_finds());
    return place + (at - from) * frame.zoom;
}

const std::vector<Rect>& words_on_screen() { return shown_plates(); }

void draw_words() {
    draw_set_font(fnt::font_talk);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    std::vector<Words> all = all_words();
    arrange(all);
    std::erase_if(all, [](const Words& one) { return le(one.alpha, 0); });
    for (const Words& one : all) draw_corners(one);
    for (const Words& one : all) {
        draw_plate(one.plate(), 0.85 * one.alpha);
        draw_tip(one);
        draw_key_of(one);
    }
    draw_inked({}, font_get_texture(fnt::font_talk));
    for (const Words& one : all) draw_letters(one);
    shader_reset();
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
}
