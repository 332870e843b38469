using cardGames.comm;
using cardGames.models.contests;
using common.comm;

namespace cardGames;

// The prizes that wait to be claimed.
public partial class ContestsController
{
    /// <summary>The push service knows the tag by this name, with its blank.</summary>
    private const string UnclaimedTag = "contest_not_ collected";

    /// <summary>Raised when the prizes were replaced or awards have come, even if nothing is new.</summary>
    public event Action? On_ClaimDataAvailble;

    /// <summary>Raised when a claim has left no prize.</summary>
    public event Action? On_NoContestClaimData;

    public event PrizeClaimCompleted? OnContestClaimCompleted;

    /// <summary>In the order of their arrival.</summary>
    public List<ClaimContestData> ContestsToClaim { get; private set; } = [];

    public void SetContestsToClaim(List<ClaimContestData> prizes)
    {
        ContestsToClaim = [.. prizes];
        Host.Raise(On_ClaimDataAvailble);
        CardGamesNotificator.Instance.SendTag(UnclaimedTag, prizes.Count > 0 ? "true" : "false");
    }

    public void GetContestAwardsComplete(bool success, List<ClaimContestData> awards)
    {
        foreach (var award in awards)
        {
            if (award.Contest_coins_prize >= 1 && !ContestsToClaim.Exists(waiting => waiting.Contest_id == award.Contest_id))
                ContestsToClaim.Add(award);
        }
        Host.Raise(On_ClaimDataAvailble);
    }

    /// <summary>Claims the first prize. A refusal drops all of them until the next login.</summary>
    /// <param name="unanswered">Runs in place of the other if no answer has come. The prize stays, and can be claimed again.</param>
    public void ClaimContest(PrizeClaimCompleted onCompleted, Action<NoAnswer> unanswered)
    {
        var id = ContestsToClaim[0].Contest_id;
        Server.ClaimContestReward(id, (success, balance, bonus) =>
        {
            bonus?.GoodsList.GiveToPlayer(balance);
            ContestsToClaim.RemoveAll(prize => !success || prize.Contest_id == id);
            if (ContestsToClaim.Count == 0)
                Host.Raise(On_NoContestClaimData);
            onCompleted(success, balance, bonus);
            OnContestClaimCompleted?.Invoke(success, balance, bonus);
        }, unanswered);
    }
}
