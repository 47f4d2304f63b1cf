#pragma once
#include "core/maker/DataProcessing.h"
#include "core/maker/DataProfile.h"

struct ProgramOptions;

struct DataProfileManagerSettings {
    std::string dataStorageSubDirectory = "SaveData/";
    std::string dataStorageExtension = "data";
    bool saveActiveOnDestroy = true;
    bool processProfileSaves = true;  // if false, saving succeeds but writes nothing
    Asset<DataProcessingBlock> processingBlock;
    FIELDS(dataStorageSubDirectory, dataStorageExtension, saveActiveOnDestroy, processProfileSaves, processingBlock)
};

// Type information about the profile class that a caller requests.
struct DataProfileClass {
    const char* name;
    std::unique_ptr<DataProfile> (*make)();
    bool (*includes)(const DataProfile& profile);

    template <class T>
    static DataProfileClass Of() {
        return {typeName<T>(), []() -> std::unique_ptr<DataProfile> { return std::make_unique<T>(); },
                [](const DataProfile& profile) { return dynamic_cast<const T*>(&profile) != nullptr; }};
    }
};

// Base class of DataManager and MultiDataManager. It owns the open profiles, and loads and saves their files.
class DataProfileManager : public LivingObject {
public:
    bool Save(DataProfile& profile);

protected:
    explicit DataProfileManager(const char* name) : _name(name) {}
    virtual const DataProfileManagerSettings& CommonSettings() const = 0;

    DataProfile* Find(std::string_view name) const;
    // Opens a profile. Its initial content is the first of these that exists: `inPlaceOfFile`, the file,
    // `defaultProfile`. If there is none, the profile is empty. Logs an error and returns null if `inPlaceOfFile` or
    // `defaultProfile` has the wrong class.
    Result<DataProfile*> Open(const DataProfileClass& wanted, const std::string& name, const Json& inPlaceOfFile,
                              const Json& defaultProfile);
    // Returns the profile. Throws if it is not of the wanted class.
    DataProfile* CheckClass(DataProfile* profile, const DataProfileClass& wanted) const;
    bool Close(DataProfile& profile, bool saveBeforeClose);
    bool CloseAll(bool saveBeforeClose);
    void CloseAtEnd() { CloseAll(CommonSettings().saveActiveOnDestroy); }  // called by the destructors

    Result<std::string> PathOf(std::string_view name) const;
    bool HasFile(std::string_view name) const;

    const char* const _name;
    std::vector<std::unique_ptr<DataProfile>> _profiles;

private:
    Inject<ProgramOptions> _options;
};
