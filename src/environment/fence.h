// Fences: low ones, which people vault, and tall ones. Vehicles and shots break them.
#pragma once

#include "engine/maths.h"
#include "sounds/environment.h"
#include "world/layered.h"

class Fence : public Layered {
public:
    void create() override;
    void on_alarm(int) override;  // builds its slices: by now it has its looks
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    bool vehicleColBreak = true;  // vehicles can break it
    SoundId breakSnd = snd::fence_break;
};

class objFence final : public Fence {
public:
    void create() override;
    void hurt(GameObject& by) override;  // the syndicate's: whoever shoots at it is its enemy
};

class objFenceTop final : public Fence {};

inline bool is_fence(const GameObject& one) { return is<objFence>(one) || is<objFenceTop>(one); }

inline constexpr double low_fence = 0.02, high_fence = 0.03;  // how high each of their slices is

// A piece one cell long, along `angle`.
template <class Kind = objFence>
Kind& put_fence(Vec2 at, double angle, SpriteId sprite, Color colour, double height = low_fence) {
    Kind& fence = instance_create<Kind>(at.x, at.y);
    fence.layerDisM = height;
    fence.sprite_index = sprite;
    fence.image_angle = angle;
    fence.image_blend = colour;
    return fence;
}

// Leaves a way through its middle, half a cell wide. Says no if there are no gates for its kind.
bool open_gate(objFence& fence);
