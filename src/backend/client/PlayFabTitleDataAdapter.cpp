#include "backend/client/PlayFabTitleDataAdapter.h"

#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabAPIException.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "outside/BackendClient.h"

Task<> PlayFabTitleDataAdapter::LoadAllAsync() {
    co_await _server.Authentication.VerifyLoggedIn();
    const Answer<TextMap> answer = co_await _client->GetTitleData();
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
    for (const auto& [name, text] : texts) {
        std::string problem;
        if (!Json::parse(text, data.set(name, nullptr), problem)) throw Error("Title data '{}': {}", name, problem);
    }
    _data = std::move(data);
    Log(*this, "Finished loading all async. Items: {}", texts.size());
}
