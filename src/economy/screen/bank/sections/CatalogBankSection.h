#pragma once

#include "economy/screen/bank/sections/BaseBankSection.h"
#include "protocol/record/CatalogRecords.h"

namespace hearth {

class Text;

// Sells what the server's catalogue has in one of its sections, a cell for each product, until its time is over.
class CatalogBankSection : public BaseBankSection {
    BOOST_DESCRIBE_CLASS(CatalogBankSection, (BaseBankSection), (sectionId, Timer), (), ())

public:
    CatalogSectionId sectionId{};
    Ref<Text> Timer;

    void UpdateEverySecond() override;

protected:
    bool Fill() override;
    virtual void AddCells(const CatalogSectionStructure& section);

private:
    bool ShowTimeLeft();  // false when there is none

    int expiryTime_ = 0;  // server time, or never
};

}  // namespace hearth
