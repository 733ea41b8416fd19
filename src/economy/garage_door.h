// The door of a garage: opens for players' vehicles, repairs what stops inside and clears its name.
#pragma once

class objBuild;

void hang_garage_door(objBuild& garage);  // on its front; it goes with the garage
