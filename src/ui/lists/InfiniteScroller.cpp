#include "ui/lists/InfiniteScroller.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"

CONTENT(InfiniteScroller, scrollRect, contentRect, ItemHeight, ItemSeparation, ItemCount, ItemInitialOffset, EndBuffer)
CONTENT(InfiniteScrollerPooledItemSpawner, BASE(InfiniteScroller), itemTemplate, topItem, bottomItem, poolContainer)

void InfiniteScroller::Awake() {
    const auto follow = [this](auto...) {
        if (running()) UpdateScrollItems();
    };
    on(scrollRect->onScrolled, follow);
    on(scrollRect->viewport().onResized, follow);
}

void InfiniteScroller::RefreshScrollItems() {
    const float rows = ItemHeight * float(ItemCount) + ItemSeparation * float(std::max(ItemCount - 1, 0));
    // Keep the content's top edge in place.
    const Vec2 low = contentRect->offsetMin(), high = contentRect->offsetMax();
    contentRect->setOffsets({low.x, high.y - (ItemInitialOffset + rows + EndBuffer)}, high);
    UpdateScrollItems();
}

Vec3 InfiniteScroller::GetItemLocalPosition(int index) const {
    return {0, contentRect->rect().top() - ItemInitialOffset - (ItemHeight + ItemSeparation) * float(index), 0};
}

Vec3 InfiniteScroller::GetItemWorldPosition(int index) const {
    return contentRect->object().toWorld().point(GetItemLocalPosition(index));
}

int InfiniteScroller::GetItemFromLocalY(float y) const {
    return int(std::floor((-y - ItemInitialOffset) / std::max(ItemHeight + ItemSeparation, 1.f)));
}

void InfiniteScroller::UpdateScrollItems() {
    const Rect window = scrollRect->viewport().rect();
    const float above = contentRect->object().localPosition().y + contentRect->rect().top() - window.top();
    const int first = std::clamp(GetItemFromLocalY(-above), 0, ItemCount);
    const int last = std::min(GetItemFromLocalY(-above - window.height), ItemCount - 1);
    const int oldFirst = std::exchange(_displayedStartIndex, first), oldLast = std::exchange(_displayedEndIndex, last);
    for (int row = oldFirst; row <= oldLast; ++row) {
        if (row < first || row > last) OnItemRemoved(row);
    }
    for (int row = first; row <= last; ++row) {
        if (row < oldFirst || row > oldLast) OnItemAdded(row, GetItemWorldPosition(row));
    }
}

void InfiniteScroller::ClearScrollItems() {
    const int first = std::exchange(_displayedStartIndex, 0), last = std::exchange(_displayedEndIndex, -1);
    for (int row = first; row <= last; ++row) OnItemRemoved(row);
}

// Places an element `depth` below the content's top edge and anchors it there, so that it stays in place when the
// content grows.
static void HangAt(Rectangle& element, float depth) {
    const float height = element.size().y;
    element.setAnchors({element.anchorMin().x, 1}, {element.anchorMax().x, 1});
    element.setOffsets({element.offsetMin().x, -depth - height}, {element.offsetMax().x, -depth});
}

void InfiniteScrollerPooledItemSpawner::Awake() {
    InfiniteScroller::Awake();
    on(OnItemAdded, [this](int index, Vec3) { AddRow(index); });
    on(OnItemRemoved, &InfiniteScrollerPooledItemSpawner::RemoveRow);
    if (!poolContainer) poolContainer = &contentRect->object();
    if (bottomItem) EndBuffer += bottomItem->size().y;
    if (topItem) ItemInitialOffset = topItem->size().y;
}

void InfiniteScrollerPooledItemSpawner::RefreshScrollItems() {
    InfiniteScroller::RefreshScrollItems();
    if (topItem) HangAt(*topItem, 0);
    if (bottomItem) HangAt(*bottomItem, contentRect->size().y - EndBuffer);
}

SceneObject* InfiniteScrollerPooledItemSpawner::GetItemById(int index) const {
    const auto row = std::ranges::find(_spawnedObjects, index, &Row::index);
    return row == _spawnedObjects.end() ? nullptr : row->object.get();
}

SceneObject& InfiniteScrollerPooledItemSpawner::TakeObject() {
    if (_idleObjects.empty()) {
        // Reserve space for all rows, because jumping to another part of the list recycles them all at once.
        _idleObjects.reserve(_spawnedObjects.size() + 1);
        return spawn(itemTemplate, object().scope(), poolContainer.get());
    }
    SceneObject& item = *_idleObjects.back();
    _idleObjects.pop_back();
    item.setActive(true);
    return item;
}

void InfiniteScrollerPooledItemSpawner::AddRow(int index) {
    SceneObject& item = TakeObject();
    item.name = std::to_string(index);
    HangAt(*item.rectangle(), contentRect->rect().top() - GetItemLocalPosition(index).y);
    _spawnedObjects.insert(std::ranges::upper_bound(_spawnedObjects, index, {}, &Row::index), {index, &item});
    int place = 0;
    for (const Row& row : _spawnedObjects) row.object->setSiblingIndex(place++);
    if (bottomItem) bottomItem->object().setSiblingIndex(place);
    OnObjectAdded(index, item);
}

void InfiniteScrollerPooledItemSpawner::RemoveRow(int index) {
    const auto row = std::ranges::find(_spawnedObjects, index, &Row::index);
    if (row == _spawnedObjects.end()) return;
    row->object->name.clear();
    row->object->setActive(false);
    _idleObjects.push_back(row->object);
    _spawnedObjects.erase(row);
}
