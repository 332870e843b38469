using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using common.controllers;
using common.ims.model;
using common.models;
using Engine;
using rummy.controllers;

namespace cardGames.controllers;

/// <param name="bonusAwarded">Null after a failure.</param>
public delegate void BonusClaimedDelegate(bool success, BonusAwarded? bonusAwarded);

/// <summary>Claims bonuses from the server and credits their goods.</summary>
public sealed class BonusController : Component
{
    private const string VideoLocation = "F5";
    private const float LongestWaitingSeconds = 5;

    private static readonly int[] friendsMilestones = [3, 5, 10];

    public static BonusController Instance => Singles.Get<BonusController>();

    /// <summary>Raised after every successful claim, when the caller's completion has run.</summary>
    public event Action? BonusClaimed;

    /// <summary>Raised when the server refuses the bonus for a video, because the day's limit is reached.</summary>
    public event Action? RemoveVideoBonus;

    private static ModelManager Store => ModelManager.Instance;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    protected override void OnCreated() => Singles.Newest(this);

    /// <param name="senderIds">The friends whose gifts are taken.</param>
    /// <param name="claimedDelegate">Runs once; after a success, when balance, goods and bonus are up to date. A popup leaves after a failure.</param>
    /// <param name="isRedeem">The token is a bonus code.</param>
    /// <param name="unanswered">Runs in place of the other if no answer has come. Whoever sets it lets the player claim again.</param>
    /// <param name="occasion">Names the video or gift that is claimed, because the claims of two look alike.</param>
    public void ClaimBonus(Bonus.BonusTypes type, int sub_type = 0, int num_of_friends = 0, IReadOnlyList<string>? senderIds = null, int leaderboardRank = 0,
        BonusClaimedDelegate? claimedDelegate = null, string? token = null, bool showErrorMessage = true, bool isRedeem = false, string? imsMetadata = null,
        string? referralToken = null, Action<NoAnswer>? unanswered = null, string occasion = "")
    {
        var claim = new BonusClaim(type, sub_type, token, num_of_friends, senderIds, leaderboardRank, isRedeem, imsMetadata, referralToken ?? "", occasion);
        CardGamesCommManager.Instance.ClaimBonus(claim, (success, balance, awarded) =>
        {
            if (!success || awarded == null)
            {
                LoggerController.Write($"Bonus type: {type}, sub-type: {sub_type} was not awarded");
                if (showErrorMessage)
                    CheckIfVideoBonusAndRemoveBanner(type);
                claimedDelegate?.Invoke(false, null);
                return;
            }
            LoggerController.Write($"Bonus awarded: {awarded}");
            awarded.GoodsList.GiveToPlayer(balance);
            awarded.SubType = sub_type;
            UpdateBonus(type, awarded);
            Complete(claimedDelegate, awarded);
        }, unanswered ?? (reason => EndWithoutAnswer(reason, showErrorMessage, claimedDelegate)));
    }

    /// <summary>Claims what a message gives away. The zone must have an action value.</summary>
    /// <param name="unanswered">As for other bonuses.</param>
    /// <param name="occasion">The same.</param>
    public void ClaimIMSBonus(IMSInteractionZone iZone, BonusClaimedDelegate? OnBonusClaim, Action<NoAnswer>? unanswered = null, string occasion = "") =>
        CardGamesCommManager.Instance.ClaimIMSBonus(iZone.Action.Values[0], iZone.Metadata, (success, balance, awarded) =>
        {
            if (!success || awarded == null)
            {
                ShowRefusal(isVideo: iZone.Location == VideoLocation);
                OnBonusClaim?.Invoke(false, null);
                return;
            }
            awarded.GoodsList.GiveToPlayer(balance, except: GoodsListType.TopicalHearts);
            // A message's claim always refreshes the timed event, also without hearts for it.
            NewTopicalsController.instance.NewTopicalKeysReceived(awarded.GoodsList.TopicalHearts);
            Complete(OnBonusClaim, awarded);
        }, unanswered ?? (reason => EndWithoutAnswer(reason, tellsPlayer: true, OnBonusClaim)), occasion);

    /// <summary>Claims a general bonus behind the waiting sign.</summary>
    public void ClaimBonusForMES(string bonusToken, BonusClaimedDelegate? OnBonusClaim)
    {
        var endWait = Popups.AwaitAnswer(LongestWaitingSeconds);
        ClaimBonus(Bonus.BonusTypes.GeneralBonus, token: bonusToken, claimedDelegate: (success, awarded) =>
        {
            endWait();
            OnBonusClaim?.Invoke(success, awarded);
        });
    }

    /// <summary>Credits a bundle, except for its coins. Only for the answer that has brought it.</summary>
    public void AddGoods(IMSGoodsList goodsList) => goodsList.GiveToPlayer(balance: null);

    /// <summary>Another name of <see cref="ShowCoinsArrive"/>. It adds no goods.</summary>
    public void AddGoodsAndShowDefaultCoinsFlightIfNeeded(IMSGoodsList goodsList, Node? flightSource = null, Action? TrailCompleted = null) =>
        ShowCoinsArrive(goodsList, flightSource, TrailCompleted);

    /// <summary>Shows how the coins of a bundle come into the coin box. None fly over a search or a match: there the box counts up by itself.</summary>
    /// <param name="source">From where they fly; null for no flight.</param>
    /// <param name="arrived">Runs once the coins are there, or at once without a flight.</param>
    public void ShowCoinsArrive(IMSGoodsList goodsList, Node? source = null, Action? arrived = null)
    {
        if (source != null && !PopupTiming.Instance.IsPlayerOccupied)
        {
            BalanceFlight.OfBonus.FlyCoins(source, goodsList.TotalCoinsValue, arrived);
            return;
        }
        if (goodsList.AdditionalCoins.Count > 0)
            LoggerController.Write($"Balance was updated with Additional Coins : {Store.GetUser()?.GetCoins()}");
        LobbyController.Instance.UpdateLobbyBalanceView(withoutComet: true);
        arrived?.Invoke();
    }

    /// <summary>Tells the player that a claim was refused.</summary>
    public void CheckIfVideoBonusAndRemoveBanner(Bonus.BonusTypes bonusType) => ShowRefusal(isVideo: bonusType == Bonus.BonusTypes.RewardedVideoBonus);

    /// <summary>The bonus may still be there, or be paid already. Another claim of it tells.</summary>
    private static void EndWithoutAnswer(NoAnswer reason, bool tellsPlayer, BonusClaimedDelegate? completion)
    {
        if (tellsPlayer)
            Popups.ShowClaimFailure(reason);
        completion?.Invoke(false, null);
    }

    private static void UpdateBonus(Bonus.BonusTypes type, BonusAwarded awarded)
    {
        switch (Store.FindBonus(type, subType: 0))
        {
            case DailyBonus daily:
                daily.Interval = awarded.Interval;
                daily.NextStep = awarded.NextStep;
                daily.IsEntitled = false;
                break;
            case HourlyBonus hourly:
                hourly.Interval = awarded.Interval;
                break;
            case InviteBonus invite:
                TrackingManager.Instance.TrackIncrementalEvent("FriendsJoined", invite.Inviters.Count, friendsMilestones);
                // As long as there is a record, the lobby promises coins for the next friend.
                if (awarded.IsLast)
                    Store.Bonuses!.Remove(invite);
                break;
        }
    }

    private void Complete(BonusClaimedDelegate? completion, BonusAwarded awarded)
    {
        Host.Guard(() => completion?.Invoke(true, awarded), this, "what follows a claim");
        Host.Raise(BonusClaimed);
    }

    private void ShowRefusal(bool isVideo)
    {
        var message = isVideo ? "You reached the daily video limit." : "This bonus can no longer be collected.";
        PopupTiming.Instance.ShowAnswer(() => Popups.ShowMessagePopup(message, AddMode.ShowAndKeep));
        if (isVideo)
            Host.Raise(RemoveVideoBonus);
    }
}
