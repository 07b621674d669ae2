#pragma once

#include <set>
#include <vector>

#include "data/resources/CharacterWalkingRange.h"
#include "data/resources/ScreenplayActResource.h"
#include "engine/frame/Routine.h"

namespace hearth {

class IScreenplayContext;

// Switches of an act, by their names or numbers in the table. Those without a word beside them change nothing.
enum class ActFlags : std::int64_t {
    None = 0,
    FireAndForget = 2,  // the next act begins together with this one
    Wait = 4,
    NoFocus = 256,     // the view stays where it is
    ForceFocus = 512,  // the view goes to the quest's place first
    NoRotate = 65536,  // nobody turns to the others
    ForceRotate = 131072,
    DefaultWait = 262144  // long changes are waited for to their end
};
BOOST_DESCRIBE_ENUM(ActFlags, None, FireAndForget, Wait, NoFocus, ForceFocus, NoRotate, ForceRotate, DefaultWait)

// One step of a screenplay, made of a row of the table. A row that makes no sense throws in the constructor.
class ScreenplayAct {
public:
    explicit ScreenplayAct(const ScreenplayActResource& row) : Row(row), flags_(ParseFlags(row.flags)) {}
    virtual ~ScreenplayAct() = default;

    virtual bool IsInstant() const = 0;
    // Whom it brings onto the stage. Everybody else is away as long as the screenplay is played.
    virtual std::vector<CharacterId> Cast() const { return {}; }
    bool Has(ActFlags flag) const { return flags_.contains(flag); }

    // Unknown names are left out.
    static std::set<ActFlags> ParseFlags(std::string_view text);

    const ScreenplayActResource Row;

protected:
    // For its authors: "DelayAct – …".
    void Log(const IScreenplayContext& context, std::string_view text) const;
    void Warn(const IScreenplayContext& context, std::string_view text) const;

private:
    std::string Line(std::string_view text) const;

    std::set<ActFlags> flags_;
};

// The next act follows at once.
class InstantScreenplayAct : public ScreenplayAct {
public:
    using ScreenplayAct::ScreenplayAct;
    bool IsInstant() const override { return true; }
    virtual void Execute(IScreenplayContext& context) = 0;
};

// The next act waits until this one has ended.
class WaitingScreenplayAct : public ScreenplayAct {
public:
    using ScreenplayAct::ScreenplayAct;
    bool IsInstant() const override { return false; }
    virtual Routine Execute(IScreenplayContext& context) = 0;
};

}  // namespace hearth
