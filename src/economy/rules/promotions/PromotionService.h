#pragma once

#include "protocol/record/CatalogRecords.h"

namespace hearth {

// Something that the player is asked for once, from a certain level on, and that brings a present: the game then opens
// a page outside.
class PromotionService {
public:
    virtual ~PromotionService() = default;

    // None when there is nothing to be had, or no more.
    Shared<ProductStructure> GetReward() const;
    int RewardCount() const;
    bool IsLevelReached() const;
    // Whether the player can do it now, unasked.
    bool IsButtonAvailable() const;
    // Whether the game may ask by itself: until the player has done it, or has said never.
    bool IsTimeToAsk() const;

    void Start();  // the player does it
    void AskAtNextLevel();
    void NeverAsk();

protected:
    PromotionService(ProductType reward, const char* preference) : reward_(reward), preference_(preference) {}

    virtual int RequiredLevel() const = 0;
    virtual bool IsOver() const { return false; }  // something else has taken its place
    virtual void OpenPage() const = 0;

private:
    bool IsOffered() const;
    void AskFrom(int level);
    void Claim();

    const ProductType reward_;
    const char* const preference_;  // from which level on to ask; Done for never again
};

// To rate the game in its store.
class RateAppService : public PromotionService {
public:
    RateAppService() : PromotionService(ProductType::RateAppReward, "RateAppShowedPrefs3") {}

protected:
    int RequiredLevel() const override;
    void OpenPage() const override;
};

// To look at the makers' other game. Whoever could rate this one isn't asked any more.
class CrossPromoService : public PromotionService {
public:
    CrossPromoService() : PromotionService(ProductType::CrossPromoReward, "CrossPromoShowedPrefs") {}

protected:
    int RequiredLevel() const override;
    bool IsOver() const override;
    void OpenPage() const override;
};

}  // namespace hearth
