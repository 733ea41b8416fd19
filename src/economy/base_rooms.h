// The rooms of the home base.
#pragma once

void lay_out_base();
