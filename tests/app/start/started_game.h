#pragma once
#include "app/start/GameLifetimeScope.h"
#include "core/application/ErrorLogger.h"
#include "engine/data/content.h"
#include "engine/platform/events.h"
#include "engine/sound/sound.h"
#include "engine/storage/content_downloader.h"
#include "engine/storage/fake_http.h"
#include "outside/CrashReporter.h"
#include "outside/outside_game.h"
#include "presentation/assets/AddressableGroupDownloader.h"
#include "support/log_recorder.h"
#include "tutorial/FTUEService.h"

// Records the breadcrumbs that the game leaves for crash reports when it switches between levels and mini-games.
struct BreadCrumbs : ICrashReporter {
    std::string way;
    void SetUserId(const std::string&) override {}
    void LogBreadCrumb(const std::string& text) override {
        const bool isInLevel = text.starts_with("Custom: Enter_Town") || text == "Custom: Level_Loaded";
        if (text.starts_with("Custom: ") && !isInLevel) way += text.substr(8) + " ";
    }
    void LogException(const std::string&) override {}
};

// The program before the game starts, with a fake network and no audible sound.
struct EmptyProgram : OutsideGame {
    explicit EmptyProgram(const TemporaryFolder& data) : OutsideGame(data) {
        scope.existing(http);
        scope.existing(downloader);
        scope.existing(sound);
        scope.existing<BreadCrumbs, ICrashReporter>(crumbs);
        scope.service<ErrorLogger>();
        scope.get<ErrorLogger>();
        scope.service<AddressableGroupDownloader>();
    }
    void run(double seconds) {
        for (double end = game.time() + seconds - 1e-9; game.time() < end;) {
            http.poll();
            game.frame(1.0 / 60);
        }
    }
    // Adds a content file, or replaces an existing one. `name` is its path below content/.
    void addContent(const std::string& name, const std::string& text) {
        const std::string path = files.path() + "/" + name;
        if (!makeFolder(path.substr(0, path.rfind('/'))) || !writeFile(path, text))
            throw Error("cannot write {}", path);
        ContentFiles::addDownloaded(name, path);
    }

    TemporaryFolder files;
    FakeHttp fakeHttp;
    HttpClient http{fakeHttp};
    ContentDownloader downloader{http, files.path()};
    SoundSystem sound{SoundOutput::Silence};
    BreadCrumbs crumbs;
};

// The game with all its services. A test can replace services before it calls start(). Another StartedGame with the
// same data folder simulates a restart.
struct StartedGame : EmptyProgram {
    explicit StartedGame(const TemporaryFolder& data) : EmptyProgram(data) {
        FTUEService::FTUEEnabled = false;
        GameLifetimeScope::Configure(root);
    }
    void start(double seconds = 3) {
        ::run(scope.get<AddressableGroupDownloader>().DownloadAddressableGroup());
        root.build();
        run(seconds);
    }
    void close() {  // as if the player closed the window
        publish(ProgramEnding());
        game.frame(0);
    }
    Scope root{"Root", &scope};
};
