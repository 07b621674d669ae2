#pragma once

#include <memory>
#include <vector>

namespace hearth {

// The number of one currency in the top bar: what the player has, less what is still on its way there. So whatever
// flies, lands or is spent meanwhile, and in whatever order, it never shows more than there is.
class CurrencyCounter {
public:
    // Pictures that bring an amount.
    struct Flight {
        int left = 0;  // what of it isn't shown yet
        bool endsHold = false;
    };

    int Shown() const { return shown_; }
    void Refresh(int balance);

    // What the player gains from now on waits for the flights that are to come. It ends with the last of them.
    void Hold();
    void Release() { isHeld_ = false, reserved_ = 0; }
    bool IsHeld() const { return isHeld_; }

    // The player has so much already that will fly here later: the next flights bring it.
    void Reserve(int amount) { reserved_ += amount; }

    // What the player has, but neither sees nor has coming.
    int Missing(int balance) const { return balance - shown_ - Coming(); }
    // What is shown already doesn't come again.
    std::shared_ptr<Flight> SetOut(int amount, int balance);
    void Land(Flight& flight, int share, int balance);
    void End(const std::shared_ptr<Flight>& flight, int balance);
    // What they bring is gone again, such as the stars of a sale that was taken back.
    void ForgetFlights();

private:
    int Coming() const;

    int shown_ = 0;
    bool isHeld_ = false;
    int most_ = 0;  // to be shown while it is held
    int reserved_ = 0;
    std::vector<std::shared_ptr<Flight>> flights_;
};

}  // namespace hearth
