// How often this program has asked for memory so far.
#pragma once

long allocation_count();
