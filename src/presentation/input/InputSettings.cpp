#include "presentation/input/InputSettings.h"

CONTENT(InputSettings, InputTouchableLayers, MaxScrollInertia, InertiaDampening, SwipeSampleDistance)
