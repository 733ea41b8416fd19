// Cages of the syndicate.
#pragma once

void build_prison(double x, double y);
