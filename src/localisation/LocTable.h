#pragma once
#include "core/text/LocID.h"
#include "localisation/LocLanguages.h"

// The texts of one file, which has a row for each key and a column for each language, separated by tabs. The first row
// names the languages, starting with English. \n in a cell is a line break.
class LocTable {
public:
    LocTable(const std::string& name, std::string text);

    bool empty() const { return _rows.empty(); }
    bool has(LocID id) const { return find(id); }
    std::string Get(LocID id, LocLanguages language) const;  // returns an empty string if there is no text

private:
    struct Row {
        int32_t id;
        uint32_t start;  // offset of the row in _text
    };
    const Row* find(LocID id) const;

    std::string _text;
    std::vector<Row> _rows;  // sorted by id
    int _columns[LocLanguagesCount] = {};
};
