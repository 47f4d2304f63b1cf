// Bot nodes for cards and Wumbles. The cheapest upgrade is bought first.

#include <algorithm>

#include "collections/wumbles/MagicObstacleActivation.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "debug/autoplayer/AutoPlayerNode.h"
#include "engine/data/content.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardService.h"

namespace {
class AutoPlayerNode_UpgradeCard : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        const std::vector<CardInstance*> ready = _cards->GetUpgradableCards();
        if (ready.empty() || !_unlocks->CheckIsUnlocked(SystemUnlockingTypes::CardsScreen)) return false;
        _card = *std::ranges::min_element(ready, {}, &CardInstance::GetNextUpgradeCostCurrency);
        return true;
    }
    void Act() override { _actions->Upgrade(*_card); }
    double SecondsOfFinger() const override { return WayToAScreen; }

private:
    Inject<CardService> _cards;
    Inject<SystemUnlockingService> _unlocks;
    Ref<const CardInstance> _card;
};

class AutoPlayerNode_UpgradeWumble : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        const std::vector<MetaWumbleInstance*> ready = _wumbles->GetUpgradableWumbles();
        if (ready.empty() || !_unlocks->CheckIsUnlocked(SystemUnlockingTypes::MetaWumbles)) return false;
        _wumble = *std::ranges::min_element(ready, {}, &MetaWumbleInstance::GetNextUpgradeCostCurrency);
        return true;
    }
    void Act() override { _actions->Upgrade(*_wumble); }
    double SecondsOfFinger() const override { return WayToAScreen; }

private:
    Inject<MetaWumbleService> _wumbles;
    Inject<SystemUnlockingService> _unlocks;
    Ref<const MetaWumbleInstance> _wumble;
};

// Rings the bell of a magic obstacle that can be reached and whose Wumble has the required level.
class AutoPlayerNode_RingBell : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        if (_activation->IsRunning() || !_unlocks->CheckIsUnlocked(SystemUnlockingTypes::MetaWumbles)) return false;
        const auto& bells = _bells->MetaObstacles();
        const auto found = std::ranges::find_if(bells, [this](const MetaObstacleInstance& bell) {
            const auto* wumble = _wumbles->GetWumbleInstanceAt(bell.MetaObstacleGridData.MetaObstacleIndex);
            return wumble && _activation->CanActivateObstacle(bell, *wumble);
        });
        _bell = found == bells.end() ? nullptr : &*found;
        return _bell;
    }
    void Act() override { _actions->Ring(*_bell); }

private:
    Inject<MagicObstacleActivation> _activation;
    Inject<MetaObstacleFactory> _bells;
    Inject<MetaWumbleService> _wumbles;
    Inject<SystemUnlockingService> _unlocks;
    const MetaObstacleInstance* _bell = nullptr;  // never dangles: magic obstacles live as long as the level
};
}  // namespace

CONTENT(AutoPlayerNode_UpgradeCard)
CONTENT(AutoPlayerNode_UpgradeWumble)
CONTENT(AutoPlayerNode_RingBell)
