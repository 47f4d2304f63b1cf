#include "engine/base/place.h"

#include "engine/base/format.h"

std::string SourcePlace::text() const {
    std::string_view path = file;  // as the compiler was told it; where the project lay then is nobody's business
    if (const size_t top = path.rfind("/src/"); top != path.npos) path.remove_prefix(top + 1);
    return format("{} ({}:{})", function, path, line);
}
