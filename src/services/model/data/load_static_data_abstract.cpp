/*
 * Loads a module's files as one group while holding the request open. The subclass names its files
 * in prepareGroup, and each parser is noted with its path. When the group completes,
 * registerParsers checks its resources for errors before it runs any parser callback, so one bad
 * file registers nothing.
 */
#include "services/model/data/load_static_data_abstract.h"

#include <algorithm>

#include "datafiles/model/text/text_storage.h"

namespace model {

LoadStaticDataAbstract::LoadStaticDataAbstract(Inject in)
    : injector_(in.injector()), request_(in), root_(in), loader_(in) {}

void LoadStaticDataAbstract::execute() {
    loading_ = request_->suspend(this);
    group_ = make<AssetsGroup>(loader_);
    prepareGroup(*group_);
    group_->addCompleteHandler(nullptr, [self = Ref(this)] { self->registerParsers(); });
    group_->start();
}

void LoadStaticDataAbstract::appendFile(const std::string& path, Register parser) {
    // Several parsers may share a path: the file joins the group once, but each parser keeps its
    // own entry.
    const bool isNew =
        std::ranges::none_of(parsers_, [&](const auto& each) { return each.first == path; });
    if (isNew) group_->addResource({path, ResourceType::XML_STORAGE});
    parsers_.emplace_back(path, std::move(parser));
}

void LoadStaticDataAbstract::appendTextLibrary(const std::string& path) {
    const auto library =
        make<text::TextLibrary>(injector_.get<text::ILocale>(), injector_.get<text::IDataFiles>(),
                                root_, path, request_->suspend(this));
    injector_.get<text::ITextStorage>()->registerLibrary(library);
}

void LoadStaticDataAbstract::registerParsers() {
    for (const std::string& name : group_->aliases()) {
        const auto file = group_->getResource<ResourceReferer>(name);
        if (file->error()) throw DataError(name + ": " + messageOf(file->error()));
    }
    for (const auto& [path, parser] : parsers_) {
        parser(group_->getResource<IXMLStorageResource>(path)->xml());
    }
    // The subclass still takes resources from the group here, so the group is released afterwards.
    complete(*group_);
    group_->release();
    loading_->release();
}

}  // namespace model
