/*
 * Goes through the tables and rules row by row and collects what they name but the content folder
 * doesn't have, along with doubled keys and wrong counts. The constructor first reads all texts by
 * language and the list of portraits, so that the checks only look names up. ForEach notes the
 * current row in place_, and Add, which the Need methods call, reports against that row. Run hands
 * its list over at the end, so a Search is good for one run.
 */
#include "server/core/MissingNames.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/base/Files.h"
#include "engine/base/Text.h"

namespace hearth::server {

namespace {

using Names = std::set<std::string, std::less<>>;

// All that stand before a "=" in the file.
void AddNames(const std::filesystem::path& file, Names& names) {
    // A file that can't be read counts as empty, and its names are then reported as missing by the
    // rows that need them.
    const std::string text = ReadFile(file).value_or("");
    for (const std::string_view line : Split(text, '\n'))
        if (!line.starts_with('#') && line.find('=') != line.npos) names.emplace(Trim(line.substr(0, line.find('='))));
}

class Search {
public:
    // All files of a language's folder go into one set, so it doesn't matter in which of them a
    // text stands. directory_iterator throws when there is no folder "texts".
    Search(const Content& content, const std::filesystem::path& folder)
        : content_(content), folder_(folder), places_(folder / "server") {
        for (const auto& entry : std::filesystem::directory_iterator(folder / "texts"))
            if (entry.is_directory())
                for (const auto& file : std::filesystem::directory_iterator(entry.path()))
                    AddNames(file.path(), terms_[entry.path().filename().string()]);
        AddNames(folder / "sprites/combined.txt", portraits_);
    }

    std::vector<TableMistake> Run() {
        const ConfigsPush& tables = content_.Configs();
        ForEach("items", *tables.items, [&](const ItemConfigRecord& item) {
            NeedPicture("items/" + item.iconKey);
            // Items numbered 4000 to 4999 need a second picture: for an iconKey "box" both
            // items/box.svg and items/box_opened.svg.
            if (item.id >= 4000 && item.id < 5000) NeedPicture("items/" + item.iconKey + "_opened");
            NeedText(item.nameKey);
            NeedText(item.descriptionKey);
            NeedText("itemfamily." + item.family + ".name");
        });
        ForEach("quests", *tables.quests, [&](const QuestConfigRecord& quest) {
            NeedText("Quest/" + std::to_string(quest.id) + ".name");
            NeedText("Quest/" + std::to_string(quest.id) + ".description");
        });
        ForEach("dialogs", *tables.dialogs, [&](const DialogConfigRecord& line) {
            NeedText("Dialog/" + std::to_string(line.id));
            // Only orator 2 is the second person; any other number means the first.
            NeedText("person." + (line.orator == 2 ? line.person2 : line.person1) + ".name");
            for (const std::string& portrait : {line.person1 + line.emotion, line.person2 + line.emotion2})
                if (!portraits_.contains(portrait))
                    Add("there is no portrait " + portrait + " in sprites/combined.txt");
        });
        ForEach("diaryRecords", *tables.diaryRecords, [&](const DiaryConfigRecord& moment) {
            const std::string photo = "quest_completed_" + std::to_string(moment.targetId);
            NeedText("Diary/diary." + photo + ".name");
            NeedText("Diary/diary." + photo + ".description");
            NeedPicture("home/diary/" + photo);
        });
        ForEach("fortuneWheelsConfig", *tables.fortuneWheelsConfig, [&](const FortuneWheelSectorRecord& sector) {
            const std::size_t awards = content_.Awards(sector.reward).size();
            if (awards != 1 && awards != 3)
                Add("a sector can show one award or three, not " + std::to_string(awards) + ": it would be empty");
        });
        ForEach("events", content_.Rules().events, [&](const EventBoard& event) {
            NeedText(event.titleKey);
            if (event.type != GameBoardType::Generic) return;  // a race has no pictures of its own
            NeedPicture("ui/" + event.skinName + "_points");
            NeedPicture("ui/" + event.skinName + "_banner");
        });
        ForEach("gifts", content_.Rules().gifts, [&](const Gift& gift) {
            if (!gift.messageLocKey.empty()) NeedText(gift.messageLocKey);
        });
        // Lives outside the loop, to compare all payments with each other. The later row of a pair
        // is reported, not the first.
        std::set<std::string> keys;
        ForEach("payments", *tables.payments, [&](const PaymentConfigRecord& payment) {
            if (payment.paymentTypeKey == "BUNDLE") NeedText(payment.iconName + "Key");
            const std::string key = payment.namePayment + "." + payment.codePayment;
            if (!keys.insert(key).second) Add("another payment is called " + key + " too, and one of them counts");
        });
        // Shared by all marathons, so a paymentId that two of them use is found too.
        std::set<std::string> soldSteps;
        ForEach("marathons", content_.Rules().marathons, [&](const Marathon& marathon) {
            // The name is put together before the inner loop overwrites place_: from marathons[1]
            // come marathons[1].steps[0] and so on. Afterwards place_ still names the last step,
            // so a check of the marathon itself has to stand before this loop.
            ForEach(place_ + ".steps", marathon.steps, [&](const MarathonStep& step) {
                if (!step.paymentId.empty() && !soldSteps.insert(step.paymentId).second)
                    Add("another step is sold as " + step.paymentId + " too, and who pays late may get the wrong one");
            });
        });
        CheckFirstMarathon();
        // These come with a place of their own. They are added before the loop below, so that they
        // get the folder in front of their file name as well.
        for (const TableMistake& field : places_.UnknownFields()) missing_.push_back(field);
        for (TableMistake& mistake : missing_) mistake.file = "server/" + mistake.file;
        // missing_ is a member, so without the move it would be copied.
        return std::move(missing_);
    }

private:
    // The first marathon has to be in two tables, and either can lack it. No ForEach runs here, so
    // place_ is set by hand.
    void CheckFirstMarathon() {
        const int first = content_.Parameter("GiftMarathon.firstMarathonId");
        const auto isThere = [&](const auto& marathons) {
            return std::ranges::any_of(marathons, [&](const auto& marathon) { return marathon.id == first; });
        };
        place_ = "parameters.GiftMarathon.firstMarathonId";
        if (!isThere(*content_.Configs().giftMarathons)) Add("giftMarathons.json has no " + std::to_string(first));
        if (!isThere(content_.Rules().marathons)) Add("marathons.json has no " + std::to_string(first));
    }

    template <class Rows, class Look>
    void ForEach(const std::string& table, const Rows& rows, Look look) {
        for (std::size_t i = 0; i < rows.size(); ++i) {
            place_ = table + "[" + std::to_string(i) + "]";
            look(rows[i]);
        }
    }
    // Speaks of the row in place_, so that must be set before any check runs.
    void Add(const std::string& what) { missing_.push_back(places_.Mistake(place_, what)); }
    void NeedPicture(const std::string& name) {
        if (!std::filesystem::exists(folder_ / "sprites" / (name + ".svg")))
            Add("there is no picture sprites/" + name + ".svg");
    }
    // Reports once for each language that lacks the text: missing in two of three languages, it
    // gives two mistakes.
    void NeedText(const std::string& term) {
        for (const auto& [language, terms] : terms_)
            if (!terms.contains(term)) Add("there is no text \"" + term + "\" in texts/" + language);
    }

    // Only a reference, so the content must outlive the search.
    const Content& content_;
    const std::filesystem::path folder_;
    const TablePlaces places_;
    std::map<std::string, Names> terms_;  // by language
    Names portraits_;
    std::string place_;  // the row of which the next ones speak
    std::vector<TableMistake> missing_;
};

}  // namespace

std::vector<TableMistake> FindMissingNames(const Content& content, const std::filesystem::path& folder) {
    return Search(content, folder).Run();
}

}  // namespace hearth::server
