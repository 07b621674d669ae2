/*
 * Checks how messages and records turn into JSON and log text and back. The broadest test goes
 * through the list of message types, lets Filler set their fields by walking the type
 * descriptions, and compares the JSON of the original with that of a copy read back. The others
 * pin exact texts: which fields are left out, how null differs from empty, and where tokens are
 * masked.
 */
#include <gtest/gtest.h>

#include "engine/base/Error.h"
#include "engine/record/Json.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/message/ConfigsPush.h"
#include "protocol/message/MessageTypes.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/message/ShopMessages.h"
#include "protocol/message/SyncMessages.h"

namespace hearth {
namespace {

// Gives every described field a value of its own, so that new fields are covered by themselves.
class Filler {
public:
    // Recurses through the type description, with value pointing at the storage that type
    // describes. The counter rises on each call, so neighbouring fields get different values and a
    // mix-up between them shows.
    void Fill(const DataType& type, void* value) {
        ++next_;
        switch (type.kind) {
            case DataType::Kind::Flag:
                *static_cast<bool*>(value) = true;
                break;
            case DataType::Kind::Whole:
                // Stays within 1 to 100, which fits even a signed byte and is never the default 0:
                // a counter of 250 gives 51.
                ASSERT_TRUE(static_cast<const WholeType&>(type).Set(value, next_ % 100 + 1));
                break;
            case DataType::Kind::Real:
                static_cast<const RealType&>(type).Set(value, next_ + 0.1);
                break;
            case DataType::Kind::Text:
                // The quotation mark makes sure that escaping is exercised too.
                static_cast<const TextType&>(type).Get(value) = "text \"" + std::to_string(next_);
                break;
            case DataType::Kind::List:
                for (int i = 0; i < 2; ++i) FillElement(static_cast<const ListType&>(type), value);
                break;
            case DataType::Kind::Map: {
                const MapType& map = static_cast<const MapType&>(type);
                // The key is a number in text form, so it can be read for maps with numeric keys
                // as well. It is taken before the nested Fill moves the counter on.
                ASSERT_TRUE(map.Add(value, std::to_string(next_), [&](void* one) { Fill(map.Value(), one); }));
                break;
            }
            // Depth counts the records around this field. From 12 on the pointer is left null,
            // which ends the recursion for types that contain themselves.
            case DataType::Kind::Pointer:
                // Benches hold items, which may be benches.
                if (depth_ < 12)
                    Fill(static_cast<const PointerType&>(type).Target(),
                         static_cast<const PointerType&>(type).Make(value));
                break;
            case DataType::Kind::Record:
                ++depth_;
                for (const RecordType::Field& field : static_cast<const RecordType&>(type).fields)
                    Fill(field.Type(), field.In(value));
                --depth_;
                break;
            case DataType::Kind::Other:
                // A field of a kind that has no description fails the test, so it can't slip
                // through uncovered.
                FAIL();
        }
    }

private:
    void FillElement(const ListType& list, void* value) {
        // The list makes room for the element and passes its address to the callback, which fills
        // it in place.
        list.Add(value, [&](void* element) { Fill(list.Element(), element); });
    }

    int next_ = 0;
    int depth_ = 0;
};

std::string JsonOf(const NetMessage& message, JsonForm form = JsonForm::Wire) {
    return ToJson(message, form);
}

TEST(Messages, ComeBackFromJsonWithAllTheirFields) {
    // With no types registered the loop below would check nothing and still pass.
    ASSERT_FALSE(MessageTypes().empty());
    for (const MessageType& type : MessageTypes()) {
        SCOPED_TRACE(type.record.name);
        const std::shared_ptr<NetMessage> message = type.make();
        // The cast to void* gives the address of the complete object, which the field positions
        // refer to; the NetMessage part need not begin there.
        Filler().Fill(type.record, dynamic_cast<void*>(message.get()));
        for (const JsonForm form : {JsonForm::Wire, JsonForm::ReadableStore}) {
            const std::shared_ptr<NetMessage> copy = type.make();
            ReadJson(JsonOf(*message, form), type.record, dynamic_cast<void*>(copy.get()));
            // Both sides are compared in Wire form whichever form was read, so a field that the
            // wire leaves out is not compared.
            EXPECT_EQ(JsonOf(*copy), JsonOf(*message));
        }
        // A find result of 0 means that the text begins with the command's name, followed by at
        // least one more field.
        EXPECT_EQ(MessageText(*message).find("{\"COMMAND\": \"" + std::string(type.record.name) + "\", \""), 0u);
    }
}

TEST(Messages, WriteWhatTheProtocolAsksFor) {
    ProductsCatalogRequest catalog;
    catalog.id = 7;
    catalog.quiet = true;
    // The quiet flag was set, yet it must not appear: it is not part of what is sent.
    EXPECT_EQ(JsonOf(catalog), R"({"id":7})");

    PurchaseRequest purchase;
    purchase.withdrawKind = AssetKind::STARS;
    // The map is optional; emplace creates it empty and returns it, so the entry can be added at
    // once. The unset extraParams is written as null.
    purchase.purchaseParams.emplace()["itemUid"] = "5";
    EXPECT_EQ(JsonOf(purchase),
              R"({"id":0,"productType":0,"purchaseKey":"","withdrawKind":2,"amount":0,)"
              R"("clientLocalTime":"","extraParams":null,"boardId":0,"purchaseParams":{"itemUid":"5"}})");

    LevelUpResponse response;
    // The attached request must stay out of the JSON, where requestId alone refers to it.
    response.request = MakeShared<LevelUpRequest>();
    EXPECT_EQ(JsonOf(response), R"({"id":0,"requestId":0,"errCode":0,"errMessage":"","profile":null,)"
                                R"("productsCatalog":null,"questTasks":null})");
    DiaryPush diary;
    diary.diary.emplace();
    EXPECT_EQ(JsonOf(diary), R"({"diaryEvent":0,"targetId":0,"diary":[]})") << "empty, and so not missing";
}

TEST(Messages, ShowNoTokenInTheirText) {
    LinkProfileRequest request;
    request.platformUserId = "someone";
    request.platformToken = "very secret";
    EXPECT_EQ(MessageText(request),
              R"({"COMMAND": "LinkProfileRequest", "id": 0, "linkProfileId": 0, "platformId": 0, )"
              R"("platformUserId": "someone", "platformToken": "***"})");
    // Masking concerns the readable text alone. The JSON has to keep the token, or the server
    // would never get it.
    EXPECT_NE(JsonOf(request).find("very secret"), std::string::npos);
    PlatformAccountRequest question;
    question.platformToken = "very secret";
    LinkProfileResponse response;
    response.token = "very secret";
    EXPECT_EQ((MessageText(question) + MessageText(response)).find("very secret"), std::string::npos);
}

TEST(Messages, TellMissingTablesFromEmptyOnes) {
    const auto configs = FromJson<ConfigsPush>(R"({"items": [], "quests": null, "parameters": {"a": "1"}})");
    EXPECT_TRUE(configs.items && configs.items->empty());
    // An explicit null (quests) and an absent name (levels) both count as missing, unlike the
    // empty list of items.
    EXPECT_FALSE(configs.quests || configs.levels);
    // Using a missing table throws an error that can be caught, where a plain std::optional would
    // be undefined behaviour.
    EXPECT_THROW((void)configs.levels->size(), NullReferenceError);
    EXPECT_EQ(configs.parameters->at("a"), "1");
}

TEST(Records, GridsKeepTheirEmptyCellsAndBubbles) {
    SyncStateStructure state;
    auto bubble = MakeShared<BubbleItemStructure>();
    bubble->itemId = 10001;
    bubble->bubbleResId = 3;
    // The bubble is held through the grid's element type, but its own bubbleResId must still be
    // written: the fields follow the object's real type.
    state.mergeGrid = {nullptr, bubble, MakeShared<GridItemStructure>()};
    const std::string json = ToJson(state);
    EXPECT_NE(json.find(R"("mergeGrid":[null,{"uid":0,"itemId":10001,"flags":0,"factoryParams":null,"bubbleResId":3},)"
                        R"({"uid":0,"itemId":0,"flags":0,"factoryParams":null}])"),
              std::string::npos)
        << json;
    const auto read = FromJson<SyncStateStructure>(json);
    // A cell's position in the list is its place on the grid, so the null cell must stay and not
    // shift the bubble from index 1.
    ASSERT_EQ(read.mergeGrid.size(), 3u);
    EXPECT_FALSE(read.mergeGrid[0]);
    EXPECT_EQ(read.mergeGrid[1]->itemId, 10001);
}

}  // namespace
}  // namespace hearth
