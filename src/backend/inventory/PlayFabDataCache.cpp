#include "backend/inventory/PlayFabDataCache.h"

#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "backend/client/util/StringExtensions.h"
#include "engine/base/error.h"
#include "engine/base/utf8.h"
#include "engine/platform/options.h"
#include "engine/storage/codecs.h"
#include "engine/storage/files.h"

namespace MemoryStreamHelper {

static void WriteInt32(std::string& stream, int32_t value) {
    for (int shift = 0; shift < 32; shift += 8) stream += char(uint32_t(value) >> shift);
}

static void WriteString(std::string& stream, std::string_view text) {
    WriteInt32(stream, int32_t(CharacterCount(text)));
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        stream += character < 128 ? char(character) : '?';
    }
}

static std::string_view ReadBytes(std::string_view& stream, int32_t count) {
    if (count < 0 || size_t(count) > stream.size()) throw Error("it ends too early");
    const std::string_view bytes = stream.substr(0, size_t(count));
    stream.remove_prefix(bytes.size());
    return bytes;
}

static int32_t ReadInt32(std::string_view& stream) {
    uint32_t value = 0;
    for (const char byte : ReadBytes(stream, 4)) value = value >> 8 | uint32_t(uint8_t(byte)) << 24;
    return int32_t(value);
}

static std::string ReadString(std::string_view& stream) {
    const int32_t length = ReadInt32(stream);
    std::string text(ReadBytes(stream, length));
    for (char& byte : text) byte = uint8_t(byte) < 128 ? byte : '?';
    return text;
}

}  // namespace MemoryStreamHelper

// Writes JSON with all non-ASCII characters escaped, because the cache file can only contain ASCII.
static std::string asciiJson(const Json& json) {
    std::string text;
    for (const char16_t unit : toUtf16(json.write())) {
        if (unit < 128)
            text += char(unit);
        else
            text += format("\\u{:04x}", unsigned(unit));
    }
    return text;
}

std::string PlayFabDataCache::GetTitleDataCacheLocation(const std::string& key) const {
    return format("{}/Caching2/{}.cache", _options->data, key);
}

Task<> PlayFabDataCache::LoadCachedData(std::string catalogVersion, std::string catalogHashKey,
                                        std::vector<std::string> titleDataKeys) {
    Log(*this, "Loading cached data.");
    CatalogCache = LoadCachedFileDataSingle(CatalogCacheLocation());
    TitleDataCache.clear();
    for (const std::string& key : titleDataKeys)
        TitleDataCache[key] = LoadCachedFileDataSingle(GetTitleDataCacheLocation(key));
    const int32_t hash = PublishedHash(catalogHashKey);
    const bool fits =
        CatalogCache.Data.isList() && CatalogCache.CacheHash == hash && CatalogCache.Version == catalogVersion;
    if (!fits || catalogVersion.empty()) {  // without a version, a changed catalog cannot be detected
        Log(*this, "Downloading catalog.");
        Json catalog = toJson(co_await _server.Inventory.GetCatalogAsync(catalogVersion));
        if (!fits || catalog != CatalogCache.Data) {
            CatalogCache = {std::move(catalog), hash, catalogVersion};
            SaveCachedFileDataSingle(CatalogCacheLocation(), CatalogCache);
        }
        Log(*this, "Finished downloading catalog.");
    }
    Log(*this, "Finished loading cached data.");
}

int32_t PlayFabDataCache::PublishedHash(const std::string& key) const {
    if (key.empty()) return 0;
    const PlayerInfo* info = _server.Authentication.LoginResultInfo();
    if (!info) {
        LogError(*this, "Cannot find currentHash when LoginResultInfo is null.");
    } else if (const auto found = info->TitleData.find(key); found == info->TitleData.end()) {
        LogWarning(*this, "Failed to find {} in TitleData.", key);
    } else if (const std::optional<int> hash = ParseWholeNumber(found->second)) {
        return *hash;
    } else {
        throw Error("The catalog's hash is no whole number: {}", found->second);
    }
    return 0;
}

CachedData PlayFabDataCache::LoadCachedFileDataSingle(const std::string& path) const {
    Log(*this, "Loading cached file data from {}.", path);
    if (!fileExists(path)) return {};
    try {
        Result<std::string> bytes = readFile(path);
        if (bytes) bytes = gunzip(*bytes);
        if (!bytes) throw Error(bytes.error);
        std::string_view stream = *bytes;
        CachedData data;
        data.CacheHash = MemoryStreamHelper::ReadInt32(stream);
        data.Version = MemoryStreamHelper::ReadString(stream);
        std::string problem;
        if (!Json::parse(MemoryStreamHelper::ReadString(stream), data.Data, problem)) throw Error(problem);
        return data;
    } catch (const Error& error) {
        LogWarning(*this,
                   "Failed to load CachedData from {}. File will need to be fetched from CloudScript. Exception: {}",
                   path, error.what());
    }
    return {};
}

void PlayFabDataCache::SaveCachedFileDataSingle(const std::string& path, const CachedData& data) const {
    if (data.Data.isNull()) return;
    std::string stream;
    MemoryStreamHelper::WriteInt32(stream, data.CacheHash);
    MemoryStreamHelper::WriteString(stream, data.Version);
    MemoryStreamHelper::WriteString(stream, asciiJson(data.Data));
    Result<> saved = makeFolder(path.substr(0, path.rfind('/')));
    if (saved) saved = writeFile(path, gzip(stream));
    if (!saved) LogWarning(*this, "File failed to save: {}", saved.error);
}
