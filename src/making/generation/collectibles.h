// What players look for, hidden at quiet spots beside the roads.
#pragma once

void place_collectibles();
