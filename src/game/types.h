// Makes every object type known to the engine. Once, before the first room.
#pragma once

void register_types();
