#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "outside/BackendRecords.h"

class PlayFabServerAdapter;
struct ProgramOptions;

struct CachedData {
    Json Data;  // null if the file is missing or damaged
    int32_t CacheHash = 0;
    std::string Version;
};

// The on-disk cache of the item catalog.
//
// A cache file is a gzip stream of the hash, the version and the data as JSON. Numbers are 32-bit little-endian.
// Strings are ASCII, preceded by their length.
class PlayFabDataCache : public LivingObject {
public:
    explicit PlayFabDataCache(PlayFabServerAdapter& server) : _server(server) {}
    ~PlayFabDataCache() override { end(); }

    // Loads the cached catalog if it matches `catalogVersion` and the hash in the title data under `catalogHashKey`.
    // Otherwise, or if `catalogVersion` is empty, downloads the catalog, and throws if that fails.
    Task<> LoadCachedData(std::string catalogVersion, std::string catalogHashKey = "",
                          std::vector<std::string> titleDataKeys = {});
    CachedData CatalogCache;
    std::map<std::string, CachedData> TitleDataCache;  // by title data key; the game never writes these cache files

    std::string CatalogCacheLocation() const { return GetTitleDataCacheLocation("Catalog"); }
    std::string GetTitleDataCacheLocation(const std::string& key) const;
    // These functions do not throw; they only log errors.
    CachedData LoadCachedFileDataSingle(const std::string& path) const;
    void SaveCachedFileDataSingle(const std::string& path, const CachedData& data) const;

private:
    int32_t PublishedHash(const std::string& key) const;

    PlayFabServerAdapter& _server;
    Inject<ProgramOptions> _options;
};
