using System.Diagnostics;
using cardGames;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using cardGames.views.popups;
using common;
using Gallery;
using Gallery.quests;
using LocalServer;
using rummy.controllers;

namespace Benchmarks;

/// <summary>A robot plays one quest after another, collects some prizes one by one and others together, and every coin and voucher is accounted for.</summary>
internal sealed class QuestRuns
{
    private const int Quests = 20;
    private const long Purse = 1_000_000;
    private const double PanelSeconds = 12;

    private readonly TestGame game;
    private readonly int playerId;
    private int matches;
    private int prizes;
    private long paid;

    private QuestRuns(TestWorld world)
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        playerId = ModelManager.Instance.GetUser()!.GetID();
    }

    private static QuestsController Controller => QuestsController.Instance;

    private static long Coins => ModelManager.Instance.GetUser()!.GetCoins();

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static long Vouchers => ModelManager.Instance.Vouchers.Sum(group => (long)group.Count);

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        var watch = Stopwatch.StartNew();
        var runs = new QuestRuns(world);
        // The two kinds take turns, so a visit is one of each. The first one fills the caches.
        var leaks = runs.game.Host.FindLeaks(runs.PlayBothKinds, Quests / 2 - 1);
        Console.WriteLine($"{Quests} quests in {runs.matches} matches, {watch.Elapsed.TotalSeconds:0} s: {runs.prizes} prizes with {runs.paid:N0} coins, each paid once.");
        Console.WriteLine(leaks.Count == 0 ? "Nothing was left behind." : string.Join('\n', leaks));
        // The lobby is never quite still, which the numbers above must be held against.
        var idle = Enumerable.Range(0, 600).Select(_ => runs.CountMoving()).ToList();
        Console.WriteLine($"In the idle lobby {idle.Min()} to {idle.Max()} routines, timers and tweens run at a time.");
    }

    private int CountMoving()
    {
        game.World.Step();
        var census = game.Host.TakeCensus();
        return census.Routines + census.Timers + census.Tweens;
    }

    private void PlayBothKinds()
    {
        Play(QuestKind.Original);
        Play(QuestKind.Boost);
    }

    private void Play(QuestKind kind)
    {
        CloseAll();
        var questId = game.BeginQuest(kind).QuestId;
        game.CountEveryTableForQuest();
        while (SampleQuests.Held.State == QuestState.Active)
            PlayMatch();
        if (kind == QuestKind.Boost && matches % 2 == 0)
            CollectOneByOne();
        else
            CollectTogether();
        if (Controller.FindQuest(questId) != null)
            throw new InvalidOperationException($"Quest {questId} is paid, and is still there.");
    }

    /// <summary>
    /// A table without a multiplier pays exactly its buy-in, each new level its bonus, and missions their prizes.
    /// What comes on top must be the prizes of the stages that have been passed.
    /// </summary>
    private void PlayMatch()
    {
        SetCoins(Purse);
        var level = ModelManager.Instance.GetUser()!.GetLevel();
        var awarded = Awarded();
        var paidByMissions = MatchRewards.PaidByMissions(game.World, playerId);
        game.PlayToEndScreen(TestTables.SingleRound);
        game.World.Run(PanelSeconds);
        var won = GameController.Instance.EndedAs?.IsWin() == true ? 1 : -1;
        game.ReturnToLobby();
        matches++;
        var bonus = Enumerable.Range(level + 1, ModelManager.Instance.GetUser()!.GetLevel() - level).Sum(Levels.Bonus);
        var missions = Math.Max(0, MatchRewards.PaidByMissions(game.World, playerId) - paidByMissions);
        Account(Purse + won * TestTables.SingleRound.BuyIn + bonus + missions, Awarded().Except(awarded));
        CloseAll();
    }

    private void CollectOneByOne()
    {
        foreach (var stage in SampleQuests.Held.CompletedStages.ToArray())
        {
            var before = Coins;
            Controller.CollectStageFromPopup(stage.StageNumber);
            var reward = WaitFor<RewardPopupBase>();
            Account(before, [stage.StageNumber]);
            reward.OnClickTapToContinue();
            game.World.Run(3);
            CloseAll();
        }
    }

    private void CollectTogether()
    {
        var before = Coins;
        var waiting = SampleQuests.Held.CompletedStages.Where(stage => stage.StageState == QuestStageState.Completed).Select(stage => stage.StageNumber).ToArray();
        var quest = SampleQuests.Held;
        Controller.ShowQuestAwardPopup();
        if (waiting.Length > 1)
        {
            WaitFor<QuestBoostRewardSummaryPopup>();
            game.Press("Click to continue");
        }
        WaitFor<QuestRewardPopup>().ClaimButtonClicked();
        game.World.RunUntil(() => Controller.FindQuest(quest.QuestId) == null);
        Account(before, waiting, quest);
        CloseAll();
    }

    private static IEnumerable<int> Awarded() =>
        SampleQuests.Held.CompletedStages.Where(stage => stage.StageState == QuestStageState.Awarded).Select(stage => stage.StageNumber).ToArray();

    private void Account(long before, IEnumerable<int> stages, Quest? quest = null)
    {
        var passed = stages.Select(number => (quest ?? SampleQuests.Held).Stages[number - 1].ImsGoodsList!).ToList();
        var expected = before + passed.Sum(prize => prize.CoinsValue);
        var (kept, vouchers) = game.World.Backend.Visit(playerId, visit => (visit.Player.Coins, visit.Player.Belongings.Vouchers.Sum(each => (long)each.Count)));
        if ((expected, expected, vouchers) != (kept, Coins, Vouchers))
            throw new InvalidOperationException($"Expected {expected} coins. The server has {kept}, the client {Coins}. Vouchers: {vouchers} and {Vouchers}.");
        prizes += passed.Count;
        paid += passed.Sum(prize => prize.CoinsValue);
    }

    private void SetCoins(long coins)
    {
        game.World.Backend.Visit(playerId, visit => { visit.Player.Coins = coins; });
        ModelManager.Instance.GetUser()!.SetCoins(coins);
    }

    private T WaitFor<T>() where T : PopupBase
    {
        game.World.RunUntil(() => Popups.GetOpenPopup is T { IsClosing: false, Node.Scale.X: 1 });
        game.World.Run(.5);
        return (T)Popups.GetOpenPopup!;
    }

    private void CloseAll()
    {
        game.World.Run(1);
        Popups.RemovePopups();
        game.World.Run(1);
    }
}
