/*
 * Sets up people of particular types: each starts from what objHuman does, then adds a car or a
 * record.
 */
#include "people/persons.h"

#include "people/kinds.h"
#include "vehicles/parking.h"

void objCivilian::on_alarm(int number) {
    objHuman::on_alarm(number);
    const bool needs_one = quest == QuestKind::vehicleDelivery;  // players are to bring it
    // A key he already has is kept, and no second car claimed.
    if (number == set_up && carKey.empty() && !needs_one) carKey = claim_parked_car(*this, 600);
}

void objCriminal::create() {
    objHuman::create();
    human_extract(*this, new_human(human_syndi));
}

void objEscortHunters::create() {
    objHuman::create();
    wantedKill = false;
    human_extract(*this, new_human(human_syndi));
}
