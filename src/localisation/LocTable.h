#pragma once
#include "core/text/LocID.h"
#include "localisation/LocLanguages.h"

// Holds the texts of a file. The file has a line for each key with a cell for each language, separated by tabs. The
// first line names the languages; the first of them is English. \n in a cell is a line break.
class LocTable {
public:
    LocTable(const std::string& name, std::string text);

    bool empty() const { return _rows.empty(); }
    bool has(LocID id) const { return find(id); }
    std::string Get(LocID id, LocLanguages language) const;  // returns an empty text when there is none

private:
    struct Row {
        int32_t id;
        uint32_t start;  // the row's place in _text
    };
    const Row* find(LocID id) const;

    std::string _text;
    std::vector<Row> _rows;  // sorted by id
    int _columns[LocLanguagesCount] = {};
};
