/*
 * Carries finished stages to the server, and keeps those of the main board as notes in the
 * preferences until an answer names them. Report writes the note and then sends; a good answer
 * replaces the known records and deletes the notes it covers. MergedProgress lays the remaining
 * notes over the server's records, and ResendPending sends them again. Both go through the stages
 * of the runner's script, so that has to be set first.
 */
#include "story/tutorial/rules/TutorialProgressReporter.h"

#include <algorithm>
#include <cctype>

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/sync/GameServerClient.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/base/Log.h"
#include "engine/record/LogText.h"
#include "engine/system/Preferences.h"
#include "net/NetworkMonitor.h"
#include "notices/MessageBoxService.h"
#include "protocol/message/SyncMessages.h"
#include "story/tutorial/rules/TutorialRunner.h"

namespace hearth {

namespace {

// Writing, reading and deleting share this key. With another format, notes already stored on a
// device would no longer be found.
std::string PendingKey(int stageId) {
    return Format("TutorialStage_HF_{0}", stageId);
}

void DeletePending(int stageId) {
    Preferences::Get().Delete(PendingKey(stageId));
}

// What stands behind "-user" or "-skip" in a note, up to the next such word.
std::string_view Value(std::string_view note, std::string_view flag) {
    const std::size_t begin = note.find(flag);
    if (begin == std::string_view::npos) return {};
    note.remove_prefix(begin + flag.size());
    // A dash counts as the next flag only before a letter, so in "-user -5 -skip True" the user is
    // -5. The cast is needed because isalpha is undefined for negative characters.
    for (std::size_t i = 0; i + 1 < note.size(); ++i)
        if (note[i] == '-' && std::isalpha(static_cast<unsigned char>(note[i + 1]))) return Trim(note.substr(0, i));
    return Trim(note);
}

// 0 stands for a missing or unreadable number. ReadPending then deletes the note, unless the
// player's id is 0 too.
int ParseUser(std::string_view note) {
    return ParseInt(Value(note, "-user")).value_or(0);
}

bool ParseSkip(std::string_view note) {
    return EqualsIgnoreCase(Value(note, "-skip"), "True");
}

}  // namespace

TutorialProgressReporter::TutorialProgressReporter(const TutorialRunner& runner) : runner_(runner) {
    GameRegister::Get<ProgressSyncService>().RecoverStatusChanged.Add(this,
                                                                      &TutorialProgressReporter::OnSyncRecoveryStatus);
}

void TutorialProgressReporter::Report(const TutorialStage& stage) {
    if (runner_.BoardId() == 0) {
        const int player = GameRegister::Get<PlayerProfile>().Id();
        // Saved before sending, because SendStage gives up silently while the server is out of
        // reach. The note is then all that is left of the report.
        Preferences::Get().SetText(PendingKey(stage.id), Format("-user {0} -skip {1}", player, stage.Skipped));
        Preferences::Get().Save();
    }
    SendStage(stage);
}

// Nothing is queued here. The note brings back a stage of the main board later; one of another
// board has no note and is not sent again.
void TutorialProgressReporter::SendStage(const TutorialStage& stage) {
    if (!GameRegister::Get<NetworkMonitor>().IsServerReachable()) return;
    const auto request = MakeShared<TutorialStageRequest>();
    request->quiet = true;
    request->boardId = runner_.BoardId();
    request->tutorialStage = stage.id;
    request->stageOutcomes = stage.GetOutcomes();
    GameRegister::Get<GameServerClient>().Send<TutorialStageResponse>(
        request, {this, &TutorialProgressReporter::OnStageResponse});
}

void TutorialProgressReporter::OnStageResponse(const TutorialStageResponse& response) {
    if (response.IsOk()) {
        // The answer replaces the whole list, and clears the notes of all stages in it, not just
        // of the one that was sent.
        serverRecords_ = response.tutorialStages;
        for (const TutorialStageStructure& record : serverRecords_) DeletePending(record.stage);
        return;
    }
    const ServerResultCode code = response.ResultCode();
    const auto tell = [&](auto log, std::string_view name) {
        std::string known;
        for (const TutorialStageStructure& record : response.tutorialStages)
            known += (known.empty() ? "" : ", ") + LogText(record);
        log(Format("{0} : client stage {1}, server stages {2}", name, runner_.LastStageId(), known));
    };
    // A repeated report is only logged, without bothering the player. An invalid one is logged as
    // an error and still goes on to the message box, as do the other codes.
    if (code == ServerResultCode::REPEATED_ARGUMENT) return tell(LogWarning, "REPEATED_ARGUMENT");
    if (code == ServerResultCode::INVALID_ARGUMENT) tell(LogError, "INVALID_ARGUMENT");
    GameRegister::Get<MessageBoxService>().ShowServerProblem(code);
}

void TutorialProgressReporter::OnSyncRecoveryStatus(SyncRecoveryStatus status) {
    if (status == SyncRecoveryStatus::Succeeded) ResendPending();
}

void TutorialProgressReporter::ResendPending() {
    if (runner_.BoardId() != 0 || !runner_.Script()) return;
    for (const TutorialStage& stage : runner_.Script()->Stages()) {
        if (!Preferences::Get().Has(PendingKey(stage.id))) continue;
        // An earlier answer has named this stage already, so the note has served its purpose and
        // nothing needs to be sent.
        if (std::ranges::count(serverRecords_, stage.id, &TutorialStageStructure::stage) > 0)
            DeletePending(stage.id);
        else
            SendStage(stage);
    }
}

// Needs a script, since it doesn't check for one. Although const, it changes the preferences:
// notes of other players are deleted on the way.
std::vector<TutorialStageStructure> TutorialProgressReporter::ReadPending() const {
    std::vector<TutorialStageStructure> records;
    for (const TutorialStage& stage : runner_.Script()->Stages()) {
        if (!Preferences::Get().Has(PendingKey(stage.id))) continue;
        const std::string note = Preferences::Get().Text(PendingKey(stage.id));
        if (ParseUser(note) != GameRegister::Get<PlayerProfile>().Id())
            DeletePending(stage.id);  // of another account on this device
        else
            records.push_back({stage.id, ParseSkip(note) ? std::set{StageOutcome::Skip} : std::set<StageOutcome>()});
    }
    return records;
}

// Each stage of a note comes out once. If the server has stage 10 without outcomes and the note
// says it was skipped, the result holds stage 10 with Skip.
std::vector<TutorialStageStructure> TutorialProgressReporter::MergedProgress() const {
    std::vector<TutorialStageStructure> merged = serverRecords_;
    for (TutorialStageStructure& pending : ReadPending()) {
        const auto known = std::ranges::find(merged, pending.stage, &TutorialStageStructure::stage);
        if (known == merged.end())
            merged.push_back(std::move(pending));
        else
            known->outcomes = std::move(pending.outcomes);
    }
    return merged;
}

}  // namespace hearth
