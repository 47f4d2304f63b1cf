#include "engine/base/source_location.h"

#include "engine/base/format.h"

std::string SourceLocation::text() const { return format("{} ({}:{})", function, file, line); }
