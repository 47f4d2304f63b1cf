#pragma once
#include "engine/base/task.h"
#include "rewards/api/RewardResults.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/ui/RewardLook.h"

class MultiRewardFlowPopup;

// All that makes one kind of reward what it is: what it comes to, how it is given, saved, shown and explained. Each
// kind is one file, in the room of its feature, with one object that registers itself (Consumable.cpp is a plain
// example):
//
//     struct RewardBalloons : NamedReward<"Balloons"> { int Count = 1; FIELDS(Count) };
//     class BalloonsKind : public RewardKindOf<RewardBalloons> {
//         void Give(…) const override { publish(GrantBalloonsEvent{reward.Count}); }
//         RewardLook Look(…) const override { return {"balloon", CountText(reward.Count)}; }
//     };
//     const BalloonsKind balloonsKind;
//
// Its title is the text Reward_Balloons. Settings that promise rewards take every kind that can be given, and their
// tiles show it.
//
// Kinds have no state; the scope of the level or mini-game has the services that they need.
class RewardKind {
public:
    RewardKind(const RewardKind&) = delete;

    static const RewardKind* Find(RewardTypes type);  // null for one that is never a reward by itself
    static const RewardKind* Find(std::string_view name);
    static const RewardKind& Of(const RewardData& reward);
    static std::vector<std::string> Names();
    static std::string NameOf(RewardTypes type);        // for messages: also of what is no kind
    static bool CanGive(const RewardHolder& promised);  // else settings that promise it are wrong
    static std::string FormatAllRewardsForDebugLog(const RewardHolder& reward);  // some lines, for testers

    RewardTypes Type() const { return _type; }
    std::string Name() const;  // in content, saves and messages
    virtual std::shared_ptr<RewardData> Make() const = 0;
    virtual const struct Type& Fields() const = 0;

    // Giving. See IRewardGrantingService.
    virtual bool IsGiven() const { return false; }  // else it is only shown
    virtual bool NeedsLevel() const { return false; }
    virtual RewardResultsList GetResults(std::shared_ptr<const RewardData> reward, const RewardOrigin& origin,
                                         Scope& scope) const;  // throws unless it can be given
    virtual bool Publish(RewardResults& results, const RewardGrant& grant, Scope& scope) const;  // whether it gave
    virtual void ReleaseHeld(const RewardResults& results, Scope& scope) const;
    virtual void RevokeGiven(const RewardData& reward) const;
    virtual bool TakesAway(const RewardData& reward) const = 0;

    // Saving. See SerializeReward.
    virtual SavedRewardValues ValuesOf(RewardData& reward) const = 0;
    virtual std::shared_ptr<RewardResults> MakeStep() const = 0;
    virtual SavedRewardValues ValuesOfStep(RewardResults& step) const = 0;
    void CheckValues(const RewardData& reward, Scope& scope) const;  // throws for what nobody knows or can be given

    // Showing. See RewardLook.h and MultiRewardFlowPopup.
    virtual RewardLook LookOfReward(const RewardData& reward, std::string_view campaign) const = 0;
    virtual LocID TitleOfReward(const RewardData& reward, std::string_view campaign) const = 0;
    virtual LocStruct CaptionOfReward(const RewardData& reward, std::string_view campaign) const = 0;
    virtual bool CanExplainReward(const RewardData& reward) const = 0;
    virtual void ExplainReward(const RewardData& reward, const RewardAsker& asker) const = 0;
    virtual RewardLook LookOfResults(const RewardResults& results) const = 0;
    // What comes as it was promised, and only the reward screen tells of. See UnseenRewards.
    virtual bool IsSeenOnlyOnScreen() const { return false; }
    virtual CollectedCopies CopiesIn(const RewardResults& results) const = 0;
    virtual std::optional<EarnedCurrency> CurrencyIn(const RewardResults& results) const = 0;
    virtual Task<> Present(MultiRewardFlowPopup& screen, std::shared_ptr<const RewardResults> results) const = 0;
    virtual std::shared_ptr<const RewardData> SumOf(const RewardData& one, const RewardData& other) const = 0;
    virtual std::string PrintoutOfReward(const RewardData& reward) const = 0;

protected:
    RewardKind(RewardTypes type, const char* ownName);
    ~RewardKind() = default;
    virtual void CheckNames(const RewardData& reward, Scope& scope) const = 0;
    RewardLook PlainLook() const;  // the icon of the kind
    LocID PlainTitle() const;      // Reward_ and its name
    static LocStruct PlainCaption(const std::string& amount, LocID title);
    static Task<> PlayStep(MultiRewardFlowPopup& screen, std::shared_ptr<const RewardResults> results);
    [[noreturn]] void ThrowWrongResults(const char* wanted) const;

private:
    const RewardTypes _type;
    const char* const _ownName;
};

// A kind that is only shown. Whoever shows it makes its results.
template <class Reward, class Results = RewardResults>
class ShownRewardKind : public RewardKind {
public:
    ShownRewardKind() : RewardKind(Reward::KIND, Reward::OWN_NAME) {}

    std::shared_ptr<RewardData> Make() const final { return std::make_shared<Reward>(); }
    const struct Type& Fields() const final { return typeOf<Reward>(); }
    bool TakesAway(const RewardData& reward) const final { return IsTaking(Typed(reward)); }
    SavedRewardValues ValuesOf(RewardData& reward) const final { return SavedValues(dynamic_cast<Reward&>(reward)); }
    std::shared_ptr<RewardResults> MakeStep() const final { return MakeResults<Results>(Make()); }
    SavedRewardValues ValuesOfStep(RewardResults& step) const final {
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
    void ExplainReward(const RewardData& reward, const RewardAsker& asker) const final {
        Explain(Typed(reward), asker);
    }
    RewardLook LookOfResults(const RewardResults& results) const final {
        const auto* own = dynamic_cast<const Results*>(&results);
        return own ? LookGiven(*own, Typed(*results.RewardGiven)) : Look(Typed(*results.RewardGiven), "");
    }
    CollectedCopies CopiesIn(const RewardResults& results) const final {
        const auto* own = dynamic_cast<const Results*>(&results);
        return own ? Collected(*own, Typed(*results.RewardGiven)) : CollectedCopies();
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

    // It takes something from the player, by a negative amount.
    virtual bool IsTaking(const Reward&) const { return false; }
    // Its values, under keys that saves and gifts rely on: its FIELDS, or others like {{"Amount", reward.Count}}.
    virtual SavedRewardValues SavedValues(Reward& reward) const { return ValuesOfFields(typeOf<Reward>(), &reward); }
    // Texts from outside may name anything. Throws an Error for what the game does not have.
    virtual void Check(const Reward&, Scope&) const {}
    // Its icon and amount: as it is promised, in a campaign or the one being played, and what it came to.
    virtual RewardLook Look(const Reward&, std::string_view /*campaign*/) const { return PlainLook(); }
    virtual RewardLook LookGiven(const Results&, const Reward& reward) const { return Look(reward, ""); }
    // What it is called, "Elixir", and that with its amount, "1,200 Elixir".
    virtual LocID Title(const Reward&, std::string_view /*campaign*/) const { return PlainTitle(); }
    virtual LocStruct Caption(const Reward& reward, std::string_view campaign) const {
        return PlainCaption(Look(reward, campaign).Amount, Title(reward, campaign));
    }
    // A popup that tells more of it, if there is one: tiles have a button for that.
    virtual bool CanExplain(const Reward&) const { return false; }
    virtual void Explain(const Reward&, const RewardAsker&) const {}
    // The cards and Wumbles that it came to. The reward screen counts them up once more.
    virtual CollectedCopies Collected(const Results&, const Reward&) const { return {}; }
    // The currency that it came to, for who reports or shows any of them.
    virtual std::optional<EarnedCurrency> Earned(const Results&, const Reward&) const { return {}; }
    // On the reward screen: one of the screen's own ways. Without one, it plays the step that its template has for this
    // kind, or shows the title and look.
    virtual Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const Results> results) const {
        return PlayStep(screen, std::move(results));
    }
    // Both as one, if a tile can show them together.
    virtual std::shared_ptr<Reward> Sum(const Reward&, const Reward&) const { return {}; }
    // Some lines for testers, which say all that it holds.
    virtual std::string Printout(const Reward&) const { return "Unknown Reward Type: " + Name(); }
};

// A kind that is given.
template <class Reward, class Results = RewardResults>
class RewardKindOf : public ShownRewardKind<Reward, Results> {
public:
    bool IsGiven() const final { return true; }
    RewardResultsList GetResults(std::shared_ptr<const RewardData> reward, const RewardOrigin& origin,
                                 Scope& scope) const override {
        const auto results = MakeResults<Results>(std::move(reward));
        Prepare(*results, this->Typed(*results->RewardGiven), origin, scope);
        return {results};
    }
    bool Publish(RewardResults& results, const RewardGrant& grant, Scope& scope) const final {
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
    // Works out what it comes to. Nothing is given yet.
    virtual void Prepare(Results&, const Reward&, const RewardOrigin&, Scope&) const {}
    // Makes it the player's, by a message to its owner. What is only known now goes into the results.
    virtual void Give(Results& results, const Reward& reward, const RewardGrant& grant, Scope& scope) const = 0;
    virtual void Release(const Results&, const Reward&, Scope&) const {}  // shows what was held back
    virtual void Revoke(const Reward&) const {}                           // its purchase was taken back
};
