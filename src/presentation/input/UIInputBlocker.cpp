#include "presentation/input/UIInputBlocker.h"

CONTENT(UIInputBlocker)
