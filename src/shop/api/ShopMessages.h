#pragma once

struct OfferPurchasedEvent {};
struct IAPPurchasedEvent {  // sent when a real-money purchase is delivered
    float Cost = 0;
};

// These messages mark the steps of the animation after a purchase in a chain offer: the bought offer gets a tick and
// disappears, then the next one slides in and unlocks.

struct UIChainOfferClaimedEvent {};
struct UIChainOfferClaimedTickAppearsEvent {};
struct UIChainOfferOfferDisappearsEvent {};
struct UIChainOfferMovesToNewPositionEvent {};
struct UIChainOfferLockAnimatesEvent {};

struct UIChainOfferTapLockedOfferEvent {};
