#pragma once
#include "engine/canvas/rectangle.h"

class ScrollView;

// A virtualised list in a scroll view. It sizes the content for all rows, but only reports the rows that scroll into
// and out of view. Row positions refer to the top edge.
class InfiniteScroller : public Component {
public:
    float ItemHeight = 100, ItemSeparation = 0;
    int ItemCount = 0;
    float ItemInitialOffset = 0, EndBuffer = 0;  // padding above the first row and below the last
    virtual void RefreshScrollItems();           // call this after changing the fields above

    void UpdateScrollItems();
    void ClearScrollItems();  // removes all rows; the next update brings them back

    Vec3 GetItemLocalPosition(int index) const;  // returns the row's position in the content
    Vec3 GetItemWorldPosition(int index) const;
    int GetItemFromLocalY(float y) const;  // `y` is relative to the content's top edge, and negative below it

    Event<int, Vec3> OnItemAdded;  // called with the row's index and its world position
    Event<int> OnItemRemoved;

protected:
    void Awake() override;
    void OnEnable() override { RefreshScrollItems(); }

    Ref<ScrollView> scrollRect;
    Ref<Rectangle> contentRect;

private:
    // The range of displayed rows, inclusive. Empty if the end is below the start.
    int _displayedStartIndex = 0, _displayedEndIndex = -1;
};

// Gives each visible row an object, and recycles the object when the row scrolls out of view. The owner fills the
// object in OnObjectAdded. An optional header and footer scroll with the rows.
class InfiniteScrollerPooledItemSpawner : public InfiniteScroller {
public:
    void RefreshScrollItems() override;
    SceneObject* GetItemById(int index) const;  // returns null if the row is out of view

    Event<int, SceneObject&> OnObjectAdded;

protected:
    void Awake() override;

    std::string itemTemplate;
    Ref<Rectangle> topItem, bottomItem;
    Ref<SceneObject> poolContainer;  // the parent of the rows' objects; defaults to the content

private:
    void AddRow(int index);
    void RemoveRow(int index);
    SceneObject& TakeObject();

    struct Row {
        int index;
        Ref<SceneObject> object;
    };
    std::vector<Row> _spawnedObjects;  // from top to bottom
    std::vector<Ref<SceneObject>> _idleObjects;
};
