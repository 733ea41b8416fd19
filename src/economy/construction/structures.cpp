/*
 * Gives the buildings that players order their looks and what sets each apart once it stands or
 * falls. The buildings' overrides run the objBuild version first and then add their own part.
 * Porters and pylons share a web of references: a porter keeps its beams, a pylon the porter that
 * draws from it. When one of them is finished or falls, the links are made anew.
 */
#include "economy/construction/structures.h"

#include "economy/event_trigger.h"
#include "economy/garage_door.h"
#include "players/drops.h"
#include "world/game_flow.h"

// ---- House

void objConHouse::create() {
    objBuild::create();
    dress({.layers = 3, .height = 0.02, .colour = make_colour_rgb(80, 170, 215), .roof = c_white});
}

void objConHouse::finish_construction() {
    objBuild::finish_construction();
    open_to_players(*this, Opens::home, c_aqua);
}

// Nobody is behind the blast of a vehicle that burnt out beside it: it stands two of them.
double objConHouse::loss_by(const GameObject& by) const {
    // Example: where objBuild works out a loss of 90, a blast without a shooter costs 30, and one
    // with a shooter the full 90.
    const double loss = objBuild::loss_by(by);
    return by.explosion && by.shooter.empty() ? loss / 3 : loss;
}

void objConHouse::destroy() {
    objBuild::destroy();
    // The respawn point belongs to the session, so a house that is not the chosen one must leave
    // it alone.
    if (spawnHere) session().respawn_point = {};
}

// ---- Wall and garage

void objConRockWall::create() {
    objBuild::create();
    layerHpDef = 30;
    dress({.layers = 4, .height = 0.02, .colour = make_colour_rgb(128, 128, 128), .roof = c_white});
}

void objConGarage::create() {
    objBuild::create();
    dress({.layers = 3, .colour = image_blend, .roof = image_blendTop});
}

void objConGarage::finish_construction() {
    objBuild::finish_construction();
    hang_garage_door(*this);
}

// ---- Pylon and porter

namespace {
constexpr BuildingLooks machine{
    .layers = 5, .colour = make_colour_rgb(64, 64, 64), .roof = make_colour_rgb(150, 150, 255)};

// Porters choose one after the other. Each lets go of its own pylons only, so those that a later
// porter still holds are not free for an earlier one.
void link_all_porters() {
    for (objConPorter& porter : instances<objConPorter>()) porter.link_pylons();
}
}  // namespace

void objConPylon::create() {
    objBuild::create();
    dress(machine);
}

void objConPylon::finish_construction() {
    objBuild::finish_construction();
    auto& ring = instance_create<objElecRail>(x + 64, y - 24);
    // Eight segments that turn by 45 degrees each make 360, which closes the ring.
    ring.segs = 8;
    ring.segTurn = -45;
    ring.image_angle = 270;
    ring.image_blend = c_aqua;
    ring.indSpd = 0.5;
    ring.image_alpha = 0.5;
    myElec = ring;
    link_all_porters();
}

void objConPylon::destroy() {
    objBuild::destroy();
    // A pylon that falls before it was finished has no ring yet.
    if (objElecRail* ring = get_alive(myElec)) ring->end();
    drop<Resource::itmCells>(position());
    link_all_porters();
}

void objConPorter::create() {
    objBuild::create();
    dress(machine);
}

void objConPorter::finish_construction() {
    objBuild::finish_construction();
    link_pylons();
    attach(instance_create<objPorterFloor>(x, y));
}

void objConPorter::destroy() {
    objBuild::destroy();
    end_beams();
    drop<Resource::itmCells>(position());
    link_all_porters();
}

// The ended beams stay in the array; get_alive passes over them, so this may be called again at
// any time.
void objConPorter::end_beams() {
    for (const Ref<objElecRail> beam : beams)
        if (objElecRail* arc = get_alive(beam)) arc->end();
}

// Its old claims go first, or its own pylons would count as taken below. Then the corners choose
// in turn, and what one corner took is not free for the next.
void objConPorter::link_pylons() {
    end_beams();
    for (objConPylon& pylon : instances<objConPylon>())
        if (get(pylon.myPorter) == this) pylon.myPorter = nullptr;
    const Rect box = bbox();
    const Vec2 corners[] = {
        {box.left, box.top}, {box.right, box.top}, {box.left, box.bottom}, {box.right, box.bottom}};
    for (std::size_t i = 0; i < beams.size(); ++i) {
        objConPylon* nearest = nullptr;
        // Both the limit and the best distance so far. With pylons at 300, 200 and 120 px, the
        // first is passed over and reach shrinks to 200, then 120. One at exactly 256 is too far.
        double reach = 256;
        for (objConPylon& pylon : instances<objConPylon>()) {
            const double distance = point_distance(corners[i], pylon.position());
            if (instance_alive(pylon.myPorter) || distance >= reach) continue;
            nearest = &pylon;
            reach = distance;
        }
        if (!nearest) continue;
        nearest->myPorter = *this;
        auto& beam = instance_create<objElecRail>(nearest->x, nearest->y);
        // Rounded up, so that the beam spans the whole gap: 2.5 segments' length takes 3. A pylon
        // right on the corner still gets one.
        beam.segs = std::max(1, static_cast<int>(std::ceil(reach / objElecRail::segment)));
        beam.image_angle = point_direction(nearest->position(), corners[i]);
        beam.image_yscale = 2;
        beam.image_blend = c_aqua;
        beam.layerDisM = 0.05;
        beams[i] = beam;
    }
}

void objPorterFloor::create() {
    objAllPar::create();
    typeCollision = typeBCollision = false;
}
