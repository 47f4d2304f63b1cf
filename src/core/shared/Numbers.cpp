#include "core/shared/Numbers.h"

#include <cmath>

double RoundHalfEven(double number) { return std::nearbyint(number); }
