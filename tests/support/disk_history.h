#pragma once
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <sstream>
#include <utility>
#include <vector>

#include "engine/base/game.h"
#include "engine/base/living_object.h"
#include "engine/storage/disk.h"
#include "support/driver.h"

// Records the state of the data folder after each frame and each written file. A killed game can leave the folder in
// any of these states. Call finish() before restarting the game.
class DiskHistory : public LivingObject {
public:
    using Files = std::map<std::filesystem::path, std::string>;

    explicit DiskHistory(const Driver& game) : _folder(game.dataFolder()) {
        _watching = this;
        diskCalls.rename = [](const char* from, const char* to) {
            const int result = std::rename(from, to);
            _watching->look();
            return result;
        };
        on(Game::current().phase(Phase::End), &DiskHistory::look);
        look();
    }
    ~DiskHistory() override {
        end();
        diskCalls = _working;
    }

    std::vector<Files> finish() {
        look();
        end();
        diskCalls = _working;
        const std::lock_guard lock(_mutex);
        return std::exchange(_states, {});
    }
    void restore(const Files& files) const {
        std::filesystem::remove_all(_folder);
        for (const auto& [path, bytes] : files) {
            std::filesystem::create_directories(path.parent_path());
            std::ofstream(path) << bytes;
        }
    }

private:
    void look() {  // called on any thread that writes files
        const std::lock_guard lock(_mutex);
        Files files;
        for (const auto& each : std::filesystem::recursive_directory_iterator(_folder)) {
            if (each.is_regular_file())
                files[each.path()] = (std::ostringstream() << std::ifstream(each.path()).rdbuf()).str();
        }
        if (_states.empty() || files != _states.back()) _states.push_back(std::move(files));
    }

    static inline DiskHistory* _watching = nullptr;
    const DiskCalls _working = diskCalls;
    const std::string _folder;
    std::mutex _mutex;
    std::vector<Files> _states;
};
