#pragma once
#include <string>
#include <string_view>

#include "engine/base/result.h"
#include "engine/data/json.h"

// Small settings of this device by name, such as volumes and consents: whole numbers, real numbers and texts. They
// are read from one file at the start and written back by save(), at the latest when this object ends.
class Preferences {
public:
    // Reads the file. A file that cannot be read is set aside, and all settings begin anew.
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
    Result<> removeAllForGood();  // also removes the file; settings that are made later in this run are not saved

    Result<> save();  // costs nothing when nothing has changed

private:
    void set(std::string_view name, Json value);

    std::string _path;
    Json _values = Json::object();
    bool _changed = false, _isClosed = false;
};
