/*
 * Collects named parsers in a request and, once that request has triggered, has the injector make
 * them through next-frame calls before the ready trigger is set.
 */
#include "model/data/static_data.h"

#include "utils/functional/next_frame.h"
#include "utils/on_triggered.h"

namespace model {

void StaticDataRequest::remember(Class parser, const std::string& name) {
    parsers_.emplace_back(parser, name);
    logger_->debug("Зарегестрирован ресурс {0}:{1}", {parser, name});
}

void StaticData::start() {
    // The request doubles as the mark that loading has begun, so a second start() does nothing.
    if (request_) return;
    request_ = injector_.create<StaticDataRequest>();
    requestStaticData_->call(*request_);
    onTriggered(this, request_, [this] { makeParsers(); });
}

void StaticData::makeParsers() {
    logger_->debug("Хранилище загружено");
    for (const auto& [parser, name] : request_->parsers_) {
        callInNextFrame(this, [this, parser, name] {
            injector_.get(parser, name);
            ++made_;
        });
    }
    // Queued behind the parsers because it compares their count: 3 made of 4 sets the trigger to
    // false.
    callInNextFrame(this, [this] { ready_->setTriggerValue(made_ == request_->parsers_.size()); });
}

void StaticData::onDestroy() {
    if (!request_) return;
    for (const auto& [parser, name] : request_->parsers_) injector_.unmap(parser, name);
}

}  // namespace model
