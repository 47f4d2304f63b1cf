#include "core/maker/DataProfileManager.h"

#include "core/maker/ProfileFile.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"

Result<std::string> DataProfileManager::PathOf(std::string_view name) const {
    const DataProfileManagerSettings& settings = CommonSettings();
    return GetStoragePath(_options->data, name, settings.dataStorageExtension, settings.dataStorageSubDirectory);
}

bool DataProfileManager::HasFile(std::string_view name) const {
    const Result<std::string> path = PathOf(name);
    return path && fileExists(*path);
}

DataProfile* DataProfileManager::Find(std::string_view name) const {
    for (const auto& profile : _profiles) {
        if (profile->Name == name) return profile.get();
    }
    return nullptr;
}

static std::unique_ptr<DataProfile> CloneProfileFromBase(const Json& base, const DataProfileClass& wanted) {
    FieldReader reader("a base profile");
    std::unique_ptr<LivingObject> copy(makeContent(base, reader));
    auto* profile = dynamic_cast<DataProfile*>(copy.get());
    if (profile && wanted.includes(*profile)) {
        copy.release();
        return std::unique_ptr<DataProfile>(profile);
    }
    logError("DataIOUtility is unable to clone the base profile '{}' for use as type '{}' as they are non-compatible",
             base["type"].asText(), wanted.name);
    return nullptr;
}

Result<DataProfile*> DataProfileManager::Open(const DataProfileClass& wanted, const std::string& name,
                                              const Json& inPlaceOfFile, const Json& defaultProfile) {
    const Result<std::string> path = PathOf(name);
    if (!path) return fail("{}", path.error);
    const bool hasFile = inPlaceOfFile.isNull() && fileExists(*path);
    const Json& base = inPlaceOfFile.isNull() ? defaultProfile : inPlaceOfFile;
    std::unique_ptr<DataProfile> profile =
        hasFile || base.isNull() ? wanted.make() : CloneProfileFromBase(base, wanted);
    if (!profile) return nullptr;
    profile->Name = name;
    if (!hasFile) {
        profile->ProcessPostDeserialisation();
    } else if (const Result<> loaded = LoadProfile(*path, *profile, CommonSettings().processingBlock.get()); !loaded) {
        return fail("{}", loaded.error);
    }
    profile->_manager = this;
    return _profiles.emplace_back(std::move(profile)).get();
}

DataProfile* DataProfileManager::CheckClass(DataProfile* profile, const DataProfileClass& wanted) const {
    if (wanted.includes(*profile)) return profile;
    throw Error("{} is unable to load the profile '{}' as the type '{}'", _name, profile->ToString(), wanted.name);
}

bool DataProfileManager::Save(DataProfile& profile) {
    if (!CommonSettings().processProfileSaves) return true;
    const Result<std::string> path = PathOf(profile.Name);
    const Result<> saved =
        path ? SaveProfile(*path, profile, CommonSettings().processingBlock.get()) : fail("{}", path.error);
    if (saved) return true;
    logError("{} is unable to save the profile '{}' as an error occurred. ERROR: {}", _name, profile.ToString(),
             saved.error);
    return false;
}

bool DataProfileManager::Close(DataProfile& profile, bool saveBeforeClose) {
    if (saveBeforeClose && !Save(profile)) {
        logError("{} was unable to save the profile '{}' while closing it. Profile was not closed", _name,
                 profile.ToString());
        return false;
    }
    std::erase_if(_profiles, [&](const auto& each) { return each.get() == &profile; });
    return true;
}

bool DataProfileManager::CloseAll(bool saveBeforeClose) {
    for (size_t i = 0; i < _profiles.size();) i += !Close(*_profiles[i], saveBeforeClose);
    return _profiles.empty();
}
