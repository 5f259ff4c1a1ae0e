/*
 * Asks the modules for their data once, waits until the request triggers, and then makes the
 * remembered parsers in short turns spread over frames. The position in the list is kept between
 * turns, and readiness is set only after the last parser.
 */
#include "services/model/data/static_data.h"

#include "platform/core/time.h"
#include "utils/functional/next_frame.h"
#include "utils/trigger/on_triggered.h"

namespace model {

void StaticDataRequest::remember(Class parser, const std::string& name) {
    parsers_.emplace_back(parser, name);
    logger_->debug("Зарегестрирован ресурс {0}:{1}", {parser, name});
}

void StaticData::start() {
    if (request_) return;
    request_ = injector_.create<StaticDataRequest>();
    requestStaticData_->call(*request_);
    onTriggered(this, request_, [this] {
        logger_->debug("Хранилище загружено");
        callInNextFrame(this, [this] { makeParsers(); });
    });
}

void StaticData::makeParsers() {
    // Each turn makes as many parsers as fit between two pictures of the preloader.
    constexpr double mostMs = 5;
    const double startMs = TimeSource::current().uptimeMs();
    while (next_ < request_->parsers_.size()) {
        const auto [parser, name] = request_->parsers_[next_++];
        // The position has already moved on, so a failed parser isn't tried again and the others
        // still get their turn.
        if (!uncaught::guard([&] { injector_.get(parser, name); })) failed_ = true;
        // The clock is read after the parser is made, so each turn makes at least one, even if
        // that takes 20 ms.
        if (TimeSource::current().uptimeMs() - startMs > mostMs) break;
    }
    if (next_ < request_->parsers_.size()) {
        callInNextFrame(this, [this] { makeParsers(); });
    } else {
        ready_->setTriggerValue(!failed_);
    }
}

void StaticData::onDestroy() {
    if (!request_) return;
    for (const auto& [parser, name] : request_->parsers_) injector_.unmap(parser, name);
}

}  // namespace model
