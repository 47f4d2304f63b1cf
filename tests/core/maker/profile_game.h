#pragma once
#include <gtest/gtest.h>

#include "core/maker/DataManager.h"
#include "core/maker/MultiDataManager.h"
#include "engine/base/scope.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

struct HighScores : DataProfile {
    std::vector<int> Best{7};
};

// A game with the services that manage data profiles. To simulate a restart, create another one with the same folder.
struct ProfileGame {
    explicit ProfileGame(const TemporaryFolder& data) : options{.data = data.path()} {
        scope.existing(options);
        scope.service<DataManager>();
        scope.service<MultiDataManager>();
    }
    DataManager& single() { return scope.get<DataManager>(); }
    MultiDataManager& several() { return scope.get<MultiDataManager>(); }

    Game game;
    ContentFolder content{{"settings/core/DataManager.json", "{}"}, {"settings/core/MultiDataManager.json", "{}"}};
    ProgramOptions options;
    Scope scope{"Root"};
};
