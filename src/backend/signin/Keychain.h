#pragma once
#include "outside/signin/CredentialStore.h"

// Stores an iPhone's device id from its first login, because reinstalling the game changes the id.
class Keychain {
public:
    struct Device {
        std::string ID, Model, OS;
    };
    Device LinkedDevice() const { return {_store->GetString(ID), _store->GetString(Model), _store->GetString(OS)}; }
    void SetLinkedDevice(const Device& device) {
        _store->SetString(ID, device.ID);
        _store->SetString(Model, device.Model);
        _store->SetString(OS, device.OS);
    }
    void DeleteLinkedDevice() {
        for (const char* key : {Model, ID, OS}) _store->DeleteKey(key);
    }

private:
    static constexpr const char *ID = "LinkedDeviceID", *Model = "LinkedDeviceModel", *OS = "LinkedOS";
    Inject<CredentialStore> _store;
};
