// Lays beaches around every shore cell, and piers where the water is wide enough.
#pragma once

void gen_shores();
