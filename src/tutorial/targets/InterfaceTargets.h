#pragma once
#include "rewards/ui/cards/CardUI.h"
#include "tutorial/targets/FTUETarget.h"

// An element of the interface, found by a path of names such as "HUD/Main/Hire/Button". The first name is that of any
// shown object, usually a panel or a view over the level. Derived classes whose path begins at another element override
// Search.
class FTUETarget_SceneObject : public FTUETarget {
public:
    SceneObject* GetTargetObject() override { return Search(); }
    std::optional<Vec3> PlaceInLevel() override { return {}; }
    std::string GetFriendlyDisplayName() const override;

protected:
    // Search and Walk return null when the path leads nowhere; the log tells where it got stuck.
    virtual SceneObject* Search();
    SceneObject* Walk(SceneObject& from);  // the path may begin with the name of `from`

    std::string _targetPath;

private:
    SceneObject* Arrive(SceneObject& reached, size_t walked);
    void Warn(const std::string& stuck);
    std::string _lastWarning;  // keeps a missing target from being logged in each frame
};

// An element with a component C, at or below the end of the path. Derived classes choose one of these components.
template <class C>
class FTUETarget_Component : public FTUETarget_SceneObject {
public:
    virtual C* GetTargetComponent() = 0;
    SceneObject* GetTargetObject() override {
        const C* chosen = GetTargetComponent();
        return chosen ? &chosen->object() : nullptr;
    }

protected:
    std::vector<C*> GetTargetComponents() {  // returns the components that are switched on
        const SceneObject* object = Search();
        return object ? object->allBelow<C>(false) : std::vector<C*>();
    }
};

// A card that the player owns: the card with the id `_cardId` or, if none is given, the first card.
class FTUETarget_CardUI : public FTUETarget_Component<CardUI> {
public:
    CardUI* GetTargetComponent() override;

protected:
    std::string _cardId;
};
