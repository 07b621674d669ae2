#include "server/core/MissingNames.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>

#include "engine/base/Files.h"
#include "engine/base/Text.h"

namespace hearth::server {

namespace {

using Names = std::set<std::string, std::less<>>;

// All that stand before a "=" in the file.
void AddNames(const std::filesystem::path& file, Names& names) {
    const std::string text = ReadFile(file).value_or("");
    for (const std::string_view line : Split(text, '\n'))
        if (!line.starts_with('#') && line.find('=') != line.npos) names.emplace(Trim(line.substr(0, line.find('='))));
}

class Search {
public:
    Search(const Content& content, const std::filesystem::path& folder) : content_(content), folder_(folder) {
        for (const auto& entry : std::filesystem::directory_iterator(folder / "texts"))
            if (entry.is_directory())
                for (const auto& file : std::filesystem::directory_iterator(entry.path()))
                    AddNames(file.path(), terms_[entry.path().filename().string()]);
        AddNames(folder / "sprites/combined.txt", portraits_);
    }

    std::vector<MissingName> Run() {
        const ConfigsPush& tables = content_.Configs();
        for (const ItemConfigRecord& item : *tables.items) CheckItem(item);
        for (const LevelConfigRecord& level : *tables.levels) {
            At("configs/levels.json", "\"level\": " + std::to_string(level.level) + ",");
            NeedAwards(level.rewards);
        }
        for (const QuestConfigRecord& quest : *tables.quests) {
            const std::string id = std::to_string(quest.id);
            At("configs/quests.json", "\"id\": " + id + ",");
            NeedAwards(quest.reward);
            NeedText("Quest/" + id + ".name");
            NeedText("Quest/" + id + ".description");
        }
        for (const DialogConfigRecord& line : *tables.dialogs) {
            At("configs/dialogs.json", "\"id\": " + std::to_string(line.id) + ",");
            NeedText("Dialog/" + std::to_string(line.id));
            NeedText("person." + (line.orator == 2 ? line.person2 : line.person1) + ".name");
            for (const std::string& portrait : {line.person1 + line.emotion, line.person2 + line.emotion2})
                if (!portraits_.contains(portrait))
                    Add("there is no portrait " + portrait + " in sprites/combined.txt");
        }
        for (const DiaryConfigRecord& moment : *tables.diaryRecords) {
            const std::string photo = "quest_completed_" + std::to_string(moment.targetId);
            At("configs/diaryRecords.json", "\"targetId\": " + std::to_string(moment.targetId) + ",");
            NeedAwards(moment.awardStr);
            NeedText("Diary/diary." + photo + ".name");
            NeedText("Diary/diary." + photo + ".description");
            if (!std::filesystem::exists(folder_ / "sprites/home/diary" / (photo + ".svg")))
                Add("there is no picture sprites/home/diary/" + photo + ".svg");
        }
        for (const auto* orders : {&content_.Rules().orders.opening, &content_.Rules().orders.later})
            for (const OrderTemplate& order : *orders) {
                At("rules/orders.json", "\"items\": \"" + order.items + "\"");
                NeedAwards(order.awards);
                Try([&] { content_.ItemIds(order.items); });
            }
        for (const EventBoard& event : content_.Rules().events) {
            At("rules/events.json", "\"titleKey\": \"" + event.titleKey + "\"");
            NeedText(event.titleKey);
        }
        for (const Gift& gift : content_.Rules().gifts) {
            At("rules/gifts.json", "\"awards\": \"" + gift.awards + "\"");
            NeedAwards(gift.awards);
            if (!gift.messageLocKey.empty()) NeedText(gift.messageLocKey);
        }
        for (const PaymentConfigRecord& payment : *tables.payments) {
            At("configs/payments.json", "\"id\": " + std::to_string(payment.id) + ",");
            NeedAwards(payment.paymentParams);
            if (payment.paymentTypeKey == "BUNDLE") NeedText(payment.iconName + "Key");
        }
        return std::move(missing_);
    }

private:
    void CheckItem(const ItemConfigRecord& item) {
        At("configs/items.json", "\"id\": " + std::to_string(item.id) + ",");
        Try([&] { content_.WeightedItems(item.generatedItemsStr); });
        Try([&] { content_.ItemIds(item.dropOnMergedStr + "," + item.dropOnDisposedStr); });
        NeedPicture(item.iconKey);
        if (item.id >= 4000 && item.id < 5000) NeedPicture(item.iconKey + "_opened");
        NeedText(item.nameKey);
        NeedText(item.descriptionKey);
    }

    // The row of which the next ones speak.
    void At(const std::string& table, const std::string& row) {
        file_ = "server/" + table;
        std::string& text = tables_[file_];
        if (text.empty()) text = ReadFile(folder_ / file_).value_or("");
        const std::size_t place = text.find(row);
        line_ = place == text.npos ? 0 : 1 + static_cast<int>(std::count(text.begin(), text.begin() + place, '\n'));
    }
    void Add(std::string what) { missing_.push_back({file_, line_, std::move(what)}); }
    void Try(const std::function<void()>& read) {
        try {
            read();
        } catch (const Error& error) {
            Add(error.Message());
        }
    }
    void NeedAwards(const std::string& awards) {
        Try([&] { content_.Awards(awards); });
    }
    void NeedPicture(const std::string& name) {
        if (!std::filesystem::exists(folder_ / "sprites/items" / (name + ".svg")))
            Add("there is no picture sprites/items/" + name + ".svg");
    }
    void NeedText(const std::string& term) {
        for (const auto& [language, terms] : terms_)
            if (!terms.contains(term)) Add("there is no text \"" + term + "\" in texts/" + language);
    }

    const Content& content_;
    std::filesystem::path folder_;
    std::map<std::string, Names> terms_;  // by language
    Names portraits_;
    std::map<std::string, std::string> tables_;
    std::string file_;
    int line_ = 0;
    std::vector<MissingName> missing_;
};

}  // namespace

std::vector<MissingName> FindMissingNames(const Content& content, const std::filesystem::path& folder) {
    return Search(content, folder).Run();
}

}  // namespace hearth::server
