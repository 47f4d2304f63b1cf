#include "engine/canvas/touch.h"

#include <limits>
#include <utility>

#include "engine/base/game.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/control.h"
#include "engine/canvas/group.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"

// The drag threshold, as a fraction of the interface's width. Smaller movements may be accidental, such as those of a
// rolling thumb, or of a fast mouse in a small window.
static constexpr float dragBegins = 0.016f;

bool isPastDragThreshold() {
    const Vec2 way = Pointer::current().position() - Pointer::current().pressedAt();
    return length(way) > dragBegins * Screen::current().area().width;
}

template <class Interface, class Object>
static Object* nearestWith(Object* from) {
    while (from && !from->template get<Interface>()) from = from->parent();
    return from;
}

// Calls all running components of an object that have this interface. Any of these calls may destroy the object.
template <class Interface, class Call>
static void tell(SceneObject* object, Call call) {
    const Ref<SceneObject> alive = object;
    for (size_t i = 0; alive && i < object->components().size(); ++i) {
        Component* component = object->components()[i];
        if (auto* listener = dynamic_cast<Interface*>(component); listener && component->running()) call(*listener);
    }
}

static bool isInside(const SceneObject* object, const SceneObject* around) {
    while (object && object != around) object = object->parent();
    return object;
}

static std::vector<Canvas::Hit> hitsAt(Vec2 screenPoint) {
    std::vector<Canvas::Hit> hits;
    const auto& canvases = Screen::current().canvases();
    for (size_t i = canvases.size(); i-- > 0;) {
        if (canvases[i]->takesPresses() && Screen::current().shows(*canvases[i]))
            canvases[i]->findHits(screenPoint, hits);
    }
    return hits;
}

std::vector<SceneObject*> elementsAt(Vec2 screenPoint) {
    std::vector<SceneObject*> found;
    for (const auto& [object, isExact] : hitsAt(screenPoint)) {
        if (isExact) found.push_back(object);
    }
    return found;
}

static SceneObject* aimOf(SceneObject* touched) {
    const SceneObject* place = touched;
    while (place && !place->get<Clickable>() && !place->get<TouchRedirect>()) place = place->parent();
    const TouchRedirect* delegate = place ? place->get<TouchRedirect>() : nullptr;
    SceneObject* aim = delegate ? delegate->aim() : nullptr;
    return aim ? aim : touched;
}

static float distanceTo(const SceneObject& control, Vec2 screenPoint) {
    const Rect rect = control.rectangle()->rect();
    const Vec2 point = control.rectangle()->toLocal(screenPoint);
    return length(point - Vec2{clamp(point.x, rect.x, rect.right()), clamp(point.y, rect.y, rect.top())});
}

SceneObject* touchedAt(Vec2 screenPoint) {
    SceneObject* beside = nullptr;  // the nearest control that the finger is close to, but not on
    for (const auto& [object, isExact] : hitsAt(screenPoint)) {
        if (isExact) return beside && !nearestWith<Control>(object) ? beside : aimOf(object);
        if (!beside || distanceTo(*object, screenPoint) < distanceTo(*beside, screenPoint)) beside = object;
    }
    return beside;
}

namespace {
// How many seconds the player must have seen an object before a press on it counts. A single press needs `before`. If
// the player started tapping earlier than that, the taps may be aimed at what was there previously. They need
// `tappingHere` if the player was tapping at this place, or `tapping` if only elsewhere.
struct Need {
    double before, tapping, tappingHere;
};
}  // namespace

static Need needOf(Sight sight) {
    constexpr double forever = std::numeric_limits<double>::infinity();
    switch (sight) {
        case Sight::Expected: return {0, 0, 0.35};     // the player knows where the object will be
        case Sight::Unasked: return {0.4, 0.55, 0.8};  // longer than most popups take to open
        case Sight::Price: return {0.5, forever, forever};
        case Sight::OnTheMove: return {0.1, 0.1, 0.1};  // the object moves with the level
    }
    return {};
}

bool canMean(Vec2 screenPoint, const SceneObject& object) {
    const double now = Game::current().realTime(), lastPicture = now - Game::current().realFrameTime();
    const Pointer::Taps taps = Pointer::current().tapsAt(screenPoint);
    for (const SceneObject* place = &object; place; place = place->parent()) {
        const auto* group = place->get<CanvasGroup>();
        if (!group) continue;
        const Need need = needOf(group->sight());
        const bool isOnTheMove = group->sight() == Sight::OnTheMove;
        const double since = isOnTheMove ? Screen::current().worldStillSince() : group->seenSince();
        const double seconds = taps.hereSince - since < need.before ? need.tappingHere
                               : taps.since - since < need.before   ? need.tapping
                                                                    : 0;
        // For an object that moves with the level, only the time up to the previous frame counts, because the player
        // has not seen a newer one yet.
        if ((isOnTheMove ? lastPicture : now) - since < seconds) return false;
    }
    return true;
}

// Returns whether a press at this point is intended for the control under it. A control that is disabled by its group
// rejects the press, even if it is enabled before the finger is lifted. While the group opens or closes, only controls
// that look like buttons accept presses.
static bool isMeant(const SceneObject* touched, Vec2 screenPoint) {
    const SceneObject* place = nearestWith<Control>(touched);
    if (!place) return true;
    const CanvasGroup::Use use = CanvasGroup::useOf(*place);
    const bool isInUse = use == CanvasGroup::Use::Now || place->get<Control>()->looksPressable();
    return use != CanvasGroup::Use::Never && isInUse && canMean(screenPoint, *place);
}

static bool isLeaving(const SceneObject* touched) {
    return touched && CanvasGroup::useOf(*touched) == CanvasGroup::Use::NoLonger;
}

TouchRouter::TouchRouter() { on(Game::current().phase(Phase::Input), &TouchRouter::step); }

void TouchRouter::step() {
    Pointer& pointer = Pointer::current();
    const auto acting = pointer.act();
    if (_meansWhatLiesBehind && !pointer.pressed()) reachWhatLayBehind();
    _touch.step = pointer.position() - _touch.position;
    _touch.position = pointer.position();
    const bool isMoved = _touch.step != Vec2();
    if (isMoved || pointer.pressed()) hover();
    if (pointer.pressed()) press();
    if (_isHeld && isMoved) drag();
    if (_isHeld && !pointer.held()) release();
    if (pointer.wheel() != 0) turnWheel(pointer.wheel());
    if (_clicked) click();
}

// Returns the element under the finger. Within the drag threshold, this is the element where the finger touched down,
// so that a finger on a button's edge does not slip off.
SceneObject* TouchRouter::touchedNow() const {
    return touchedAt(_isHeld && !isPastDragThreshold() ? _touch.start : _touch.position);
}

void TouchRouter::hover() {
    SceneObject* touched = nearestWith<Hoverable>(touchedNow());
    // While the finger is down, only the pressed element can be hovered.
    if (_isHeld && (!_pressed || touched != nearestWith<Hoverable>(_touched.get()))) touched = nullptr;
    if (_hovered == touched) return;
    tell<Hoverable>(std::exchange(_hovered, touched).get(), [&](Hoverable& each) { each.OnPointerExit(_touch); });
    tell<Hoverable>(_hovered.get(), [&](Hoverable& each) { each.OnPointerEnter(_touch); });
}

void TouchRouter::reachWhatLayBehind() {
    if (isLeaving(touchedAt(_touch.start))) return;
    _meansWhatLiesBehind = false;
    Pointer::current().pressAgain();
}

void TouchRouter::press() {
    _isHeld = true;
    _touch.start = Pointer::current().pressedAt();  // the finger may have moved since then if the frame was long
    _touched = touchedAt(_touch.start);
    _pressed = nearestWith<Pressable>(_touched.get());
    _dragged = nullptr;
    _isDragged = false;
    _pressesNothing = !isMeant(_touched.get(), _touch.start);
    if (_pressesNothing)
        tell<RejectedPressListener>(nearestWith<RejectedPressListener>(_touched.get()),
                                    [](RejectedPressListener& each) { each.OnPressedTooSoon(); });
    _meansWhatLiesBehind = isLeaving(_touched.get()) && !Pointer::current().hasTappedHere();
    for (SceneObject* place = _touched.get(); place; place = place->parent())
        tell<Draggable>(place, [this](Draggable& each) { _pressesNothing |= each.OnHold(); });
    if (_pressesNothing) _pressed = nullptr;
    tell<Pressable>(_pressed.get(), [&](Pressable& each) { each.OnPointerDown(_touch); });
}

void TouchRouter::drag() {
    const Vec2 way = _touch.position - _touch.start;
    if (!_isDragged && isPastDragThreshold()) {
        _isDragged = true;
        _meansWhatLiesBehind = false;
        SceneObject* place = _touched.get();
        while (place && !_dragged) {
            tell<Draggable>(place, [&](Draggable& each) {
                if (!_dragged && each.takesDrag(way)) _dragged = &each;
            });
            if (!_dragged) place = place->parent();
        }
        if (!_dragged) return;
        if (_pressed != place) {
            tell<Pressable>(_pressed.get(), [&](Pressable& each) { each.OnPointerUp(_touch); });
            _pressed = nullptr;
        }
        _dragged->OnDragBegin(_touch);
    }
    if (_dragged) _dragged->OnDrag(_touch);
}

void TouchRouter::release() {
    const bool isClick =
        !_dragged && !_pressesNothing && _touched && isInside(touchedNow(), nearestWith<Clickable>(_touched.get()));
    _isHeld = false;
    if (_dragged) _dragged->OnDragEnd(_touch);
    tell<Pressable>(_pressed.get(), [&](Pressable& each) { each.OnPointerUp(_touch); });
    if (isClick) _clicked = nearestWith<Clickable>(_touched.get());
    if (_clicked) click();
    _pressed = nullptr;
    hover();
}

// Sends the click to the clicked element. While the element's group is still opening, the click stays pending.
void TouchRouter::click() {
    if (CanvasGroup::useOf(*_clicked) == CanvasGroup::Use::Soon) return;
    tell<Clickable>(std::exchange(_clicked, nullptr).get(), [&](Clickable& each) { each.OnPointerClick(_touch); });
}

void TouchRouter::turnWheel(float notches) {
    bool isUsed = false;
    for (SceneObject* place = touchedAt(_touch.position); place && !isUsed; place = place->parent()) {
        tell<Scrollable>(place, [&](Scrollable& each) { isUsed |= each.OnWheel(notches); });
    }
}
