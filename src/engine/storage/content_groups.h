#pragma once
#include <map>
#include <set>

#include "engine/base/result.h"
#include "engine/base/task.h"
#include "engine/data/fields.h"
#include "engine/storage/http.h"

// What shall go wrong with a group, for tests and to see how the game copes. A group whose download is to fail counts
// as not being here, even where nothing has to be downloaded.
struct ContentFault {
    enum Step { Locate, Size, Download } step = Download;
    std::string error;    // it fails with this sentence
    double delay = 0;     // seconds that it takes longer
    bool answers = true;  // if not, it fails when the time is up
};

// Content that is brought in groups when it is wanted. content/groups.json gives each group, or label, its files and
// folders:
//
//     {"Character": ["models/workers/", "clips/"], "voices": ["sounds/voices.bank"], "*": ["events/*/"]}
//
// The last one makes each folder in events/ a group of its own name.
//
// Without a server everything is in content/ already. A server offers a copy of that folder together with the list of
// files that tools/list-content makes. What comes from there is kept on the disk, and used only while its length and
// digest are those of the list; then it is found at its place below content/.
//
//     Task<Result<>> download = _groups->download("Character");
//     while (download.running()) {
//         Show(_groups->progress("Character"));
//         co_await nextFrame();
//     }
//     if (Result<> end = download.result(); !end) logError("{}", end.error);
class ContentGroups : public Living {
public:
    ContentGroups(HttpClient& http, std::string folder) : _http(http), _folder(static_cast<std::string&&>(folder)) {}
    ~ContentGroups() override { end(); }

    std::string server;  // http://…, https://… or file:///…; empty for none

    Task<Result<>> initialise();  // reads the lists; the last ones, when the server does not answer

    // A key is the name of a group or label, or the address of a file. Gives the names of files below content/.
    Task<Result<std::vector<std::string>>> locate(std::vector<std::string> keys);
    Task<Result<uint64_t>> downloadSize(std::string key);  // bytes that are not here yet
    Task<Result<>> download(std::string key);              // what was complete before a failure stays
    double progress(const std::string& key) const;         // of the last download, from 0 to 1
    void release(const std::string& key);                  // removes from the disk what was downloaded

    std::map<std::string, ContentFault> faults;  // by key

private:
    struct File {
        uint64_t size = 0;
        std::string sha256;
        bool ready = false;  // here and checked
        FIELDS("size", size, "sha256", sha256)
        bool fits(const std::string& content) const;
    };

    Task<Result<std::string>> fetch(std::string name, uint64_t sizeLimit, double timeLimit);
    Task<Result<std::string>> fetchList(std::string name);
    void keepList(const std::string& name, const std::string& text);
    Task<Result<uint64_t>> bring(std::string name);
    Task<Result<>> fault(ContentFault::Step step, std::string key);
    std::set<std::string> namesOf(const std::string& key) const;
    bool findHere(const std::string& name, File& file);
    Result<> keep(const std::string& name, const std::string& content);

    HttpClient& _http;
    const std::string _folder;
    std::map<std::string, std::vector<std::string>> _groups;
    std::map<std::string, File> _files;  // by their names below content/
    std::map<std::string, double> _progress;
};
