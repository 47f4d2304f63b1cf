#pragma once
#include "engine/data/fields.h"

ENUM(ImpactFeedbackStyle, Selection, Success, Warning, Error, Light, Medium, Heavy, Rigid, Soft, None = -1)
