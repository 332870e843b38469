/*
 * Plays the event of chests against the server, in two popups and a view of possible rewards.
 * Prepare logs in and begins an event, Build opens the lobby, and the abstract Open decides what
 * appears above it. Steps press buttons or change the server, then run the world until the view
 * reaches the awaited state. They build on each other, because the event, the popup and the
 * server's next chest carry over from step to step; Restart gives a later step a new event.
 */
using cardGames;
using cardGames.views;
using common;
using LocalServer;
using rummy.views;
using rummy.views.popups;

namespace Gallery.topicals;

/// <summary>A popup of the event of chests, on the real server.</summary>
public abstract class ChestEventScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LogIn();
        game.LoadWardrobe();
        // Ask returns once its callback has been given a value, so the player's saved states are
        // there before Build reads or sets any.
        game.Ask<bool>(loaded => ServerPlayerStateController.Instance.GetAll(() => loaded(true)));
        game.BeginChestEvent(keys: 40, hearts: 180);
    }

    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        Open(stage);
    }

    protected abstract void Open(Stage stage);

    /// <summary>Begins the event anew and opens its popup again.</summary>
    /// <param name="isFirst">The current chest is the first one, which is free.</param>
    protected void Restart(Stage stage, int keys, int hearts, bool isFirst)
    {
        // The old popup goes first, since it shows the event that is about to be replaced. Open
        // comes last, so that the new popup is built from the new event and, if asked, from the
        // state after the first claim.
        PopupManager.Instance.RemovePopups();
        stage.Game.BeginChestEvent(keys, hearts);
        // Claims the free chest without any popup and waits for the answer, so the popup opens at
        // the chest after it, where keys count.
        if (!isFirst)
            stage.Game.Ask<bool>(opened => TopicalsController.Instance.ClaimTopicalReward((success, _, _) => opened(success)));
        Open(stage);
    }
}

/// <summary>The game's own popup, with the bar of hearts and the wheel.</summary>
public sealed class RummyTopicalsPopupScene : ChestEventScene
{
    private const string FirstTimeFlag = "Topical_FTUE_Shown";

    public override void Build(Stage stage)
    {
        // Has to precede the base's Build, which already opens the popup. The step for the first
        // time sets 0 instead.
        ServerPlayerStateController.Instance.Set(FirstTimeFlag, 2);
        base.Build(stage);
        stage.Step("Open the chest", () =>
        {
            // Set on the server before the press, because the claim that the press sends is what
            // uses it.
            stage.Game.World.Backend.Get<ChestEvents>().NextChest = 5;
            stage.Game.Press("Claim");
        });
        stage.Step("Collect", () => Wait(stage, "TakePrize"));
        stage.Step("Spin", () => Wait(stage, "Spin"));
        // With no SpinTool in the tree the comparison is null == false, which is false. So the
        // wait ends only at a tool that exists and is inactive.
        stage.Step("The next chest", () => stage.Game.World.RunUntil(() => stage.Host.Root.GetBelow<SpinTool>()?.Node.Active == false));
        stage.Step("See the wheel", () => stage.Game.Press("See the wheel"));
        stage.Step("Hearts", () => Restart(stage, keys: 4, hearts: 320, isFirst: false));
        stage.Step("All hearts", () =>
        {
            Restart(stage, keys: 4, hearts: 620, isFirst: false);
            // Loops over a copy, so a claim may change the checkpoints meanwhile. Each claim is
            // answered before the next one is sent.
            foreach (var prize in TopicalsController.Instance.GetActiveTopical()!.ProgressCheckpoints.ToArray())
                stage.Game.Ask<bool>(paid => TopicalsController.Instance.ClaimProgressBarReward(prize.ID, paid));
            // Restart opened the popup before the prizes were claimed, so it is opened once more
            // to start from the claimed state.
            PopupManager.Instance.RemovePopups();
            Open(stage);
        });
        stage.Step("The first time", () =>
        {
            ServerPlayerStateController.Instance.Set(FirstTimeFlag, 0);
            Restart(stage, keys: 0, hearts: 0, isFirst: true);
        });
    }

    protected override void Open(Stage stage)
    {
        CardGamesPopupManager.Instance.m_topicalPopup = nameof(RummyTopicalsPopup);
        TopicalsController.Instance.OpenTopicalPopup(AddMode.ShowAndRemove);
    }

    private static void Wait(Stage stage, string button)
    {
        // Waits until the button is both present and active, since an animation may bring it late.
        // A press before that would find nothing to click.
        stage.Game.World.RunUntil(() => stage.Host.Root.Find(button) is { IsActive: true });
        stage.Game.Press(button);
    }
}

/// <summary>The popup that the event's bundle brings, with the reel.</summary>
public sealed class ChestLoungeScene : ChestEventScene
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("Unlock", () =>
        {
            stage.Game.World.Backend.Get<ChestEvents>().NextChest = 5;
            stage.Game.Press("Claim");
        });
        stage.Step("The prize", () => stage.Host.Run(2.4));
        stage.Step("It is empty", () =>
        {
            stage.Game.World.RunUntil(() => !TopicalsController.Instance.UserSawCurrentChestInPopup);
            stage.Host.Run(1);
        });
        stage.Step("The next chest", () => stage.Game.World.RunUntil(() => Reel(stage) is { PlayingSpinningAnimation: true }));
        stage.Step("It is there", () =>
        {
            // A reel that hasn't begun to spin also matches this, so the step relies on the one
            // before it, which waits for the spin to begin.
            stage.Game.World.RunUntil(() => Reel(stage) is { PlayingSpinningAnimation: false });
            stage.Host.Run(1);
        });
        stage.Step("The best prize", () =>
        {
            stage.Game.Press("Claim");
            stage.Host.Run(4);
        });
        stage.Step("Info", () => stage.Game.Press("InfoBtn"));
        stage.Step("Not enough keys", () => Restart(stage, keys: 4, hearts: 0, isFirst: false));
    }

    protected override void Open(Stage stage)
    {
        var controller = TopicalsController.Instance;
        // Relies on the event that Prepare or Restart has fetched; without an active one there is
        // nothing to build the popup from.
        var topical = controller.GetActiveTopical()!;
        controller.LoadChestsSprites(topical);
        controller.BuildTopicalPopupFromBundles(topical, onFail: null);
    }

    private static TopicalChestWheelView? Reel(Stage stage) => stage.Host.Root.GetBelow<TopicalChestWheelView>();
}

/// <summary>What a chest may give, as icons.</summary>
public sealed class ChanceToGetViewScene : ChestEventScene
{
    public override void Build(Stage stage)
    {
        // Doesn't call the base's Build, so the view stands alone, without the lobby.
        Open(stage);
        stage.Step("Explain", () => stage.Game.Press("Explain"));
    }

    /// <summary>
    /// Takes the last kind of chest, so the event must list at least one, and its rewards must have
    /// been filled in when the event was read.
    /// </summary>
    protected override void Open(Stage stage) => stage.Open<ChanceToGetView>().Init(TopicalsController.Instance.GetActiveTopical()!.PossibleLootBoxes[^1].PossibleRewards!);
}
