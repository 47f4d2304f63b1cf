#include "localisation/LocTable.h"

#include <algorithm>

#include "core/text/LetterCase.h"
#include "engine/base/log.h"

static std::string_view LineAt(std::string_view text, size_t start) {
    std::string_view line = text.substr(start, text.find('\n', start) - start);
    if (line.ends_with('\r')) line.remove_suffix(1);
    return line;
}

// Returns one cell of a line. Cell 0 is the key.
static std::string_view Cell(std::string_view line, int index) {
    for (; index > 0; --index) {
        const size_t tab = line.find('\t');
        if (tab == line.npos) return {};
        line.remove_prefix(tab + 1);
    }
    return line.substr(0, line.find('\t'));
}

LocTable::LocTable(const std::string& name, std::string text) : _text(std::move(text)) {
    const std::string_view header = LineAt(_text, 0);
    const int headings = int(std::ranges::count(header, '\t'));
    _columns[0] = 1;
    for (int language = 1; language < LocLanguagesCount; ++language) {
        const std::string heading = enumName(LocLanguages(language));
        int& column = _columns[language] = headings;
        while (column > 0 && !EqualsIgnoringCase(Cell(header, column), heading)) --column;
        if (column > 0) continue;
        column = 1;
        logError(
            "Could not find \"{}\" in the Localisation Strings file. Did you rename this language? Please ensure "
            "both it and the entry in LocLanguages match up. Defaulting to English text for this language.",
            heading);
    }
    int number = 0;
    for (size_t start = _text.find('\n'); start < _text.size(); start = _text.find('\n', start)) {
        const std::string_view line = LineAt(_text, ++start);
        ++number;
        if (Cell(line, 0).empty()) continue;
        const int cells = int(std::ranges::count(line, '\t'));
        if (cells < LocLanguagesCount && headings >= LocLanguagesCount) {
            logError("Error parsing '{}.csv' line {}: Incorrect number of columns (has {}, expected {})\n{}", name,
                     number, cells, LocLanguagesCount, line);
        }
        _rows.push_back({LocID(Cell(line, 0)).locId, uint32_t(start)});
    }
    std::ranges::sort(_rows, {}, [](const Row& row) { return std::pair(row.id, row.start); });
}

// If several rows have the same key, the last one wins.
const LocTable::Row* LocTable::find(LocID id) const {
    const auto after = std::ranges::upper_bound(_rows, id.locId, {}, &Row::id);
    return after != _rows.begin() && after[-1].id == id.locId ? &after[-1] : nullptr;
}

std::string LocTable::Get(LocID id, LocLanguages language) const {
    const Row* row = find(id);
    if (!row) return "";
    std::string text(Cell(LineAt(_text, row->start), _columns[int(language)]));
    for (size_t at = 0; (at = text.find("\\n", at)) != text.npos;) text.replace(at, 2, "\n");
    return text;
}
