#include "tutorial/targets/FTUETarget.h"

#include <algorithm>

#include "core/util/ClassName.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/world/model_view.h"
#include "engine/world/world_view.h"
#include "presentation/camera/CameraController.h"

const WorldView* WorldCamera() {
    static PerGame<InjectFromLevel<CameraController>> camera;
    return *camera ? (*camera)->WorldCamera.get() : nullptr;
}

bool IsOnScreen(Vec2 point) {
    const Vec2 size = Screen::current().size();
    return point.x >= 0 && point.y >= 0 && point.x <= size.x && point.y <= size.y;
}

bool IsInViewOfCamera(Vec3 place) { return WorldCamera() && IsOnScreen(WorldCamera()->toScreen(place)); }

bool IsClearOfHud(Vec3 place) {
    static constexpr float lowestFree = 0.27f, highestFree = 0.86f;  // fractions of the screen's height
    if (!IsInViewOfCamera(place)) return false;
    const float height = WorldCamera()->toScreen(place).y / Screen::current().size().y;
    return height >= lowestFree && height <= highestFree;
}

static std::optional<Vec2> MiddleOnScreen(const SceneObject& object) {
    static constexpr Vec3 toMiddle{0, 0.4f, 0};  // offset from the ground to the middle of an object on a cell
    if (const Rectangle* element = object.rectangle()) return element->toScreen(element->rect().center());
    if (!WorldCamera()) return {};
    return WorldCamera()->toScreen(object.position() + toMiddle);
}

// Returns the object's approximate size on the screen, in pixels, but at least the size of a cell.
static Vec2 SizeOnScreen(const SceneObject& object) {
    Vec3 low = object.position() - Vec3{0.5f, 0, 0.5f}, high = object.position() + Vec3{0.5f, 1, 0.5f};
    for (const ModelView* model : object.allBelow<ModelView>(false)) {
        Vec3 from, to;
        if (!model->running() || !model->findBox(from, to)) continue;
        low = {std::min(low.x, from.x), std::min(low.y, from.y), std::min(low.z, from.z)};
        high = {std::max(high.x, to.x), std::max(high.y, to.y), std::max(high.z, to.z)};
    }
    const Vec3 size = high - low;
    Vec2 largest;
    for (const Vec3 side : {Vec3{size.x, 0, 0}, Vec3{0, size.y, 0}, Vec3{0, 0, size.z}}) {
        const Vec2 seen = WorldCamera()->toScreen(low + side) - WorldCamera()->toScreen(low);
        largest = {std::max(largest.x, std::abs(seen.x)), std::max(largest.y, std::abs(seen.y))};
    }
    return largest;
}

std::string FTUETarget::GetFriendlyDisplayName() const {
    constexpr std::string_view prefix = "FTUETarget_";
    const std::string name = ClassName(typeid(*this));
    return name.starts_with(prefix) ? name.substr(prefix.size()) : name;
}

std::optional<Vec3> FTUETarget::PlaceInLevel() {
    const SceneObject* object = GetTargetObject();
    return object ? std::optional(object->position()) : std::nullopt;
}

bool FTUETarget::IsInSight() {
    const auto place = WorldCamera() ? PlaceInLevel() : std::nullopt;
    return !place || IsClearOfHud(*place);
}

Rectangle* FTUETarget::GetTargetRectangle() {
    const SceneObject* object = GetTargetObject();
    return object ? object->rectangle() : nullptr;
}

Vec2 FTUETarget::GetScreenTargetPos() {
    const SceneObject* object = GetTargetObject();
    return object ? MiddleOnScreen(*object).value_or(Vec2()) : Vec2();
}

SceneObject* FTUETarget::Found() {
    if (_found && _found->activeInHierarchy()) return _found.get();
    if (_found) Forget();
    SceneObject* object = GetTargetObject();
    if (object && object->activeInHierarchy()) _found = object;
    return _found.get();
}

void FTUETarget::ChooseAgain() { _found = nullptr; }

void FTUETarget::Forget() { _found = _measured = nullptr; }

std::optional<Vec2> FTUETarget::ScreenPosition() { return Found() ? MiddleOnScreen(*_found) : std::nullopt; }

std::optional<Rect> FTUETarget::ScreenArea() {
    const auto middle = ScreenPosition();
    if (!middle) return {};
    if (const Rectangle* element = _found->rectangle()) {
        _size = element->toScreen(element->rect().corner(2)) - element->toScreen(element->rect().corner(0));
    } else if (_measured != _found) {
        _size = SizeOnScreen(*_found);
        _measured = _found;
    }
    return Rect{middle->x - _size.x / 2, middle->y - _size.y / 2, _size.x, _size.y};
}
