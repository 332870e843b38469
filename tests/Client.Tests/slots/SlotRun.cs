using cardGames.models;
using Engine;
using LocalServer;
using sideGames;

namespace Client.Tests;

/// <summary>A newcomer in his lobby, who starts slot machines.</summary>
public abstract class SlotRun : MessageRun
{
    protected const string Win = "bell Z melon cherries bell horseshoe seven Z bell";
    protected const string Nothing = "seven Z melon orange gem melon clover bell cherries";

    protected SlotRun()
    {
        // Within the game, because the lobby sends requests whose answers must come back to its thread.
        Game.Do(() => Host.Scenes.Open("Test", SceneContent.From(root => SampleLobby.OpenOnStore(root))));
        World.Step();
    }

    protected SlotGameManager Machine => Game.FindMachine()!;

    protected SideGamesController Launcher => SideGamesController.Instance;

    protected long Coins => ModelManager.Instance.GetUser()!.GetCoins();

    protected long ServersCoins
    {
        get => World.Backend.Visit(PlayerId, visit => visit.Player.Coins);
        set => World.Backend.Visit(PlayerId, visit => visit.Player.Coins = value);
    }

    protected static int PlayerId => ModelManager.Instance.GetUser()!.GetID();

    protected static string SpinCommand => Target.Command("spinThreeReelsSlot");

    /// <summary>What the player can press, and the colour of the spin button.</summary>
    protected string Buttons
    {
        get
        {
            var spin = Machine.SpinButton;
            var look = spin.AutoSpinColour.Node.Active ? "auto" : spin.ActiveColour.Node.Active ? "active" : "inactive";
            return $"{look}, bet {(Machine.Footer.AllFooterButtons[1].Reacts ? "on" : "off")}";
        }
    }

    protected void Open(SideGames kind = SideGames.Slot3)
    {
        Game.StartMachine(kind);
        World.RunUntil(() => Game.FindMachine() is { InitialisedData: not null });
        World.Run(.5);
    }

    protected void SpinToEnd(string names)
    {
        Game.Spin(names);
        AwaitStop();
    }

    /// <summary>Steps a tenth of a second at a time, for what takes long.</summary>
    protected void Await(Func<bool> condition)
    {
        for (var steps = 0; !condition(); steps++)
        {
            Assert.True(steps < 300, "Waited in vain.");
            World.Step(.1);
        }
    }

    protected void AwaitStop() => World.RunUntil(() => !Machine.IsSpinning);

    protected void ChooseBet(int index)
    {
        Machine.SelectedBetIndex = index;
        Machine.Footer.SetValues();
    }

    /// <summary>What stands in the window: the names whose middles are inside, from the top, for each reel.</summary>
    protected string Shown => string.Join(" / ", Machine.AllReelClasses.Select(reel =>
    {
        var window = reel.Node.CanvasBounds;
        return string.Join(' ', reel.Node.AllBelow<SlotItemScript>().Select(item => (item.Node.Name, Y: item.Node.Middle.Y))
            .Where(item => item.Y > window.Top && item.Y < window.Bottom).OrderBy(item => item.Y).Select(item => item.Name));
    }));
}
