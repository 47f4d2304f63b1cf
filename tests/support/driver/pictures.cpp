#include "support/driver/pictures.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <optional>

#include "engine/base/error.h"
#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/world/model_view.h"
#include "engine/world/world_view.h"

namespace {
std::string setting(const char* name, const char* otherwise) {
    const char* value = std::getenv(name);
    return value && *value ? value : otherwise;
}

std::string galleryFolder() { return setting("GALLERY_FOLDER", ""); }

// Copies a picture and scales it down with a box filter: each new pixel is the average of those that it covers.
void pasteSmaller(const Picture& from, Picture& to, int left, int top, int width, int height) {
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const int x0 = x * from.width / width, x1 = std::max(x0 + 1, (x + 1) * from.width / width);
            const int y0 = y * from.height / height, y1 = std::max(y0 + 1, (y + 1) * from.height / height);
            for (int channel = 0; channel < 4; ++channel) {
                int sum = 0;
                for (int row = y0; row < y1; ++row)
                    for (int column = x0; column < x1; ++column) sum += from.at(column, row)[channel];
                to.at(left + x, top + y)[channel] = (unsigned char)(sum / ((x1 - x0) * (y1 - y0)));
            }
        }
    }
}

bool isOpaque(const Picture& picture) {
    for (size_t i = 3; i < picture.pixels.size(); i += 4)
        if (picture.pixels[i] != 255) return false;
    return true;
}

// Owns the device that draws the pictures, and creates the contact sheets after the last test.
class Studio : public testing::Environment {
public:
    std::optional<Device> device;
    std::vector<std::string> taken;

    void TearDown() override {
        std::map<std::string, std::vector<std::string>> folders;
        for (const std::string& name : taken) folders[name.substr(0, name.rfind('/') + 1)].push_back(name);
        for (const auto& [folder, names] : folders) {
            if (!folder.empty()) {
                writeSheet(folder.substr(0, folder.size() - 1), names, 10, 180);
                continue;
            }
            for (size_t first = 0, number = 1; names.size() > 1 && first < names.size(); first += 8, ++number) {
                const auto begin = names.begin() + long(first);
                const std::vector some(begin, begin + long(std::min<size_t>(8, names.size() - first)));
                writeSheet(format("sheet-{}", number), some, 4, 405);
            }
        }
        device.reset();
    }

private:
    void writeSheet(const std::string& title, const std::vector<std::string>& pictures, int columns,
                    int cellWidth) const {
        const int count = int(pictures.size()), gap = 6;
        const int cellHeight = cellWidth * device->height() / device->width();
        Picture sheet(std::min(count, columns) * (cellWidth + gap), ((count - 1) / columns + 1) * (cellHeight + gap));
        std::ranges::fill(sheet.pixels, 255);
        const std::string path = format("{}/{}.png", galleryFolder(), title);
        std::string names;
        for (int i = 0; i < count; ++i) {
            const std::string& name = pictures[size_t(i)];
            pasteSmaller(Picture::readPng(format("{}/{}.png", galleryFolder(), name)), sheet,
                         i % columns * (cellWidth + gap), i / columns * (cellHeight + gap), cellWidth, cellHeight);
            names += " " + name;
        }
        EXPECT_TRUE(sheet.writePng(path));
        std::printf("%s:%s\n", path.c_str(), names.c_str());
    }
};
Studio& studio = *static_cast<Studio*>(testing::AddGlobalTestEnvironment(new Studio));
}  // namespace

bool Pictures::areWanted() { return !galleryFolder().empty(); }
std::string Pictures::language() { return setting("GALLERY_LANGUAGE", "English"); }

Vec2 Pictures::prepare() {
    int width = 0, height = 0;
    const std::string size = setting("GALLERY_SIZE", "540x960");
    if (std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2) throw Error("'{}' is no size like 540x960", size);
    if (!areWanted()) return {float(width), float(height)};
    if (!studio.device) studio.device.emplace(Device::Kind::Offscreen, width, height);
    if (!studio.device->works()) throw Error("Nothing can be drawn here");
    return {float(studio.device->width()), float(studio.device->height())};
}

void Pictures::take(const std::string& name) {
    if (!areWanted()) return;
    const RenderTarget& screen = studio.device->screen();
    ModelView::awaitAll();
    WorldView::drawAll(screen);
    const std::string path = format("{}/{}.png", galleryFolder(), name);
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    const Picture picture = studio.device->read();
    EXPECT_TRUE(picture.writePng(path));
    EXPECT_TRUE(isOpaque(picture)) << "The desktop could shine through " << name;
    std::printf("%s\n", path.c_str());
    if (!std::ranges::count(studio.taken, name)) studio.taken.push_back(name);
}
