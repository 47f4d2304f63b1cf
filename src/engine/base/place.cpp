#include "engine/base/place.h"

#include "engine/base/format.h"

std::string SourcePlace::text() const { return format("{} ({}:{})", function, file, line); }
