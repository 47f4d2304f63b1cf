#include "engine/draw/picture.h"

#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <limits>

#include "engine/base/log.h"

static constexpr int anySize = std::numeric_limits<int>::max();

static Picture take(SDL_Surface* loaded, const std::string& path, int widest = anySize, int highest = anySize) {
    SDL_Surface* surface = loaded;
    const bool isOpaque = loaded && loaded->format->format == SDL_PIXELFORMAT_RGB24;
    if (loaded && !isOpaque && loaded->format->format != SDL_PIXELFORMAT_RGBA32) {
        surface = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
        SDL_FreeSurface(loaded);
    }
    if (!surface) {
        logError("{}: cannot be read as a picture: {}", path, SDL_GetError());
        return {};
    }
    const int width = std::min(surface->w, widest), height = std::min(surface->h, highest);
    Picture picture(width, height);
    for (int y = 0; y < height; ++y) {
        const unsigned char* from = static_cast<unsigned char*>(surface->pixels) + y * surface->pitch;
        unsigned char* to = picture.at(0, y);
        if (!isOpaque) {
            std::memcpy(to, from, size_t(width) * 4);
            continue;
        }
        // Convert RGB to RGBA here, because SDL's own conversion takes longer than reading the file.
        for (int x = 0; x < width; ++x, from += 3, to += 4) {
            std::memcpy(to, from, 3);
            to[3] = 255;
        }
    }
    SDL_FreeSurface(surface);
    return picture;
}

namespace {
// The two source pixels that are blended into one when a row or column is shrunk. `share` is the weight of the second,
// from 0 to 256.
struct Between {
    int first, second, share;
    Between(int place, int length, int longer) {
        const float middle = (float(place) + 0.5f) * float(longer) / float(length) - 0.5f;
        first = int(middle);
        second = std::min(first + 1, longer - 1);
        share = int((middle - float(first)) * 256 + 0.5f);
    }
};
}  // namespace

bool premultiplyAlpha(const unsigned char* from, unsigned char* to, int count) {
    bool isSolid = true;
    for (; count > 0; --count, from += 4, to += 4) {
        if (to != from) std::memcpy(to, from, 4);
        if (from[3] == 255) continue;
        isSolid = false;
        for (int i = 0; i < 3; ++i) to[i] = (from[i] * from[3] + 127) / 255;
    }
    return isSolid;
}

Picture Picture::shrunk(int width, int height) const {
    Picture result(width, height);
    std::vector<Between> columns;
    for (int x = 0; x < width; ++x) columns.emplace_back(x, width, this->width);
    for (int y = 0; y < height; ++y) {
        const Between rows(y, height, this->height);
        const unsigned char *upper = at(0, rows.first), *lower = at(0, rows.second);
        unsigned char* to = result.at(0, y);
        for (const Between& column : columns) {
            for (int i = 0; i < 4; ++i) {
                const int left = column.first * 4 + i, right = column.second * 4 + i;
                const int above = upper[left] * 256 + (upper[right] - upper[left]) * column.share;
                const int below = lower[left] * 256 + (lower[right] - lower[left]) * column.share;
                *to++ = static_cast<unsigned char>((above * 256 + (below - above) * rows.share + (1 << 15)) >> 16);
            }
        }
    }
    return result;
}

Picture Picture::halved() const {
    Picture result((width + 1) / 2, (height + 1) / 2);
    for (int y = 0; y < result.height; ++y) {
        for (int x = 0; x < result.width; ++x) {
            const int right = std::min(2 * x + 1, width - 1), below = std::min(2 * y + 1, height - 1);
            const unsigned char* four[] = {at(2 * x, 2 * y), at(right, 2 * y), at(2 * x, below), at(right, below)};
            int alpha = 0, sum[3] = {};
            for (const unsigned char* pixel : four) {
                alpha += pixel[3];
                for (int i = 0; i < 3; ++i) sum[i] += pixel[i] * pixel[3];
            }
            unsigned char* to = result.at(x, y);
            for (int i = 0; i < 3; ++i) to[i] = static_cast<unsigned char>(alpha ? sum[i] / alpha : 0);
            to[3] = static_cast<unsigned char>((alpha + 2) / 4);
        }
    }
    return result;
}

Picture Picture::readPng(const std::string& path) {
    SDL_RWops* file = SDL_RWFromFile(path.c_str(), "rb");
    return take(file ? IMG_LoadTyped_RW(file, 1, "PNG") : nullptr, path);
}

Picture Picture::readSvg(const std::string& path, int width, int height) {
    SDL_RWops* file = SDL_RWFromFile(path.c_str(), "rb");
    SDL_Surface* surface = file ? IMG_LoadSizedSVG_RW(file, width, height) : nullptr;
    if (file) SDL_RWclose(file);
    return take(surface, path, width, height);  // SDL rounds some sizes up by one transparent pixel
}

bool Picture::writePng(const std::string& path) const {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<unsigned char*>(pixels.data()), width, height,
                                                              32, width * 4, SDL_PIXELFORMAT_RGBA32);
    bool written = surface && IMG_SavePNG(surface, path.c_str()) == 0;
    if (!written) logError("{}: cannot be written: {}", path, SDL_GetError());
    SDL_FreeSurface(surface);
    return written;
}
