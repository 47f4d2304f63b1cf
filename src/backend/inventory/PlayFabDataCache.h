#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "outside/BackendRecords.h"

class PlayFabServerAdapter;
struct ProgramOptions;

struct CachedData {
    Json Data;  // null for a file that is missing or damaged
    int32_t CacheHash = 0;
    std::string Version;
};

// Keeps the catalog on the device, so that a start need not download it again.
//
// A file is a gzip stream of the hash, the version and the data as JSON. Numbers have four bytes, the lowest first;
// texts are their length and then ASCII.
class PlayFabDataCache : public LivingObject {
public:
    explicit PlayFabDataCache(PlayFabServerAdapter& server) : _server(server) {}
    ~PlayFabDataCache() override { end(); }

    // Loads the catalog from the device if the copy there has this version, and the hash that the title data has under
    // `catalogHashKey`. Otherwise, or without a `catalogVersion`, downloads the catalog, and throws if that fails.
    Task<> LoadCachedData(std::string catalogVersion, std::string catalogHashKey = "",
                          std::vector<std::string> titleDataKeys = {});
    CachedData CatalogCache;
    std::map<std::string, CachedData> TitleDataCache;  // by title data key; the game itself never writes such files

    std::string CatalogCacheLocation() const { return GetTitleDataCacheLocation("Catalog"); }
    std::string GetTitleDataCacheLocation(const std::string& key) const;
    // These functions throw nothing: they only log what goes wrong.
    CachedData LoadCachedFileDataSingle(const std::string& path) const;
    void SaveCachedFileDataSingle(const std::string& path, const CachedData& data) const;

private:
    int32_t PublishedHash(const std::string& key) const;

    PlayFabServerAdapter& _server;
    Inject<ProgramOptions> _options;
};
