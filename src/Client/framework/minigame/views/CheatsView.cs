/*
 * Lets testers type numbers into fields and send them through MiniGamesController. One component
 * hides its button and window when created and flips the window at each click. The other ties four
 * fields to their buttons through OnClick and wires the purge button by hand. A press first puts
 * its button to rest through Block, whether or not anything is sent afterwards.
 */
using System.Globalization;
using Engine;

namespace Velmora.Bits.Minigame.View;

/// <summary>The testers' panel. Its button is hidden: a game that runs for testers shows it.</summary>
[Element]
public sealed class CheatsView : Component
{
    public Button cheatsButton = null!;
    public Node cheatsWindow = null!;

    protected override void OnCreated()
    {
        cheatsButton.Node.Active = cheatsWindow.Active = false;
        cheatsButton.Clicked += () => cheatsWindow.Active = !cheatsWindow.Active;
    }
}

/// <summary>Leads the fields and buttons of the testers' panel to the server.</summary>
[Element]
public sealed class CheatsEventSubscriber : Component
{
    public TextField gemsBalance = null!;
    public TextField ticketBalance = null!;
    public TextField tierId = null!;
    public TextField stageId = null!;
    public Button setGemsButton = null!;
    public Button setTicketsButton = null!;
    public Button setTierButton = null!;
    public Button setStageButton = null!;
    public Button purgeDataButton = null!;

    /// <summary>Seconds for which a pressed button rests.</summary>
    public float blockTime = 1.5f;

    private static MiniGamesController Controller => MiniGamesController.Instance;

    protected override void OnCreated()
    {
        // These four handlers keep the controller that Instance gives at this moment, while the
        // purge handler looks it up at each click.
        OnClick(setGemsButton, gemsBalance, Controller.SendAwardGems);
        OnClick(setTicketsButton, ticketBalance, Controller.SendAwardTickets);
        OnClick(setTierButton, tierId, Controller.SendSkipTiers);
        OnClick(setStageButton, stageId, Controller.SendSkipStages);
        purgeDataButton.Clicked += () =>
        {
            Block(purgeDataButton);
            Controller.SendPurgeUserPlan();
        };
    }

    private void OnClick(Button button, TextField field, Action<int> send) => button.Clicked += () =>
    {
        Block(button);
        // Text that isn't a whole number in the range of int, such as "", "12.5" or "3000000000",
        // sends nothing and shows no message. A sign is accepted, so "-5" is sent.
        if (int.TryParse(field.Text, CultureInfo.InvariantCulture, out var number))
            send(number);
    };

    private void Block(Button button)
    {
        button.Reacts = false;
        Delay(blockTime, () => button.Reacts = true);
    }
}
