#include "app/api/GameModeMessages.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/pages/minigames/RunnerAnalysis.h"
#include "engine/base/game.h"
#include "engine/base/log.h"
#include "level/api/LevelLayoutSet.h"
#include "level/layout/LevelLayout.h"
#include "minigames/jubbledrop/JDManager.h"
#include "minigames/revuvoduzu/RevUvoduzuSettings.h"

// Debug page that starts any mini-game, or returns to the level.
class MiniGameDebug : public BaseDebugOptions {
public:
    MiniGameDebug();

private:
    using MiniGame = Asset<BaseMiniGameSettings>;
    static std::vector<MiniGame> AllMiniGames();
    bool TakePress();
    void Start(const MiniGame& miniGame);
    void DumpSelectedMiniGameData() const;

    double _nextPress = 0;
    ListCursor<MiniGame> _miniGames{[all = AllMiniGames()] { return all; },
                                    [](const MiniGame& each) { return each.name(); }};
    Inject<ConfigService> _configService;
};
DEBUG_PAGE(MiniGameDebug, Application)

MiniGameDebug::MiniGameDebug() {
    category("MiniGame Options");
    button("LoadMainGame", [this] {
        if (TakePress()) publish(LoadMiningGameEvent());
    });
    button("LoadCurrentEndLevelMiniGame", [this] {
        const auto& levels = _configService->NeedDynamicConfig<LevelLayoutSet>();
        if (const LevelLayout* layout =
                levels.GetLevel(levels.GetLevelIdAtIndex(_campaignProgress->CurrentLevelIndex())))
            Start(layout->MiniGameSettings);
    });
    browse(_miniGames, "SelectedMiniGame", "PreviousMiniGame", "NextMiniGame");
    button("StartSelectedMiniGame", [this] { Start(_miniGames.Selected().value_or(MiniGame())); });
    button("DumpSelectedMiniGameData", &MiniGameDebug::DumpSelectedMiniGameData);
}

std::vector<MiniGameDebug::MiniGame> MiniGameDebug::AllMiniGames() {
    std::vector<MiniGame> all;
    for (const char* folder : {"minigames/boards/", "minigames/tracks/"}) {
        for (const std::string& address : ContentFiles::addresses(folder)) all.emplace_back(address);
    }
    return all;
}

// Throttles button presses: returns true at most once every five seconds. Switching between level and mini-game takes a
// while, and a second press would start another switch afterwards.
bool MiniGameDebug::TakePress() {
    const double now = Game::current().realTime();
    if (now < _nextPress) return false;
    _nextPress = now + 5;
    return true;
}

void MiniGameDebug::Start(const MiniGame& miniGame) {
    if (miniGame && TakePress())
        publish(LoadMiniGameEvent{{.MiniGameSource = "Debug", .BaseMiniGameSettings = miniGame},
                                  /*IgnoreMinigameConversion=*/true});
}

void MiniGameDebug::DumpSelectedMiniGameData() const {
    const auto* track = dynamic_cast<const RevUvoduzuSettings*>(_miniGames.Selected().value_or(MiniGame()).get());
    logError("{}", track ? AnalyseRunnerPaths(*track) : "This only works with rev uvoduzu minigames.");
}

// Debug page for the drop board (Jubble Drop) while it is being played.
class JubbleDropMiniGameDebugs : public BaseDebugOptions {
public:
    JubbleDropMiniGameDebugs() {
        category("Jubble Drop Options");
        value("Score", [] { return Board() ? Board()->TotalPoints : 0; });
        field(
            "RemainingBalls", [] { return Board() ? Board()->BallsRemaining : 0; },
            [](int balls) {
                if (Board()) Board()->BallsRemaining = balls;
            })
            .range(0, 1e6);
    }

private:
    static JDManager* Board() {
        return dynamic_cast<JDManager*>(ServiceUtilities::TryGetServiceItem<MiniGameManager>());
    }
};
DEBUG_PAGE(JubbleDropMiniGameDebugs, MiniGame)
