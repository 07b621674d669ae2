/*
 * Answers requests for content through operations that are settled by work handed to
 * MainThread::Run. The caller gets the operation back, while the checks, the reading and their
 * errors belong to that work. AssetReference keeps its operation and hands it out again while it
 * is valid.
 */
#include "engine/content/AssetReference.h"

#include "engine/content/Templates.h"
#include "engine/system/MainThread.h"

namespace hearth {

namespace {

template <class T, class Work>
LoadOperation<T> InALaterFrame(Work work) {
    const LoadOperation<T> operation = LoadOperation<T>::Begin();
    MainThread::Run([operation, work = std::move(work)] {
        std::optional<T> result;
        try {
            result = work();
        } catch (...) {
            return operation.Fail(std::current_exception());
        }
        // Stands outside the try, so an exception from Succeed is not also reported through Fail.
        operation.Succeed(std::move(*result));
    });
    return operation;
}

}  // namespace

bool assets::Has(std::string_view key) {
    return Templates::Get().Has(key);
}

LoadOperation<Ref<SceneObject>> assets::Load(std::string key) {
    return InALaterFrame<Ref<SceneObject>>([key = std::move(key)] {
        // An unknown key has no file to name, so this error carries the key itself.
        if (!Has(key)) throw LoadError("there is no content called \"" + key + '"', key);
        const Ref<SceneObject> found = Templates::Get().Find(key);
        if (!found) throw LoadError("\"" + key + "\" cannot be read", Templates::Get().FileOf(key).string());
        return found;
    });
}

LoadOperation<std::vector<std::string>> assets::CheckForUpdates() {
    return InALaterFrame<std::vector<std::string>>([] { return Templates::Get().Changed(); });
}

LoadOperation<bool> assets::Update() {
    return InALaterFrame<bool>([] {
        Templates::Get().Forget();
        return true;
    });
}

LoadOperation<Ref<SceneObject>> AssetReference::Load() {
    if (!load_.IsValid()) load_ = assets::Load(key_);
    return load_;
}

}  // namespace hearth
