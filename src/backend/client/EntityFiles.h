#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "outside/BackendRecords.h"

class IBackendClient;
struct HttpRequest;

// Describes the start or the end of a file transfer, for listeners of OnFileEvent.
struct FileEventInfo {
    std::string Filename;
    bool IsUpload = false, IsEnd = false;
    std::string Request, Response;
    std::string Error;      // the HTTP status if the server rejected the first upload attempt
    std::string Exception;  // the error message if an upload got no response or a download failed
};

// Uploads and downloads the player's files, at URLs that the backend provides. Retries a transfer once if the
// connection breaks. Throws if the transfer fails.
class EntityFiles : public LivingObject {
public:
    ~EntityFiles() override { end(); }

    Task<> Save(TextMap files);                          // saves all files, or none if one fails
    Task<TextMap> Load(std::vector<std::string> names);  // loads all files if `names` is empty
    Event<const FileEventInfo&> OnFileEvent;

private:
    Task<TextMap> InitiateUploads(std::vector<std::string> names);
    Task<TextMap> InitiateOrRetry(std::vector<std::string> names);
    Task<> UploadFile(std::string key, std::string uploadUrl, std::string data);
    Task<bool> Put(std::string fileName, std::string url, std::string data);
    Task<std::string> DownloadTextFile(std::string fileName, std::string url);

    Inject<IBackendClient> _client;
};
