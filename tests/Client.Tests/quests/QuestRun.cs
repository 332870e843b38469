using cardGames;
using cardGames.models;
using cardGames.quests;
using cardGames.views.popups;
using common;
using Engine;
using Gallery.quests;
using Gallery.topicals;
using LocalServer;

namespace Client.Tests;

/// <summary>The sample player in the real lobby, with a quest that is three wins short of its end.</summary>
public abstract class QuestRun : IDisposable
{
    protected static TableOffer Table { get; } = Rooms.Tables.First(table => table is { Game: "G", World: 3, Rounds: 1 });

    protected TestWorld World { get; } = new(seed: 3);

    protected TestGame Game { get; }

    protected QuestRun()
    {
        World.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        World.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        Game = World.Launch(SamplePlayer.Device).RunToLobby();
        World.RunUntil(() => QuestsController.Instance.GetActiveQuest() != null);
    }

    protected static QuestsController Controller => QuestsController.Instance;

    protected static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    protected static long Coins => ModelManager.Instance.GetUser()!.GetCoins();

    protected static long Box => Popups.Lobby_coins_balance!.Amount;

    protected static string State
    {
        get
        {
            var quest = SampleQuests.Held;
            var stages = quest.CompletedStages.Select(stage => stage.StageState.ToString()[0]).Join("");
            return $"{quest.QuestVersion} {quest.State} {quest.CurrStageIndex + 1}: {quest.CurrentStageData.CurrentQuestPoints} {stages}";
        }
    }

    protected long CoinsOnServer => World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins);

    public void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void CollectFromPopup()
    {
        Popups.RemovePopups();
        Controller.OpenQuestPopup();
        WaitFor<IMSQuestOpenTablePopup>();
        World.Run(8);
        Game.Press("Collect");
    }

    protected T WaitFor<T>() where T : PopupBase
    {
        World.RunUntil(() => Popups.GetOpenPopup is T { IsClosing: false, Node.Scale.X: 1 });
        World.Run(.5);
        return (T)Popups.GetOpenPopup!;
    }

    /// <summary>Lets the panel replay the match. The coin box ends on the balance, and never shows more.</summary>
    /// <returns>For how long the box has lacked just these coins, which have still to fly.</returns>
    protected double RunPanel(long unseen = 0)
    {
        var secondsUnseen = 0.0;
        var highest = Math.Max(Box, CoinsOnServer);
        for (var seconds = 0.0; seconds < 15; seconds += TestWorld.Frame)
        {
            World.Step();
            Assert.InRange(Box, 0, highest);
            Assert.False(Game.Host.Root.GetBelow<CometOverlay>(onlyActive: true)?.Node.Get<TouchArea>()!.Touchable ?? false);
            if (Box == Coins - unseen)
                secondsUnseen += TestWorld.Frame;
        }
        Assert.Equal((CoinsOnServer, CoinsOnServer), (Coins, Box));
        return secondsUnseen;
    }

    /// <summary>Quests and timed events take turns.</summary>
    protected void EndEvent()
    {
        World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => World.Backend.Get<Turns>().EndAt(visit, visit.Now));
        Game.FetchQuests();
    }

    /// <summary>Its first chest is collected. A prize that is left leads to a login at the end, and that would bring what follows.</summary>
    protected void BeginEvent()
    {
        Game.BeginEvent();
        Game.Change(running => running.Collect(0));
    }

    protected void BeginEventThatEndsInAMinute()
    {
        BeginEvent();
        World.Backend.Get<Topicals>().EndsInAMinute = true;
        Game.FetchEvent();
        Game.FetchQuests();
        Assert.Null(Controller.GetActiveQuest());
    }

    protected void AssertSameGoods()
    {
        var owned = World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Belongings.Vouchers.Sum(vouchers => vouchers.Count));
        Assert.Equal(owned, ModelManager.Instance.Vouchers.Sum(group => group.Count));
    }
}
