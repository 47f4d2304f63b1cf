#include "shop/purchases/PendingPurchaseQueue.h"

#include <utility>

#include "core/util/ClassName.h"
#include "core/util/SavePreferences.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/storage/preferences.h"
#include "rewards/kinds/RewardKind.h"
#include "shop/purchases/IAPData.h"

static Json parseOrThrow(std::string_view text) {
    Json json;
    if (std::string error; !Json::parse(text, json, error)) throw Error(error);
    return json;
}

static std::string classOfReward(const RewardData& reward) { return ClassName(typeid(reward)); }

static std::string writeGrantedRewards(const std::vector<RewardHolder>& rewards) {
    Json list = Json::list();
    for (const RewardHolder& reward : rewards) {
        if (!reward.RewardData) continue;
        Json holder = toJson(reward);
        holder.find("RewardData")->set("$type", classOfReward(*reward.RewardData));
        list.add(Json::object()).set("RewardHolder", std::move(holder));
    }
    return list.write();
}

// Parses the rewards of a grant. Throws if a reward is invalid, or if its stored class name does not match its type.
static std::vector<RewardHolder> readGrantedRewards(const std::string& text) {
    std::vector<RewardHolder> rewards;
    if (text.find_first_not_of(" \t\r\n") == text.npos) return rewards;
    const Json list = parseOrThrow(text);
    for (const Json& stored : list.items()) {
        RewardHolder& reward = rewards.emplace_back();
        if (!fromJson(reward, stored["RewardHolder"], {"A pending grant", false}) || !reward.RewardData)
            throw Error("A reward cannot be read");
        const Json& named = stored["RewardHolder"]["RewardData"]["$type"];
        if (!named.isNull() && named.asText() != classOfReward(*reward.RewardData))
            throw Error("'{}' is not the class of this reward", named.asText());
    }
    return rewards;
}

template <class Kind>
static Kind readQueued(const Json& stored) {
    Kind event;
    if (!stored.isObject() || !fromJson(event, stored, {PendingPurchaseQueue::PENDING_EVENTS, false}))
        throw Error("An entry cannot be read");
    return event;
}

static IAPQueuedEvent readQueuedEvent(const Json& stored) {
    IAPQueuedEvent event{.IsFromThisRun = false};
    switch (const int64_t type = stored["Type"].isNull() ? 0 : stored["Type"].asInteger(-1)) {
        case 0: event.Data = readQueued<IAPPurchaseEvent>(stored); break;
        case 1:
            event.Data.emplace<IAPGrantEvent>(readQueued<IAPGrantEvent>(stored)).Rewards =
                readGrantedRewards(stored["RewardData"].asText());
            break;
        case 2: event.Data = readQueued<IAPRevokeEvent>(stored); break;
        default: throw Error("Unable to deserialise '{}', unknown type value", type);
    }
    return event;
}

std::string IAPQueuedEvent::ToString() const {
    if (const auto* purchase = std::get_if<IAPPurchaseEvent>(&Data)) return "Purchase " + purchase->IapID;
    if (const auto* revoke = std::get_if<IAPRevokeEvent>(&Data)) return "[Revoke] " + revoke->ProductId;
    std::string names;
    for (const RewardHolder& reward : std::get<IAPGrantEvent>(Data).Rewards)
        names += (names.empty() ? "" : ", ") + RewardKind::NameOf(reward.RewardType);
    return format("[Grant] {} - {}", IsFromThisRun ? "Primary" : "Secondary", names);
}

void IAPPurchaseEvent::Report(const IAPData& iapData, const StorePurchaseResult& result) const {
    const std::optional<StoreOrder>& order = result.Order;
    publish(TransactionAnalyticEvent{
        .TransactionClassification = TransactionClassificationType,
        .TransactionID = order ? order->OrderId : "Null",
        .TransactionMethod = TransactionMethodTypes::SINK,
        .TransactionCategory = order ? TransactionCategoryTypes::HARD : TransactionCategoryTypes::FAILEDIAP,
        .ProductDetails = {.ProductRef = StoreProductRef{iapData.ProductId()},
                           .IAPData = &iapData,
                           .PriceCurrencyCode = order ? order->CurrencyCode : "",
                           .ForcedPurchaseType = OfferPurchaseTypes::IAP},
        .ProductParameters = ProductParameters,
        .FailedReason = result.Error});
}

PendingPurchaseQueue::PendingPurchaseQueue() {
    if (!_preferences->has(PENDING_EVENTS)) return;
    const std::string text = _preferences->getText(PENDING_EVENTS);
    bool isDamaged = false;
    const auto attempt = [&](auto read) {
        try {
            read();
        } catch (const Error& error) {
            logError("The pending purchases cannot all be read: {}", error.what());
            isDamaged = true;
        }
    };
    Json stored;
    attempt([&] {
        stored = parseOrThrow(text);
        if (!stored.isList()) throw Error("They are no list");
    });
    for (const Json& each : std::as_const(stored).items())
        attempt([&] { _entries.push_back(std::make_shared<IAPQueuedEvent>(readQueuedEvent(each))); });
    if (!isDamaged) return;
    _preferences->setText(UNREADABLE_COPY, text);
    SavePendingEvents();
}

PendingPurchaseQueue::Entry PendingPurchaseQueue::Add(IAPQueuedEvent event) {
    _entries.push_back(std::make_shared<IAPQueuedEvent>(std::move(event)));
    SavePendingEvents();
    return _entries.back();
}

void PendingPurchaseQueue::Remove(const Entry& entry) {
    if (std::erase(_entries, Entry(entry))) SavePendingEvents();  // a copy, as `entry` may be an element of _entries
}

void PendingPurchaseQueue::SavePendingEvents() {
    Json list = Json::list();
    for (const Entry& entry : _entries) {
        Json& stored = list.add(std::visit([](const auto& event) { return toJson(event); }, entry->Data));
        stored.set("Type", entry->Data.index());
        if (const auto* grant = std::get_if<IAPGrantEvent>(&entry->Data))
            stored.set("RewardData", writeGrantedRewards(grant->Rewards));
    }
    _preferences->setText(PENDING_EVENTS, list.write());
    SavePreferences(*_preferences);
}
