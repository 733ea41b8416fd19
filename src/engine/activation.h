// Only what lies near the view is awake. A sleeper runs no event, its alarms stand still, and no loop, count,
// search or collision finds it; it wakes as it was.
#pragma once
#include <vector>

#include "engine/instance.h"

// Puts everything to sleep whose position is outside the region, except the caller, `always_awake` and types
// that never sleep, and wakes what is inside. Acts at once, for later instances of the running phase too.
void activate_region(const Rect& region, const std::vector<Ref<Instance>>& always_awake = {});
void instance_activate_all();

// Everybody whose position is inside the region, asleep or awake, in no particular order.
std::vector<Instance*> instances_within(const Rect& region);
