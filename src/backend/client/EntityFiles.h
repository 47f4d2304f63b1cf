#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "outside/BackendRecords.h"

class IBackendClient;
struct HttpRequest;

// A transfer begins or has ended; for whoever watches the network.
struct FileEventInfo {
    std::string Filename;
    bool IsUpload = false, IsEnd = false;
    std::string Request, Response;
    std::string Error;      // the status of a first upload that was refused
    std::string Exception;  // why no answer came, or no file
};

// Moves the player's files to and from the addresses that the backend gives for them. What fails is tried once more,
// and then thrown.
class EntityFiles : public Living {
public:
    ~EntityFiles() override { end(); }

    Task<> Save(TextMap files);                          // all of them, or none when one fails
    Task<TextMap> Load(std::vector<std::string> names);  // without names, all files
    Event<const FileEventInfo&> OnFileEvent;

private:
    Task<TextMap> InitiateUploads(std::vector<std::string> names);
    Task<TextMap> InitiateOrRetry(std::vector<std::string> names);
    Task<> UploadFile(std::string key, std::string uploadUrl, std::string data);
    Task<bool> Put(std::string fileName, std::string url, std::string data);
    Task<std::string> DownloadTextFile(std::string fileName, std::string url);

    Inject<IBackendClient> _client;
};
