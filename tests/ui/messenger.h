#pragma once
#include <utility>

#include "support/driver.h"
#include "ui/NewsScheduler.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels/UIPanelService.h"

// Queues test news, and records the order in which it is shown. Each item opens a popup.
struct Messenger : LivingObject {
    explicit Messenger(Driver& game) : game(game) {}
    ~Messenger() override { end(); }

    void bring(const char* news, DateTime from = {}) {
        game.service<NewsScheduler>().Bring(news, callback([this, news] { show(news); }), from);
    }
    void show(const char* news) {
        came.push_back(news);
        game.service<UIPanelService>().Show(TollmarkPanelIds::POPUP_EXIT);
    }
    // Runs the game for this many minutes, and closes each popup immediately. Returns the news shown since the previous
    // call.
    std::vector<std::string> comeIn(double minutes) {
        const double end = game.time() + minutes * 60, usual = std::exchange(game.frameSeconds, 0.2);
        while (game.time() < end) {
            game.frame();
            if (game.shows(TollmarkPanelIds::POPUP_EXIT)) game.backToLevel();
        }
        game.frameSeconds = usual;
        return std::exchange(came, {});
    }

    Driver& game;
    std::vector<std::string> came;
};
