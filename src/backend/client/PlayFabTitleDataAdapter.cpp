#include "backend/client/PlayFabTitleDataAdapter.h"

#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabAPIException.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "outside/BackendClient.h"

Task<> PlayFabTitleDataAdapter::LoadAllAsync() {
    co_await _server.Authentication.VerifyLoggedIn();
    const Answer<TextMap> answer = co_await _client->GetTitleData(LoadOptions.LoadKeys);
    VerifyPlayFabError(answer.Error);
    Load(answer.Result);
}

void PlayFabTitleDataAdapter::LoadAllFromLoginResult() {
    if (const PlayerInfo* info = _server.Authentication.LoginResultInfo())
        Load(info->TitleData);
    else
        LogError(*this, "Cannot LoadAllAsyncFromLoginResult when loginResult is null.");
}

void PlayFabTitleDataAdapter::Load(const TextMap& texts) {
    Json data = Json::object();
    if (texts.empty()) LogWarning(*this, "No data was returned in LoadAllAsync.");
    for (const auto& [key, text] : texts) {
        const std::string name =
            LoadOptions.ProcessDataKeyFunc ? LoadOptions.ProcessDataKeyFunc(key).value_or(key) : key;
        if (data.find(name)) throw Error("Title data '{}' is there twice", name);
        std::string problem;
        if (!Json::parse(text, data.set(name, nullptr), problem)) throw Error("Title data '{}': {}", name, problem);
    }
    _data = std::move(data);
    Log(*this, "Finished loading all async. Items: {}", texts.size());
}
