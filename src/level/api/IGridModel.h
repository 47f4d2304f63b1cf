#pragma once

class SceneObject;

// The view of a level object that has a place of its own for its look.
class IGridModel {
public:
    virtual SceneObject* ArtParent() const = 0;  // null: the object itself

protected:
    ~IGridModel() = default;
};
