#include "players/prompt.h"

#include "effects/text_boxes.h"
#include "world/players.h"

void Prompt::show(int slot, Control key, GameObject* now_about, const char* now_deed, double gs) {
    if (get(about) != now_about) {
        about = now_about;
        deed = "";
        wait = 8;
    }
    wait.count(gs);
    if (!now_about || !*now_deed || wait.running()) return;
    if (deed == now_deed && keep_text(text)) return;
    for (const TextBox& box : text_boxes().stext)  // friends read one after the other
        if (box.number != text && box.marks && get(box.follow) == now_about) return;
    deed = now_deed;
    const Color whose = players().count > 1 ? player_colour(slot) : c_white;
    const GameObject* reader = get(players()[slot].obj);
    const bool beyond = reader && now_about->y < reader->y - 24;  // the words don't come between the two
    text = show_text({.text = control_name(slot, key) + " - " + deed,
                      .top = whose,
                      .bottom = whose,
                      .time = 2,
                      .follow = *now_about,
                      .yOffset = beyond ? -1.0 : 1.0,
                      .slowed = false,
                      .marks = true},
                     text);
}
