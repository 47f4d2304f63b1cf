#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "support/driver.h"

// Simulates a crash in the middle of a frame, at the moment when Message is first published. Anything saved after that
// is lost.
//
//     const KillAt<GrantChestEvent> moment(game);
//     game.restart();  // so that KillAt receives the message before the game does
//     …
//     moment.kill();
template <class Message>
class KillAt {
public:
    explicit KillAt(Driver& game) : _game(game) {
        game.hear<Message>([left = _left, folder = game.dataFolder()](const Message&) {
            if (!left->empty()) return;
            *left = folder + ".then";
            std::filesystem::copy(folder, *left, std::filesystem::copy_options::recursive);
        });
    }
    void kill() const {
        _game.kill();
        ASSERT_FALSE(_left->empty()) << "the message was never heard";
        std::filesystem::remove_all(_game.dataFolder());
        std::filesystem::rename(*_left, _game.dataFolder());
    }

private:
    Driver& _game;
    std::shared_ptr<std::string> _left = std::make_shared<std::string>();
};
