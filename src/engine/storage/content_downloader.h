#pragma once
#include <map>
#include <set>

#include "engine/base/result.h"
#include "engine/base/task.h"
#include "engine/data/fields.h"
#include "engine/storage/http.h"

// A simulated download fault for a content group, to test how the game copes. With a fault in the step `Download`, the
// group counts as missing even if its files are there.
struct SimulatedContentFault {
    enum Step { Locate, Size, Download } step = Download;
    std::string error;    // the step fails with this message, unless it is empty
    double delay = 0;     // extra seconds that the step takes
    bool answers = true;  // if false, the step times out
};

// Downloads groups of content files on demand. content/groups.json names the groups, which are also called labels, and
// lists their files and folders:
//
//     {"Character": ["models/workers/", "clips/"], "voices": ["sounds/voices.bank"], "*": ["events/*/"]}
//
// "*" turns each folder in events/ into a group with the folder's name.
//
// Without a server, everything is already in content/. A server hosts a copy of that folder, and the list of its files
// that tools/list-content creates. Downloaded files are cached on disk, and found as if they were in content/. They are
// used only if their size and SHA-256 hash match the list. If a new list names another version of a file, the old one
// is used until the new one has been downloaded or the program ends.
//
//     Task<Result<>> download = _downloader->download("Character");
//     while (download.running()) {
//         Show(_downloader->progress("Character"));
//         co_await nextFrame();
//     }
//     if (Result<> end = download.result(); !end) logError("{}", end.error);
class ContentDownloader : public LivingObject {
public:
    ContentDownloader(HttpClient& http, std::string folder)
        : _http(http), _folder(static_cast<std::string&&>(folder)) {}
    ~ContentDownloader() override { end(); }

    std::string server;  // http://…, https://… or file:///…; empty if there is no server

    // Makes files that were downloaded in earlier runs available before the server responds. Ignores them if the
    // program's own content has changed since the server last responded, because that content may be newer.
    void findEarlierDownloads();
    Task<Result<>> initialise();  // loads the lists; if the server does not respond, uses the cached ones

    // Returns the files that belong to these keys, as paths below content/. A key is the name of a group or label, or
    // the address of a file.
    Task<Result<std::vector<std::string>>> locate(std::vector<std::string> keys);
    Task<Result<uint64_t>> downloadSize(std::string key);  // how many bytes still have to be downloaded
    Task<Result<>> download(std::string key);              // if it fails, files that were already complete are kept
    double progress(const std::string& key) const;         // progress of the most recent download of `key`, from 0 to 1
    void removeDownloads(const std::string& key);          // keeps files that came with the program

    std::map<std::string, SimulatedContentFault> faults;  // faults to simulate, by the key of the group

private:
    struct File {
        uint64_t size = 0;
        std::string sha256;
        bool ready = false;  // whether the right version of the file is known to be on disk
        FIELDS("size", size, "sha256", sha256)
        bool fits(const std::string& content) const;
    };

    Task<Result<std::string>> fetch(std::string name, uint64_t sizeLimit, double timeLimit);
    Task<Result<std::string>> fetchList(std::string name);
    void keepList(const std::string& name, const std::string& text);
    Task<Result<uint64_t>> bring(std::string name);
    Task<Result<>> fault(SimulatedContentFault::Step step, std::string key);
    std::set<std::string> namesOf(const std::string& key) const;
    bool findHere(const std::string& name, File& file);
    bool findIn(const std::string& folder, const std::string& name, File& file);
    Result<> keep(const std::string& name, const std::string& content);

    HttpClient& _http;
    const std::string _folder;
    std::map<std::string, std::vector<std::string>> _groups;
    std::map<std::string, File> _files;  // by path, relative to content/
    std::map<std::string, double> _progress;
    bool _hasAnswered = false;  // whether the most recently read list came from the server, not the cache
    std::string _fingerprint;   // a hash that identifies the content that came with the program
};
