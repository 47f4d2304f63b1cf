#include "engine/sound/wave_file.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>

#include "engine/base/log.h"

bool writeWaveFile(const std::string& path, const std::vector<float>& stereo, int rate) {
    std::string bytes;
    const auto number = [&](uint32_t value, int size) {
        for (; size > 0; --size, value >>= 8) bytes += char(value);
    };
    const uint32_t size = uint32_t(stereo.size()) * 2;
    bytes += "RIFF", number(size + 36, 4), bytes += "WAVEfmt ";
    number(16, 4), number(1, 2), number(2, 2), number(uint32_t(rate), 4), number(uint32_t(rate) * 4, 4);
    number(4, 2), number(16, 2), bytes += "data", number(size, 4);
    for (float value : stereo) number(uint32_t(std::lrint(std::clamp(value, -1.f, 1.f) * 32767)), 2);
    std::ofstream file(path, std::ios::binary);
    file.write(bytes.data(), std::streamsize(bytes.size())).flush();
    if (!file) logError("{} cannot be written", path);
    return bool(file);
}
