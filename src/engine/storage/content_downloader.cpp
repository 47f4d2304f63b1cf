#include "engine/storage/content_downloader.h"

#include <sys/stat.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <utility>

#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/storage/ciphers.h"
#include "engine/storage/codecs.h"
#include "engine/storage/files.h"
#include "engine/storage/http_task.h"

static constexpr const char *groupList = "groups.json", *fileList = "files.json", *ownFingerprint = "own";
static constexpr size_t downloadsAtOnce = 8;
static constexpr uint64_t bytesCheckedPerFrame = 4 << 20;
static constexpr uint64_t longestList = 16 << 20;
// The timeout for a file: `answerTime` seconds, plus the time that the download would take at the slowest accepted
// speed.
static constexpr double answerTime = 20, slowestBytesPerSecond = 20'000;

// Returns whether a group's entry includes a file. An entry names a file, or a folder with a trailing slash.
static bool isPart(const std::string& name, const std::string& entry) {
    return name == entry || (entry.ends_with('/') && name.starts_with(entry));
}

// Returns a hash of the names, sizes and modification times of the files that came with the program.
static std::string ownFilesFingerprint() {
    const std::string folder = ContentFiles::folder();
    std::set<std::string> files;
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator file(folder, error), end; file != end; file.increment(error)) {
        struct stat info;
        if (!file->is_regular_file(error) || stat(file->path().c_str(), &info) < 0) continue;
        const std::string name = file->path().string().substr(folder.size());
        files.insert(format("{} {} {}\n", name, info.st_size, info.st_mtime));
    }
    std::string all;
    for (const std::string& file : files) all += file;
    return toHex(sha256(all));
}

// Deletes the saved fingerprint. `initialise` saves one again only after it has read the lists. If a bad download
// crashes the program before that, the next start ignores all earlier downloads, and can fetch fixed files.
void ContentDownloader::findEarlierDownloads() {
    const std::string path = _folder + "/" + ownFingerprint;
    const Result<std::string> fingerprint = readFile(path), list = readFile(_folder + "/" + fileList);
    std::map<std::string, File> files;
    if (!fingerprint || !removeFile(path) || !list || *fingerprint != ownFilesFingerprint()) return;
    _fingerprint = *fingerprint;
    if (!fromJson(files, *list, {fileList})) return;
    for (auto& [name, file] : files) {
        if (findIn(_folder, name, file)) _files.emplace(name, file);
    }
}

Task<Result<>> ContentDownloader::initialise() {
    Result<std::string> groupText = std::string(), fileText = std::string("{}");
    if (server.empty()) {
        groupText = readFile(ContentFiles::folder() + "/" + groupList);
    } else {
        groupText = co_await fetchList(groupList);
        if (groupText) fileText = co_await fetchList(fileList);
    }
    for (const auto& text : {groupText, fileText}) {
        if (!text) co_return Failure{text.error};
    }
    std::map<std::string, std::vector<std::string>> groups;
    std::map<std::string, File> files;
    if (!fromJson(groups, *groupText, {groupList})) co_return fail("{} is damaged", groupList);
    if (!fromJson(files, *fileText, {fileList})) co_return fail("{} is damaged", fileList);
    for (const auto& [name, file] : files) {
        if (const Result<std::string> path = pathInside(_folder, name); !path) co_return Failure{path.error};
    }
    if (server.empty()) {
        for (const std::string& name : ContentFiles::addresses("", "")) files[name].ready = true;
    }
    // "*": ["events/*/"] makes a group of each folder in events/, with the folder's name.
    for (const std::string& pattern : std::exchange(groups["*"], {})) {
        const std::string above = pattern.substr(0, pattern.find('*'));
        for (const auto& [name, file] : files) {
            const size_t end = name.find('/', above.size());
            if (name.starts_with(above) && end != name.npos)
                groups[name.substr(above.size(), end - above.size())] = {name.substr(0, end + 1)};
        }
    }
    groups.erase("*");
    for (const auto& [group, entries] : groups) {
        for (const std::string& entry : entries) {
            if (std::any_of(files.begin(), files.end(), [&](auto& file) { return isPart(file.first, entry); }))
                continue;
            logError("{}: {}: there is no file or folder '{}'", groupList, group, entry);
        }
    }
    if (!server.empty()) {
        for (const auto& [name, file] : _files) {
            if (!files.contains(name)) ContentFiles::removeDownloaded(name);
        }
        keepList(groupList, *groupText);
        keepList(fileList, *fileText);
        if (_hasAnswered) _fingerprint = ownFilesFingerprint();
    }
    if (!_fingerprint.empty()) keepList(ownFingerprint, _fingerprint);
    _groups = std::move(groups);
    _files = std::move(files);
    co_return Done();
}

Task<Result<std::vector<std::string>>> ContentDownloader::locate(std::vector<std::string> keys) {
    std::set<std::string> all;
    for (const std::string& key : keys) {
        if (const Result<> well = co_await fault(SimulatedContentFault::Locate, key); !well)
            co_return Failure{well.error};
        all.merge(namesOf(key));
    }
    co_return std::vector<std::string>(all.begin(), all.end());
}

Task<Result<uint64_t>> ContentDownloader::downloadSize(std::string key) {
    if (const Result<> well = co_await fault(SimulatedContentFault::Size, key); !well) co_return Failure{well.error};
    const auto fault = faults.find(key);
    uint64_t missing = fault != faults.end() && fault->second.step == SimulatedContentFault::Download;
    uint64_t checked = 0;
    for (const std::string& name : namesOf(key)) {
        File& file = _files[name];
        if (file.ready) continue;
        if (!findHere(name, file)) missing += file.size;
        checked += file.size;
        if (checked < bytesCheckedPerFrame) continue;
        checked = 0;
        co_await nextFrame();
    }
    co_return missing;
}

Task<Result<>> ContentDownloader::download(std::string key) {
    double& progress = _progress[key] = 0;
    const Result<uint64_t> size = co_await downloadSize(key);
    if (!size) co_return Failure{size.error};
    if (const Result<> well = co_await fault(SimulatedContentFault::Download, key); !well)
        co_return Failure{well.error};

    std::vector<std::string> missing;
    for (const std::string& name : namesOf(key)) {
        if (!_files[name].ready) missing.push_back(name);
    }
    std::vector<Task<Result<uint64_t>>> running;
    uint64_t brought = 0;
    while (!missing.empty() || !running.empty()) {
        for (; !missing.empty() && running.size() < downloadsAtOnce; missing.pop_back()) {
            running.push_back(bring(missing.back()));
        }
        co_await nextFrame();
        for (size_t i = running.size(); i-- > 0;) {
            if (running[i].running()) continue;
            const Result<uint64_t> bytes = running[i].result();
            if (!bytes) co_return Failure{bytes.error};
            running.erase(running.begin() + i);
            brought += *bytes;
            progress = double(brought) / double(std::max(*size, brought));
        }
    }
    progress = 1;
    co_return Done();
}

double ContentDownloader::progress(const std::string& key) const {
    const auto found = _progress.find(key);
    return found == _progress.end() ? 0 : found->second;
}

void ContentDownloader::removeDownloads(const std::string& key) {
    if (server.empty()) return;
    for (const std::string& name : namesOf(key)) {
        ContentFiles::removeDownloaded(name);
        _files[name].ready = false;
        if (const Result<> removed = removeFile(*pathInside(_folder, name)); !removed) logWarning("{}", removed.error);
    }
}

std::set<std::string> ContentDownloader::namesOf(const std::string& key) const {
    std::set<std::string> names;
    const auto group = _groups.find(key);
    for (const auto& [name, file] : _files) {
        const bool isIncluded = group == _groups.end()
                                    ? ContentFiles::isAddress(key, name)
                                    : std::any_of(group->second.begin(), group->second.end(),
                                                  [&](const std::string& entry) { return isPart(name, entry); });
        if (isIncluded) names.insert(name);
    }
    return names;
}

bool ContentDownloader::File::fits(const std::string& content) const {
    return content.size() == size && toHex(::sha256(content)) == sha256;
}

// Looks for a local copy that matches the server's: one that was downloaded earlier, or one that came with the program.
bool ContentDownloader::findHere(const std::string& name, File& file) {
    return findIn(_folder, name, file) || findIn(ContentFiles::folder(), name, file);
}

bool ContentDownloader::findIn(const std::string& folder, const std::string& name, File& file) {
    const std::string path = folder + "/" + name;
    if (!fileExists(path)) return false;
    const Result<std::string> content = readFile(path);
    if (!content || !file.fits(*content)) return false;
    ContentFiles::addDownloaded(name, path);
    return file.ready = true;
}

// Downloads one file and saves it. Returns its size.
Task<Result<uint64_t>> ContentDownloader::bring(std::string name) {
    File file = _files[name];
    const Result<std::string> content =
        co_await fetch(name, file.size, answerTime + double(file.size) / slowestBytesPerSecond);
    if (!content) co_return Failure{content.error};
    if (!file.fits(*content)) co_return fail("{}/{} is not the file that {} names", server, name, fileList);
    if (const Result<> kept = keep(name, *content); !kept) co_return Failure{kept.error};
    ContentFiles::addDownloaded(name, _folder + "/" + name);
    _files[name].ready = true;
    co_return file.size;
}

// Saves a file without flushing it. A power cut may truncate the file, but its checksum will reveal that.
Result<> ContentDownloader::keep(const std::string& name, const std::string& content) {
    const std::string path = _folder + "/" + name;
    if (Result<> made = makeFolder(path.substr(0, path.rfind('/'))); !made) return made;
    std::ofstream file(path, std::ios::binary);
    file << content;
    file.close();
    if (!file) return fail("Cannot write {}", path);
    return Done();
}

Task<Result<std::string>> ContentDownloader::fetch(std::string name, uint64_t sizeLimit, double timeLimit) {
    const std::string url = server + "/" + name;
    if (url.starts_with("file://")) co_return readFile(url.substr(7));
    HttpResponse answer = co_await ::fetch(_http, {.url = url, .timeLimit = timeLimit, .sizeLimit = sizeLimit});
    if (!answer.ok()) co_return fail("{}: {}", url, answer.error);
    co_return std::move(answer.body);
}

Task<Result<std::string>> ContentDownloader::fetchList(std::string name) {
    Result<std::string> list = co_await fetch(name, longestList, answerTime);
    _hasAnswered = bool(list);
    if (list) co_return list;
    Result<std::string> last = readFile(_folder + "/" + name);
    co_return last ? last : list;
}

// Caches a list or the fingerprint for when the server does not respond. Call this only once the lists have been
// parsed: the response may have been a Wi-Fi login page.
void ContentDownloader::keepList(const std::string& name, const std::string& text) {
    const std::string path = _folder + "/" + name;
    if (const Result<std::string> last = readFile(path); last && *last == text) return;
    Result<> kept = makeFolder(_folder);
    if (kept) kept = writeFile(path, text);
    if (!kept) logWarning("{}", kept.error);
}

Task<Result<>> ContentDownloader::fault(SimulatedContentFault::Step step, std::string key) {
    const auto found = faults.find(key);
    if (found == faults.end() || found->second.step != step) co_return Done();
    const SimulatedContentFault fault = found->second;
    co_await seconds(fault.answers ? fault.delay : answerTime);
    if (!fault.answers) co_return fail("{} did not answer in time", key);
    if (!fault.error.empty()) co_return Failure{fault.error};
    co_return Done();
}
