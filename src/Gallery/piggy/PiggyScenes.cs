/*
 * Shows the piggy bank in the lobby's header, in its popup and on the end screen of a match. The
 * first two share PiggyScene, whose AddStates changes the server's switches, fetches the piggy and
 * then lets the scene show it. PiggyDepositScene builds on the summary scene instead and only
 * borrows the login. In all of them the switches are set before the fetch, since the game learns
 * of them through it.
 */
using cardGames;
using cardGames.models;
using cardGames.piggy.controllers;
using cardGames.piggy.views;
using common;
using Gallery.rewards;
using LocalServer;
using platform;
using rummy.models;

namespace Gallery.piggy;

/// <summary>The lobby of the sample player, whose piggy the steps change through the server's switches.</summary>
public abstract class PiggyScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    public override void Prepare(TestGame game) => game.LogInWithPiggy();

    /// <param name="show">Runs after each change.</param>
    protected static void AddStates(Stage stage, Action? show = null)
    {
        Add("Filling", bank => bank.Filling = 20);
        Add("Last chance", bank => bank.EndsInAMinute = true);
        Add("Asleep", bank => bank.FallsAsleep = true);
        Add("Full", bank => bank.Filling = 100);
        // The boost is set to come in a minute, and skipping 60 seconds after the fetch brings the
        // game to that moment. "Last chance" skips nothing, so its last minute is still running.
        Add("Boosted", bank => bank.BoostInAMinute = true, skippedSeconds: 60);

        void Add(string name, Action<PiggyBank> change, double skippedSeconds = 0) => stage.Step(name, () =>
        {
            PopupManager.Instance.RemovePopups();
            stage.Game.FetchPiggy(change);
            stage.Game.World.Step(skippedSeconds);
            show?.Invoke();
        });
    }
}

public sealed class PiggyHeaderViewScene : PiggyScene
{
    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        AddStates(stage);
        stage.Step("Locked", () =>
        {
            // Changes the level in the game's own model, without asking the server. The two calls
            // below then lock the piggy and check it against that level, so they have to follow.
            ModelManager.Instance.GetUser()!.SetLevel(2, total_xp_in_level: 200, xp_in_level: 0, updateView: false);
            PiggyController.Instance.LockResetPiggyOnChangeUser();
            PiggyController.Instance.CheckIfUnlockInTheBegin();
        });
        stage.Click("Piggy", "A tap on the locked piggy");
    }
}

public sealed class PiggyPopupScene : PiggyScene
{
    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        Open();
        // Each change removes all popups, so Open is handed over to bring this one back with the
        // new state.
        AddStates(stage, Open);
        stage.Step("Break", () => stage.Game.Press("BreakButton"));
        // Needs the dialog that "Break" has opened, and does nothing if there is none.
        stage.Step("Pay", () => stage.Host.Root.GetBelow<PaymentDialog>()?.Pay());
        stage.Step("The coins fly", () => stage.Host.Run(2.5));

        static void Open() => CardGamesPopupManager.Instance.ShowPiggyOfferPopup(close_delegate: null);
    }
}

public sealed class PiggyDepositScene : SummaryScene
{
    protected override RummySitAndGoMatch Match => SampleEnd.PlainMatch();

    public override void Prepare(TestGame game) => game.LogInWithPiggy();

    protected override void AddSteps(Stage stage)
    {
        Add("A deposit", filling: 40);
        Add("A full piggy refuses", filling: 100);
        stage.Step("Bought on the end screen", () =>
        {
            // The end screen's controls appear some time after the result, and the piggy can be
            // pressed only then.
            stage.Game.World.RunUntil(() => SampleEnd.Screen.EndGameUserControls.Node.Active);
            foreach (var button in (string[])["Piggy", "BreakButton", "Pay"])
                stage.Game.Press(button);
            stage.Game.World.RunUntil(() => stage.Host.Root.GetBelow<CoinBoxMirror>() is { Node.Active: true });
        });

        void Add(string name, double filling) => stage.Step(name, () =>
        {
            // The filling is fetched before the match ends, so the end screen already decides by
            // it: 40 leads to a deposit, 100 to a refusal.
            stage.Game.FetchPiggy(bank => bank.Filling = filling);
            new SampleEnd(EndAs.Win).Show(Table.Model);
            var piggy = SampleEnd.Screen.m_piggyHeaderView;
            // One helper serves both outcomes, so either state ends the waiting.
            stage.Game.World.RunUntil(() => piggy.Animator.State is "Deposit" or "Reject");
        });
    }
}
