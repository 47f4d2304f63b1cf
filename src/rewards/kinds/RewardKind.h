#pragma once
#include "engine/base/task.h"
#include "rewards/api/RewardResults.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/ui/RewardLook.h"

class MultiRewardFlowPopup;

// Says how one kind of reward is given, saved, shown and explained. Each kind is one file, in the module of its
// feature, with one object that registers itself (Consumable.cpp is a plain example):
//
//     struct RewardBalloons : NamedReward<"Balloons"> { int Count = 1; FIELDS(Count) };
//     class BalloonsKind : public GrantableRewardKind<RewardBalloons> {
//         void Give(…) const override { publish(GrantBalloonsEvent{reward.Count}); }
//         RewardLook Look(…) const override { return {"balloon", CountText(reward.Count)}; }
//     };
//     const BalloonsKind balloonsKind;
//
// The title of this kind is the text Reward_Balloons. Settings can promise every kind that can be given, and their
// tiles show it.
//
// Kinds have no state; the scope of the level or mini-game has the services that they need.
class RewardKind {
public:
    RewardKind(const RewardKind&) = delete;

    static const RewardKind* Find(RewardTypes type);  // null for a type that is never a reward by itself
    static const RewardKind* Find(std::string_view name);
    static const RewardKind& Of(const RewardData& reward);
    static std::vector<std::string> Names();
    static std::string NameOf(RewardTypes type);        // for messages; names unknown types too
    static bool CanGive(const RewardHolder& promised);  // if false, settings must not promise it
    static std::string FormatAllRewardsForDebugLog(const RewardHolder& reward);  // some lines, for testers

    RewardTypes Type() const { return _type; }
    std::string Name() const;  // the name of the kind in content, saves and messages
    virtual std::shared_ptr<RewardData> Make() const = 0;
    virtual const struct Type& Fields() const = 0;

    // These functions are for giving rewards; see IRewardGrantingService.

    virtual bool IsGrantable() const { return false; }  // if false, the reward is only shown
    virtual bool NeedsLevel() const { return false; }
    virtual RewardResultsList GetResults(std::shared_ptr<const RewardData> reward, const RewardSourcePosition& origin,
                                         Scope& scope) const;  // throws for a kind that is only shown
    virtual bool Publish(RewardResults& results, const RewardGrantOptions& grant,
                         Scope& scope) const;  // true if it was given
    virtual void ReleaseHeld(const RewardResults& results, Scope& scope) const;
    virtual void RevokeGiven(const RewardData& reward) const;
    virtual bool TakesAway(const RewardData& reward) const = 0;

    // These functions are for saving rewards; see SerializeReward.

    virtual SavedRewardFields ValuesOf(RewardData& reward) const = 0;
    virtual std::shared_ptr<RewardResults> MakeStep() const = 0;
    virtual SavedRewardFields ValuesOfStep(RewardResults& step) const = 0;
    void CheckValues(const RewardData& reward, Scope& scope) const;  // throws for unknown names and impossible values

    // These functions are for showing rewards; see RewardLook.h and MultiRewardFlowPopup.

    virtual RewardLook LookOfReward(const RewardData& reward, std::string_view campaign) const = 0;
    virtual LocID TitleOfReward(const RewardData& reward, std::string_view campaign) const = 0;
    virtual LocStruct CaptionOfReward(const RewardData& reward, std::string_view campaign) const = 0;
    virtual bool CanExplainReward(const RewardData& reward) const = 0;
    virtual void ExplainReward(const RewardData& reward, const RewardExplanationRequest& request) const = 0;
    virtual RewardLook LookOfResults(const RewardResults& results) const = 0;
    // Whether the player sees the reward only on the reward screen, and gets it exactly as promised. See UnseenRewards.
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
    RewardLook PlainLook() const;  // the icon of the kind
    LocID PlainTitle() const;      // the text with the key of the kind, such as "Reward_Balloons"
    static LocStruct PlainCaption(const std::string& amount, LocID title);
    static Task<> PlayStep(MultiRewardFlowPopup& screen, std::shared_ptr<const RewardResults> results);
    [[noreturn]] void ThrowWrongResults(const char* wanted) const;

private:
    const RewardTypes _type;
    const char* const _ownName;
};

// A kind of reward that is only shown. The code that shows such a reward makes its results.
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

    // Whether the reward takes something from the player, by a negative amount.
    virtual bool IsTaking(const Reward&) const { return false; }
    // Returns the values that saves and gifts hold for the reward, with their keys: its FIELDS, unless the kind says
    // otherwise.
    virtual SavedRewardFields SavedValues(Reward& reward) const { return ValuesOfFields(typeOf<Reward>(), &reward); }
    // Throws an Error if the reward names something that the game does not have, or asks too much, as texts from
    // outside may do.
    virtual void Check(const Reward&, Scope&) const {}
    // The reward's icon and amount: `Look` as promised, `LookGiven` as given. An empty campaign means the one being
    // played.
    virtual RewardLook Look(const Reward&, std::string_view /*campaign*/) const { return PlainLook(); }
    virtual RewardLook LookGiven(const Results&, const Reward& reward) const { return Look(reward, ""); }
    // The reward's name, such as "Elixir", and its name with the amount, such as "1,200 Elixir".
    virtual LocID Title(const Reward&, std::string_view /*campaign*/) const { return PlainTitle(); }
    virtual LocStruct Caption(const Reward& reward, std::string_view campaign) const {
        return PlainCaption(Look(reward, campaign).Amount, Title(reward, campaign));
    }
    // Whether a popup can tell more of the reward, and how to open that popup. Tiles then have a button for it.
    virtual bool CanExplain(const Reward&) const { return false; }
    virtual void Explain(const Reward&, const RewardExplanationRequest&) const {}
    // The copies of cards and Wumbles that the reward has brought. The reward screen counts them up once more.
    virtual RewardedCopies Collected(const Results&, const Reward&) const { return {}; }
    // The currency that the reward has brought, if any, for reports and screens that do not know the kind.
    virtual std::optional<EarnedCurrency> Earned(const Results&, const Reward&) const { return {}; }
    // Presents the reward on the reward screen, in one of the ways that the screen offers. By default the screen plays
    // the step that its prefab has for this kind, or shows the title and look.
    virtual Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const Results> results) const {
        return PlayStep(screen, std::move(results));
    }
    // Returns one reward for both, if a tile can show them as one, and otherwise null.
    virtual std::shared_ptr<Reward> Sum(const Reward&, const Reward&) const { return {}; }
    // Some lines for testers, which say all that the reward holds.
    virtual std::string Printout(const Reward&) const { return "Unknown Reward Type: " + Name(); }
};

// A kind of reward that the player can be given.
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
    // Works out the results of the reward. Nothing is given yet.
    virtual void Prepare(Results&, const Reward&, const RewardSourcePosition&, Scope&) const {}
    // Gives the reward to the player, through the service that keeps such things. Writes into the results what is
    // decided only now.
    virtual void Give(Results& results, const Reward& reward, const RewardGrantOptions& grant, Scope& scope) const = 0;
    virtual void Release(const Results&, const Reward&, Scope&) const {}  // shows what was held back
    virtual void Revoke(const Reward&) const {}                           // for a purchase that is taken back
};
