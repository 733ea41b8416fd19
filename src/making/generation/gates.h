#pragma once

// Every plot that fences shut in gets a gate: to its street, or else to a neighbour whom people get to. The
// syndicate has no gates.
void open_gates();
