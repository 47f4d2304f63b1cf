#pragma once
#include <optional>

#include "core/util/KeyedPlayerPrefs.h"
#include "engine/data/fields.h"

class DataProfileManager;

ENUM(KeyedDataType, Int, Float, String, Bool)

// A value in the form that it has in a file.
struct KeyedData {
    std::optional<std::string> key;
    KeyedDataType type = KeyedDataType::Int;
    std::string data;
    FIELDS(key, type, data)
};

// Named values, which a DataManager or MultiDataManager keeps in a file. A derived class can have fields too:
//
//     struct HighScores : DataProfile { std::vector<int> Best; };
//     CONTENT(HighScores, BASE(DataProfile), Best)
class DataProfile : public LivingObject, public IKeyedData {
public:
    std::string Name;  // the file's name, set by the manager

    // These functions return the default when there is no such value or it is of another type.
    int ReadKeyedInt(std::string_view key, int defaultValue = 0) override;
    float ReadKeyedFloat(std::string_view key, float defaultValue = 0) const;
    std::string ReadKeyedString(std::string_view key, std::string_view defaultValue = "") const;
    bool ReadKeyedBool(std::string_view key, bool defaultValue = false) const;

    // These functions replace any value of the key, and always return true.
    bool WriteKey(std::string_view key, int value) override { return Write(key, value); }
    bool WriteKey(std::string_view key, float value) { return Write(key, value); }
    bool WriteKey(std::string_view key, std::string_view value) { return Write(key, value); }
    bool WriteKey(std::string_view key, const char* value) { return Write(key, value); }
    bool WriteKey(std::string_view key, bool value) { return Write(key, value); }

    bool ContainsKey(std::string_view key) const { return _values.find(key); }
    bool DeleteKey(std::string_view key) { return _values.remove(key); }
    void ClearKeys() { _values = Json::object(); }

    bool SaveProfile();  // false when saving fails or no manager holds this profile
    bool IsManaged() const { return bool(_manager); }
    std::string ToString() const;  // "default (HighScores)"

    // The first function is called before the profile is written, the second after it was read or made. Derived classes
    // can override them to do more.
    virtual void ProcessPreSerialisation();
    virtual void ProcessPostDeserialisation();

protected:
    std::vector<KeyedData> keyedData;  // the values as they were last read or written

private:
    friend class DataProfileManager;
    bool Write(std::string_view key, Json value);
    const Json* Find(std::string_view key, KeyedDataType type) const;

    Json _values = Json::object();  // the values by their keys, in the order in which they were added
    Ref<DataProfileManager> _manager;
};
