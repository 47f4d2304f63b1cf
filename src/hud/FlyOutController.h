#pragma once
#include <map>

#include "core/config/GenericMapping.h"
#include "core/text/LocID.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "hud/FlyOutPool.h"
#include "hud/api/FlyoutTypes.h"
#include "presentation/assets/AssetReference.h"

class Canvas;
class ConfigService;
class FlyOutAmountUI;
class FlyOutUI;

// A burst of icons from where something was collected to where it is counted, and its amount at the start. Places are
// pixels of the screen.
struct Flyout {
    FlyoutTypes Type = FlyoutTypes::Currency;
    std::string AmountText;
    std::string Sprite;
    int IconCount = 0;
    Vec3 Start, End;
    Callback<> OnIconArrived, OnAllArrived;
};

// Shows what flies over the screen. There is one, in the root scope, for the level and the mini-games alike. What
// begins in the level stays behind the panels that open over it.
class FlyOutController : public Component {
public:
    Task<> StartFlyoutAsync(Flyout flyout);  // until all icons have arrived
    int ActiveFlyOutsCount = 0;

    // An amount or a word by itself. Some kinds belong to the level: they show only there, and go when the player
    // leaves it for a screen or popup. Of those, a new one takes the place of one that it would lie on, or that says
    // the same, and sentences keep off the side buttons.
    void ActivateFlyoutAmount(FlyoutTypes type, Vec3 startPosition, const std::string& message, LocID locId = {});
    static bool IsFlyOutTypeSpecial(FlyoutTypes type) { return type >= FlyoutTypes::CoopRace; }
    void ResetFlyouts();  // hides all amounts

    // For whoever moves them himself.
    PooledFlyOut<FlyOutAmountUI> GetFlyoutAmountElement(FlyoutTypes type, Vec3 startPosition);
    PooledFlyOut<FlyOutUI> GetFlyoutSpriteElement(Vec3 startPosition, const std::string& sprite, float radius);

    class Canvas* Canvas() const { return canvas.get(); }
    bool IsLevelSeen() const;                                       // else nothing flies from a place in it
    void ShowInLevel(SceneObject& layer) { _levelLayer = &layer; }  // what begins there

protected:
    void Awake() override;

    Ref<SceneObject> coinParent, amountParent;
    AssetReference flyOutTemplate;
    std::vector<GenericMapping<FlyoutTypes, AssetReference>> allFlyoutTemplates;
    Ref<class Canvas> canvas;

private:
    Task<> FlyIcon(Flyout flyout, int index);
    struct ShownAmount {
        Vec3 Place;
        LocID Word;
        Task<> Display;
    };
    Task<> ShowAmount(FlyoutTypes type, Vec3 startPosition, std::string message, LocID locId);
    void PutInItsLayer(SceneObject& flying, SceneObject& frontLayer) const;
    Vec3 GetRandomRadius(Vec3 startPosition, float radius) const;
    template <class T>
    void Spawn(FlyOutPool<T>& pool, const AssetReference& templateReference, SceneObject& parent, int count);

    FlyOutPool<FlyOutUI> _sprites;
    std::map<std::string, FlyOutPool<FlyOutAmountUI>> _amounts;  // by template
    std::vector<ShownAmount> _shownAmounts, _shownSpecialAmounts;
    Ref<SceneObject> _levelLayer;
    bool _isInLevel = false;
    Inject<ConfigService> _configService;
};
