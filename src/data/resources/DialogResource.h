#pragma once

#include "protocol/record/StoryConfigRecords.h"

namespace hearth {

// One line of a dialogue between two persons.
struct DialogResource {
    explicit DialogResource(const DialogConfigRecord& row)
        : id(row.id),
          nextId(row.nextId),
          person1(row.person1),
          person2(row.person2),
          emotion1(row.emotion),
          emotion2(row.emotion2),
          orator(row.orator),
          questItem(row.questItem) {}

    int id, nextId;
    std::string person1, person2, emotion1, emotion2;
    int orator;  // which of them speaks
    std::string questItem;
};

}  // namespace hearth
