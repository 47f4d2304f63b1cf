#include <algorithm>
#include <utility>

#include "core/text/LetterCase.h"
#include "core/time/ITimeService.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/inspection/LevelObjects.h"
#include "debug/inspection/SelectionMarker.h"
#include "presentation/api/CameraMessages.h"

// Debug page that searches for objects in the level by type and cell, and describes everything on the chosen object's
// cell.
class ObjectInformationDebugOptions : public BaseDebugOptions {
public:
    ObjectInformationDebugOptions();

private:
    static std::string EntryOf(const DebugObject& object) {
        return format("{}__{},{}", object.TypeName, object.GridPosition.x, object.GridPosition.z);
    }
    std::vector<DebugObject> Found() const;
    std::vector<DebugObject> Selected() const;  // returns the selected objects that still exist
    void Step(int direction);
    void Focus();

    std::string _search;
    bool _isChosen = false;
    ListCursor<DebugObject> _entries{[this] { return Found(); }, EntryOf};
    std::vector<std::pair<GroupLabel, DebugObject::Identity>> _selected;
    LevelObjects _objects;
    SelectionMarker _marker;
};
DEBUG_PAGE(ObjectInformationDebugOptions, Level)

ObjectInformationDebugOptions::ObjectInformationDebugOptions() {
    Inject<ITimeService>()->AddBatchTick(callback([this] {
        if (const std::vector<DebugObject> all = Selected(); !all.empty()) _marker.PlaceAt(all.back().WorldPosition);
    }));

    category("Object Search");
    field(
        "SearchItem", [this] { return _search; },
        [this](const std::string& text) {
            _search = text;
            _isChosen = false;
        });
    value("SelectedItem", [this] { return _isChosen ? _entries.Numbered() : "Not Selected"; });
    value("ObjectInfo", [this] {
        std::string text;
        for (const DebugObject& object : Selected()) text += object.Information(Wording::Search) + '\n';
        return text;
    });
    button("PreviousItem", [this] { Step(-1); });
    button("NextItem", [this] { Step(1); });
    button("ClearSelection", [this] {
        _isChosen = false;
        _selected.clear();
        _marker.Remove();
    });
    button("FocusSelection", &ObjectInformationDebugOptions::Focus);
}

std::vector<DebugObject> ObjectInformationDebugOptions::Found() const {
    using enum GroupLabel;
    std::vector<DebugObject> found;
    for (const GroupLabel group : {Workers, Generators, Gates, Obstacles, Bombs}) {
        for (DebugObject& object : _objects.Gather(group)) {
            if (object.IsListedInSearch && ContainsIgnoringCase(EntryOf(object), _search))
                found.push_back(std::move(object));
        }
    }
    return found;
}

std::vector<DebugObject> ObjectInformationDebugOptions::Selected() const {
    std::vector<DebugObject> there;
    for (const auto& [group, target] : _selected) {
        for (DebugObject& object : _objects.Gather(group)) {
            if (target.Is(object)) there.push_back(std::move(object));
        }
    }
    return there;
}

void ObjectInformationDebugOptions::Step(int direction) {
    using enum GroupLabel;
    std::exchange(_isChosen, true) ? _entries.Step(direction) : _entries.Select(direction > 0 ? 0 : -1);
    const std::optional<DebugObject> entry = _entries.Selected();
    if (!entry) return;
    _selected.clear();
    for (const GroupLabel group : {Gates, Generators, Obstacles, Workers, Bombs}) {
        for (const DebugObject& object : _objects.Gather(group)) {
            if (std::ranges::count(object.Cells, entry->GridPosition)) _selected.emplace_back(group, object.Target);
        }
    }
    Focus();
}

void ObjectInformationDebugOptions::Focus() {
    const std::vector<DebugObject> all = Selected();
    if (all.empty()) return;
    publish(MoveCameraToPosEvent{.Pos = all.back().GridPosition, .Snap = true});
    _marker.PlaceAt(all.back().WorldPosition);
    _marker.Pulse();
}
