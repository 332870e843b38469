/*
 * Hands the names of two contest messages to MessageScene.
 */
using Gallery.messaging;

namespace Gallery.contests;

public sealed class ContestMessagesScene() : MessageScene("contest-best-prize", "contest-leaderboard");
