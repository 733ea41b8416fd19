// Stops the game: the frozen picture, the world map, and how to go on.
#pragma once

#include "ui/menu.h"
#include "world/entity.h"

void listen_for_pause();  // any player may stop the game at any moment, whatever they do
void game_pause();

class objPause final : public objMenu {
public:
    void create() override;
    void clean_up() override;
    void step() override;
    void draw() override;
    std::vector<MenuRow> rows() override;
    bool listens() const override { return unpauseCool <= 0; }

private:
    void draw_map();

    int unpauseCool = 5;  // steps until it listens
    double veil = 0;      // opacity of the dark over the picture
};
