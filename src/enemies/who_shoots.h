// Players read and see who of the syndicate aims at them, and where they get away from it.
#pragma once

void tell_who_shoots();  // in each step
