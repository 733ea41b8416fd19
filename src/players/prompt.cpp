#include "players/prompt.h"

#include "effects/text_boxes.h"

void Prompt::show(int slot, Control key, GameObject* now_about, const char* now_deed, double gs) {
    if (get(about) != now_about) {
        about = now_about;
        deed = "";
        wait = 8;
    }
    wait.count(gs);
    if (!now_about || !*now_deed || wait.running()) return;
    if (deed == now_deed && keep_text(text)) return;
    deed = now_deed;
    const std::string words = control_name(slot, key) + " - " + deed;
    for (const TextBox& box : text_boxes().stext)  // friends beside each other read the same one
        if (get(box.follow) == now_about && box.text == words) {
            text = box.number;
            return;
        }
    text = show_text(
        {.text = words, .x = now_about->x, .y = now_about->y, .time = 2, .follow = *now_about, .yOffset = 56},
        text);
}
