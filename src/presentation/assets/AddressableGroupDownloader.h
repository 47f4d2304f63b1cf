#pragma once
#include <map>

#include "engine/base/scope.h"
#include "engine/base/task.h"

class ContentDownloader;

// Downloads the game's content in groups, and reports the progress. A failed group is retried every half second, unless
// no secure connection can be made.
class AddressableGroupDownloader : public LivingObject {
public:
    // Starts to download all groups that the game cannot start without. Called once, at startup.
    Task<> DownloadAddressableGroup();
    Task<> DownloadAddressableGroup(std::string groupName);
    Task<> Initialize();  // reads the list of groups; each download does this first

    bool AllLoaded() const;
    bool HasAddressableGroupLoaded(const std::string& groupId) const;
    float DownloadProgressTotal() const;  // from 0 to 1
    // Returns a status line for each group in progress.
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
