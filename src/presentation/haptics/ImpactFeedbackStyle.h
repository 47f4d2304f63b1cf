#pragma once
#include "engine/fields.h"

ENUM(ImpactFeedbackStyle, Selection, Success, Warning, Error, Light, Medium, Heavy, Rigid, Soft, None = -1)
