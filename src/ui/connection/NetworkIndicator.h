#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Image;
class TweenPlayer;
struct NetworkStateEventArgs;

// A small picture that shows how the connection is: nothing while it is good, yellow while it comes and goes, red when
// it is gone.
class NetworkIndicator : public Component {
    BOOST_DESCRIBE_CLASS(NetworkIndicator, (Component), (), (),
                         (background_, redIcon_, yellowIcon_, redIconAnim_, yellowIconAnim_))

public:
    enum class NetworkStatus : std::int32_t { NORMAL, PERIODIC_PROBLEM, NETWORK_ERROR };
    BOOST_DESCRIBE_NESTED_ENUM(NetworkStatus, NORMAL, PERIODIC_PROBLEM, NETWORK_ERROR)

    void InitByStatus(NetworkStatus status);

protected:
    void OnFirstActive() override;

private:
    void OnStateChanged(NetworkStateEventArgs state);

    Ref<Image> background_, redIcon_, yellowIcon_;
    Ref<TweenPlayer> redIconAnim_, yellowIconAnim_;
};

}  // namespace hearth
