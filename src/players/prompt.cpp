#include "players/prompt.h"

#include <algorithm>
#include <string>
#include <utility>

#include "effects/text_boxes.h"
#include "world/players.h"

void Prompt::show(int slot, Control key, GameObject* now_about, const char* now_deed, double gs) {
    if (get(about) != now_about) {
        if (now_about) end_text(text);
        about = now_about;
        deed = "";
        wait = 8;
    }
    wait.count(gs);
    if (wait.running()) return;
    const bool same = std::exchange(deed, now_deed) == now_deed;
    if (!now_about || !*deed || (same && keep_text(text))) return;
    std::string words = control_name(slot, key) + " - " + deed;
    for (const TextBox& box : text_boxes().stext)  // friends read the same words
        if (box.number != text && box.marks && box.text == words && get(box.follow) == now_about) return;
    const Color whose = players().count > 1 ? player_colour(slot) : c_white;
    const GameObject* reader = get(players()[slot].obj);
    const bool beyond = reader && now_about->y < reader->y - 24;  // the words don't come between the two
    text = show_text({.text = std::move(words),
                      .top = whose,
                      .bottom = whose,
                      .time = 2,
                      .follow = *now_about,
                      .yOffset = beyond ? -1.0 : 1.0,
                      .slowed = false,
                      .marks = true},
                     text);
}

GameObject* Prompt::shown() const {
    const auto& all = text_boxes().stext;
    const auto words = std::ranges::find(all, text, &TextBox::number);
    return words == all.end() ? nullptr : get(words->follow);
}
