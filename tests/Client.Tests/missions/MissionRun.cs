using System.Text.Json.Nodes;
using cardGames;
using cardGames.comm;
using cardGames.models;
using cardGames.views.popups;
using common;
using LocalServer;

namespace Client.Tests;

/// <summary>The sample player, logged in and without a scene.</summary>
public abstract class MissionRun : IDisposable
{
    protected MissionRun()
    {
        Game = World.Join(SamplePlayer.Device);
        Game.LogIn();
        // A quest would pay a passed stage with the match, and its coins come by a report for which nobody asks here.
        World.Backend.Visit(Store.GetUser()!.GetID(), visit => World.Backend.Get<Turns>().EndAt(visit, visit.Now));
    }

    protected TestWorld World { get; } = new();

    protected TestGame Game { get; }

    protected Missions Server => World.Backend.Get<Missions>();

    protected static MissionController Controller => MissionController.Instance;

    protected static ModelManager Store => ModelManager.Instance;

    protected static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    protected static long Coins => Store.GetUser()!.GetCoins();

    protected long CoinsOnServer => World.Backend.Visit(Store.GetUser()!.GetID(), visit => visit.Player.Coins);

    /// <summary>A win that counts for every kind of challenge.</summary>
    internal static MatchResult GreatWin { get; } = new(MatchOutcome.Won, "G", BuyIn: 100_000)
    {
        RoundsWon = 1,
        RoundsWonWithGin = 1,
        Winnings = 30_000,
        Multiplier = 2,
        TopMultiplier = 3,
    };

    public void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Lets the server count a match, and gives the client its changes and its balance.</summary>
    protected MissionEndGameExtraData Play(MatchResult match)
    {
        var (data, balance) = World.Backend.Visit(Store.GetUser()!.GetID(), visit => (visit.EndMatch(match), visit.Balance));
        var update = CardGamesCommManager.Parser.ParseMissionUpdate(JsonNode.Parse(data["chs"]?.ToJsonString() ?? "[]"));
        Store.GetUser()!.SetCoins(balance);
        Controller.UpdateMissionEndGame(update);
        return update;
    }

    protected T WaitFor<T>() where T : PopupBase
    {
        World.RunUntil(() => Popups.GetOpenPopup is T { IsClosing: false, Node.Scale.X: 1 });
        World.Run(.3);
        return (T)Popups.GetOpenPopup!;
    }

    protected DailyMissionPopup OpenDaily()
    {
        Popups.RemovePopups();
        Popups.ShowDailyMissionsPopup(AddMode.ShowAndRemove, close_delegate: null);
        return WaitFor<DailyMissionPopup>();
    }

    protected void DismissRefusal()
    {
        Assert.Equal("This bonus can no longer be collected.", WaitFor<MessagePopup>().Message);
        Popups.HidePopup();
    }
}
