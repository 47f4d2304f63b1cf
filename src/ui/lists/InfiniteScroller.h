#pragma once
#include "engine/canvas/rectangle.h"

class ScrollView;

// Shows a list of any length in a scroll view. It gives the content the height of all rows, and announces the rows that
// come into the window and leave it. Positions are those of a row's upper edge.
class InfiniteScroller : public Component {
public:
    float ItemHeight = 100, ItemSeparation = 0;
    int ItemCount = 0;
    float ItemInitialOffset = 0, EndBuffer = 0;  // room above the first row and below the last
    virtual void RefreshScrollItems();           // call this after changing the fields above

    void UpdateScrollItems();
    void ClearScrollItems();  // removes all rows; the next update brings them back

    Vec3 GetItemLocalPosition(int index) const;  // returns the row's place in the content
    Vec3 GetItemWorldPosition(int index) const;
    int GetItemFromLocalY(float y) const;  // `y` counts from the content's upper edge, and is negative below it

    Event<int, Vec3> OnItemAdded;  // called with the row's index and its place in the world
    Event<int> OnItemRemoved;

protected:
    void Awake() override;
    void OnEnable() override { RefreshScrollItems(); }

    Ref<ScrollView> scrollRect;
    Ref<Rectangle> contentRect;

private:
    int _displayedStartIndex = 0, _displayedEndIndex = -1;  // no row is shown while the end lies before the start
};

// Gives each row in the window an object. When the row leaves the window, the object is used for another row. The owner
// fills the object in OnObjectAdded. A header and a footer scroll with the rows.
class InfiniteScrollerPooledItemSpawner : public InfiniteScroller {
public:
    void RefreshScrollItems() override;
    SceneObject* GetItemById(int index) const;  // null for a row outside the window

    Event<int, SceneObject&> OnObjectAdded;

protected:
    void Awake() override;

    std::string itemTemplate;
    Ref<Rectangle> topItem, bottomItem;
    Ref<SceneObject> poolContainer;  // the parent of the rows' objects; if none is given, the content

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
