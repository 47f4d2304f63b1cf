#pragma once
#include <map>

#include "core/types/Rarities.h"
#include "rewards/api/Copies.h"

class CardInstance;
struct ChestLoot;
struct UIShowMultiRewardPopupEvent;

// Tracks how many copies of cards and Wumbles the reward screen shows as owned during one request. The rewards have
// already been granted, so their copies are subtracted first, and added back as each reward is shown.
class DisplayedCopyCounts {
public:
    struct CardGain {
        CardInstance& Card;
        int HeldAfter;
    };
    struct WumbleGain {
        MetaWumbleRarityTypes Rarity;
        int HeldAfter;
        // Whether the Wumble has been activated, but the screen has not shown that yet. Activation spends copies, so
        // the count is negative until then.
        bool WasUnowned;
        bool Activates() const { return WasUnowned && HeldAfter >= 0; }
    };

    explicit DisplayedCopyCounts(const UIShowMultiRewardPopupEvent& request);

    // Both functions throw an Error for a card or Wumble that is unknown or not in the request.
    CardGain Add(const CardCopies& copies);
    WumbleGain Add(const MetaWumbleCopies& copies);
    void AddUnseen(const ChestLoot& loot);  // adds copies that were granted later, such as those of a doubled chest

    bool ForceMainGame() const { return _forceMainGame; }
    std::string CampaignId() const;  // the campaign that received the rewards; empty for the current one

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
