/*
 * Checks which log messages reach the trace signal and which of them end the operation with an
 * exception. For each setup a new context is built, one message is logged at every level, and the
 * traced texts are collected together with the messages of the caught errors. The resulting string
 * shows the order of both.
 */
#include "services/model/logger/logger.h"

#include <gtest/gtest.h>

#include "services/config/config_environment.h"
#include "services/config/main_config.h"

namespace model::logger {
namespace {

// The class that asks for the logger is the consumer named in the trace, and the one the ignore
// list refers to.
class Loader final : public virtual Object {
public:
    explicit Loader(Inject in) : logger(in) {}
    Ref<ILogger> logger;
};

class LoggerTest : public testing::Test {
protected:
    /// What is said at each level, in order, when the environment is set up like this.
    std::string heard(LogLevel level, bool ignored) {
        const auto context = make<Context>();
        context->configure<config::MainConfig>();
        const auto env =
            make<config::ConfigEnvironment>(config::ApplicationMode::NORMAL, "id", "1.0", "1.0.1");
        // Level and ignore list are set before the environment is handed to the context.
        env->setLogLevel(level);
        if (ignored) env->setLogIgnore({classOf<Loader>()});
        context->configure(env);

        std::string texts;
        context->injector().get<NtfLoggerTraced>()->add(
            nullptr, [&](Class consumer, LogLevel, const std::string& text) {
                EXPECT_EQ(consumer, classOf<Loader>());
                texts += text;
            });
        const Ref<ILogger> logger = context->injector().create<Loader>()->logger;
        // A second instance of the same class is given the same logger.
        EXPECT_EQ(logger, context->injector().create<Loader>()->logger);
        logger->debug("d");
        logger->info("i");
        logger->warn("w");
        // Both methods trace first and then throw, so an error adds "e" from the listener and "e!"
        // from the catch block.
        for (const auto grave : {&ILogger::error, &ILogger::fatal}) {
            try {
                ((*logger).*grave)("{0}", {grave == &ILogger::error ? "e" : "f"});
            } catch (const LoggerError& error) {
                texts += error.message() + "!";
            }
        }
        context->destroy();
        return texts;
    }
};

TEST_F(LoggerTest, GraveMessagesPassAndEndTheOperation) {
    EXPECT_EQ(heard(LogLevel::Debug, false), "diwee!ff!");
    EXPECT_EQ(heard(LogLevel::Warn, false), "wee!ff!");
    // Below the set level an error is neither traced nor thrown, so only the fatal message is
    // left.
    EXPECT_EQ(heard(LogLevel::Fatal, false), "ff!");
    // Ignoring a class silences debug, info and warn, but its errors are still traced and thrown.
    EXPECT_EQ(heard(LogLevel::Debug, true), "ee!ff!");
    EXPECT_EQ(heard(LogLevel::Fatal, true), "ff!");
}

}  // namespace
}  // namespace model::logger
