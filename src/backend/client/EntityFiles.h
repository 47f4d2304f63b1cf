#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "outside/BackendRecords.h"

class IBackendClient;
struct HttpRequest;

// Tells whoever watches the network that a transfer begins or has ended.
struct FileEventInfo {
    std::string Filename;
    bool IsUpload = false, IsEnd = false;
    std::string Request, Response;
    std::string Error;      // the HTTP status, if the server refused the first attempt to upload
    std::string Exception;  // why an upload got no answer, or a download failed
};

// Moves the player's files to and from the addresses that the backend gives for them. A transfer whose connection
// breaks is tried once more. If it fails again, the error is thrown.
class EntityFiles : public LivingObject {
public:
    ~EntityFiles() override { end(); }

    Task<> Save(TextMap files);                          // saves all files or, when one fails, none
    Task<TextMap> Load(std::vector<std::string> names);  // loads these files or, without names, all
    Event<const FileEventInfo&> OnFileEvent;

private:
    Task<TextMap> InitiateUploads(std::vector<std::string> names);
    Task<TextMap> InitiateOrRetry(std::vector<std::string> names);
    Task<> UploadFile(std::string key, std::string uploadUrl, std::string data);
    Task<bool> Put(std::string fileName, std::string url, std::string data);
    Task<std::string> DownloadTextFile(std::string fileName, std::string url);

    Inject<IBackendClient> _client;
};
