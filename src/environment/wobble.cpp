/*
 * Scales the present value of the chosen wave to degrees.
 */
#include "environment/wobble.h"

#include "effects/look.h"

double Wobble::now() const { return look().sinn[static_cast<std::size_t>(wave)] * degrees; }
