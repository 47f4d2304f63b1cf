// The parts of Driver that deal with panels and touches.
#include <algorithm>
#include <cmath>

#include "core/util/Random.h"
#include "engine/canvas/back_key.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/control.h"
#include "engine/canvas/group.h"
#include "engine/canvas/label.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/scroll_view.h"
#include "engine/input/pointer.h"
#include "engine/physics/collider.h"
#include "engine/platform/events.h"
#include "engine/world/world_view.h"
#include "level/markers/CrewVisibilityKeeper.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/ITouchable.h"
#include "presentation/input/InputService.h"
#include "support/driver.h"
#include "support/driver/parts.h"
#include "ui/api/IOverlayPanel.h"
#include "ui/panels/UIPanelService.h"
#include "ui/panels/UIPanelSettings.h"

namespace {
constexpr double patience = 10;  // seconds that a tap waits for its target

void collect(SceneObject& object, std::string_view path, std::vector<SceneObject*>& found) {
    if (SceneObject* each = object.child(path)) found.push_back(each);
    for (SceneObject* child : object.children()) collect(*child, path, found);
}

// Returns the element at this path. If that is not visible, returns the first visible element whose path ends with
// `path`. If there is none, returns a hidden one, or null.
SceneObject* search(SceneObject& panel, std::string_view path) {
    if (path.empty()) return &panel;
    if (SceneObject* whole = panel.child(path); whole && whole->activeInHierarchy()) return whole;
    std::vector<SceneObject*> found;
    collect(panel, path, found);
    const auto shown = std::ranges::find_if(found, &SceneObject::activeInHierarchy);
    return shown != found.end() ? *shown : found.empty() ? nullptr : found.front();
}

Vec2 middleOf(const SceneObject& element) {
    const Rectangle& area = *element.rectangle();
    return area.toScreen(area.rect().center());
}

bool isOnScreen(Vec2 point) {
    const Vec2 size = Screen::current().size();
    return Rect{0, 0, size.x, size.y}.contains(point);
}

bool liesIn(const SceneObject* object, const SceneObject& around) {
    while (object && object != &around) object = object->parent();
    return object;
}

// Returns what a tap on this element would press: a control in it or, if there is none, the control around it. Without
// any control, returns the element itself.
SceneObject& aimOf(SceneObject& element) {
    Control* control = element.getBelow<Control>(false);
    if (!control) control = element.getAbove<Control>();
    return control ? control->object() : element;
}

// Returns why the element cannot be tapped right now, or an empty string if it can.
std::string hindranceOf(SceneObject& element) {
    if (!element.activeInHierarchy()) return "it is not shown";
    SceneObject& aim = aimOf(element);
    if (!aim.rectangle()) return "it is no part of the interface";
    if (const Control* control = aim.get<Control>(); control && !control->usable())
        return control->interactable() ? "what it lies in cannot be used" : "it is disabled";
    for (const SceneObject* above = &aim; above; above = above->parent()) {
        if (const auto* group = above->get<CanvasGroup>(); group && group->shownAlpha() == 0)
            return format("{} is invisible", above->path());
    }
    const Vec2 point = middleOf(aim);
    if (!isOnScreen(point)) return format("it lies outside the screen, at {:.0f} {:.0f}", point.x, point.y);
    const SceneObject* touched = touchedAt(point);
    if (!touched) return "nothing takes presses there";
    const Control* pressed = touched->getAbove<Control>();
    const TouchRedirect* delegate = aim.getAbove<TouchRedirect>();
    const bool isMeant =
        (liesIn(touched, aim) && (!pressed || &pressed->object() == &aim)) || (delegate && delegate->aim() == touched);
    if (!isMeant) return format("it is covered by {}", touched->path());
    return canMean(point, aim) ? "" : "it has not been seen for long enough";
}

Vec2 anyDirection(Random& chance) {
    const float angle = chance.Range(0.f, 6.283f);
    return {std::cos(angle), std::sin(angle)};
}

// Returns whether a tap slightly above or below the element's middle would press the same control. If not, the element
// may still be partly hidden behind a bar.
bool isClear(SceneObject& element) {
    const Vec2 middle = middleOf(aimOf(element)), aside{0, 0.01f * Screen::current().area().width};
    const auto pressedAt = [](Vec2 point) {
        const SceneObject* touched = touchedAt(point);
        return touched ? touched->getAbove<Control>() : nullptr;
    };
    return pressedAt(middle - aside) == pressedAt(middle) && pressedAt(middle + aside) == pressedAt(middle);
}

void scrollTo(SceneObject& element) {
    if (!element.rectangle()) return;
    for (SceneObject* above = element.parent(); above; above = above->parent()) {
        auto* list = above->get<ScrollView>();
        if (!list || !liesIn(&element, list->content().object())) continue;
        if (list->viewport().contains(middleOf(element)) && hindranceOf(element).empty() && isClear(element)) continue;
        const Vec2 off = list->viewport().toLocal(middleOf(element)) - list->viewport().rect().center();
        const Vec2 hidden = list->content().size() - list->viewport().size(), now = list->normalizedPosition();
        const auto moved = [](float from, float by, float of) {
            return of > 0 ? clamp(from + by / of, 0.f, 1.f) : from;
        };
        list->setNormalizedPosition({moved(now.x, off.x, hidden.x), moved(now.y, off.y, hidden.y)});
    }
}

// Returns what prevents a touch at this point from reaching the level, or an empty string if nothing does.
std::string coverAt(Vec2 point, WorldSpaceTouchableTypes type = WorldSpaceTouchableTypes::All) {
    if (!isOnScreen(point)) return "the edge of the screen";
    const auto& input = ServiceUtilities::GetServiceItem<InputService>();
    return Contains(input.LeftByInterface(point), type) ? "" : touchedAt(point)->path();
}

const ITouchable* touchableAt(Vec2 point, const WorldView& view) {
    const auto hit = castRay(view.ray(point), 1000);
    return hit ? hit->collider->object().getAbove<ITouchable>() : nullptr;
}

// Returns what prevents a touch at this point from reaching the object there. Some interface elements only let touches
// through to certain kinds of objects.
std::string coverAt(Vec2 point, const WorldView& view) {
    const ITouchable* touchable = touchableAt(point, view);
    return coverAt(point, touchable ? touchable->TouchableType() : WorldSpaceTouchableTypes::All);
}

// Returns whether a touch at this point hits the object on the cell, with nothing in the way.
bool touchesWhatStandsOn(GridVector cell, Vec2 point, const WorldView& view) {
    const auto hit = castRay(view.ray(point), 1000);
    return hit && ToGridVector(hit->collider->object().position()) == cell && coverAt(point, view).empty();
}

// Returns a point where a touch hits the object on the cell, at this height if possible. Other points are tried because
// part of the object may be hidden.
std::optional<Vec2> seenPartOf(GridVector cell, float height, const WorldView& view) {
    for (const float aside : {0.f, -0.3f, 0.3f}) {
        for (const float up : {height, 0.9f, 0.7f, 0.5f, 0.2f}) {
            const Vec2 point = view.toScreen(cell.ToVec3XZ() + Vec3{aside, up, 0});
            if (touchesWhatStandsOn(cell, point, view)) return point;
        }
    }
    return {};
}
}  // namespace

bool Driver::shows(PanelID id) const {
    // There are no panels right after a launch.
    const auto* panels = ServiceUtilities::TryGetServiceItem<UIPanelService>();
    return panels && panels->ActivePanels().Contains(id);
}

bool Driver::isInTheWay(PanelID id) const {
    if (!shows(id)) return false;
    const auto* overlay = service<UIPanelService>().GetPanel<IOverlayPanel>(id);
    return !overlay || overlay->TakesBackKey();
}

PanelID Driver::topPanel() const {
    PanelID top;
    for (const UIPanelReference& each : Asset<UIPanelSettings>("settings/ui/UIPanelSettings")->PanelTemplates) {
        if (isInTheWay(each.panelID)) top = each.panelID;
    }
    return top;
}

UIPanel& Driver::waitFor(PanelID id, double limit) {
    const auto panel = [&] { return service<UIPanelService>().GetPanel(id); };
    waitUntil(id.ToString(), [&] { return shows(id) && panel()->CurrentState() == PanelStates::On; }, limit);
    return *panel();
}

void Driver::waitUntilGone(PanelID id, double limit) {
    waitUntil("the end of " + id.ToString(), [&] { return !service<UIPanelService>().PanelIsActive(id); }, limit);
}

SceneObject& Driver::find(PanelID id, std::string_view path) const {
    UIPanel* panel = service<UIPanelService>().GetPanel(id);
    if (!panel) fail(format("{} has never been shown", id.ToString()));
    SceneObject* found = search(panel->object(), path);
    if (!found) fail(format("{} has no '{}'", id.ToString(), path));
    return *found;
}

bool Driver::sees(PanelID id, std::string_view path) const { return shows(id) && find(id, path).activeInHierarchy(); }

std::string Driver::text(PanelID id, std::string_view path) const {
    const Label* label = find(id, path).getBelow<Label>(false);
    if (!label || !label->running()) fail(format("{} shows no text at '{}'", id.ToString(), path));
    return label->text();
}

// Waits until the element has stopped moving, as a person would.
Vec2 Driver::reach(SceneObject& element) {
    const Ref<SceneObject> target = &element;
    const std::string name = element.path();
    for (const double end = time() + patience;;) {
        scrollTo(element);
        const Vec2 before = aimOf(element).rectangle() ? middleOf(aimOf(element)) : Vec2();
        frame();
        if (!target) fail(format("Cannot tap {}: it is gone", name));
        const std::string hindrance = hindranceOf(element);
        if (hindrance.empty()) {
            const Vec2 point = middleOf(aimOf(element));
            if (length(point - before) < Screen::current().size().x / 100 || time() >= end) {
                note("tap " + name);
                return point;
            }
        } else if (time() >= end) {
            fail(format("Cannot tap {}: {}", name, hindrance));
        }
    }
}

Vec2 Driver::reach(PanelID id, std::string_view path) {
    SceneObject& panel = waitFor(id).object();
    const auto isThere = [&] {
        const SceneObject* found = search(panel, path);
        return found && found->activeInHierarchy();
    };
    for (const double end = time() + patience; !isThere() && time() < end;) frame();
    if (!isThere()) fail(format("Cannot tap {}: it is not shown", find(id, path).path()));
    return reach(find(id, path));
}

void Driver::tap(PanelID id, std::string_view path) { tapScreen(reach(id, path)); }
void Driver::tap(SceneObject& element) { tapScreen(reach(element)); }
void Driver::hold(PanelID id, std::string_view path, double seconds) { tapScreen(reach(id, path), seconds); }

bool Driver::canTap(PanelID id, std::string_view path) const {
    return shows(id) && hindranceOf(find(id, path)).empty();
}

std::vector<SceneObject*> Driver::pressables() const {
    std::vector<SceneObject*> found;
    for (SceneObject* root : sceneRoots()) {
        for (Control* control : root->allBelow<Control>(false)) {
            if (hindranceOf(control->object()).empty()) found.push_back(&control->object());
        }
    }
    return found;
}

void Driver::tapScreen(Vec2 point, double seconds) {
    Random& chance = _lasting->chance;
    const double end = time() + std::max(seconds, double(chance.Range(0.08f, 0.15f)));
    Pointer::current().press(point);
    frame();
    Pointer::current().move(point + anyDirection(chance) * (Screen::current().area().width * straying));
    wait(end - time());
    Pointer::current().release();
    frame();
}

void Driver::swipe(Vec2 from, Vec2 to, int frames) {
    Pointer::current().press(from);
    frame();
    for (int i = 1; i <= frames; ++i) {
        Pointer::current().move(lerp(from, to, float(i) / float(frames)));
        frame();
    }
    Pointer::current().release();
    frame();
}

void Driver::type(std::string_view text) {
    Pointer::current().type(text);
    frame();
}

void Driver::back() {
    note("back key");
    Pointer::current().press(Key::Escape);
    pressBackKey();
    frame();
}

void Driver::lookAt(Vec3 place) {
    publish(MoveCameraToPosEvent{.Pos = {int(place.x), int(place.z)}, .Center = true});
    wait(1.1);
}

Vec2 Driver::reachInWorld(Vec3 place) {
    const WorldView& view = *service<CameraController>().WorldCamera;
    const auto point = [&] { return view.toScreen(place); };
    if (!coverAt(point(), view).empty()) lookAt(place);
    if (const std::string cover = coverAt(point(), view); !cover.empty())
        fail(format("Cannot touch the level at {:.1f} {:.1f}: it lies behind {}", place.x, place.z, cover));
    return point();
}

Vec2 Driver::reach(GridVector cell, float height) {
    const Vec3 place = cell.ToVec3XZ() + Vec3{0, height, 0};
    const auto seen = [&] { return seenPartOf(cell, height, *service<CameraController>().WorldCamera); };
    if (const auto point = seen()) return *point;
    lookAt(place);
    const auto point = seen();
    return point ? *point : reachInWorld(place);
}

// Returns a random point a fifth of a cell away, because people rarely hit the exact middle. Returns `point` itself if
// the other point would hit something else.
Vec2 Driver::beside(Vec2 point) {
    const WorldView& view = *service<CameraController>().WorldCamera;
    const Vec2 way = anyDirection(_lasting->chance) * 0.2f;
    const Vec2 other = point + view.toScreen({way.x, 0, way.y}) - view.toScreen({});
    return touchableAt(other, view) == touchableAt(point, view) && coverAt(other, view).empty() ? other : point;
}

void Driver::tap(GridVector cell, float height) {
    const Vec2 point = reach(cell, height);
    note(format("tap the level at {} {}", cell.x, cell.z));
    tapScreen(beside(point));
}

void Driver::tapInWorld(Vec3 place) {
    const Vec2 point = reachInWorld(place);
    note(format("tap the level at {:.1f} {:.1f}", place.x, place.z));
    tapScreen(beside(point));
}

void Driver::drag(GridVector from, GridVector to) {
    lookFor(from, to);
    carry(from, to);
}

// The height of a worker's hat. Workers are grabbed there, because the hat is visible even behind a building.
static constexpr float hat = 1.1f;

void Driver::lookFor(GridVector worker, GridVector goal) {
    if (!service<CrewVisibilityKeeper>().IsInSight(goal)) lookAt(lerp(worker.ToVec3XZ(), goal.ToVec3XZ(), 0.5f));
    if (!seenPartOf(worker, hat, *service<CameraController>().WorldCamera)) lookAt(worker.ToVec3XZ());
}

void Driver::carry(GridVector from, GridVector to) {
    const Vec2 begin = reach(from, hat);
    note(format("drag from {} {} to {} {}", from.x, from.z, to.x, to.z));
    swipe(begin, service<CameraController>().WorldCamera->toScreen(to.ToVec3XZ() + Vec3{0, 0.4f, 0}));
    wait(0.2);  // until the worker has landed
}
