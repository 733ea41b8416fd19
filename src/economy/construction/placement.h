// What a player has chosen from the build menu, before it is ordered: it shows where it would come. It is the
// `constructing` of whatever the player controls, follows it, and goes when the menu closes. It costs nothing
// until it is confirmed.
#pragma once

#include <optional>
#include <string_view>

#include "economy/construction/con_menu.h"
#include "world/entity.h"

class objConPar : public Instance {
public:
    void step() override;
    virtual void confirm() = 0;  // orders it, if that can be

    const ConEntry* entry = nullptr;
    Ref<GameObject> owner;  // the body of the player
    int player = 0;
    int spriteCSel = 0;       // the chosen one of its styles
    std::string_view advice;  // where to go with it, or why it can't stand here
    void next_style(int way);

protected:
    virtual void follow(const GameObject& body) = 0;
    void refuse();
    bool pay();  // and closes the menu. False: it has become too dear, and is refused

    const Style& style() const { return entry->styles[static_cast<std::size_t>(spriteCSel)]; }
};

// A building or package: snapped to a grid, turned by quarters, blue where it may stand and red elsewhere. It
// slides to the nearest place that has room.
class objConBuild final : public objConPar {
public:
    void create() override;
    void confirm() override;

protected:
    void follow(const GameObject& body) override;

private:
    struct Obstacle {
        std::string_view advice;
        const objAllPar* thing = nullptr;
    };
    void find_room();
    std::optional<Obstacle> obstacle_at(Vec2 at) const;
    bool lies_in_water(Vec2 at) const;
    void leave_trail();
    void judge_place();

    double xprev = 0, yprev = 0, angprev = 0;
    int blocker = 0;  // the words that mark what is in the way
};

// The aim mark of an air strike, some way ahead. It may fall anywhere.
class objConAim final : public objConPar {
public:
    void confirm() override;

protected:
    void follow(const GameObject& body) override;
};

void place_construction(GameObject& owner, const ConEntry& entry);  // becomes its `constructing`
void construction_changes_owner(GameObject& old, GameObject& now);  // the player changes bodies
