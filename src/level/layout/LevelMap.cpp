#include "level/layout/LevelMap.h"

#include <charconv>

#include "level/grid/LevelGridShape.h"
#include "level/layout/LevelLayout.h"

namespace {
class MapReader {
public:
    MapReader(LevelLayout& layout, const Json& lines, FieldReader& reader)
        : _layout(layout), _lines(lines), _reader(reader), _rows(layout.Map.rbegin(), layout.Map.rend()) {}

    void Read() {
        std::vector<int> levels;
        for (int z = 0; z < int(_rows.size()); ++z) levels.push_back(TakeLevel(z, z ? levels.back() : 0));
        for (int z = 0; z < int(_rows.size()); ++z) {
            _level = levels[z];
            for (int x = 0; x < Columns; ++x) {
                if (_rows[z][x] != Free) PlaceAt({x, z});
            }
        }
    }

private:
    static constexpr char Free = '.';
    static constexpr int Columns = LevelGridShape::Columns;

    // Returns the number at the end of a row, or `before` if there is none. Trims or pads the row to 7 cells.
    int TakeLevel(int z, int before) {
        std::string& row = _rows[z];
        int level = before;
        if (row.size() > Columns) {
            const char *begin = row.data() + Columns + 1, *end = row.data() + row.size();
            if (row[Columns] != ' ' || std::from_chars(begin, end, level).ptr != end || begin == end)
                Error(z, "after its 7 cells, a row has nothing, or a space and a number");
        } else if (row.size() < Columns) {
            Error(z, "a row has 7 cells");
        }
        row.resize(Columns, Free);
        return level;
    }

    void PlaceAt(GridVector cell) {
        const char sign = _rows[cell.z][cell.x];
        const LegendEntry entry = _layout.Legend.EntryOf(std::string(1, sign));
        if (entry.Barrier) {
            Place(*entry.Barrier, _layout.Barriers, cell);
        } else if (entry.Obstacle) {
            Place(*entry.Obstacle, _layout.Obstacles, cell);
        } else if (entry.IncomeGenerator) {
            Place(*entry.IncomeGenerator, _layout.IncomeGenerators, cell);
        } else if (entry.Gate) {
            Place(*entry.Gate, _layout.Gates, cell);
        } else if (entry.MetaObstacle) {
            Place(*entry.MetaObstacle, _layout.MetaObstacles, cell);
        } else {
            ErrorOnce(cell, "the legend does not say what it is");
        }
    }

    template <class Record>
    void Place(Record record, std::vector<Record>& records, GridVector cell) {
        if (!TakeCells(cell, record.Size)) {
            return ErrorOnce(cell, format("it has to cover {} × {} cells", record.Size.x, record.Size.z));
        }
        record.IdPos = cell;
        if constexpr (std::is_base_of_v<ObstacleGridObject, Record>) record.LevelIndex += _level;
        records.push_back(record);
    }

    bool TakeCells(GridVector from, GridVector size) {
        if (size.x < 1 || size.z < 1 || size.x > Columns - from.x || size.z > int(_rows.size()) - from.z) return false;
        const std::string wanted(size.x, _rows[from.z][from.x]);
        for (int z = from.z; z < from.z + size.z; ++z) {
            if (_rows[z].compare(from.x, size.x, wanted) != 0) return false;
        }
        for (int z = from.z; z < from.z + size.z; ++z) _rows[z].replace(from.x, size.x, size.x, Free);
        return true;
    }

    void Error(int z, const std::string& text) { _reader.error(_lines[_rows.size() - 1 - z], text); }
    // Logs at most one error per map symbol.
    void ErrorOnce(GridVector cell, const std::string& text) {
        const char sign = _rows[cell.z][cell.x];
        if (_wrongSigns.find(sign) == std::string::npos)
            Error(cell.z, format("'{}' in column {}: {}", sign, cell.x, text));
        _wrongSigns += sign;
    }

    LevelLayout& _layout;
    const Json& _lines;
    FieldReader& _reader;
    std::vector<std::string> _rows;  // nearest row first; cells are cleared once they have been read
    std::string _wrongSigns;
    int _level = 0;
};
}  // namespace

LegendEntry LevelLegend::EntryOf(const std::string& sign) const {
    if (const auto own = find(sign); own != end()) return own->second;
    if (!PlanEntries) return {};
    const auto shared = PlanEntries->find(sign);
    return shared == PlanEntries->end() ? LegendEntry() : shared->second;
}

void ReadLevelMap(LevelLayout& layout, const Json& file, FieldReader& reader) {
    MapReader(layout, file["Map"], reader).Read();
}
