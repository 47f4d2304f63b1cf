#pragma once
#include <optional>

#include "core/util/KeyedPlayerPrefs.h"
#include "engine/data/fields.h"

class DataProfileManager;

ENUM(KeyedDataType, Int, Float, String, Bool)

// A key and its value as stored in a file.
struct KeyedData {
    std::optional<std::string> key;
    KeyedDataType type = KeyedDataType::Int;
    std::string data;
    FIELDS(key, type, data)
};

// Key-value pairs that a DataManager or MultiDataManager stores in a file. Derived classes can add fields:
//
//     struct HighScores : DataProfile { std::vector<int> Best; };
//     CONTENT(HighScores, BASE(DataProfile), Best)
class DataProfile : public LivingObject, public IKeyedData {
public:
    std::string Name;  // the file's name without its extension, set by the manager

    // These functions return the default if the key is missing or its value has another type.
    int ReadKeyedInt(std::string_view key, int defaultValue = 0) override;
    float ReadKeyedFloat(std::string_view key, float defaultValue = 0) const;
    std::string ReadKeyedString(std::string_view key, std::string_view defaultValue = "") const;
    bool ReadKeyedBool(std::string_view key, bool defaultValue = false) const;

    // These functions overwrite the key's current value, and always return true.
    bool WriteKey(std::string_view key, int value) override { return Write(key, value); }
    bool WriteKey(std::string_view key, float value) { return Write(key, value); }
    bool WriteKey(std::string_view key, std::string_view value) { return Write(key, value); }
    bool WriteKey(std::string_view key, const char* value) { return Write(key, value); }
    bool WriteKey(std::string_view key, bool value) { return Write(key, value); }

    bool ContainsKey(std::string_view key) const { return _values.find(key); }
    bool DeleteKey(std::string_view key) { return _values.remove(key); }
    void ClearKeys() { _values = Json::object(); }

    bool SaveProfile();  // returns false if saving fails or no manager owns this profile
    bool IsManaged() const { return bool(_manager); }
    std::string ToString() const;  // "default (HighScores)"

    // ProcessPreSerialisation is called before the profile is saved, ProcessPostDeserialisation after it is loaded or
    // created. Overrides have to call the base version, which converts the keyed values.
    virtual void ProcessPreSerialisation();
    virtual void ProcessPostDeserialisation();

protected:
    std::vector<KeyedData> keyedData;  // the values in file format, as of the most recent load or save

private:
    friend class DataProfileManager;
    bool Write(std::string_view key, Json value);
    const Json* Find(std::string_view key, KeyedDataType type) const;

    Json _values = Json::object();  // values by key, in insertion order
    Ref<DataProfileManager> _manager;
};
