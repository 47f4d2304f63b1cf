#pragma once
#include "engine/base/task.h"
#include "rewards/api/RewardResults.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/ui/RewardLook.h"

class MultiRewardFlowPopup;

// Defines how one kind of reward is granted, saved, shown and explained. Each kind is defined in the module of its
// feature, with one global object that registers itself. Consumable.cpp is a simple example.
//
//     struct RewardBalloons : NamedReward<"Balloons"> { int Count = 1; FIELDS(Count) };
//     class BalloonsKind : public GrantableRewardKind<RewardBalloons> {
//         void Give(…) const override { publish(GrantBalloonsEvent{reward.Count}); }
//         RewardLook Look(…) const override { return {"balloon", CountText(reward.Count)}; }  // RewardIcons.h
//     };
//     const BalloonsKind balloonsKind;
//
// The title of this kind is the localised text with the key Reward_Balloons. Offers, the battle pass, event flags and
// gifts can contain this reward, and the UI shows it without further code.
//
// Kinds are stateless. They get the services that they need from the scope of the level or mini-game.
class RewardKind {
public:
    RewardKind(const RewardKind&) = delete;

    static const RewardKind* Find(RewardTypes type);  // null if no kind is registered for this type
    static const RewardKind* Find(std::string_view name);
    static const RewardKind& Of(const RewardData& reward);
    static std::vector<std::string> Names();
    static std::string NameOf(RewardTypes type);        // like Name(), but also works for unregistered types
    static bool CanGive(const RewardHolder& promised);  // returns whether there is a reward that can be granted
    static std::string FormatAllRewardsForDebugLog(const RewardHolder& reward);  // multi-line debug description

    RewardTypes Type() const { return _type; }
    std::string Name() const;  // the kind's name in content, saves and logs
    virtual std::shared_ptr<RewardData> Make() const = 0;
    virtual const struct Type& Fields() const = 0;

    // These functions are for granting rewards; see IRewardGrantingService.

    virtual bool IsGrantable() const { return false; }  // if false, the reward is display-only
    virtual bool NeedsLevel() const { return false; }
    virtual RewardResultsList GetResults(std::shared_ptr<const RewardData> reward, const RewardSourcePosition& origin,
                                         Scope& scope) const;  // throws for display-only rewards
    virtual bool Publish(RewardResults& results, const RewardGrantOptions& grant,
                         Scope& scope) const;  // returns whether the game must be saved afterwards
    virtual void ReleaseHeld(const RewardResults& results, Scope& scope) const;
    virtual void RevokeGiven(const RewardData& reward) const;
    virtual bool TakesAway(const RewardData& reward) const = 0;

    // These functions are for saving rewards; see SerializeReward.

    virtual SavedRewardFields ValuesOf(RewardData& reward) const = 0;
    virtual std::shared_ptr<RewardResults> MakeStep() const = 0;
    virtual SavedRewardFields ValuesOfStep(RewardResults& step) const = 0;
    void CheckValues(const RewardData& reward, Scope& scope) const;  // throws for unknown IDs and invalid values

    // These functions are for showing rewards; see RewardLook.h and MultiRewardFlowPopup.

    virtual RewardLook LookOfReward(const RewardData& reward, std::string_view campaign) const = 0;
    virtual LocID TitleOfReward(const RewardData& reward, std::string_view campaign) const = 0;
    virtual LocStruct CaptionOfReward(const RewardData& reward, std::string_view campaign) const = 0;
    virtual bool CanExplainReward(const RewardData& reward) const = 0;
    virtual void ExplainReward(const RewardData& reward, const RewardExplanationRequest& request) const = 0;
    virtual RewardLook LookOfResults(const RewardResults& results) const = 0;
    // Returns whether the player sees this reward only on the reward screen, so that UnseenRewards must save it until
    // then. Chests, items, currency, cards and Wumbles are saved anyway, so their kinds need not override this.
    virtual bool IsSeenOnlyOnScreen() const { return false; }
    virtual RewardedCopies CopiesIn(const RewardResults& results) const = 0;
    virtual std::optional<EarnedCurrency> CurrencyIn(const RewardResults& results) const = 0;
    virtual Task<> Present(MultiRewardFlowPopup& screen, std::shared_ptr<const RewardResults> results) const = 0;
    virtual std::shared_ptr<const RewardData> SumOf(const RewardData& one, const RewardData& other) const = 0;
    virtual std::string PrintoutOfReward(const RewardData& reward) const = 0;

protected:
    RewardKind(RewardTypes type, const char* ownName);
    ~RewardKind() = default;
    virtual void CheckNames(const RewardData& reward, Scope& scope) const = 0;
    RewardLook PlainLook() const;  // the kind's icon, without an amount
    LocID PlainTitle() const;      // the localised title, with a key such as "Reward_Balloons"
    static LocStruct PlainCaption(const std::string& amount, LocID title);
    static Task<> PlayStep(MultiRewardFlowPopup& screen, std::shared_ptr<const RewardResults> results);
    [[noreturn]] void ThrowWrongResults(const char* wanted) const;

private:
    const RewardTypes _type;
    const char* const _ownName;
};

// A kind of reward that is display-only, unless it derives from GrantableRewardKind. The code that shows a display-only
// reward also creates its results.
template <class Reward, class Results = RewardResults>
class DisplayableRewardKind : public RewardKind {
public:
    DisplayableRewardKind() : RewardKind(Reward::KIND, Reward::OWN_NAME) {}

    std::shared_ptr<RewardData> Make() const final { return std::make_shared<Reward>(); }
    const struct Type& Fields() const final { return typeOf<Reward>(); }
    bool TakesAway(const RewardData& reward) const final { return IsTaking(Typed(reward)); }
    SavedRewardFields ValuesOf(RewardData& reward) const final { return SavedValues(dynamic_cast<Reward&>(reward)); }
    std::shared_ptr<RewardResults> MakeStep() const final { return MakeResults<Results>(Make()); }
    SavedRewardFields ValuesOfStep(RewardResults& step) const final {
        if constexpr (HasFields<Results>) return ValuesOfFields(typeOf<Results>(), &dynamic_cast<Results&>(step));
        return {};
    }
    void CheckNames(const RewardData& reward, Scope& scope) const final { Check(Typed(reward), scope); }
    RewardLook LookOfReward(const RewardData& reward, std::string_view campaign) const final {
        return Look(Typed(reward), campaign);
    }
    LocID TitleOfReward(const RewardData& reward, std::string_view campaign) const final {
        return Title(Typed(reward), campaign);
    }
    LocStruct CaptionOfReward(const RewardData& reward, std::string_view campaign) const final {
        return Caption(Typed(reward), campaign);
    }
    bool CanExplainReward(const RewardData& reward) const final { return CanExplain(Typed(reward)); }
    void ExplainReward(const RewardData& reward, const RewardExplanationRequest& request) const final {
        Explain(Typed(reward), request);
    }
    RewardLook LookOfResults(const RewardResults& results) const final {
        const auto* own = dynamic_cast<const Results*>(&results);
        return own ? LookGiven(*own, Typed(*results.RewardGiven)) : Look(Typed(*results.RewardGiven), "");
    }
    RewardedCopies CopiesIn(const RewardResults& results) const final {
        const auto* own = dynamic_cast<const Results*>(&results);
        return own ? Collected(*own, Typed(*results.RewardGiven)) : RewardedCopies();
    }
    std::optional<EarnedCurrency> CurrencyIn(const RewardResults& results) const final {
        const auto* own = dynamic_cast<const Results*>(&results);
        return own ? Earned(*own, Typed(*results.RewardGiven)) : std::nullopt;
    }
    Task<> Present(MultiRewardFlowPopup& screen, std::shared_ptr<const RewardResults> results) const final {
        auto own = std::dynamic_pointer_cast<const Results>(results);
        if (!own) ThrowWrongResults(typeName<Results>());
        return Show(screen, std::move(own));
    }
    std::shared_ptr<const RewardData> SumOf(const RewardData& one, const RewardData& other) const final {
        return Sum(Typed(one), Typed(other));
    }
    std::string PrintoutOfReward(const RewardData& reward) const final { return Printout(Typed(reward)); }

protected:
    static const Reward& Typed(const RewardData& reward) { return *RewardAs<Reward>(&reward); }

    // Returns whether the reward has a negative amount, and so takes something from the player.
    virtual bool IsTaking(const Reward&) const { return false; }
    // Returns the values that are serialised for this reward, with their keys. By default, these are its FIELDS.
    virtual SavedRewardFields SavedValues(Reward& reward) const { return ValuesOfFields(typeOf<Reward>(), &reward); }
    // Validates a reward from a save or a gift. Throws an Error if it refers to something that does not exist, or if
    // its amount is too large.
    virtual void Check(const Reward&, Scope&) const {}
    // These functions return the reward's icon and amount: `Look` before the reward is granted, `LookGiven` afterwards.
    // An empty campaign means the current one.
    virtual RewardLook Look(const Reward&, std::string_view /*campaign*/) const { return PlainLook(); }
    virtual RewardLook LookGiven(const Results&, const Reward& reward) const { return Look(reward, ""); }
    // `Title` returns the reward's name, such as "Elixir". `Caption` usually adds the amount, as in "1,200 Elixir".
    virtual LocID Title(const Reward&, std::string_view /*campaign*/) const { return PlainTitle(); }
    virtual LocStruct Caption(const Reward& reward, std::string_view campaign) const {
        return PlainCaption(Look(reward, campaign).Amount, Title(reward, campaign));
    }
    // `CanExplain` returns whether there is a popup with more information about the reward, and `Explain` opens it.
    // Many reward tiles have a button that opens this popup.
    virtual bool CanExplain(const Reward&) const { return false; }
    virtual void Explain(const Reward&, const RewardExplanationRequest&) const {}
    // Returns the card and Wumble copies that the player got from the reward, for example for the reward screen's
    // counters.
    virtual RewardedCopies Collected(const Results&, const Reward&) const { return {}; }
    // Returns the currency that the player got from the reward, if any. Used by code that does not know this kind of
    // reward.
    virtual std::optional<EarnedCurrency> Earned(const Results&, const Reward&) const { return {}; }
    // Presents the reward on the reward screen. By default, plays the step that the screen's prefab has for this kind.
    // If there is none, shows the reward's title, icon and amount, or throws an Error if the reward is display-only.
    virtual Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const Results> results) const {
        return PlayStep(screen, std::move(results));
    }
    // Merges two rewards into one that a single tile can show. Returns null if they cannot be merged.
    virtual std::shared_ptr<Reward> Sum(const Reward&, const Reward&) const { return {}; }
    // Returns a multi-line description of the reward for debugging.
    virtual std::string Printout(const Reward&) const { return "Unknown Reward Type: " + Name(); }
};

// Base class for kinds of reward that can be granted. A subclass only has to implement `Give`.
template <class Reward, class Results = RewardResults>
class GrantableRewardKind : public DisplayableRewardKind<Reward, Results> {
public:
    bool IsGrantable() const final { return true; }
    RewardResultsList GetResults(std::shared_ptr<const RewardData> reward, const RewardSourcePosition& origin,
                                 Scope& scope) const override {
        const auto results = MakeResults<Results>(std::move(reward));
        Prepare(*results, this->Typed(*results->RewardGiven), origin, scope);
        return {results};
    }
    bool Publish(RewardResults& results, const RewardGrantOptions& grant, Scope& scope) const final {
        auto* own = dynamic_cast<Results*>(&results);
        if (!own) this->ThrowWrongResults(typeName<Results>());
        Give(*own, this->Typed(*results.RewardGiven), grant, scope);
        return true;
    }
    void ReleaseHeld(const RewardResults& results, Scope& scope) const final {
        if (const auto* own = dynamic_cast<const Results*>(&results))
            Release(*own, this->Typed(*results.RewardGiven), scope);
    }
    void RevokeGiven(const RewardData& reward) const final { Revoke(this->Typed(reward)); }

protected:
    // Fills in the results of the reward. Nothing is granted yet.
    virtual void Prepare(Results&, const Reward&, const RewardSourcePosition&, Scope&) const {}
    // Grants the reward through the responsible service. Values that are only decided now, such as a random card, are
    // written to `results`.
    virtual void Give(Results& results, const Reward& reward, const RewardGrantOptions& grant, Scope& scope) const = 0;
    virtual void Release(const Results&, const Reward&, Scope&) const {}  // shows a reward that was held back
    virtual void Revoke(const Reward&) const {}                           // called when a purchase is revoked
};
