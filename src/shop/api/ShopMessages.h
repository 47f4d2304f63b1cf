#pragma once

struct OfferPurchasedEvent {};

// A chain of offers moves on by one: bought, ticked, gone, and the next one slides in and loses its lock.
struct UIChainOfferClaimedEvent {};
struct UIChainOfferClaimedTickAppearsEvent {};
struct UIChainOfferOfferDisappearsEvent {};
struct UIChainOfferMovesToNewPositionEvent {};
struct UIChainOfferLockAnimatesEvent {};
struct UIChainOfferTapLockedOfferEvent {};
