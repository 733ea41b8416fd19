#pragma once

// Paths leave ragged land behind: a lone yard in a meadow, a muddy track across a town. Gives such cells to
// the district that lies around them. The syndicate keeps its ground as it was carved.
void even_out_districts();
