namespace cardGames.models.contests;

/// <summary>What changes while a contest runs.</summary>
public sealed record ContestDynamicData(int ContestId, int CurrentJackpot, int Rank, int TotalPlayers);

/// <summary>A prize that waits to be claimed.</summary>
public sealed record ClaimContestData(int Contest_id, int Contest_coins_prize, int Contest_rank);
