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

// Icons that fly to a counter from the place where something was collected. The amount rises from that place. Places
// are in pixels of the screen.
struct Flyout {
    FlyoutTypes Type = FlyoutTypes::Currency;
    std::string AmountText;
    std::string Sprite;
    int IconCount = 0;
    Vec3 Start, End;
    Callback<> OnIconArrived, OnAllArrived;
};

// Shows the icons and amounts that fly over the screen. The root scope has the only controller, for the level and the
// mini-games alike. Icons and amounts that begin in the level stay behind the panels that open over it.
class FlyOutController : public Component {
public:
    Task<> StartFlyoutAsync(Flyout flyout);  // The task ends when all icons have arrived.
    int ActiveFlyOutsCount = 0;

    // Lets an amount or a word rise, without icons. Special kinds are shown only in the level, and disappear when the
    // player leaves it for a screen or popup. A new special text replaces special texts that it would cover, or that
    // have the same `locId`. A text with a `locId` keeps clear of the side buttons.
    void ActivateFlyoutAmount(FlyoutTypes type, Vec3 startPosition, const std::string& message, LocID locId = {});
    static bool IsFlyOutTypeSpecial(FlyoutTypes type) { return type >= FlyoutTypes::CoopRace; }
    void ResetFlyouts();  // Hides all amounts.

    // These return an element that the caller has to move.
    PooledFlyOut<FlyOutAmountUI> GetFlyoutAmountElement(FlyoutTypes type, Vec3 startPosition);
    PooledFlyOut<FlyOutUI> GetFlyoutSpriteElement(Vec3 startPosition, const std::string& sprite, float radius);

    class Canvas* Canvas() const { return canvas.get(); }
    bool IsLevelSeen() const;  // While this is false, callers start no fly-outs from places in the level.
    // Sets the layer for fly-outs that begin in the level.
    void ShowInLevel(SceneObject& layer) { _levelLayer = &layer; }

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
    void Spawn(FlyOutPool<T>& pool, const AssetReference& prefab, SceneObject& parent, int count);

    FlyOutPool<FlyOutUI> _sprites;
    std::map<std::string, FlyOutPool<FlyOutAmountUI>> _amounts;  // by the address of their prefab
    std::vector<ShownAmount> _shownAmounts, _shownSpecialAmounts;
    Ref<SceneObject> _levelLayer;
    bool _isInLevel = false;
    Inject<ConfigService> _configService;
};
