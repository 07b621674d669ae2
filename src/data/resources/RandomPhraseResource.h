#pragma once

#include <string>
#include <vector>

namespace hearth {

// Something that people say at random.
struct RandomPhraseResource {
    // Reads who says it.
    void Prepare();

    int id = 0;
    std::string personsStr;  // "Katy, Rose"
    std::vector<std::string> persons;
};

// All of them, ready to be said.
class PhraseStore {
public:
    explicit PhraseStore(std::vector<RandomPhraseResource> phrases) : phrases_(std::move(phrases)) {
        for (RandomPhraseResource& phrase : phrases_) phrase.Prepare();
    }

    const std::vector<RandomPhraseResource>& Phrases() const { return phrases_; }

private:
    std::vector<RandomPhraseResource> phrases_;
};

}  // namespace hearth
