#include "backend/client/EntityFiles.h"

#include <algorithm>

#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabAPIException.h"
#include "engine/storage/http_task.h"
#include "outside/BackendClient.h"

Task<> EntityFiles::Save(TextMap files) {
    std::vector<std::string> names;
    for (const auto& [name, text] : files) names.push_back(name);
    const TextMap addresses = co_await InitiateUploads(names);
    for (const auto& [name, address] : addresses) co_await UploadFile(name, address, std::move(files[name]));
    VerifyPlayFabError((co_await _client->FinalizeFileUploads(names)).Error);
}

// Initiates the uploads. If that fails, aborts unfinished uploads from an earlier attempt, which may be blocking the
// new ones, and tries again.
Task<TextMap> EntityFiles::InitiateUploads(std::vector<std::string> names) {
    try {
        co_return co_await InitiateOrRetry(names);
    } catch (const std::exception& error) {
        LogWarning(*this, "Init file upload failed, attempting to abort upload first, error: {}", error.what());
    }
    for (const std::string& name : names) co_await _client->AbortFileUploads({name});
    const Answer<TextMap> answer = co_await _client->InitiateFileUploads(names);
    VerifyPlayFabError(answer.Error);
    co_return answer.Result;
}

// Initiates the uploads, and retries once if the connection breaks. The first request may have reached the backend, so
// its uploads are aborted before the retry.
Task<TextMap> EntityFiles::InitiateOrRetry(std::vector<std::string> names) {
    std::optional<Answer<TextMap>> answer;
    std::string problem;
    try {
        answer = co_await _client->InitiateFileUploads(names);
    } catch (const ConnectionError& error) {
        problem = error.what();
    }
    if (!answer) {
        co_await _client->AbortFileUploads(names);
        LogWarning(*this, "Save user data FileData failed with 400 error, retrying a second time\n{}", problem);
        answer = co_await _client->InitiateFileUploads(names);
    }
    VerifyPlayFabError(answer->Error);
    co_return answer->Result;
}

Task<> EntityFiles::UploadFile(std::string key, std::string uploadUrl, std::string data) {
    Log(*this, "Uploading file.");
    if (!co_await Put(key, std::move(uploadUrl), std::move(data))) {
        co_await _client->AbortFileUploads({key});
        throw Error("Failed to upload PlayFab entity file '{}'", key);
    }
    Log(*this, "Finished uploading file.");
}

Task<bool> EntityFiles::Put(std::string fileName, std::string url, std::string data) {
    FileEventInfo event{.Filename = fileName, .IsUpload = true};
    if (!OnFileEvent.empty()) event.Request = format("FileName: {}\nURL: {}\nData:\n{}", fileName, url, data);
    OnFileEvent(event);
    const HttpRequest request{url, HttpMethod::Put, {"Content-Type: application/json"}, std::move(data), 14};
    HttpResponse response = co_await fetch(_client->FileTransfer(), request);
    const auto isStored = [&] { return response.status == 200 || response.status == 201; };
    if (response.status == 0 && !response.timedOut) {
        LogWarning(*this, "Failed to upload entity file, retrying\n{}", response.error);
        response = co_await fetch(_client->FileTransfer(), request);
    } else if (response.status != 0 && !isStored()) {
        event.Error = std::to_string(response.status);
    }
    event.IsEnd = true;
    if (response.status == 0)
        event.Exception = response.error;
    else
        event.Response = std::to_string(response.status);
    OnFileEvent(event);
    if (response.timedOut) throw Error(response.error);
    co_return isStored();
}

Task<TextMap> EntityFiles::Load(std::vector<std::string> names) {
    const Answer<TextMap> addresses = co_await _client->GetFiles();
    VerifyPlayFabError(addresses.Error);
    std::map<std::string, Task<std::string>> downloads;  // the downloads run in parallel
    for (const auto& [name, address] : addresses.Result) {
        if (names.empty() || std::ranges::count(names, name)) downloads.emplace(name, DownloadTextFile(name, address));
    }
    TextMap files;
    for (auto& [name, download] : downloads) files[name] = co_await download;
    co_return files;
}

Task<std::string> EntityFiles::DownloadTextFile(std::string fileName, std::string url) {
    Log(*this, "Downloading text file.");
    FileEventInfo event{.Filename = fileName, .Request = format("FileName: {}\nURL: {}", fileName, url)};
    OnFileEvent(event);
    HttpResponse response = co_await fetch(_client->FileTransfer(), {.url = url});
    if (!response.ok()) {
        LogWarning(*this, "Failed to download file, retrying request\n{}", response.error);
        response = co_await fetch(_client->FileTransfer(), {.url = url});
    }
    event.IsEnd = true;
    event.Response = std::move(response.body);
    event.Exception = response.error;
    OnFileEvent(event);
    if (!response.ok()) throw Error(response.error);
    Log(*this, "Finished downloading text file.");
    co_return std::move(event.Response);
}
