#include "core/text/ColorString.h"

#include "engine/base/format.h"
#include "engine/math/math.h"

std::string ColorString(std::string_view text, const Color& color) {
    const auto byte = [](float share) { return int(clamp(share, 0.f, 1.f) * 255 + 0.5f); };
    return format("<color=#{:02X}{:02X}{:02X}{:02X}>{}</color>", byte(color.r), byte(color.g), byte(color.b),
                  byte(color.a), text);
}
