#pragma once

#include <vector>

#include "engine/base/Ref.h"
#include "protocol/ServerResultCode.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

struct TutorialStage;
struct TutorialStageResponse;
class TutorialRunner;
enum class SyncRecoveryStatus : std::int32_t;

// Tells the server which stages are done, so that the tutorial goes on from there on any device. A report can get lost:
// those of the main board are noted on the device first, and stay until the server has named the stage in an answer.
// Until then they count as done here, and are sent again at each start and when the connection comes back.
class TutorialProgressReporter : public Tracked {
public:
    explicit TutorialProgressReporter(const TutorialRunner& runner);

    void SetServerRecords(std::vector<TutorialStageStructure> records) { serverRecords_ = std::move(records); }
    // What the server knows, and what is noted here; this device knows better how a stage ended.
    std::vector<TutorialStageStructure> MergedProgress() const;
    void ResendPending();
    void Report(const TutorialStage& stage);

private:
    std::vector<TutorialStageStructure> ReadPending() const;
    void SendStage(const TutorialStage& stage);
    void OnStageResponse(const TutorialStageResponse& response);
    void OnSyncRecoveryStatus(SyncRecoveryStatus status);

    const TutorialRunner& runner_;
    std::vector<TutorialStageStructure> serverRecords_;
};

}  // namespace hearth
