/*
 * Answers which instances a shape touches, and runs the collision events. A CollisionSearch goes
 * through look_around, which picks the test for its shape, lets the shared `space` propose
 * candidates and hands each to a visitor together with the test; the queries differ mainly in what
 * their visitor keeps and when it stops. Collider builds movement helpers on the same parts.
 * run_collision_events repeats a mask search for each instance with handlers and remembers the
 * pairs already told, since handlers may move or destroy instances between two searches.
 */
#include "engine/collision.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "engine/collision_neighbours.h"
#include "engine/room_state.h"
#include "engine/spatial.h"
#include "engine/sprite_data.h"

// ---- What a search tests

namespace {
// One class for each CollisionSearch::Shape: the area that a hit must reach into, and the test of one
// instance.
class MaskTest {
public:
    // Needs an asker, whose mask is used. It is placed at search.from, which need not be where the
    // asker stands, so a move can be tried before it is made.
    explicit MaskTest(const CollisionSearch& search) : mask(mask_of(*search.asker)), place(search.from) {}
    Rect area() const { return mask.box().moved(place); }
    bool hits(SpaceEntry& entry) {
        const TurnedMask& other = entry.mask();
        const Vec2 offset = entry.instance->position() - place;
        // From cheap to dear: boxes first, then the case where both masks fill their boxes and the
        // overlap of the boxes is already the answer, and outlines last. The asker's own outline
        // is built when first needed and kept for the other candidates.
        if (mask.empty() || other.empty() || !boxes_overlap(mask.box(), other.box().moved(offset)))
            return false;
        if (mask.fills_box() && other.fills_box()) return true;
        if (!outline) outline.emplace(mask);
        return outline->overlaps(MaskOutline(other), offset);
    }

private:
    TurnedMask mask;
    Vec2 place;
    std::optional<MaskOutline> outline;
};

struct PointTest {
    const CollisionSearch& search;
    Rect area() const { return {search.from.x, search.from.y, search.from.x, search.from.y}; }
    bool hits(SpaceEntry& entry) const {
        // The point is moved into the instance's own coordinates, because its mask is kept
        // relative to its position. The other tests do likewise.
        const Vec2 point = search.from - entry.instance->position();
        const TurnedMask& mask = entry.mask();
        return search.options.exact ? mask.covers(point) : box_covers(mask.box(), point);
    }
};

struct CircleTest {
    const CollisionSearch& search;
    Rect area() const { return square_around(search.from, search.radius); }
    bool hits(SpaceEntry& entry) const {
        const Vec2 centre = search.from - entry.instance->position();
        const TurnedMask& mask = entry.mask();
        if (search.options.exact) return mask.meets_circle(centre, search.radius);
        return !mask.empty() && box_meets_circle(mask.box(), centre, search.radius);
    }
};

// Has no area(), unlike the other tests: look_around sends lines to search_line, as the box around
// a slanting line would take in much that is far from it.
struct LineTest {
    const CollisionSearch& search;
    bool hits(SpaceEntry& entry) const {
        const Vec2 place = entry.instance->position();
        const TurnedMask& mask = entry.mask();
        if (search.options.exact) return mask.meets_line(search.from - place, search.to - place);
        return !mask.empty() && box_meets_line(mask.box(), search.from - place, search.to - place);
    }
};

struct RectangleTest {
    const CollisionSearch& search;
    Rect area() const {
        // The two corners may come in any order.
        const auto [left, right] = std::minmax(search.from.x, search.to.x);
        const auto [top, bottom] = std::minmax(search.from.y, search.to.y);
        return {left, top, right, bottom};
    }
    bool hits(SpaceEntry& entry) const {
        const Rect around = area().moved(Vec2{} - entry.instance->position());
        const TurnedMask& mask = entry.mask();
        if (search.options.exact) return mask.meets_box(around);
        return !mask.empty() && boxes_overlap(mask.box(), around);
    }
};

// Calls visit(entry, birth, test) for everybody who may be a hit; true ends the search.
template <class Visit>
bool look_around(const CollisionSearch& search, TypeId kind, Visit visit) {
    space.catch_up();
    // Birth 0 stands for nobody. find_next counts on the same, as an `after` of 0 is meant to let
    // everybody through.
    const Birth left_out = search.asker && search.options.not_me ? search.asker->core.birth : 0;
    const auto visit_others = [&](auto& test) {
        return [&](SpaceEntry& entry, Birth birth) { return birth != left_out && visit(entry, birth, test); };
    };
    const auto run = [&](auto test) { return space.search(test.area(), kind, visit_others(test)); };
    switch (search.shape) {
        case CollisionSearch::Shape::mask:
            return run(MaskTest(search));
        case CollisionSearch::Shape::point:
            return run(PointTest{search});
        case CollisionSearch::Shape::circle:
            return run(CircleTest{search});
        case CollisionSearch::Shape::rectangle:
            return run(RectangleTest{search});
        case CollisionSearch::Shape::line:
            break;
    }
    LineTest test{search};
    return space.search_line(search.from, search.to, kind, visit_others(test));
}

// The gap on each axis is 0 while the point is between the edges, so a point inside has distance
// 0. For a box from 10 to 20 and a point at 25, the gap is max(0, -15, 5) = 5.
double distance_to_box(Vec2 p, const Rect& box) {
    return point_distance(0, 0, std::max({0.0, box.left - p.x, p.x - box.right}),
                          std::max({0.0, box.top - p.y, p.y - box.bottom}));
}

// The first created one that was born after `after` and before `before`, and that is wanted.
template <class Wanted>
Instance* find_next(const CollisionSearch& search, TypeId kind, Birth after, Birth before, Wanted wanted) {
    Instance* first = nullptr;
    look_around(search, kind, [&](SpaceEntry& entry, Birth birth, auto& test) {
        // Each hit lowers `before` to its own birth, so that from then on only older ones pass.
        // The costly test comes last and is spared for all who are too young. The search runs to
        // its end, since the order of visits says nothing about age.
        if (birth > after && birth < before && wanted(*entry.instance) && test.hits(entry))
            first = entry.instance, before = birth;
        return false;
    });
    return first;
}
}  // namespace

// ---- Queries

Instance* CollisionSearch::find_first(TypeId kind) const {
    Instance* first = find_next(*this, kind, 0, next_birth(), [](Instance&) { return true; });
    if (first) note(*first);
    return first;
}

// Stops at the first that passes, in whatever order `space` offers them; use find_first where the
// choice must follow creation. `fits` is asked only about real hits.
Instance* CollisionSearch::find_any(TypeId kind, const Test& fits) const {
    Instance* found = nullptr;
    look_around(*this, kind, [&](SpaceEntry& entry, Birth, auto& test) {
        if (!test.hits(entry) || !fits(*entry.instance)) return false;
        found = entry.instance;
        return true;
    });
    if (found) note(*found);
    return found;
}

// Adds to the list without clearing it, and then sorts all of it by creation, including what was
// there before.
void CollisionSearch::find_all(TypeId kind, ReusedList<Instance*>& hits) const {
    look_around(*this, kind, [&](SpaceEntry& entry, Birth, auto& test) {
        if (test.hits(entry)) hits.push_back(entry.instance);
        return false;
    });
    std::sort(hits.begin(), hits.end(),
              [](const Instance* a, const Instance* b) { return a->core.birth < b->core.birth; });
}

bool CollisionSearch::is_met(TypeId kind) const {
    return look_around(*this, kind, [](SpaceEntry& entry, Birth, auto& test) { return test.hits(entry); });
}

// Tests one instance without a search. One that has no entry in `space` is never met, and neither
// is the asker, whatever the options say.
bool CollisionSearch::is_met_by(const Instance& one) const {
    SpaceEntry* entry = space.find(one);
    if (!entry || &one == asker) return false;
    switch (shape) {
        case Shape::mask:
            return MaskTest(*this).hits(*entry);
        case Shape::point:
            return PointTest{*this}.hits(*entry);
        case Shape::circle:
            return CircleTest{*this}.hits(*entry);
        case Shape::line:
            return LineTest{*this}.hits(*entry);
        case Shape::rectangle:
            return RectangleTest{*this}.hits(*entry);
    }
    return false;
}

// A rank of 1 means the nearest; ranks outside 1 to the number of instances are clamped. Null is
// returned only if there are none.
Instance* find_nearest(double x, double y, int rank, TypeId kind) {
    struct Candidate {
        double distance;
        Birth birth;
        Instance* instance;
    };
    const int count = instance_number(kind);
    if (count == 0) return nullptr;
    rank = std::clamp(rank, 1, count);
    space.catch_up();
    ReusedList<Candidate> near;
    // Growing squares around the point, until enough are no farther than the square's edge. Where there are
    // but few of a kind, it is quicker to look at each.
    constexpr int few = 48;
    constexpr double everywhere = 8192;
    for (double reach = count <= few ? everywhere : 64;; reach *= 2) {
        near.clear();
        if (reach < everywhere) {
            space.search(Rect{x, y, x, y}.grown(reach), kind, [&](SpaceEntry& entry, Birth birth) {
                const double distance = distance_to_box({x, y}, entry.box());
                // A square reaches farther at its corners than at its edges, so a hit there may be
                // beaten by one still outside. At reach 64, a box 60 away on both axes is about 85
                // off and has to wait for the square of 128.
                if (distance < reach) near.push_back({distance, birth, entry.instance});
                return false;
            });
        } else {
            RosterWalk walk(awake_of_kind(kind), next_birth());
            while (Instance* one = walk.next())
                near.push_back({one->distance_to_point(x, y), one->core.birth, one});
        }
        if (reach >= everywhere || static_cast<int>(near.size()) >= rank) break;
    }
    const auto nth = near.begin() + (rank - 1);
    // Only the wanted rank has to be in its place, so a full sort is not needed. Equal distances
    // go to the older instance, which makes the result independent of the order of the search.
    std::nth_element(near.begin(), nth, near.end(), [](const Candidate& a, const Candidate& b) {
        return a.distance != b.distance ? a.distance < b.distance : a.birth < b.birth;
    });
    note(*nth->instance);
    return nth->instance;
}

// ---- Instances

const Instance* Collider::me() const { return static_cast<const Instance*>(this); }

Rect Collider::bbox() const { return mask_of(*me()).box().moved(me()->position()); }

double Collider::distance_to_point(double x, double y) const { return distance_to_box({x, y}, bbox()); }

// Signed like the scale: a mirrored instance has a negative width.
double Collider::sprite_width() const { return sprite_info(me()->sprite_index).width * me()->image_xscale; }
double Collider::sprite_height() const { return sprite_info(me()->sprite_index).height * me()->image_yscale; }

// Everybody near the whole way at once; then, for each, the first stop from which the circle reaches it.
Instance* Collider::find_along(const Search& circle, Vec2 step, int steps, TypeId kind,
                               const Search::Test& fits) {
    // The last stop is steps - 1 steps away from the start. With no steps the way shrinks to a
    // point, the loop over the stops never runs and the result is null.
    const Vec2 start = circle.from, end = start + step * std::max(0, steps - 1);
    const Rect way{std::min(start.x, end.x), std::min(start.y, end.y), std::max(start.x, end.x),
                   std::max(start.y, end.y)};
    Search moved = circle;
    Instance* first = nullptr;
    // `steps` is one past the last stop and means that nobody has been reached yet.
    int first_stop = steps;
    Birth first_birth = 0;
    space.catch_up();
    space.search(way.grown(circle.radius), kind, [&](SpaceEntry& entry, Birth birth) {
        const Rect near = entry.box().grown(circle.radius);
        if (entry.instance == circle.asker || !box_meets_line(near, start, end) || !fits(*entry.instance))
            return false;
        // Stops beyond the best one so far cannot win. The best one itself is still tried, because
        // an older instance reached at the same stop takes precedence.
        for (int stop = 0; stop < steps && stop <= first_stop; ++stop) {
            moved.from = start + step * stop;
            if (!near.contains(moved.from) || !CircleTest{moved}.hits(entry)) continue;
            if (stop < first_stop || birth < first_birth) {
                first = entry.instance;
                first_stop = stop;
                first_birth = birth;
            }
            break;
        }
        return false;
    });
    if (first) note(*first);
    return first;
}

// Moves by `length` towards the goal, or past obstacles by the free direction that deviates least
// from it. At the goal nothing changes, not even the direction.
void Collider::potential_step(Vec2 goal, double length, TypeId obstacles) {
    Instance& self = const_cast<Instance&>(*me());
    const Vec2 here = self.position();
    const double distance = point_distance(here, goal);
    if (distance == 0) return;
    constexpr int look_ahead = 3;
    // Gathered once for up to 36 tests of a place. The radius must cover the farthest of them,
    // which lies look_ahead steps away.
    Neighbours around(self, obstacles, look_ahead * std::abs(length));
    const auto is_free = [&](Vec2 place) { return !around.place_meeting(place.x, place.y); };
    if (distance <= length && is_free(goal)) {
        self.x = goal.x;
        self.y = goal.y;
        return;
    }

    constexpr double most_turn = 30;  // in one step
    const double to_goal = point_direction(here, goal);
    for (int attempt = 0; attempt < 35; ++attempt) {
        const int turn = (attempt % 2 ? 10 : -10) * ((attempt + 1) / 2);  // 0, 10, -10, 20, -20 ...
        const double direction = to_goal + turn;
        // The turn is limited against the present direction, while the attempts fan out around the
        // goal's. Heading 0 with the goal at 85, the first attempt let through is the one with
        // turn -60, which gives 25.
        if (gt(std::abs(angle_difference(direction, self.direction())), most_turn)) continue;
        const Vec2 step = polar(length, direction);
        // A direction must be free both one step and three steps on, so that the instance turns
        // away before it stands at the wall.
        if (!is_free(here + step) || !is_free(here + step * look_ahead)) continue;
        self.x = here.x + step.x;
        self.y = here.y + step.y;
        self.set_direction(direction);
        return;
    }
    // Reached when no attempt was free: it stays where it is for this step and merely turns, which
    // brings other directions within the limit next time.
    self.set_direction(self.direction() + most_turn);  // always to the same side, or corners would trap it
}

// ---- Events

namespace {

// The pairs that have met in this phase: a hash table that is half empty.
class Meetings {
public:
    // Empties the table but keeps its size, so a crowded room does not make it grow again in each
    // frame.
    void clear() {
        std::ranges::fill(table, 0);
        count = 0;
    }
    bool include(const Instance& one, const Instance& other) const {
        const std::uint64_t pair = name(one, other);
        return table[place_of(pair)] == pair;
    }
    void add(const Instance& one, const Instance& other) {
        // Never more than half full, so place_of is sure to find an empty slot and end. The 513th
        // pair doubles the first 1024 slots, and all pairs are placed anew because their slots
        // depend on the size. Add a pair only once, as each call counts.
        if (2 * ++count > table.size()) {
            const auto old = std::exchange(table, std::vector<std::uint64_t>(2 * table.size()));
            for (const std::uint64_t pair : old)
                if (pair) table[place_of(pair)] = pair;
        }
        const std::uint64_t pair = name(one, other);
        table[place_of(pair)] = pair;
    }

private:
    // The lower slot goes into the low half, so both orders of a pair give the same name: slots 3
    // and 7 make 7 << 32 | 3 either way.
    static std::uint64_t name(const Instance& one, const Instance& other) {  // never 0: two have two slots
        const auto [low, high] = std::minmax(one.core.id.slot, other.core.id.slot);
        return std::uint64_t{high} << 32 | low;
    }
    // Returns the slot that holds the pair, or else the empty one where it belongs. The mask works
    // as a remainder only because the size is a power of two.
    std::size_t place_of(std::uint64_t pair) const {
        const std::size_t wrap = table.size() - 1;
        std::size_t place = (pair * 0x9e3779b97f4a7c15 >> 32) & wrap;
        while (table[place] && table[place] != pair) place = (place + 1) & wrap;
        return place;
    }
    std::vector<std::uint64_t> table = std::vector<std::uint64_t>(1024);
    std::size_t count = 0;
};

// Whoever is destroyed or falls asleep on the way hears no more, and nobody hears of him.
void tell(Instance& self, Instance& other) {
    for (const CollisionHandler& handler : type_info(self.core.type).setup.collide) {
        if (!is_kind(other.core.type, *handler.partner)) continue;
        // Asked again before each handler, since the one before may have ended either of them.
        if (!instance_exists(self) || !instance_exists(other)) return;
        const RunningEvent event(self, Event::collision);
        note(other);
        handler.run(self, other);
    }
}

}  // namespace

// Each pair is tested when its turn comes: an earlier meeting may have pushed the two apart, or others
// together. Then both sides hear of it, the older first, whatever that one does. Who is born meanwhile meets
// nobody before the next frame.
void run_collision_events() {
    static Meetings met;
    met.clear();
    const Birth before = next_birth();
    RosterWalk walk(running_room().by_event[static_cast<std::size_t>(Event::collision)], before);
    while (Instance* self = walk.next()) {
        // Shuts out pairs met under any handler, not just the present one. Nothing is lost by
        // that, as tell runs all handlers that suit the partner.
        const auto is_new = [self](const Instance& other) { return !met.include(*self, other); };
        for (const CollisionHandler& handler : type_info(self->core.type).setup.collide) {
            // Partners come in order of birth and `last` only grows, so the loop ends even if
            // handlers keep pushing instances together. The search starts afresh after each
            // meeting, from wherever self stands by then.
            Birth last = 0;
            while (instance_exists(*self)) {
                const CollisionSearch touching{CollisionSearch::Shape::mask, self, self->position()};
                Instance* other = find_next(touching, *handler.partner, last, before, is_new);
                if (!other) break;
                last = other->core.birth;
                // Entered before the handlers run, so that the pair is not told a second time when
                // the other's turn comes.
                met.add(*self, *other);
                if (self->core.birth < last) {
                    tell(*self, *other);
                    tell(*other, *self);
                } else {
                    tell(*other, *self);
                    tell(*self, *other);
                }
            }
        }
    }
}
