#pragma once

namespace hearth {

struct DayFromRegistrationPush;

// Knows for how many days the player has been one, as the server says at log-in.
class RegistrationDayCounter {
public:
    void Init();
    int Day() const;

private:
    void OnDayFromRegistration(const DayFromRegistrationPush& push);
};

}  // namespace hearth
