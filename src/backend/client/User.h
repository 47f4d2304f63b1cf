#pragma once
#include "backend/client/PlayFabAuthenticationAdapter.h"

// What is taken from the answer to a login.
struct LoginDataFetchSettings {
    bool Inventory = false, PlayerTitleData = true, TitleData = true, Statistics = true;
};

// The player who is logged in, with what the backend has of them.
class User : public Living {
public:
    User(PlayFabUser userData, PlayFabServerAdapter& server, IBackendClient& client);
    ~User() override { end(); }

    const PlayFabUser UserData;
    bool IsNewUser() const { return UserData.NewUser; }
    bool IsDevUser = false;
    TextMap DownloadedUserData;  // the JSON text of each value that the login was to bring
    UserInventory Inventory;
    int GetCurrencyAmount(const std::string& currencyCode) const;

    void Load(const PlayerInfo& info, const LoginDataFetchSettings& wanted);  // from the answer to a login
    Task<> FetchInventory();                                                  // a fresh one

private:
    void UpdateInventory(UserInventory inventory);

    PlayFabServerAdapter& _server;
    IBackendClient& _client;
};
