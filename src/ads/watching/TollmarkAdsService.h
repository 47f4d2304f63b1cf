#pragma once
#include "ads/api/IAdsService.h"
#include "core/save/data/Record.h"
#include "engine/base/scope.h"

class Preferences;
struct AccountData;

// Plays the videos that pay rewards, and keeps whether the player has removed them. There are none yet: it pays at
// once.
class TollmarkAdsService : public Living, public IAdsService {
public:
    TollmarkAdsService();
    bool HasAdLoaded() const override { return !Refuses; }
    Task<AdResult> PlayAd(std::string) override { co_return AdResult{.rewarded = CheckHasRemovedAds() || !Refuses}; }
    bool CheckHasRemovedAds() const override;
    Task<bool> HasRemovedAds() override;
    void SetRemovedAds(bool areRemoved) override;

    bool Refuses = false;  // for tests

private:
    Inject<Preferences> _preferences;
    Saved<AccountData> _playerAccountData;
};
