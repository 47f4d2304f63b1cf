#pragma once
#include "core/text/LocID.h"
#include "localisation/LocLanguages.h"

// The texts of a file: a line for each key with a cell for each language, separated by tabs. The first line names the
// languages; the first of them is English. \n in a cell is a line break.
class LocTable {
public:
    LocTable(const std::string& name, std::string text);

    bool empty() const { return _rows.empty(); }
    bool has(LocID id) const { return find(id); }
    std::string Get(LocID id, LocLanguages language) const;  // empty when there is none

private:
    struct Row {
        int32_t id;
        uint32_t start;  // in the text
    };
    const Row* find(LocID id) const;

    std::string _text;
    std::vector<Row> _rows;  // by id
    int _columns[LocLanguagesCount] = {};
};
