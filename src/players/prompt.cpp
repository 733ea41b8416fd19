/*
 * Writes what a key would do beside a thing near by, and must be called in every step because its
 * box lasts for only two. A change of target restarts a short wait, during which deed is empty;
 * after it the box is found and renewed, or made. shown() falls back on the previous target for a
 * while once nothing is near.
 */
#include "players/prompt.h"

#include <string>
#include <utility>

#include "effects/text_boxes.h"
#include "world/players.h"

namespace {
constexpr double lasts = 2;  // steps, unless somebody reads it again
}

void Prompt::show(int slot, Control key, GameObject* now_about, std::string now_deed, double gs) {
    std::vector<TextBox>& all = text_boxes().stext;
    late.count(gs);
    if (get(about) != now_about) {
        // Only a target whose words had come up is remembered; one merely passed within the wait
        // is not.
        if (!deed.empty()) before = about, late = 30;
        about = now_about;
        deed.clear();
        wait = 8;
        if (now_about) {  // the key does that no longer; friends may go on reading
            std::erase_if(all,
                          [this](const TextBox& box) { return box.number == text && lt(box.time, lasts); });
            text = 0;
        }
    }
    wait.count(gs);
    if (wait.running()) return;
    deed = std::move(now_deed);
    if (!now_about || deed.empty()) return;
    const Color own = words_for(slot);
    std::string words = control_name(slot, key) + " - " + deed;
    for (TextBox& box : all) {
        // The key's name is part of the words, so players share a box only if their keys are
        // called alike.
        if (!box.marks || box.text != words || get(box.follow) != now_about) continue;
        const bool shared = eq(box.time, lasts);  // a friend has read it in this step
        box.top = box.bottom = shared ? c_white : own;
        box.time = lasts;
        box.alpha = 1;
        text = box.number;
        return;
    }
    const GameObject* reader = get(players()[slot].obj);
    const bool beyond = reader && now_about->y < reader->y - 24;  // the words don't come between the two
    text = show_text({.text = std::move(words),
                      .top = own,
                      .bottom = own,
                      .time = lasts,
                      .follow = *now_about,
                      .yOffset = beyond ? -1.0 : 1.0,
                      .slowed = false,
                      .marks = true},
                     text);
}

GameObject* Prompt::shown() const {
    if (!deed.empty()) return get(about);
    return about.empty() && late.running() ? get(before) : nullptr;
}
