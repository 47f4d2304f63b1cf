#pragma once
#include <map>

#include "core/types/Rarities.h"
#include "rewards/api/Copies.h"

class CardInstance;
struct ChestLoot;
struct UIShowMultiRewardPopupEvent;

// Counts the copies of cards and Wumbles that the reward screen shows as held while it presents one request. The
// rewards were granted before, so the count begins without them, and each reward that is shown is added.
class DisplayedCopyCounts {
public:
    struct CardGain {
        CardInstance& Card;
        int HeldAfter;
    };
    struct WumbleGain {
        MetaWumbleRarityTypes Rarity;
        int HeldAfter;
        // Whether the Wumble has become active, but the player has not seen that yet. The count is then below zero,
        // because the activation has spent copies.
        bool WasUnowned;
        bool Activates() const { return WasUnowned && HeldAfter >= 0; }
    };

    explicit DisplayedCopyCounts(const UIShowMultiRewardPopupEvent& request);

    // Both functions throw an Error for a card or Wumble that is unknown or not in the request.
    CardGain Add(const CardCopies& copies);
    WumbleGain Add(const MetaWumbleCopies& copies);
    void AddUnseen(const ChestLoot& loot);  // adds copies granted on top, so that later rewards count on from them

    bool ForceMainGame() const { return _forceMainGame; }
    std::string CampaignId() const;  // the campaign that got the rewards; empty for the one being played

private:
    void TakeBack(const CardCopies& copies);
    void TakeBack(const MetaWumbleCopies& copies);
    CardInstance* FindCard(const std::string& id) const;

    struct Wumble {
        MetaWumbleRarityTypes Rarity;
        int Amount;
    };
    bool _forceMainGame;
    std::map<std::string, int> _cards;
    std::map<ElementId, Wumble> _wumbles;
};
