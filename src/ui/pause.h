// Stops the game: the frozen picture, the world map, and how to go on.
#pragma once

#include <vector>

#include "ui/menu_input.h"
#include "world/entity.h"

void listen_for_pause();  // any player may stop the game at any moment, whatever they do
void game_pause();

class objPause final : public Instance {
public:
    void create() override;
    void clean_up() override;
    void step() override;
    void draw() override;

private:
    enum class Choice : unsigned char { resume, abandonQuest, restart, quit };
    void go_on(Choice choice);
    void draw_map() const;
    void draw_choices() const;

    std::vector<Choice> opt;
    int sel = 0;
    int unpauseCool = 5;  // steps until it listens
    double veil = 0;      // opacity of the dark over the picture
    MenuInput input;
};
