#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/record/Json.h"
#include "engine/record/Record.h"

namespace hearth {

class LocalStore;

// A table of the local store. It is read when it is made.
class StoredTable {
public:
    virtual ~StoredTable();
    StoredTable(const StoredTable&) = delete;
    StoredTable& operator=(const StoredTable&) = delete;

    const std::string& Name() const { return name_; }  // of its file
    // Has the table written at the end of the running operation, as it is then.
    void Save();

protected:
    explicit StoredTable(std::string name);

    virtual std::string ToText() = 0;  // asked when it is written
    // Reads the table through `read`, which throws for a text that it can't use. A table that isn't there or can't be
    // used is written anew.
    void Load(FunctionRef<void(std::string_view text)> read);

private:
    friend class LocalStore;

    const std::string name_;
    LocalStore& store_;
};

template <class Header, class Row>
struct TableData {
    BOOST_DESCRIBE_CLASS(TableData, (), (header, body), (), ())

    Header header;
    std::vector<Row> body;
};

// A table with a header and rows. Its .cpp says IMPLEMENT_RECORD for these two and for its Data.
template <class Header, class Row>
class StoredTableOf : public StoredTable {
public:
    using Data = TableData<Header, Row>;

protected:
    explicit StoredTableOf(std::string name) : StoredTable(std::move(name)) {
        Load([this](std::string_view text) { data_ = FromJson<Data>(text); });
    }

    std::string ToText() override {
#ifdef NDEBUG
        return ToJson(data_, JsonForm::Store);
#else
        return ToJson(data_, JsonForm::ReadableStore);
#endif
    }

    Data data_;
};

}  // namespace hearth
