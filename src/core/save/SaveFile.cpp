#include "core/save/SaveFile.h"

#include <algorithm>
#include <ctime>
#include <future>

#include "analytics/api/FireBaseEvents.h"
#include "core/save/SaveAttemptedEvent.h"
#include "core/save/ScrambledText.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/SaveVersion.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "outside/DeviceClock.h"

CONTENT(LocalSaveSettings, PassPhrase)

// Plain JSON saves with an account contain this name. Scrambled saves never do.
static constexpr const char* PlainMark = "MainCampaignData";

static constexpr size_t MostCopies = 5;  // maximum number of copies that are kept for the same reason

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
    // A null account means that the player has deleted everything, on all devices. So a damaged save must not be
    // mistaken for one with a null account.
    const Json* account = tree.find("PlayerAccountData");
    if (!account || !(account->isObject() || account->isNull())) return fail("it has no account");
    return tree;
}

std::string SaveFile::PathIn(const std::string& dataFolder) { return resolveSymlinks(dataFolder + "/PlayerData.dat"); }

static std::string passPhrase() {
    const Asset<LocalSaveSettings> settings("settings/core/LocalSaveSettings");
    return settings ? settings->PassPhrase : "";
}

SaveFile::SaveFile() : Path(PathIn(Inject<ProgramOptions>()->data)), _passPhrase(passPhrase()) {}

SaveFile::~SaveFile() {
    end();
    FinishWriting();
    if (_unwritten) BeginWriting();
    FinishWriting();
}

// Returns whether the JSON has the right structure: an object for each record and map, and an array for each list.
// Parts may be missing.
static bool HasAllParts(const Type& type, const Json& json) {
    using enum Type::Kind;
    if (json.isNull()) return true;
    const auto isWhole = [&](const Json& each) { return HasAllParts(type.element(), each); };
    const auto isWholeMember = [&](const Json::Member& each) { return isWhole(each.value); };
    switch (type.kind) {
        case Holder: return isWhole(json);
        case List: return json.isList() && std::ranges::all_of(json.items(), isWhole);
        case Map: return json.isObject() && std::ranges::all_of(json.members(), isWholeMember);
        case Record:
            return json.isObject() &&
                   std::ranges::all_of(type.bases, [&](const Field& base) { return HasAllParts(base.type(), json); }) &&
                   std::ranges::all_of(type.fields,
                                       [&](const Field& field) { return HasAllParts(field.type(), json[field.key]); });
        default: return true;
    }
}

SaveGameSources SaveFile::Load(SaveData& save) {
    if (!fileExists(Path)) return SaveGameSources::Playfab_NoLocal;
    const Result<std::string> text = readFile(Path);
    if (!text) throw Error(text.error);
    const Result<Json> tree = parse(*text, _passPhrase);
    if (!tree) {
        FireBaseEvents::LogFailure(format("Failed to load save data! {}", tree.error));
        // Without the pass phrase, even an intact save is unreadable, so leave the file alone.
        if (_passPhrase.empty()) return SaveGameSources::Playfab_LocalCorrupted;
        if (const auto aside = setAside(Path, DatedEnding("damaged")); !aside) logError("{}", aside.error);
        return SaveGameSources::Playfab_LocalCorrupted;
    }
    if (fromJson(save, *tree, {"PlayerData.dat", false})) return SaveGameSources::LocalSaveFile;
    KeepCopy("damaged");
    // If only individual values are unreadable, the rest of the save is still used.
    return HasAllParts(typeOf<SaveData>(), *tree) ? SaveGameSources::LocalSaveFile
                                                  : SaveGameSources::Playfab_LocalCorrupted;
}

// Returns whether the game in this folder was ever loaded. That only happens after the player was asked for consent.
bool SaveFile::IsOfAPlayer(const std::string& dataFolder) {
    const Result<std::string> text = readFile(PathIn(dataFolder));
    const Result<Json> tree = text ? parse(*text, passPhrase()) : fail("{}", text.error);
    return tree && (*tree)["PlayerAccountData"]["SaveVersion"]["LoadedGameCount"].asInteger() > 0;
}

std::string DatedEnding(std::string_view reason) {
    std::string time = DateTime::FromUnixSeconds(std::time(nullptr)).ToIsoText();
    std::ranges::replace(time, ':', '-');  // some file systems do not allow colons
    return format("{}-{}", reason, time);
}

void SaveFile::KeepCopy(std::string_view reason) const {
    const Result<std::string> save = readFile(Path);
    save ? WriteCopy(*save, reason) : logError("{}", save.error);
}

void SaveFile::KeepCopyOf(const SaveData& other, std::string_view reason) const {
    WriteCopy(toJson(other).write(), reason);
}

void SaveFile::WriteCopy(const std::string& text, std::string_view reason) const {
    const std::string copy = Path + "." + DatedEnding(reason);
    if (const Result<> kept = writeFile(copy, text); !kept) return logError("{}", kept.error);
    logWarning("Another state of the game is kept as {}", copy);
    RemoveOldCopies(reason);
}

// Returns the paths of the copies whose reason starts with `reason`, sorted by reason, then oldest first.
std::vector<std::string> SaveFile::CopiesFor(std::string_view reason) const {
    const std::string folder = Path.substr(0, Path.rfind('/') + 1), beginning = format("{}.{}", Path, reason);
    Result<std::vector<std::string>> copies = listFolder(folder);
    if (!copies) logError("{}", copies.error);
    for (std::string& name : copies.value) name = folder + name;
    std::erase_if(copies.value, [&](const std::string& each) { return !each.starts_with(beginning); });
    return copies.value;
}

void SaveFile::RemoveOldCopies(std::string_view reason) const {
    const std::vector<std::string> copies = CopiesFor(format("{}-", reason));
    for (size_t i = 0; i + MostCopies < copies.size(); ++i) {
        if (const Result<> removed = removeFile(copies[i]); !removed) logError("{}", removed.error);
    }
}

void SaveFile::SetAside() {
    DropUnwritten();
    if (!fileExists(Path)) return;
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
        // If the clock advances with the frames, as in tests, waiting for the disk over several frames would take a lot
        // of game time. In that case, FinishWriting blocks this frame instead.
        if (!_deviceClock->GoesWithFrames()) co_await until([this] { return !_writing || _writing->Done(); });
        FinishWriting();
    }
}

void SaveFile::BeginWriting() {
    _writing = std::make_unique<Writing>(std::move(*_unwritten));
    _unwritten.reset();
    // If the frame blocks until the file is written, no thread is needed.
    const std::launch when =
        _deviceClock->GoesWithFrames() ? std::launch::deferred : std::launch::async | std::launch::deferred;
    _writing->result = std::async(when, [this, writing = _writing.get()] {
        const Json tree = std::move(writing->save.tree);  // freed on this thread, because freeing it is slow too
        // The folder may have been deleted. If it cannot be created again, writing the file reports the error.
        (void)makeFolder(Path.substr(0, Path.rfind('/')));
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
    _writing.reset();
    publish(SaveAttemptedEvent{bool(result)});
}

void SaveFile::DropUnwritten() {
    _unwritten.reset();
    FinishWriting();
    _tried = _taken;
}

void SaveFile::Remove() {
    DropUnwritten();
    RemoveCopies();
    if (const Result<> removed = removeFile(Path); !removed) logError("{}", removed.error);
}

void SaveFile::RemoveCopies() {
    if (const Result<> removed = removeCopies(Path); !removed) logError("{}", removed.error);
}

void SaveFile::RemoveDeletedCopies(const SaveVersion& game) {
    for (const std::string& copy : CopiesFor("")) {
        const Result<std::string> text = readFile(copy);
        const Result<Json> tree = text ? parse(*text, _passPhrase) : fail("{}", text.error);
        SaveVersion version;  // stays empty if the copy cannot be read; the copy is then kept
        if (tree) fromJson(version, (*tree)["PlayerAccountData"]["SaveVersion"], {copy, false});
        if (version.Deletions >= game.Deletions || !version.IsPartOf(game)) continue;
        if (const Result<> removed = removeFile(copy); !removed) logError("{}", removed.error);
    }
}
