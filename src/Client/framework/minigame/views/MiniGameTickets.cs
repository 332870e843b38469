using Engine;
using Velmora.Bits.SharedAssets;

namespace Velmora.Bits.Minigame.View;

/// <summary>Shows the player's tickets. Once they have reached the limit, a tooltip says so by itself, until they have been below it again.</summary>
public sealed class MiniGameTickets : MiniGamePart
{
    public const string PLAYER_PREF_TICKETS_FULL_PROMPT = "PromptTicketsFull";

    private long balance;

    public Text ticketAmount = null!;
    public Node fullWord = null!;
    public Node fullTicketsPrompt = null!;

    /// <summary>Catches a click anywhere while the tooltip is open.</summary>
    public Button raycastTargetObject = null!;
    public Button button = null!;

    private bool IsFull => !_model!.HasRoomForTickets;

    public static string FormatBalance(long value) => FormatUtilsExtension.FormatBalance(value);

    protected override void OnCreated()
    {
        button.Clicked += Toggle;
        raycastTargetObject.Clicked += HideTooltip;
    }

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onMainCurrecyBalanceChanged, UpdateBalance, isOn);
        Wire(ref model.onChestClicked, HideTooltip, isOn);
    }

    protected override void OnModelSet(MiniGameModel model)
    {
        HideTooltip();
        UpdateBalance();
    }

    private void UpdateBalance()
    {
        var preferences = Host.Preferences;
        var (now, most) = (_model!.MainCurrency.balance, _model.MainCurrencyMaxCapacity);
        fullWord.Active = IsFull;
        if (!IsFull)
        {
            HideTooltip();
            if (balance == most)
                preferences.SetInt(PLAYER_PREF_TICKETS_FULL_PROMPT, 0);
        }
        else if (preferences.GetInt(PLAYER_PREF_TICKETS_FULL_PROMPT) != 1)
        {
            ShowTooltip();
            preferences.SetInt(PLAYER_PREF_TICKETS_FULL_PROMPT, 1);
        }
        // A press only opens the hint, and without it the tickets are no button.
        button.Node.GetOrAdd<Group>().Blocks = IsFull;
        ticketAmount.Content = FormatBalance(now);
        balance = now;
    }

    private void Toggle()
    {
        if (fullTicketsPrompt.Active)
            HideTooltip();
        else
            ShowTooltip();
    }

    private void ShowTooltip() => SetTooltip(IsFull);

    private void HideTooltip() => SetTooltip(false);

    private void SetTooltip(bool isShown) => fullTicketsPrompt.Active = raycastTargetObject.Node.Active = isShown;
}
