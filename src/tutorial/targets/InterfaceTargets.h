#pragma once
#include "rewards/ui/cards/CardUI.h"
#include "tutorial/targets/FTUETarget.h"

// A UI element, found by a path of object names such as "HUD/Main/Hire/Button". The path can start at any active
// object, usually a panel or a view above the level. Some derived classes override Search to start at a specific
// object.
class FTUETarget_SceneObject : public FTUETarget {
public:
    SceneObject* GetTargetObject() override { return Search(); }
    std::optional<Vec3> PlaceInLevel() override { return {}; }
    std::string GetFriendlyDisplayName() const override;

protected:
    // Search and Walk return null if the path leads nowhere, and log where it got stuck.
    virtual SceneObject* Search();
    SceneObject* Walk(SceneObject& from);  // the path may begin with the name of `from`

    std::string _targetPath;

private:
    SceneObject* Arrive(SceneObject& reached, size_t walked);
    void Warn(const std::string& stuck);
    std::string _lastWarning;  // prevents a missing target from being logged in each frame
};

// A UI element with a component of type C, at or below the end of the path. Derived classes choose one of these
// components.
template <class C>
class FTUETarget_Component : public FTUETarget_SceneObject {
public:
    virtual C* GetTargetComponent() = 0;
    SceneObject* GetTargetObject() override {
        const C* chosen = GetTargetComponent();
        return chosen ? &chosen->object() : nullptr;
    }

protected:
    std::vector<C*> GetTargetComponents() {  // returns only active components
        const SceneObject* object = Search();
        return object ? object->allBelow<C>(false) : std::vector<C*>();
    }
};

// A card that the player owns: the one with the ID `_cardId` or, if that is empty, the first one.
class FTUETarget_CardUI : public FTUETarget_Component<CardUI> {
public:
    CardUI* GetTargetComponent() override;

protected:
    std::string _cardId;
};
