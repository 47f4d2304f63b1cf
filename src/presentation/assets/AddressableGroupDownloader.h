#pragma once
#include <map>

#include "engine/base/scope.h"
#include "engine/base/task.h"

class ContentDownloader;

// Brings the game's content onto the device, group by group, and tells the player how far that is. A group that fails
// is tried again every half second, except where no secure connection can be made.
class AddressableGroupDownloader : public LivingObject {
public:
    // Begins to download all groups that the game cannot start without; called once at the start.
    Task<> DownloadAddressableGroup();
    Task<> DownloadAddressableGroup(std::string groupName);
    Task<> Initialize();  // finds out which groups there are; each download does this first

    bool AllLoaded() const;
    bool HasAddressableGroupLoaded(const std::string& groupId) const;
    float DownloadProgressTotal() const;  // from 0 to 1
    // Returns what is being done: one line for each group at work.
    std::vector<std::string> CurrentActionStates() const;
    bool CanNotAccessAddressables() const { return _canNotAccessAddressables; }

private:
    struct Group {
        bool isLoaded = false;
        float progress = 0;
        std::string actionState;
    };
    Task<> ReadLists();
    Task<> DownloadAndLoadGroup(std::string groupName);
    Task<bool> TryDownload(std::string groupName);
    Task<> Retry(std::string groupName);
    bool CheckCanNotAccessAddressables(const std::string& error);

    std::map<std::string, Group> _groups;
    bool _initialized = false, _canNotAccessAddressables = false;
    Task<> _initializing;
    Inject<ContentDownloader> _content;
};
