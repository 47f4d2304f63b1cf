#pragma once
#include <map>
#include <set>

#include "engine/base/result.h"
#include "engine/base/task.h"
#include "engine/data/fields.h"
#include "engine/storage/http.h"

// A fault to simulate for a group, for tests and to see how the game copes with it. With a fault in the step
// `Download`, the group counts as missing even if its files are there.
struct SimulatedContentFault {
    enum Step { Locate, Size, Download } step = Download;
    std::string error;    // the step fails with this sentence, if there is one
    double delay = 0;     // seconds that the step takes longer
    bool answers = true;  // if false, the step fails when the time is up
};

// Downloads content in groups, when it is wanted. content/groups.json gives each group, or label, its files and
// folders:
//
//     {"Character": ["models/workers/", "clips/"], "voices": ["sounds/voices.bank"], "*": ["events/*/"]}
//
// "*" makes each folder in events/ a group with the name of the folder.
//
// Without a server everything is in content/ already. A server offers a copy of that folder together with the list of
// files that tools/list-content makes. Downloaded files are kept on the disk, and found as if they lay in content/.
// They are used only if their length and digest are those of the list. If a new list names another version of a file,
// the old one is used until the new one is here or the program ends.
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

    // Finds the files that earlier runs have downloaded, for what is read before the server answers. Finds none if the
    // program's own content has changed since the last answer: it may be newer, or come without a server.
    void findEarlierDownloads();
    Task<Result<>> initialise();  // reads the lists; if the server does not answer, uses the last ones that it sent

    // Returns the files that belong to these keys, as paths below content/. A key is the name of a group or label, or
    // the address of a file.
    Task<Result<std::vector<std::string>>> locate(std::vector<std::string> keys);
    Task<Result<uint64_t>> downloadSize(std::string key);  // how many bytes still have to be downloaded
    Task<Result<>> download(std::string key);              // files that were complete before a failure are kept
    double progress(const std::string& key) const;         // how much of the last download is done, from 0 to 1
    void removeDownloads(const std::string& key);          // removes the downloaded files from the disk

    std::map<std::string, SimulatedContentFault> faults;  // faults to simulate, by the key of the group

private:
    struct File {
        uint64_t size = 0;
        std::string sha256;
        bool ready = false;  // the file is on the disk and was checked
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
    std::map<std::string, File> _files;  // by their names below content/
    std::map<std::string, double> _progress;
    bool _hasAnswered = false;  // the server has sent the last list that was read
    std::string _fingerprint;   // tells the program's own content from that of other versions
};
