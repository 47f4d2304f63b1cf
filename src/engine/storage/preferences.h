#pragma once
#include <string>
#include <string_view>

#include "engine/base/result.h"
#include "engine/data/json.h"

// A key-value store for this device's settings, such as volumes and consents. The values are integers, floats or
// strings. They are loaded from a file, and written back by save(), which the destructor also calls.
class Preferences {
public:
    // Loads the file. If it cannot be read, it is renamed, and all settings start empty.
    explicit Preferences(std::string path);
    ~Preferences();
    Preferences(const Preferences&) = delete;

    bool has(std::string_view name) const { return _values.find(name); }
    int getInt(std::string_view name, int otherwise = 0) const;
    float getFloat(std::string_view name, float otherwise = 0) const;
    std::string getText(std::string_view name, std::string_view otherwise = "") const;

    void setInt(std::string_view name, int value) { set(name, value); }
    void setFloat(std::string_view name, float value) { set(name, double(value)); }
    void setText(std::string_view name, std::string_view value) { set(name, value); }
    void remove(std::string_view name);
    void removeAll();
    Result<> removeAllForGood();  // also deletes the file; later changes in this run are not saved

    Result<> save();  // does nothing if the saved file is up to date

private:
    void set(std::string_view name, Json value);

    std::string _path;
    Json _values = Json::object();
    bool _changed = false, _isClosed = false;
};
