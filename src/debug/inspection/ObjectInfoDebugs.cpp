#include <algorithm>

#include "debug/console/BaseDebugOptions.h"
#include "debug/inspection/LevelObjects.h"
#include "debug/inspection/SelectionMarker.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "presentation/api/CameraMessages.h"

// Debug page that steps through the objects in the level, group by group. The selected object stays selected when
// others are added or removed.
class ObjectInfoDebugs : public BaseDebugOptions {
public:
    ObjectInfoDebugs();

private:
    static constexpr int GroupCount = int(GroupLabel::Gates) + 1;
    struct Selection {
        std::vector<DebugObject> Group;
        int Index = -1;
        const DebugObject* Object() const { return Index < 0 ? nullptr : &Group[size_t(Index)]; }
    };
    Selection Selected() const;
    GroupLabel GroupBeside(int steps) const {
        return GroupLabel(((int(_group) + steps) % GroupCount + GroupCount) % GroupCount);
    }

    void SelectFirst();
    void StepGroup(int direction);
    void StepObject(int direction);
    void Select(GroupLabel group, const DebugObject* object);
    void MarkSelected();
    std::string ActiveSelection() const;
    std::string ObjectInfo();
    static std::string InformationOf(const DebugObject& object) {
        return format("Pos: {}\n{}", object.GridPosition.ToString(), object.Information(Wording::Inspection));
    }

    GroupLabel _group = GroupLabel::Invalid;
    DebugObject::Identity _target;
    std::string _information;
    bool _allowTracking = false;
    LevelObjects _objects;
    SelectionMarker _marker;
};
DEBUG_PAGE(ObjectInfoDebugs, Level)

ObjectInfoDebugs::ObjectInfoDebugs() {
    on([this](const LevelLoadedEvent&) { SelectFirst(); });

    category("Object Info");
    stepper("CurrentGroup", [this] { return _group; }, &ObjectInfoDebugs::StepGroup);
    button("Previous", [this] { StepObject(-1); });
    field("AllowTracking", _allowTracking);
    value("ActiveSelection", &ObjectInfoDebugs::ActiveSelection);
    button("Next", [this] { StepObject(1); });
    button("FocusSelection", [this] {
        const Selection selection = Selected();
        if (!selection.Object()) return;
        publish(MoveCameraToPosEvent{.Pos = selection.Object()->GridPosition, .Snap = true});
        _marker.Pulse();
    });
    value("ObjectInfo", &ObjectInfoDebugs::ObjectInfo);
}

ObjectInfoDebugs::Selection ObjectInfoDebugs::Selected() const {
    Selection selection{_objects.Gather(_group)};
    const auto found =
        std::ranges::find_if(selection.Group, [this](const DebugObject& each) { return _target.Is(each); });
    if (found != selection.Group.end()) selection.Index = int(found - selection.Group.begin());
    return selection;
}

void ObjectInfoDebugs::SelectFirst() {
    for (int group = 0; group < GroupCount; ++group) {
        if (const auto all = _objects.Gather(GroupLabel(group)); !all.empty())
            return Select(GroupLabel(group), &all.front());
    }
}

void ObjectInfoDebugs::StepGroup(int direction) {
    const std::vector<DebugObject> all = _objects.Gather(GroupBeside(direction));
    Select(GroupBeside(direction), all.empty() ? nullptr : &all.front());
    MarkSelected();
}

// Selects the next or previous object. Past the end of a group, it continues in the nearest group that is not empty.
void ObjectInfoDebugs::StepObject(int direction) {
    if (_group == GroupLabel::Invalid) return;
    auto [all, index] = Selected();
    index += direction;
    int steps = 0;
    while ((index < 0 || index >= std::ssize(all)) && std::abs(steps) < GroupCount) {
        all = _objects.Gather(GroupBeside(steps += direction));
        index = direction > 0 ? 0 : int(all.size()) - 1;
    }
    Select(GroupBeside(steps), all.empty() ? nullptr : &all[size_t(index)]);
    MarkSelected();
}

void ObjectInfoDebugs::Select(GroupLabel group, const DebugObject* object) {
    _group = group;
    _target = object ? object->Target : DebugObject::Identity();
    if (object) _information = InformationOf(*object);
}

void ObjectInfoDebugs::MarkSelected() {
    const Selection selection = Selected();
    selection.Object() ? _marker.PlaceAt(selection.Object()->WorldPosition) : _marker.Remove();
    _marker.Pulse();
}

std::string ObjectInfoDebugs::ActiveSelection() const {
    if (_group == GroupLabel::Invalid) return "Invalid Group";
    const Selection selection = Selected();
    if (!selection.Object()) return "Invalid Selection";
    return format("{}/{} {}", selection.Index + 1, selection.Group.size(), selection.Object()->Label);
}

std::string ObjectInfoDebugs::ObjectInfo() {
    const Selection selection = Selected();
    if (!selection.Object()) return "No Selection";
    if (_allowTracking && selection.Object()->RequiresDynamicUpdate) _information = InformationOf(*selection.Object());
    return _information;
}
