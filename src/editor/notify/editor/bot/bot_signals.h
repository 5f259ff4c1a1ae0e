#pragma once

#include "editor/notify/editor/editor_signals.h"
#include "match3/bot/bot_statistics.h"
#include "platform/core/signal.h"

namespace notify {

// ---- Playing.

/// The patterns of the request are ids in the editor's file of patterns.
class NtfBotRunRequest final : public Notice<const match3::BotRequestParameters&> {};
/// Ends what the bot plays. The games that are over count.
class NtfBotStopRequest final : public Notice<> {};
/// A run, and how many of its games are played.
class NtfBotProgressed final : public Notice<const match3::BotRunParameters&, int> {};
class NtfBotCompleted final : public Notice<const match3::BotStatistics&> {};
/// Ends every request, however its runs went.
class NtfBotAllCompleted final : public Notice<const match3::BotSummaryStatistics&> {};
class NtfRequestBotStatisticsWindow final : public Notice<const match3::BotSummaryStatistics&> {};

// ---- Files of statistics.

enum class BotStatisticsFileOperationType : uint8_t {
    /// Sees to it that there is a folder for the files of single runs.
    SAVE_PATH_REQUEST,
    SAVE_SUMMARY_STATISTICS,
    SAVE_SUB_STATISTICS,
};

struct BotStatisticsFileOperation {
    BotStatisticsFileOperationType type = BotStatisticsFileOperationType::SAVE_PATH_REQUEST;
    /// Read only while the request is sent.
    const match3::ISavingBotStatistics* statistics = nullptr;
};

class NtfBotStatisticsFileOperationRequest final
    : public Notice<const BotStatisticsFileOperation&> {};
/// One for each request; within it, unless the user is asked.
class NtfBotStatisticsFileOperationResult final : public Notice<FileOperationResultType> {};

}  // namespace notify
