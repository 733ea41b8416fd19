// The kinds of people by name.
#pragma once

struct HumanKind;

extern const HumanKind human_civi_farm, human_civi_industry, human_civi_rich, human_civi_suburb, human_crim;
