// A crate of ammunition.
#pragma once

#include "world/entity.h"

class objAmmoBox : public objAllPar {};
