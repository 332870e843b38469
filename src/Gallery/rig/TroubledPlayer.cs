/*
 * Plays one side of a match while disturbing it on purpose, then checks the result against the
 * server. Begin prepares a match, and each call of Go takes one step: it collects logged errors,
 * lets Act do at most one thing for the current scene, and starts the program again if its host is
 * ending. Either the table or the lobby can reveal the end of a match; both lead to Finish, which
 * sets IsDone and leaves little but popups to handle until the next Begin. Tallies go into the
 * counts and newErrors that the caller passed in.
 */
using cardGames;
using cardGames.models;
using common;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.utils;

namespace Gallery;

/// <summary>One of a <see cref="TroubledPair"/>. A robot makes his moves; he makes the troubles, and finds his way between matches.</summary>
internal sealed class TroubledPlayer
{
    /// <summary>In seconds of game time, on average.</summary>
    private const double BetweenTroubles = 25;

    /// <summary>Seconds from the restored connection until the snapshot is on the table. A further trouble can hold the snapshot back.</summary>
    private const double QuickReturn = .3;

    /// <summary>A player who is in the lobby for so long during his match, in seconds of game time, goes to a table by himself.</summary>
    private const double LongestReturn = 30;

    /// <summary>Seconds of game time after which nobody waits any longer for an opponent, or for his answer to a rematch.</summary>
    private const double LongestWait = 40;

    /// <summary>A popup that stays longer, in seconds of game time, waits for an answer.</summary>
    private const double LongestPopup = 6;

    private const double BetweenPresses = .5;
    private const double ThinkingTime = .1;

    private readonly TestWorld world;
    private readonly string device;
    private readonly TroubledGame game;
    private readonly Random random;
    private readonly SortedDictionary<string, int> counts;
    private readonly List<string> newErrors;
    private readonly int playerId;

    /// <summary>
    /// Fetched at the first connection from the lobby and kept from then on, also through Restart.
    /// </summary>
    private RummySitAndGoMatch? table;

    /// <summary>The last game whose end he has seen or heard of.</summary>
    private string? endedId;

    private bool wantsRematch;
    private double beganAt;
    private double pressedAt;
    private double? inLobbySince;
    private double? popupSince;
    /// <summary>
    /// Set only during an absence, while the program is minimised; Act does nothing for the lobby
    /// or table until it is null again.
    /// </summary>
    private double? awayUntil;
    private double? reconnectedAt;

    public TroubledPlayer(TestWorld world, string device, TroubledGame game, Random random, SortedDictionary<string, int> counts, List<string> newErrors)
    {
        this.world = world;
        this.device = device;
        this.game = game;
        this.random = random;
        this.counts = counts;
        this.newErrors = newErrors;
        // Launch reads the fields assigned above, and the user's ID can be read only after the run
        // to the lobby has brought a user.
        Game = Launch();
        SampleLesson.PutBehind(Game.RunToLobby());
        playerId = Game.Do(() => ModelManager.Instance.GetUser()!.GetID());
    }

    public TestGame Game { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>What the last end screen showed and the server had otherwise; null if they agreed.</summary>
    public string? Disagreement { get; private set; }

    private static GameController Controller => GameController.Instance;

    /// <summary>
    /// A missing LobbyController counts as busy too, because the pattern matches only an instance
    /// that isn't logging in.
    /// </summary>
    private static bool IsBusy => AsyncSceneLoader.Instance.IsLoading || LobbyController.Instance is not { IsLoggingIn: false };

    private static bool IsInLobby => AsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Lobby;

    private static bool IsAtTable => AsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game;

    private double Now => Game.Host.Time.Real;

    /// <param name="again">He asks for a rematch, if he is still at the table.</param>
    public void Begin(bool again)
    {
        // Tops the balance up to 100 buy-ins and never lowers it: with a buy-in of 50, 300 coins
        // become 5000, but 7000 stay.
        world.Backend.Visit(playerId, visit => visit.Player.Coins = Math.Max(visit.Player.Coins, 100 * game.Table.BuyIn));
        IsDone = false;
        Disagreement = null;
        wantsRematch = again;
        beganAt = Now;
        inLobbySince = null;
    }

    /// <summary>
    /// Errors are collected first, since they are read from the host that is about to be disposed.
    /// Times measured by the old program are cleared, while endedId, IsDone and wantsRematch stay,
    /// so a match already finished isn't finished twice.
    /// </summary>
    public void Restart()
    {
        CountErrors();
        Game.Dispose();
        awayUntil = reconnectedAt = inLobbySince = popupSince = null;
        beganAt = pressedAt = 0;
        Game = Launch();
    }

    public void Go()
    {
        CountErrors();
        Game.Do(Act);
        if (Game.Host.IsEnding)
            Restart();
    }

    public override string ToString() => Game.Do(() =>
        $"{device} is in {AsyncSceneLoader.Instance.CurrentScene} at {Controller.currentTable?.State} under {PopupManager.Instance.GetOpenPopup?.GetType().Name ?? "no popup"}"
        + $"{(IsBusy ? ", loading" : "")}{(Controller.IsInReconnect ? ", reconnecting" : "")}, ended as {Controller.EndedAs}, "
        + (ModelManager.Instance.GetUser() == null ? "logged out" : $"and the server has {Game.MatchOnServer()}"));

    private TestGame Launch()
    {
        var program = world.Launch(device, game.Brand);
        // Now reads the clock through Game, which is assigned only after Launch returns, so the
        // handler relies on the event coming later. Each launch subscribes anew, within its own
        // program.
        program.Do(() => RummyGameServerManager.Instance.Socket_Reconnected_Event += () => reconnectedAt = Now);
        program.Do(game.AddRobot).ThinkingTime = ThinkingTime;
        return program;
    }

    private void Act()
    {
        // Judged once the controller has left its reconnect: restored at 100, a return seen at
        // 100.2 is quick and one at 100.4 is slow. Clearing the time makes each return count once.
        if (reconnectedAt is { } since && !Controller.IsInReconnect)
        {
            Count(Now - since <= QuickReturn ? $"returns within {QuickReturn} s" : "slower returns");
            reconnectedAt = null;
        }
        // Comparing with null gives false, so this is skipped when he isn't away.
        if (Now >= awayUntil)
        {
            awayUntil = null;
            Game.Host.SetMinimised(false);
        }
        // LeavesPopup stands before IsDone and IsBusy, so that popups are answered even after the
        // match and during loading.
        if (awayUntil != null || LeavesPopup() || IsDone || IsBusy)
            return;
        if (IsInLobby)
            ActInLobby();
        else if (IsAtTable)
            ActAtTable();
    }

    /// <summary>What the game asks after a trouble, such as whether to connect again, is answered in some way.</summary>
    private bool LeavesPopup()
    {
        if (!PopupManager.Instance.IsPopupShown)
        {
            popupSince = null;
            return false;
        }
        // The time runs from the first step with any popup; one that follows another without a gap
        // inherits it.
        popupSince ??= Now;
        if (Now - popupSince < LongestPopup || Now - pressedAt < BetweenPresses)
            return false;
        // Set even if no button can be reached, so the next try comes half a second later. The
        // step is used up either way.
        pressedAt = Now;
        var buttons = Game.Host.ReachableButtons().ToList();
        if (buttons.Count > 0)
            Game.Host.Click(buttons[random.Next(buttons.Count)].Node);
        return true;
    }

    private void ActInLobby()
    {
        var match = Game.MatchOnServer();
        // endedId keeps the match he has already finished from counting as the end of the next
        // one.
        if (match is { State: MatchState.GameOver } && match.GameId != endedId)
        {
            Count("ends seen from the lobby");
            Finish(match.GameId);
            return;
        }
        // Must be read before the next line fills inLobbySince.
        var isFirst = inLobbySince == null;
        inLobbySince ??= Now;
        var isRunning = match is { State: not MatchState.GameOver };
        // With a running match he gives the game 30 s to return by itself. Without one he connects
        // in the first step, and again only after 40 s: arriving at 100, he tries at 100 and at
        // 140.
        if (isRunning ? Now - inLobbySince < LongestReturn : !isFirst && Now - inLobbySince < LongestWait)
            return;
        if (isRunning)
            Count("returns by hand");
        // Starts the wait afresh, so that the connection just begun gets its full time.
        inLobbySince = Now;
        PopupManager.Instance.RemoveAllPopups();
        table ??= Game.FetchTable(game.Table);
        Controller.StartConnectToTableFlow(table, searchingForPlayerPopup: null);
    }

    private void ActAtTable()
    {
        inLobbySince = null;
        if (Controller.EndedAs is not { } end || !Controller.IsSettled)
        {
            // The chance per step is .05 / 25 = .002, which makes one trouble in 500 steps, or 25
            // s, on average. None begins once the game has ended.
            if (!Controller.GameEnded && random.NextDouble() < WatchedPlayer.Step / BetweenTroubles)
                MakeTrouble();
        }
        else if (Controller.currentTable!.Game_id != endedId)
        {
            // Compared only when the end is settled, and before Finish, after which Act no longer
            // comes here for this match.
            HoldAgainstServer();
            Count($"{end}");
            Finish(Controller.currentTable.Game_id);
        }
        else if (!wantsRematch || Now - beganAt > LongestWait)
        {
            // Reached after the next Begin, while the old table is still open: he leaves if no
            // rematch is wanted or 40 s have passed since Begin.
            EndGameController.Instance.ReturnToLobby();
        }
        else if (Now - pressedAt > BetweenPresses)
        {
            pressedAt = Now;
            // The rematch button goes first; the skip button is pressed only when that one isn't
            // found.
            if ((Game.Host.FindButton("RematchButton") ?? Game.Host.FindButton("SkipButton")) is { } button)
                Game.Host.Click(button.Node);
        }
    }

    private void Finish(string gameId)
    {
        endedId = gameId;
        IsDone = true;
    }

    private void HoldAgainstServer()
    {
        var shown = ModelManager.Instance.GetUser()!.GetCoins();
        var kept = world.Backend.Visit(playerId, visit => visit.Player.Coins);
        var match = Game.MatchOnServer()!;
        // The server's score is put in the order own, then opponent's, to match the tuple at the
        // table.
        if (shown == kept && Controller.currentTable!.Score == (match.Score, match.OpponentScore))
            return;
        Disagreement = $"{device} sees {shown} coins and the score {Controller.currentTable!.Score}, but the server has {kept} and {match}.";
    }

    private void MakeTrouble()
    {
        // The bounds are cumulative, so each weight is the difference from the one before: cuts
        // have 15 of 60, absences 45 - 36 = 9, restarts 1, and quits the last 4.
        switch (random.Next(60))
        {
            case < 15:
                Count("cuts");
                RummyGameServerManager.Instance.SimulateDisconnectEditor();
                break;
            case < 21:
                Count("delays");
                world.Faults.Add(Fault.Delay(Target.ToClient("C4"), 5, times: 1));
                break;
            case < 27:
                Count("lost answers");
                world.Faults.Add(Fault.Silence(Target.ToClient("C4"), times: 1));
                break;
            case < 33:
                Count("repeated answers");
                world.Faults.Add(Fault.Repeat(Target.ToClient("C4"), times: 1));
                break;
            case < 36:
                Count("lost answers to commands");
                world.Faults.Add(Fault.CutAfter(Target.Command(), times: 1));
                break;
            case < 45:
                Count("absences");
                // Whole seconds from 1 to 9, as the upper bound is exclusive.
                awayUntil = Now + random.Next(1, 10);
                Game.Host.SetMinimised(true);
                break;
            case < 55:
                Count("refreshes");
                Controller.ReconnectForRefresh(fullRefresh: random.Next(2) == 0);
                break;
            case < 56:
                Count("restarts");
                // Only asks the host to end; Go sees IsEnding after Act and launches the program
                // again.
                Game.Host.Quit();
                break;
            default:
                Count("quits");
                Controller.SendQuitGameCommand();
                break;
        }
    }

    /// <summary>After a lost or repeated answer the next move doesn't fit the table, or the server refuses it. Both lead to a refresh.</summary>
    private void CountErrors()
    {
        foreach (var error in Game.Host.TakeErrors())
        {
            // The first line alone forms the key, so that differing details below it don't split
            // one kind of error into many.
            var line = error.Text.Split('\n')[0];
            if (line.StartsWith("Command C4 failed: System.InvalidOperationException", StringComparison.Ordinal)
                || line.EndsWith("response status received", StringComparison.Ordinal))
            {
                Count("moves that didn't fit");
                continue;
            }
            var kind = $"error \"{line}\"";
            // Must come before Count, which adds the key. The full text is thus kept only for the
            // first error of a kind in the shared counts.
            if (!counts.ContainsKey(kind))
                newErrors.Add($"{error}");
            Count(kind);
        }
    }

    private void Count(string what) => counts[what] = counts.GetValueOrDefault(what) + 1;
}
