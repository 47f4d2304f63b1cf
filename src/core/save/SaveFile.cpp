#include "core/save/SaveFile.h"

#include <algorithm>
#include <ctime>
#include <future>

#include "analytics/api/FireBaseEvents.h"
#include "core/application/ServiceUtilities.h"
#include "core/save/PlayerDataService.h"
#include "core/save/SaveWrittenEvent.h"
#include "core/save/ScrambledText.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/SaveVersion.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "outside/DeviceClock.h"

CONTENT(LocalSaveSettings, PassPhrase)

// In every tree, and never in a scrambled one.
static constexpr const char* PlainMark = "MainCampaignData";

static constexpr double SecondsToNextTry = 5;  // after a save that failed

struct SaveFile::Writing {
    Unwritten save;
    std::future<Result<>> result;
    bool Done() const { return result.wait_for(std::chrono::seconds(0)) != std::future_status::timeout; }
};

static Result<Json> parse(std::string_view text, const std::string& passPhrase) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    Result<std::string> json = text.find(PlainMark) == text.npos ? Unscramble(text, passPhrase) : std::string(text);
    if (!json) return fail("{}", json.error);
    Json tree;
    std::string mistake = "it is no object";
    if (!Json::parse(*json, tree, mistake) || !tree.isObject()) return fail("{}", mistake);
    // Null stands for an account that the player wants deleted, everywhere; nothing else may pass for that.
    const Json* account = tree.find("PlayerAccountData");
    if (!account || !(account->isObject() || account->isNull())) return fail("it has no account");
    return tree;
}

std::string SaveFile::PathIn(const std::string& dataFolder) { return behindLinks(dataFolder + "/PlayerData.dat"); }

SaveFile::SaveFile() : Path(PathIn(Inject<ProgramOptions>()->data)) {
    if (const Asset<LocalSaveSettings> settings("settings/core/LocalSaveSettings"); settings)
        _passPhrase = settings->PassPhrase;
}

SaveFile::~SaveFile() {
    end();
    FinishWriting();
    if (_unwritten) BeginWriting();
    FinishWriting();
}

SaveGameSources SaveFile::Load(SaveData& save) {
    if (!fileExists(Path)) return SaveGameSources::Playfab_NoLocal;
    const Result<std::string> text = readFile(Path);
    if (!text) throw Error(text.error);
    const Result<Json> tree = parse(*text, _passPhrase);
    if (!tree) {
        FireBaseEvents::LogFailure(format("Failed to load save data! {}", tree.error));
        if (_passPhrase.empty()) return SaveGameSources::Playfab_LocalCorrupted;  // there may be nothing wrong with it
        if (const auto aside = setAside(Path, DatedEnding("damaged")); !aside) logError("{}", aside.error);
        return SaveGameSources::Playfab_LocalCorrupted;
    }
    if (fromJson(save, *tree, {"PlayerData.dat", false})) return SaveGameSources::LocalSaveFile;
    if (const auto kept = writeFile(format("{}.{}", Path, DatedEnding("damaged")), *text); !kept)
        logError("{}", kept.error);
    return SaveGameSources::Playfab_LocalCorrupted;
}

std::string DatedEnding(std::string_view reason) {
    std::string time = DateTime::FromUnixSeconds(std::time(nullptr)).ToIsoText();
    std::ranges::replace(time, ':', '-');  // which not every file system takes
    return format("{}-{}", reason, time);
}

void KeepCopyOfSave(std::string_view reason) {
    const std::string& path = ServiceUtilities::GetServiceItem<PlayerDataService>().SaveFilePath();
    const std::string copy = path + "." + DatedEnding(reason);
    const Result<std::string> save = readFile(path);
    const Result<> kept = save ? writeFile(copy, *save) : fail("{}", save.error);
    kept ? logWarning("The save as it was is kept as {}", copy) : logError("{}", kept.error);
}

void SaveFile::SetAside() {
    if (const auto aside = setAside(Path, DatedEnding("replaced")); !aside) logError("{}", aside.error);
}

void SaveFile::Write(SaveData save, std::string source) {
    Json tree = toJson(save);
    _unwritten = {std::move(tree), std::move(save), std::move(source), ++_taken};
    if (!_writing) run(WriteOn());
}

Task<bool> SaveFile::WaitUntilWritten() {
    const int wanted = _taken;
    if (_tried < wanted) co_await until([this, wanted] { return _tried >= wanted; });
    co_return _written >= wanted;
}

Task<> SaveFile::WriteOn() {
    while (_unwritten) {
        BeginWriting();
        // Where the time goes with the frames, the disk would seem to take for ever: so that time waits.
        if (!_deviceClock->GoesWithFrames()) co_await until([this] { return !_writing || _writing->Done(); });
        const SaveData save = _writing ? _writing->save.save : SaveData();
        FinishWriting();
        if (_written < _tried && save.PlayerAccountData) _secondTry = TryAgain(save);
    }
}

// The disk may be full, or gone for a moment. A later save makes up for this one.
Task<> SaveFile::TryAgain(SaveData save) {
    const int taken = _taken;
    co_await seconds(SecondsToNextTry);
    if (taken == _taken) Write(std::move(save), "TryAgain");
}

void SaveFile::BeginWriting() {
    _writing = new Writing{std::move(*_unwritten), {}};
    _unwritten.reset();
    _writing->result = std::async(std::launch::async | std::launch::deferred, [this, from = &_writing->save.tree] {
        const Json tree = std::move(*from);  // freeing it needs time too
        const std::string folder = Path.substr(0, Path.rfind('/'));
        if (!fileExists(folder)) (void)makeFolder(folder);  // if that fails, the file says why
        return WriteScrambled(Path, tree.write(), _passPhrase);
    });
}

void SaveFile::FinishWriting() {
    if (!_writing) return;
    const Result<> result = _writing->result.get();
    const auto& [tree, save, source, number] = _writing->save;
    _tried = number;
    if (result) _written = number;
    if (!result) {
        FireBaseEvents::LogFailure(format("Nolberg Error saving file: {} {}", source, result.error));
    } else if (save.PlayerAccountData) {
        ++save.PlayerAccountData->SaveVersion->SaveCount;
    }
    delete std::exchange(_writing, nullptr);
    publish(SaveWrittenEvent{bool(result)});
}

void SaveFile::Remove() {
    _unwritten.reset();
    FinishWriting();
    _secondTry.cancel();
    _tried = _taken;
    RemoveCopies();
    if (const Result<> removed = removeFile(Path); !removed) logError("{}", removed.error);
}

void SaveFile::RemoveCopies() {
    if (const Result<> removed = removeCopies(Path); !removed) logError("{}", removed.error);
}
