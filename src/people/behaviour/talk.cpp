// The voices of people, and those who stand next to each other on the pavement and stop for a chat.
#include "people/behaviour/behaviour.h"
#include "sounds/people.h"
#include "world/road_tiles.h"
#include "world/sfx.h"

namespace {

// Somebody already in the talk state counts as free too, so a newcomer can draw them into another
// chat.
bool has_time_to_talk(const objHuman& person) {
    const AiState state = person.aiState;
    return person.by_ai() && !person.seated() && !person.off_its_feet() && !person.crippled &&
           (state == AiState::wander || state == AiState::idle || state == AiState::talk);
}

void start_talk(objHuman& person, objHuman& partner, double time) {
    // Whoever is talking already keeps the earlier prev. Overwritten with talk, it would send
    // ai_state_talk back into the talk state when the chat ends.
    if (person.aiState != AiState::talk) person.talk.prev = person.aiState;
    person.aiState = AiState::talk;
    person.talk.with = partner;
    person.talk.time = time;
}

// They would stand half inside each other. Players choose how close they stand, and must reach whom they
// speak to a second time.
void make_room(objHuman& person, const objHuman& partner) {
    if (!partner.by_ai()) return;
    // The spot lies 16 farther from the partner on the same line: someone 40 away aims for 56. It
    // is tested against the carriageway first, so nobody backs into traffic.
    const Vec2 back = person.position() + polar(16, point_direction(partner.position(), person.position()));
    const bool close = point_distance(person.position(), partner.position()) < 52;
    if (close && !on_carriageway(back.x, back.y)) ai_human_move(person, back.x, back.y, 0.8, false);
}

void say_next_line(objHuman& person) {
    person.talk.snd = sfx_play(person.x, person.y, person.talk.next_line(), 0.7,
                               person.talk.pitch + random_range(-0.1, 0.1), {250, 1000});
}

void bob_head(objHuman& person) {
    person.talk.headTmr.count(person.gs);
    if (!person.talk.headTmr.running()) {
        person.talk.head.x = choose(0, 2, -2, 3, -3);
        person.talk.head.y = choose(0, 2, -2, 3, -3);
        person.talk.headTmr = 2 + irandom(6);
    }
    person.headAdd = person.talk.head;
}

}  // namespace

SoundId any_scream() { return choose(snd::scream_1, snd::scream_2, snd::scream_3, snd::scream_4); }
SoundId any_call() { return choose(snd::spot_1, snd::spot_2, snd::spot_3, snd::spot_4, snd::spot_5); }
SoundId any_shout() { return choose(snd::shout_1, snd::shout_2, snd::shout_3); }

void ai_randomly_talk(objHuman& person) {
    // ai_state_talk empties this when a chat ends; until then neither the timer runs nor a new
    // chat starts.
    if (!person.talk.with.empty()) return;
    person.talk.tmr.count(person.gs);
    // Off the pavement the run-out timer is not set again, so the next call tries at once.
    if (person.talk.tmr.running() || world_grid().look_at(person.x, person.y).roadSpr < 0 ||
        on_carriageway(person.x, person.y))
        return;
    // Set before the search, so finding nobody also costs a full wait.
    person.talk.tmr = HumanMind::Talk::tmrDef + random(HumanMind::Talk::tmrRnd);
    // With several free people in reach, each is turned to this person, whose own partner is the
    // last one in the list.
    for (objHuman& other : person.collision_circle_list<objHuman>(person.x, person.y, 48)) {
        if (!has_time_to_talk(other)) continue;
        start_talk(person, other, person.talk.timeDef);
        start_talk(other, person, person.talk.timeDef);
    }
}

void ai_state_talk(objHuman& person) {
    const objHuman* partner = get(person.talk.with);
    person.headDirAdd = 0;
    person.talk.time.count(person.gs);
    // This must come before make_room, whose step sets the speeds that this clears.
    stand_still(person);
    if (!partner || !person.talk.time.running()) {
        person.aiState = person.talk.prev;
        person.talk.with = nullptr;
        person.talk.time = person.talk.timeDef;  // for whoever speaks to it next
        return;
    }
    make_room(person, *partner);
    // Backing away turns aimDir away from the partner, so the facing is set after make_room.
    person.aimDir = point_direction(person.position(), partner->position());
    person.torsoIndAdd = 0;
    if (audio_is_playing(person.talk.snd))
        bob_head(person);
    else
        say_next_line(person);
}
