// The parts of Driver that start and stop the game, and advance its time.
#include <gtest/gtest.h>

#include <filesystem>

#include "account/survey/AppReviewService.h"
#include "analytics/api/ConsentState.h"
#include "app/api/AppPanelIds.h"
#include "app/start/StartGame.h"
#include "core/application/ApplicationService.h"
#include "core/config/CampaignSettings.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveFile.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/UISaveData.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "engine/canvas/screen.h"
#include "engine/platform/shutdown.h"
#include "engine/storage/files.h"
#include "events/battlepass/BattlePassSettings.h"
#include "events/lte/GlobalLTESettings.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MarkerMessages.h"
#include "level/api/MiningGameMessages.h"
#include "localisation/LocLanguages.h"
#include "outside/DeviceClock.h"
#include "outside/OutsideServices.h"
#include "support/driver/parts.h"
#include "support/driver/pictures.h"
#include "tutorial/FTUEService.h"
#include "tutorial/api/FTUEMessages.h"
#include "ui/NewsScheduler.h"
#include "ui/panels/UIPanelService.h"

namespace {
struct Shares {
    std::vector<void (*)(AccountData&, int)> written;
    std::vector<void (*)(Driver&, int)> given;
};

Shares& shares() {
    static Shares all;
    return all;
}

void putFile(const std::string& path, std::string_view text) {
    Result<> done = makeFolder(path.substr(0, path.rfind('/')));
    if (done) done = writeFile(path, text);
    if (!done) throw Error(done.error);
}
}  // namespace

PlayerShare::PlayerShare(void (*write)(AccountData&, int)) { shares().written.push_back(write); }
PlayerShare::PlayerShare(void (*give)(Driver&, int)) { shares().given.push_back(give); }

ContentTexts oneLevel(std::string_view rows) {
    return {{"levels/MainLevels.json",
             R"({"type": "LevelLayoutSet", "VisualLayout": "levels/SweetsTheme", "levels": ["levels/Only"]})"},
            {"levels/Only.json", R"({"type": "LevelLayout", "MiniGameSettings": "minigames/boards/Board1", "Map": [)" +
                                     std::string(rows) + R"(],
                "Legend": {"o": {"Obstacle": {}}, "#": {"Barrier": {}},
                    "E": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}})"}};
}

ScratchFolder::ScratchFolder() {
    for (const std::string& parent : {std::string("/dev/shm"), std::filesystem::temp_directory_path().string()}) {
        _path = parent + "/tollmark-XXXXXX";
        if (mkdtemp(_path.data())) return;
    }
    throw Error("Cannot create the temporary folder {}", _path);
}

ScratchFolder::~ScratchFolder() { (void)removeFolder(_path); }

Driver::Program::Program(const std::string& data, DateTime date, SoundOutput output)
    : services({.data = data, .picture = "none", .date = date.ToUnixSeconds()}, http, output) {
    channel<QuitProgram>->add({Life::always(), [this] { wantsToQuit = true; }});
}

Driver::Driver(Player player) : _player(std::move(player)), _lasting(new Lasting) {
    _lasting->closedAt = _player.date;
    _lasting->chance = Random(_player.seed);
    if (const Result<> made = makeFolder(dataFolder()); !made) throw Error(made.error);
    if (_player.language.empty()) _player.language = Pictures::language();
    hear<SetOfflineEarningsPopupEvent>([this](const SetOfflineEarningsPopupEvent& earnings) {
        _lasting->minutesAway = earnings.OfflineDurationInSeconds / 60;
    });
    hear<CheckFTUEEvent>([this](const CheckFTUEEvent&) {
        if (_player.hasPlayed) playOn();
        if (_player.hadPeace) forgetNews();
    });
    if (!_player.startsByHand) start();
}

Driver::~Driver() {
    if (!std::uncaught_exceptions()) checkTheEnd();
    _program.reset();
    for (const std::string& error : unexpectedErrors()) ADD_FAILURE() << "Nobody expected this error: " << error;
}

// Gives tests a fixed event calendar, because adding an event to the game's calendar changes the dates of all events.
// See event_player.h.
static void useEventsOfTests() {
    constexpr int round = 3 * 96;
    Asset<GlobalLTESettings>("settings/events/GlobalLTESettings")->AllCalendarData = {
        {"25/12/24 12:00", "Carousel", round},
        {"29/12/24 12:00", "Sorbet", round},
        {"02/01/25 12:00", "Liquorice", round}};
}

// The same for the seasons of the battle pass. See pass_player.h.
static void useSeasonsOfTests() {
    const DateTime honey = DateTime::Of(2024, 12, 9), berry = DateTime::Of(2025, 1, 6), end = DateTime::Of(2025, 2, 3);
    constexpr int round = 2 * 28 * 24;
    Asset<BattlePassSettings>("settings/events/battlepass/Seasons")->ScheduleItems = {
        {"HoneyHarvest", honey, berry - TimeSpan{1}, round}, {"BerryComet", berry, end - TimeSpan{1}, round}};
}

void Driver::launch(TimeSpan later) {
    if (_program) fail("The game is running already");
    const bool isFirst = _lasting->starts++ == 0;
    const Vec2 size = Pictures::prepare();
    _program = std::make_unique<Program>(dataFolder(), _lasting->closedAt + later,
                                         _player.hasDevice ? SoundOutput::Device
                                         : _player.isHeard ? SoundOutput::Tape
                                                           : SoundOutput::Silence);
    note(format("start on {}", (_lasting->closedAt + later).ToIsoText()));
    Screen::current().resize(size);
    FTUEService::FTUEEnabled = _player.isGuided;
    GameRandom = LooksRandom = Random(_player.seed * 7919 + uint32_t(_lasting->starts));
    for (const auto& [name, text] : _player.content) {
        const std::string path = _lasting->folder.path() + "/content/" + name;
        putFile(path, text);
        ContentFiles::addDownloaded(name, path);
    }
    for (const auto& listen : _listeners) listen();
    AddOutsideServices(_program->scope);
    if (!_player.content.contains("settings/events/GlobalLTESettings.json")) useEventsOfTests();
    if (!_player.content.contains("settings/events/battlepass/Seasons.json")) useSeasonsOfTests();
    if (_player.prepare) _player.prepare(_program->scope);
    _program->scope.get<DeviceClock>();  // starts the clock
    if (isFirst) {
        LocLanguages language;
        if (!enumFrom(_player.language, language)) fail(format("There is no language '{}'", _player.language));
        _program->services.preferences.setInt("CurrentLanguage", int(language));
        const auto consent = _player.consents ? ConsentState::ConsentGiven : ConsentState::ConsentDeclinedFromBeginning;
        _program->services.preferences.setInt(DataConsentKey, int(consent));
        if (!_player.isNew && !_program->services.preferences.has(AppReviewService::ReviewedKey))
            // Otherwise, every third level would ask for a review.
            _program->services.preferences.setInt(AppReviewService::ReviewedKey, 1);
        if (const Result<> saved = _program->services.preferences.save(); !saved) fail(saved.error);
        if (!_player.isNew) writeFirstSave();
    }
    StartGame(_program->scope);
}

void Driver::writeFirstSave() {
    const LevelLayoutSet& levels = *Asset<CampaignSettings>("settings/app/MainCampaign")->MainGameLevels;
    const SaveData save{.PlayerAccountData = Record<AccountData>()};
    AccountData& account = *save.PlayerAccountData;
    if (_player.level == lastQuarry) _player.level = levels.TotalLevels();
    account.MainCampaignData->CurrentMainLevelId = levels.GetLevelIdAtIndex(_player.level - 1);
    if (account.MainCampaignData->CurrentMainLevelId.empty()) fail(format("There is no level {}", _player.level));
    for (const auto write : shares().written) write(account, _player.level);
    if (_player.save) _player.save(account);
    putFile(SaveFile::PathIn(dataFolder()), toJson(save).write());
}

void Driver::start(TimeSpan later) {
    launch(later);
    waitUntil("the level", [this] { return shows(TollmarkPanelIds::HUD) && !shows(TollmarkPanelIds::SPLASH_SCREEN); });
    // Run a few more frames, so that the level can finish starting and the popup with the offline earnings can open.
    const auto isUnderWay = [this] {
        return ApplicationService::BlockApplicationChanges ||
               (_lasting->minutesAway >= 1 && service<NewsScheduler>().IsGreetingWaiting());
    };
    for (int i = 0; i < 20 && isUnderWay(); ++i) frame();
    for (int i = 0; i < 3; ++i) frame();  // until the HUD's buttons work
    if (const PanelID earnings = TollmarkPanelIds::POPUP_OFFLINE_EARNINGS;
        _player.collectsEarnings && topPanel() == earnings) {
        tap(earnings, "Collect");
        waitUntilGone(earnings);
    }
    if (_lasting->starts > 1 || _player.isNew) return;
    for (const auto give : shares().given) give(*this, _player.level);
}

void Driver::endProgram() {
    _lasting->closedAt = now() + TimeSpan::FromSeconds(1);  // the next start's date is rounded down to whole seconds
    interruptAt = 1e18;
    _program.reset();
}

void Driver::close() {
    note("close");
    shutDown([this] { _program->game.frame(0); });
    endProgram();
}

// Restores the data folder afterwards, to discard what the game writes while it is being destroyed.
void Driver::kill() {
    namespace fs = std::filesystem;
    note("kill");
    const std::string left = dataFolder() + ".left";
    fs::copy(dataFolder(), left, fs::copy_options::recursive);
    endProgram();
    fs::remove_all(dataFolder());
    fs::rename(left, dataFolder());
}

void Driver::restart(TimeSpan later) {
    close();
    start(later);
}

void Driver::pause(TimeSpan length) {
    note(format("pause for {} s", length.TotalSeconds()));
    publish(ProgramPaused{true});
    service<DeviceClock>().Pass(length.TotalSeconds());
    publish(ProgramPaused{false});
    for (int i = 0; i < 4; ++i) frame();  // until the server has sent the time
    if (_player.hasPlayed) playOn();
}

// The program only notices a sleep when the computer wakes up. It then reports the pause and its end together.
void Driver::sleep(TimeSpan length) {
    note(format("sleep for {} s", length.TotalSeconds()));
    service<DeviceClock>().Pass(length.TotalSeconds());
    for (const bool paused : {true, false}) publish(ProgramPaused{paused});
    for (int i = 0; i < 4; ++i) frame();
    if (_player.hasPlayed) playOn();
}

void Driver::forgetNews() { account().UISaveData->LastNews = {}; }

void Driver::playOn() { publish(OnMarkerPlacedByPlayerEvent{.PlacementPos = GridVector::Null}); }

bool Driver::wantsToQuit() const { return _program && _program->wantsToQuit; }
const std::string& Driver::dataFolder() const { return _lasting->data; }

static double unevenFrame(Random& chance) {
    return chance.NextFloat() < 0.015f ? 0.6 : double(chance.Range(0.008f, 0.12f));
}

void Driver::frame() {
    if (!_program) fail("The game is not running");
    if (time() >= interruptAt) {
        interruptAt = 1e18;
        throw Interrupted();
    }
    const double length = frameSeconds == uneven ? unevenFrame(_lasting->chance) : frameSeconds;
    _program->time += length;
    _program->http.poll();
    _program->game.frame(length);
}

void Driver::wait(double seconds) {
    for (const double end = time() + seconds - 1e-9; time() < end;) frame();
}

void Driver::waitUntil(std::string_view what, const std::function<bool()>& isDone, double limit) {
    for (const double end = time() + limit; !isDone(); frame()) {
        if (time() >= end) fail(format("Waited {} s in vain for {}", limit, what));
    }
}

double Driver::time() const { return _program ? _program->time : 0; }

DateTime Driver::now() const {
    return _program ? DateTime(_program->scope.get<DeviceClock>().UtcTicks(), DateTimeKind::Utc) : _lasting->closedAt;
}

AccountData& Driver::account() const { return *service<IPlayerDataService>().GetSaveData()->PlayerAccountData; }
double Driver::wallet(CurrencyTypes currency) const { return service<PlayerCurrencies>().GetCurrency(currency); }
int Driver::level() const { return service<CampaignProgress>().CurrentLevelIndex() + 1; }

void Driver::grant(CurrencyTypes currency, double amount) {
    publish(GrantCurrencyEvent{.Type = currency, .Amount = amount, .CollectionMethod = CollectionMethodTypes::None});
    frame();
}

void Driver::picture(const std::string& name) { Pictures::take(name); }
