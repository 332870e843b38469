using cardGames;
using cardGames.models;
using cardGames.piggy.controllers;
using cardGames.views.popups;
using common;
using Gallery;
using LocalServer;
using rummy.utils;
using rummy.views;

namespace Benchmarks;

/// <summary>A robot plays for thirty days and buys every second piggy. Each credit is held against what the popup showed.</summary>
internal static class PiggyMonth
{
    private const int Days = 30;
    private const int MatchesPerDay = 3;
    private const double FastStep = .05;

    private static ModularEndGameOverlay? Screen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        var playerId = ModelManager.Instance.GetUser()!.GetID();
        PrintIdleHour(world);
        var table = Rooms.Tables.First(table => table is { Game: "G", World: 3, Rounds: 1 });
        var bought = 0;
        for (var day = 1; day <= Days; day++)
        {
            for (var match = 0; match < MatchesPerDay; match++)
            {
                world.Backend.Visit(playerId, visit => visit.Player.Coins = Math.Max(visit.Player.Coins, 100_000));
                Play(game, table);
                var piggy = ModelManager.Instance.GetPiggy()!;
                var isWorthIt = piggy.PiggyState == PiggyState.Full || piggy.IsBoostActive() || piggy.TimeLeft.TotalDays < 1;
                if (!piggy.IsAsleep && piggy.PiggyPlanID % 2 == 1 && isWorthIt)
                    Console.WriteLine($"Day {day}, purchase {++bought}: piggy {piggy.PiggyPlanID}, {Buy(game, playerId)}");
                world.Skip(TimeSpan.FromDays(1) / MatchesPerDay);
                world.Run(2);
            }
            Console.WriteLine($"{day} days and {day * MatchesPerDay} matches played.");
        }
    }

    private static void PrintIdleHour(TestWorld world)
    {
        var fetches = 0;
        PiggyController.Instance.OnPiggyRefreshing += () => fetches++;
        for (var second = 0; second < TimeSpan.SecondsPerHour; second++)
            world.Step(1);
        Console.WriteLine($"An idle hour in the lobby: {fetches} requests for the piggy.");
    }

    private static void Play(TestGame game, TableOffer table)
    {
        FreshLobbies.ComeToRest(game, secondsOfCalm: 1, collects: true);
        var robot = GinRobot.SitDown(game, game.FetchTable(table));
        for (var seconds = 0.0; Screen?.EndGameUserControls.Node.Active != true; seconds += FastStep)
        {
            if (seconds > TimeSpan.SecondsPerHour)
                throw new TimeoutException($"The {(Screen == null ? "match" : "end screen")} is stuck. Popup: {PopupManager.Instance.GetOpenPopup}");
            game.World.Step(FastStep);
            // A phase may wait for the popup's closed callback, so it is closed and not removed.
            if (Screen != null && PopupManager.Instance.GetOpenPopup is { IsClosing: false })
                PopupManager.Instance.HidePopup();
            if (Screen is { IsSkipping: false } screen && screen.m_piggyHeaderView.Animator.State is "Deposit" or "Reject")
                screen.Skip();
        }
        robot.Node.DestroyNow();
        Screen!.EndGameUserControls.ReturnToLobby();
        game.World.RunUntil(() => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Lobby, IsLoading: false });
    }

    private static string Buy(TestGame game, int playerId)
    {
        long Balance() => game.World.Backend.Visit(playerId, visit => visit.Player.Coins);

        FreshLobbies.ComeToRest(game, secondsOfCalm: 1, collects: true);
        game.Press("Piggy");
        var popup = (PiggyPopup)PopupManager.Instance.GetOpenPopup!;
        var isBoosted = popup.lightBoardBoost.Active;
        var shown = (isBoosted ? popup.m_goodsBoost : popup.m_goodsActive).GoodsList!;
        var before = Balance();
        var paidByMissions = MatchRewards.PaidByMissions(game.World, playerId);
        game.Press("BreakButton");
        game.Press("Pay");
        game.World.RunUntil(() => popup.closeButton.Active);
        var credited = popup.m_goodsPurchase.GoodsList!;
        var box = CardGamesPopupManager.Instance.Lobby_coins_balance!.Amount;
        // A mission that counts purchases pays at once too, but shows its prize only afterwards.
        var mission = MatchRewards.PaidByMissions(game.World, playerId) - paidByMissions;
        if (Balance() - before != shown.CoinsValue + mission || credited.CountOfGoods != shown.CountOfGoods || box != Balance() - mission)
            throw new InvalidOperationException($"The popup showed {shown.CoinsValue} coins; the balance went from {before} to {Balance()}, the box to {box}.");
        game.Press("CloseButton");
        return $"{shown.CoinsValue} coins and {shown.CountOfGoods} goods shown and credited{(isBoosted ? ", boosted" : "")}";
    }
}
