#pragma once

class SceneObject;

// The view of a level object.
class IGridModel {
public:
    // Returns the child that holds the object's look; null if the object itself holds it.
    virtual SceneObject* ArtParent() const = 0;

protected:
    ~IGridModel() = default;
};
