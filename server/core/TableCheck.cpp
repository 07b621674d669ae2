/*
 * Checks the values in the tables and rules by walking their records with the help of their type
 * descriptions. Look goes down through records, lists and pointers, carrying two names: the place,
 * for the message, and the field, by which a rule is found. Texts are tried with the reader from
 * textRules, numbers are held against numberRules or a common range, and parameters are checked
 * apart, since they are all texts. What is wrong ends up in slips, and only when there are none
 * does CheckRules run.
 */
#include "server/core/TableCheck.h"

#include <algorithm>
#include <set>

#include "engine/base/Text.h"
#include "engine/record/DataType.h"
#include "protocol/record/InitialGridCell.h"
#include "protocol/record/TableTexts.h"
#include "server/core/TableRules.h"

namespace hearth::server {

namespace {

// A field as the checks below meet it. One that isn't there any more doesn't compile.
#define FIELD(Record, field) (static_cast<void>(sizeof(Record::field)), #Record "." #field)

// How the text of a field is read. Throws FormatError.
struct TextRule {
    std::string_view field;
    // `record` is the row in which the field stands, for rules that depend on its other fields. A
    // rule may cast it to the record type that its own key names, as Look passes the two together.
    void (*read)(const Content& content, const std::string& text, const void* record);
};

// The result isn't needed: a text that can't be read throws, and Try makes a slip of that.
void ReadAwards(const Content& content, const std::string& text, const void*) {
    content.Awards(text);
}
void ReadItems(const Content& content, const std::string& text, const void*) {
    content.ItemIds(text);
}
// With weights that are all 0 nothing could ever be drawn. An empty list passes, since a field may
// offer nothing at all.
void ReadChances(const Content& content, const std::string& text, const void*) {
    const std::vector<std::pair<int, float>> items = content.WeightedItems(text);
    if (!items.empty() && std::ranges::all_of(items, [](const auto& item) { return item.second == 0; }))
        throw FormatError("nothing has a chance in \"" + text + "\"");
}
void ReadPrices(const Content& content, const std::string& text, const void*) {
    if (content.Prices(text).empty()) throw FormatError("it has no price");
}
// A text that gives no cell passes; only a cell whose item doesn't exist is refused.
void ReadCell(const Content& content, const std::string& text, const void*) {
    const auto cell = InitialGridCell::Parse(text);
    if (cell && !content.Item(cell->key)) throw FormatError("there is no item \"" + cell->key + "\"");
}
// An empty text names no family and passes. A family counts as there when the content finds its
// item for 1.
void ReadFamilies(const Content& content, const std::string& text, const void*) {
    for (const std::string_view family : Split(text, ','))
        if (!text.empty() && !content.ItemOf(Trim(family), 1))
            throw FormatError("there is no family \"" + std::string(Trim(family)) + "\"");
}
// Looks only at the form: whether a quest of that number exists isn't checked here.
void ReadQuests(const Content&, const std::string& text, const void*) {
    for (const std::string_view id : Split(text, ','))
        if (!text.empty() && !ParseInt(id)) throw FormatError("\"" + std::string(id) + "\" is no number of a quest");
}

// The key is the text as it stands in FIELD, with "server::" where that is written. It must equal
// the name that Look builds from the type description, or the rule is passed over in silence.
const TextRule textRules[] = {
    {FIELD(ItemConfigRecord, generatedItemsStr), ReadChances},
    {FIELD(ItemConfigRecord, guaranteedItemsStr),
     [](const Content& content, const std::string& text, const void* record) {
         // The same field means different things by class: awards for a currency, items for all
         // others. A currency must also have a count with each entry, which reading the awards
         // alone doesn't ask for.
         const ItemClass itemClass = static_cast<const ItemConfigRecord*>(record)->Class();
         if (itemClass != ItemClass::Currency) return ReadItems(content, text, record);
         content.Awards(text);
         for (const auto& [name, count] : SplitEntries(text))
             if (!count) throw FormatError("no count for " + std::string(name));
     }},
    {FIELD(ItemConfigRecord, dropOnMergedStr), ReadItems},
    {FIELD(ItemConfigRecord, dropOnDisposedStr), ReadItems},
    {FIELD(ItemConfigRecord, applicableBoostersStr), ReadFamilies},
    {FIELD(BenchRecipeConfigRecord, requireItemsStr), ReadItems},
    {FIELD(BenchRecipeConfigRecord, resultItemsStr), ReadItems},
    {FIELD(BubbleConfigRecord, awardStr), ReadItems},
    {FIELD(BubbleConfigRecord, burstAwardStr), ReadItems},
    {FIELD(LevelConfigRecord, rewards), ReadAwards},
    {FIELD(QuestConfigRecord, reward), ReadAwards},
    {FIELD(QuestConfigRecord, unlockQuests), ReadQuests},
    {FIELD(BoardLevelConfigRecord, rewards), ReadAwards},
    {FIELD(BoardLevelConfigRecord, expensiveRewards), ReadAwards},
    {FIELD(DiaryConfigRecord, awardStr), ReadAwards},
    {FIELD(FortuneWheelSectorRecord, reward), ReadAwards},
    {FIELD(FamilyCollectionConfigRecord, award), ReadAwards},
    {FIELD(FamilyCollectionConfigRecord, familyAward), ReadAwards},
    {FIELD(PaymentConfigRecord, paymentParams), ReadAwards},
    {FIELD(PaymentConfigRecord, priceString),
     [](const Content& content, const std::string& text, const void* record) {
         // The prices are read together with the cooldown of the same row, which is why this rule
         // needs the record.
         const auto prices = content.Prices(text, static_cast<const PaymentConfigRecord*>(record)->cooldown);
         if (prices.size() > 1 && prices[0].assetKind == AssetKind::CASH)
             throw FormatError("what costs money has no other price");
     }},
    {FIELD(PaymentConfigRecord, cooldown),
     [](const Content&, const std::string& text, const void*) {
         if (!ParseCooldown(text)) throw FormatError("\"" + text + "\" is no cooldown: ONCE, DAILY, 30m, 12h");
     }},
    {FIELD(GiftMarathonConfigRecord, unlockTrigger),
     [](const Content&, const std::string& text, const void* record) {
         // Works on a copy, since ParseTriggers fills the row and the record is const. When the
         // number of triggers differs from that of the entries, some entry wasn't understood.
         auto row = *static_cast<const GiftMarathonConfigRecord*>(record);
         row.ParseTriggers();
         if (row.triggers.size() != SplitEntries(text).size())
             throw FormatError("\"" + text + "\" is no condition: Level:6, Quest:1005");
     }},
    {FIELD(server::NewPlayer, inbox), ReadAwards},
    {FIELD(server::NewPlayer, board), ReadCell},
    {FIELD(server::OrderTemplate, items), ReadItems},
    {FIELD(server::OrderTemplate, awards), ReadAwards},
    {FIELD(server::ShopProduct, content), ReadAwards},
    {FIELD(server::ShopProduct, prices), ReadPrices},
    {FIELD(server::FlashSale, items), ReadChances},
    {FIELD(server::InstantOffer, content), ReadAwards},
    {FIELD(server::InstantOffer, prices), ReadPrices},
    {FIELD(server::MarathonStep, awards), ReadAwards},
    {FIELD(server::EventBoard, board), ReadCell},
    {FIELD(server::Gift, awards), ReadAwards},
};

// Both ends are allowed.
struct NumberRule {
    std::string_view field;
    int least, most;
};
// Holds for every number without a rule of its own, so a field that may be negative needs one, as
// BoardLevelConfigRecord.level has.
constexpr NumberRule anyNumber{"", 0, 10'000'000};
const NumberRule numberRules[] = {
    {FIELD(BoardLevelConfigRecord, level), -1, 1000},   {FIELD(ItemConfigRecord, benchCapacity), 0, 20},
    {FIELD(server::NewPlayer, inventorySlots), 0, 100}, {FIELD(server::Orders, atOnce), 1, 10},
    {FIELD(server::FlashSale, cells), 0, 100},          {FIELD(server::ShopProduct, days), 0, 1000},
    {FIELD(server::ShopProduct, pauseDays), 0, 1000},   {FIELD(server::EventBoard, days), 1, 1000},
};

// Serves both kinds of rules, as it only needs their `field`. Gives null when there is none.
template <class Rule>
const Rule* RuleOf(const Rule* begin, const Rule* end, const std::string& field) {
    const Rule* const found = std::find_if(begin, end, [&](const Rule& rule) { return rule.field == field; });
    return found == end ? nullptr : found;
}

class Check {
public:
    explicit Check(const Content& content) : content_(content) {}

    // The fields at the top are the tables themselves, so places begin with their names, as in
    // items[3].family. They get no field name and no record; Look sets both as soon as it enters a
    // row.
    void Tables(const RecordType& type, const void* record) {
        for (const RecordType::Field& field : type.fields)
            if (field.name != "type") Look(field.Type(), field.In(record), std::string(field.name), {}, nullptr);
    }

    void Parameters() {
        for (const auto& [name, value] : *content_.Configs().parameters) {
            if (name == "DefaultLanguage" || name.starts_with("world.")) continue;
            // Only the bubble price multiplier may have a fraction. Any other parameter must also
            // read as a whole number.
            const bool isWhole = name != "bubble.price.multiplier";
            const auto number = ParseFloat(value);
            const int least = name == NamedParameters::FirstGiftMarathonId.name ? -1 : anyNumber.least;  // for none
            // Put as a negation so that a NaN, for which every comparison is false, would be
            // refused too.
            if (!number || !(*number >= least && *number <= anyNumber.most) || (isWhole && !ParseInt(value)))
                Add("parameters." + name, "\"" + value + "\" is no number; a switch is 1 or 0");
        }
    }

    std::vector<Slip> slips;

private:
    void Add(std::string place, std::string what) { slips.push_back({std::move(place), std::move(what)}); }

    // `field` and `record` are those in which the value stands.
    void Look(const DataType& type, const void* value, const std::string& place, const std::string& field,
              const void* record) {
        switch (type.kind) {
            case DataType::Kind::Record: {
                // From here on the rules see this record and its fields: an award in a marathon's
                // step is looked up under the step's type, however deep it lies.
                const auto& inner = static_cast<const RecordType&>(type);
                for (const RecordType::Field& each : inner.fields)
                    Look(each.Type(), each.In(value), place + "." + std::string(each.name),
                         std::string(inner.name) + "." + std::string(each.name), value);
                break;
            }
            case DataType::Kind::List: {
                // The elements keep the field and record of their list, so a rule for a list of
                // texts holds for each text in it. The fifth cell of the first event has the place
                // events[0].board[4] and the field server::EventBoard.board.
                const auto& list = static_cast<const ListType&>(type);
                int index = 0;
                list.ForEach(value, [&](const void* element) {
                    Look(list.Element(), element, place + "[" + std::to_string(index++) + "]", field, record);
                });
                break;
            }
            case DataType::Kind::Pointer: {
                const auto& pointer = static_cast<const PointerType&>(type);
                // A null pointer has nothing to check and is no slip.
                if (const void* const target = pointer.Get(value)) Look(pointer.Target(), target, place, field, record);
                break;
            }
            case DataType::Kind::Text:
                // A text without a rule isn't checked at all, unlike a number, which always has a
                // range.
                if (const TextRule* const rule = RuleOf(std::begin(textRules), std::end(textRules), field))
                    Try(place, [&] { rule->read(content_, static_cast<const TextType&>(type).Get(value), record); });
                break;
            case DataType::Kind::Whole:
                LookAtNumber(static_cast<const WholeType&>(type), value, place, field);
                break;
            default:
                break;
        }
    }

    void LookAtNumber(const WholeType& type, const void* value, const std::string& place, const std::string& field) {
        const std::int64_t number = type.Get(value);
        if (type.isEnumeration) {
            // An enumeration has no range; its number must be one that has a name.
            if (type.NameOf(number).empty()) Add(place, std::to_string(number) + " stands for nothing");
            return;
        }
        const NumberRule* rule = RuleOf(std::begin(numberRules), std::end(numberRules), field);
        // A benchCapacity of 25 breaks its own rule and gives "25: it must be 0 to 20"; without
        // that rule it would pass.
        if (!rule) rule = &anyNumber;
        if (number < rule->least || number > rule->most)
            Add(place, std::to_string(number) + ": it must be " + std::to_string(rule->least) + " to " +
                           std::to_string(rule->most));
    }

    template <class Read>
    void Try(const std::string& place, Read read) {
        // Catches the error so that the walk goes on and one call finds all slips. The same
        // message is kept only once, with the first place where it came up.
        try {
            read();
        } catch (const Error& error) {
            // A board may name the same missing thing thirty times.
            if (told_.insert(error.Message()).second) Add(place, error.Message());
        }
    }

    const Content& content_;
    std::set<std::string> told_;
};

}  // namespace

// The order counts: CheckRules comes last and only after tables without a slip, so it can rely on
// texts that could be read.
std::vector<Slip> FindSlips(const Content& content) {
    Check check(content);
    check.Tables(RecordTypeOf<ConfigsPush>(), &content.Configs());
    check.Tables(RecordTypeOf<GameRules>(), &content.Rules());
    check.Parameters();
    // The rules read the same texts.
    if (check.slips.empty()) CheckRules(content, TablePlace(check.slips));
    // The list is a member of `check`, so it would be copied without the move.
    return std::move(check.slips);
}

}  // namespace hearth::server
