// For tests of people who act by themselves: an empty field with one player.
#pragma once
#include <gtest/gtest.h>

#include "combat/bullets.h"
#include "engine/room.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "whole_game.h"
#include "world/game_speed.h"
#include "world/grid.h"

// An empty field without roads or water, with one player in its middle.
class PeopleOnAField : public WholeGame {
protected:
    void SetUp() override {
        game_speed() = {};
        start_on_empty_field();
        me = &add<objHumanPlayer>({0, 0}, human_load(0));
        players()[0].obj = *me;
        steps(2);
    }

    static constexpr Vec2 middle{19328, 19328};
    template <class Person>
    static Person& add(Vec2 at, const HumanRecord& record) {
        auto& one = instance_create<Person>(middle.x + at.x, middle.y + at.y);
        human_extract(one, record);
        return one;
    }
    static objHuman& civilian(Vec2 at) {
        objHuman& one = add<objCivilian>(at, new_human(human_civi_industry));
        one.aiState = AiState::idle;
        return one;
    }
    static objHuman& officer(Vec2 at, double looks) {
        objHuman& one = add<objGov>(at, new_human(human_popo));
        one.headDir = one.aimDir = looks;
        return one;
    }
    // From left to right through the middle. Gives how far below it lies.
    static double lay_street() {
        const int row = pos_cell(middle.y);
        for (int i = pos_cell(middle.x) - 4; i <= pos_cell(middle.x) + 4; ++i) {
            world_grid().at(i, row).roadSpr = 0;
            world_grid().at(i, row).roadH = 2;
        }
        return cell_pos(row) - middle.y;
    }
    static void hit(objHuman& person, GameObject& shooter) {
        auto& shot = instance_create<objBullet>(person.x - 20, person.y);
        shot.shooter = shooter;
        shot.dmg = 0.5;
        person.hurt(shot);
        instance_destroy(shot);
    }
    double stars() const {
        const int number = get_wanted(me);
        return number < 0 ? -1 : wanted().wanted[static_cast<std::size_t>(number)].level;
    }

    objHuman* me = nullptr;
};
