#include "environment/wobble.h"

#include "render/look.h"

double Wobble::now() const { return look().sinn[static_cast<std::size_t>(wave)] * degrees; }
