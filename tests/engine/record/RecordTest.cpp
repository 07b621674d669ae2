/*
 * Writes described structs as JSON and log text, reads them back, and compares the results with
 * exact strings. FullShelf supplies one value with awkward contents, and the JSON tests pass it or
 * a plain Shelf through ToJson and FromJson, which work from the BOOST_DESCRIBE lists. A field
 * outside its list is neither written nor read. Reading fills a new record or changes an existing
 * one, and failures arrive as FormatError with the path to the field.
 */
#include <gtest/gtest.h>

#include <map>
#include <optional>
#include <set>

#include "engine/base/Error.h"
#include "engine/record/ImplementRecord.h"
#include "engine/record/Json.h"
#include "engine/record/LogText.h"

namespace hearth {
namespace {

enum class Shade : std::int16_t { Dark = 1, Light = 5 };
BOOST_DESCRIBE_ENUM(Shade, Dark, Light)

struct Pot {
    // Makes Pot polymorphic, so a TeaPot behind a Shared<Pot> can be told apart at run time and
    // written with its shade.
    virtual ~Pot() = default;
    int size = 0;
    Shared<Pot> lid;
};
BOOST_DESCRIBE_STRUCT(Pot, (), (size, lid))

struct TeaPot : Pot {
    Shade shade{};
};
BOOST_DESCRIBE_STRUCT(TeaPot, (Pot), (shade))

struct Shelf {
    std::int8_t small = 0;
    float width = 0;
    double depth = 0;
    std::string label;
    SecretText key;
    std::vector<Shared<Pot>> pots;
    std::optional<std::vector<int>> numbers;
    std::optional<std::string> note;
    std::set<Shade> shades;
    std::map<int, int> counts;
    std::map<std::string, Shade> named;
    bool notListed = true;
};
BOOST_DESCRIBE_STRUCT(Shelf, (), (small, width, depth, label, key, pots, numbers, note, shades, counts, named))

class Lamp {
public:
    int Brightness() const { return brightness_; }

private:
    int brightness_ = 0;
    BOOST_DESCRIBE_CLASS(Lamp, (), (Brightness), (), (brightness_))
};

}  // namespace

IMPLEMENT_RECORD(Pot, TeaPot)
IMPLEMENT_RECORD(TeaPot)
IMPLEMENT_RECORD_IN_PART(Shelf)
IMPLEMENT_RECORD_IN_PART(Lamp)

namespace {

Shelf FullShelf() {
    Shelf shelf;
    shelf.small = -3;
    shelf.width = 0.1f;
    shelf.depth = 0.1;
    shelf.label = "a \"b\"\n\x01 \xD0\xB6";
    shelf.key = "open sesame";
    auto pot = MakeShared<TeaPot>();
    pot->size = 2;
    pot->shade = Shade::Light;
    shelf.pots = {pot, nullptr, MakeShared<Pot>()};
    // Present but empty, which must stay distinct from the absent note: one is written as [], the
    // other as null.
    shelf.numbers = std::vector<int>{};
    // No enumerator has the value 7. It must still survive as a number, and the log shows it as 7
    // beside the name Light.
    shelf.shades = {Shade::Light, static_cast<Shade>(7)};
    shelf.counts = {{-1, 2}, {10, 0}};
    shelf.named = {{"", Shade::Dark}};
    return shelf;
}

TEST(RecordJson, WritesEveryMemberToTheWireAndNoDefaultsToTheStore) {
    EXPECT_EQ(ToJson(FullShelf()),
              R"({"small":-3,"width":0.1,"depth":0.1,"label":"a \"b\"\n\u0001 ж","key":"open sesame",)"
              R"("pots":[{"size":2,"lid":null,"shade":5},null,{"size":0,"lid":null}],"numbers":[],"note":null,)"
              R"("shades":[5,7],"counts":{"-1":2,"10":0},"named":{"":1}})");
    Shelf shelf;
    shelf.pots = {nullptr, MakeShared<Pot>()};
    shelf.note = "";
    shelf.counts = {{3, 0}};
    // The store form drops members equal to their defaults, such as small and the absent numbers,
    // but writes plain containers even when they are empty. The note stays because it is present,
    // although its text is empty, and so does the map entry 3 with its value 0.
    EXPECT_EQ(ToJson(shelf, JsonForm::Store),
              R"({"pots":[null,{}],"note":"","shades":[],"counts":{"3":0},"named":{}})");
    EXPECT_EQ(ToJson(Pot(), JsonForm::ReadableStore), "{}");
    EXPECT_EQ(ToJson(*FullShelf().pots[0], JsonForm::ReadableStore), "{\n  \"size\": 2,\n  \"shade\": 5\n}");
}

TEST(RecordJson, ReadsWhatItWrote) {
    for (const JsonForm form : {JsonForm::Wire, JsonForm::Store, JsonForm::ReadableStore}) {
        const Shelf shelf = FromJson<Shelf>(ToJson(FullShelf(), form));
        EXPECT_EQ(shelf.label, FullShelf().label);
        EXPECT_TRUE(shelf.numbers && !shelf.note);
        // The declared type decides what is read.
        Shelf expected = FullShelf();
        // Copying through Pot cuts the TeaPot down: size 2 remains and shade 5 is lost, just as
        // reading a list of Shared<Pot> loses it.
        expected.pots[0] = MakeShared<Pot>(*expected.pots[0]);
        EXPECT_EQ(ToJson(shelf), ToJson(expected));
    }
    // The private member brightness_ is read under the key without its trailing underscore.
    EXPECT_EQ(FromJson<Lamp>(R"({"brightness": 4})").Brightness(), 4);
}

TEST(RecordJson, KeepsNumbersExactly) {
    std::vector<double> numbers{0, 123456.789e10, 5e-324, 1.7976931348623157e308, 0.30000000000000004, -1e22};
    for (int i = 1; i < 2000; ++i) numbers.push_back(1000.0 / 7 / i);
    for (const double number : numbers) {
        Shelf shelf;
        shelf.depth = number;
        // The range of float ends near 3.4e38, so the cap of 1e30 keeps the largest doubles
        // convertible.
        shelf.width = static_cast<float>(std::min(number, 1e30));
        const Shelf read = FromJson<Shelf>(ToJson(shelf));
        EXPECT_EQ(read.depth, number);
        EXPECT_EQ(read.width, shelf.width);
    }
}

TEST(RecordJson, LeavesFieldsThatAreMissingNullOrUnknown) {
    Shelf shelf = FullShelf();
    // Null leaves small at -3 and counts with its two entries, while a list that is given replaces
    // the old one: three pots become one.
    ReadJson(R"({"notListed": false, "more": [{"a": {}}], "small": null, "counts": null, "pots": [null], "numbers": [1],
                 "note": "x", "width": 3, "depth": 2})",
             RecordTypeOf<Shelf>(), &shelf);
    EXPECT_TRUE(shelf.notListed);
    EXPECT_EQ(shelf.small, -3);
    EXPECT_EQ(shelf.counts.size(), 2u);
    EXPECT_EQ(shelf.pots.size(), 1u);
    EXPECT_EQ(shelf.numbers, std::vector<int>{1});
    EXPECT_EQ(shelf.width, 3);
    EXPECT_THROW(FromJson<Shelf>("null"), FormatError);
}

TEST(RecordJson, SaysWhatIsWrongAndWhere) {
    const std::string deep(100000, '[');
    // A value that doesn't fit reports the path down to its field, but malformed text names just
    // the record and a byte position. The number 128 is one above the largest int8_t. In the last
    // case nine bytes precede the 100000 brackets, which makes 100009, and reading gives up after
    // 63 of them, even though the field is unknown.
    const std::pair<std::string, std::string> cases[] = {
        {R"({"small": "5"})", "Shelf.small: expected a whole number, found a text"},
        {R"({"small": 128})", "Shelf.small: the number 128 is out of range"},
        {R"({"small": 1.5})", "Shelf.small: expected a whole number, found a broken number"},
        {R"({"small": 18446744073709551615})", "Shelf.small: the number 18446744073709551615 is out of range"},
        {R"({"pots": [null, {"lid": {"size": {}}}]})",
         "Shelf.pots[1].lid.size: expected a whole number, found an object"},
        {R"({"pots": {}})", "Shelf.pots: expected a list, found an object"},
        {R"({"counts": {"x1": 2}})", "Shelf.counts.x1: this key is no whole number in range"},
        {R"({"counts": []})", "Shelf.counts: expected an object, found a list"},
        {R"({"label": 5})", "Shelf.label: expected a text, found a whole number"},
        {R"([])", "Shelf: expected an object, found a list"},
        {R"({"label": "a)", "Shelf: malformed JSON at byte 12 of 12, incomplete JSON"},
        {R"({} {})", "Shelf: malformed JSON at byte 3 of 5, extra data"},
        {"", "Shelf: malformed JSON at byte 0 of 0, incomplete JSON"},
        {R"({"more": )" + deep, "Shelf: malformed JSON at byte 72 of 100009, too deep"},
    };
    for (const auto& [json, message] : cases) {
        try {
            FromJson<Shelf>(json);
            ADD_FAILURE() << message;
        } catch (const FormatError& error) {
            EXPECT_EQ(error.Message(), message);
        }
    }
}

TEST(RecordJson, OneBrokenByteDoesNotSpoilADocument) {
    Shelf shelf;
    // Each stray byte becomes its own U+FFFD: FF, E0 and 80 give three, the encoded surrogate ED
    // A0 80 three more, and the cut-off D0 one. The valid four-byte character passes unchanged.
    shelf.label = "a\xFF\xE0\x80z\xED\xA0\x80\xF0\x9F\x98\x80\xD0";
    EXPECT_EQ(FromJson<Shelf>(ToJson(shelf)).label, "a\uFFFD\uFFFD\uFFFDz\uFFFD\uFFFD\uFFFD\U0001F600\uFFFD");
}

TEST(RecordLogText, ShowsNamesAndHidesSecrets) {
    Shelf shelf = FullShelf();
    shelf.label = "top";
    EXPECT_EQ(LogText(shelf),
              R"({"small": -3, "width": 0.1, "depth": 0.1, "label": "top", "key": "***", )"
              R"("pots": [{"size": 2, "lid": null, "shade": Light}, , {"size": 0, "lid": null}], "numbers": [], )"
              R"("note": null, "shades": [Light, 7], "counts": {-1=2, 10=0}, "named": {=Dark}})");
    shelf.numbers = std::vector<int>(101);
    EXPECT_NE(LogText(shelf).find(R"("numbers": 101 items,)"), std::string::npos);
}

TEST(SharedTest, AnEmptyOneThrowsWhenUsed) {
    const Shared<Pot> none;
    EXPECT_THROW(none->size = 1, NullReferenceError);
    const Shared<Pot> pot = MakeShared<TeaPot>();
    EXPECT_EQ(pot->size, 0);
}

}  // namespace
}  // namespace hearth
