/*
 * Ties each command number to a message type and a way to make an empty one, and finds out what a
 * message held by a base class really is. MessageTypes() builds the table on its first call, and
 * FindType searches it by dynamic C++ type. The base class descriptions use FindType to hand over
 * to the concrete description, and MessageText uses it to write the log line.
 */
#include "protocol/message/MessageTypes.h"

#include "engine/base/TypeName.h"
#include "engine/record/ImplementRecord.h"
#include "engine/record/LogText.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/message/ConfigsPush.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/message/ServerSettingsPush.h"
#include "protocol/message/ShopMessages.h"
#include "protocol/message/SyncMessages.h"

namespace hearth {
namespace {

template <class Message>
MessageType Entry(std::int16_t commandId) {
    // The lambda captures nothing, so it converts to the plain function pointer that MessageType
    // holds.
    return {commandId, RecordTypeOf<Message>(),
            []() -> std::shared_ptr<NetMessage> { return std::make_shared<Message>(); }};
}

// Compares exact types, so a class derived from a listed message is not found and gives null.
const RecordType* FindType(const NetMessage& message) {
    for (const MessageType& type : MessageTypes())
        if (type.record.cppType == typeid(message)) return &type.record;
    return nullptr;
}

// A base class, through which every message can be written and shown as what it is.
template <class Base>
class AnyMessageType : public record::RecordTypeFor<Base> {
public:
    using record::RecordTypeFor<Base>::RecordTypeFor;

    const RecordType& RuntimeType(const void*& record) const override {
        const Base& message = *static_cast<const Base*>(record);
        // Moves the caller's pointer from the base part to the start of the whole object, where
        // the concrete description expects it; the two addresses need not be the same.
        record = dynamic_cast<const void*>(&message);
        // The base classes are not in the table, so a plain Base has to be caught here, before the
        // search misses it and the throw is reached.
        if (typeid(message) == typeid(Base)) return *this;
        if (const RecordType* type = FindType(message)) return *type;
        throw Error("unknown kind of message: " + TypeName(typeid(message)));
    }
};

}  // namespace

#define IMPLEMENT_MESSAGE_BASE(T)                \
    template <>                                  \
    const RecordType& RecordTypeOf<T>() {        \
        static const AnyMessageType<T> type(#T); \
        return type;                             \
    }

// The five bases get AnyMessageType, so that what is written through them includes the fields of
// the derived message.
IMPLEMENT_MESSAGE_BASE(NetMessage)
IMPLEMENT_MESSAGE_BASE(GameMessage)
IMPLEMENT_MESSAGE_BASE(ServerPush)
IMPLEMENT_MESSAGE_BASE(GameRequest)
IMPLEMENT_MESSAGE_BASE(GameResponse)
IMPLEMENT_RECORD(RegistrationIdRequest, PushTokenRequest)
IMPLEMENT_RECORD(ErrorResponse)

const std::vector<MessageType>& MessageTypes() {
    // Requests 4, 10, 40 and 49 have no response in the list. A concrete message left out of it
    // has no number and cannot be resolved from a base class.
    static const std::vector<MessageType> types{
        Entry<InitialSyncRequest>(3),
        Entry<PushTokenRequest>(4),
        Entry<ProductsCatalogRequest>(6),
        Entry<PurchaseRequest>(8),
        Entry<ErrorReportRequest>(10),
        Entry<ProfileNameRequest>(15),
        Entry<PlatformAccountRequest>(16),
        Entry<LinkProfileRequest>(17),
        Entry<AdvertisingIdRequest>(27),
        Entry<CompleteQuestRequest>(34),
        Entry<LevelUpRequest>(36),
        Entry<TutorialStageRequest>(37),
        Entry<WipeProgressRequest>(38),
        Entry<TrackingInfoRequest>(39),
        Entry<AdImpressionRequest>(40),
        Entry<DiaryActionRequest>(43),
        Entry<BattlePassAwardRequest>(44),
        Entry<FamilyAwardRequest>(45),
        Entry<SkinRequest>(46),
        Entry<CompleteTaskRequest>(47),
        Entry<ChoiceBoxRequest>(48),
        Entry<ProductShownRequest>(49),
        Entry<GiftMarathonRequest>(50),
        Entry<GiftMarathonStepRequest>(51),
        Entry<RefreshCatalogRequest>(52),
        Entry<GetInstantOfferInfoRequest>(53),
        Entry<ErrorResponse>(1000),
        Entry<InitialSyncResponse>(1002),
        Entry<ProductsCatalogResponse>(1006),
        Entry<PurchaseResponse>(1008),
        Entry<ProfileNameResponse>(1015),
        Entry<PlatformAccountResponse>(1016),
        Entry<LinkProfileResponse>(1017),
        Entry<AdvertisingIdResponse>(1027),
        Entry<CompleteQuestResponse>(1034),
        Entry<LevelUpResponse>(1036),
        Entry<TutorialStageResponse>(1037),
        Entry<WipeProgressResponse>(1038),
        Entry<TrackingInfoResponse>(1039),
        Entry<DiaryActionResponse>(1043),
        Entry<BattlePassAwardResponse>(1044),
        Entry<FamilyAwardResponse>(1045),
        Entry<SkinResponse>(1046),
        Entry<CompleteTaskResponse>(1047),
        Entry<ChoiceBoxResponse>(1048),
        Entry<GiftMarathonResponse>(1050),
        Entry<GiftMarathonStepResponse>(1051),
        Entry<RefreshCatalogResponse>(1052),
        Entry<GetInstantOfferInfoResponse>(1053),
        Entry<ServerSettingsPush>(2003),
        Entry<ConfigsPush>(2004),
        Entry<ProductsCatalogPush>(2006),
        Entry<VersionPush>(2014),
        Entry<DayFromRegistrationPush>(2039),
        Entry<DiaryPush>(2043),
        Entry<FamilyAwardPush>(2045),
    };
    return types;
}

std::string MessageText(const NetMessage& message) {
    const RecordType* type = FindType(message);
    const std::string name = TypeName(typeid(message));
    // An unlisted type gives "{}" here instead of an error, so logging it shows the name alone.
    const std::string fields = type ? LogText(*type, dynamic_cast<const void*>(&message)) : "{}";
    // substr(1) drops the opening brace of the fields, as the new one already stands before
    // COMMAND: {"id": 5} becomes {"COMMAND": "X", "id": 5}, and {} becomes {"COMMAND": "X"}
    // without a comma.
    return "{\"COMMAND\": \"" + name + (fields == "{}" ? "\"" : "\", ") + fields.substr(1);
}

}  // namespace hearth
