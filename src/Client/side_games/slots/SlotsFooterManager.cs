using Engine;

namespace sideGames;

/// <summary>The bar below a slot machine, where the player chooses the bet.</summary>
[Element]
public sealed class SlotsFooterManager : Component
{
    private const float OpacityOfIdle = .4f;

    private const int Max = 0;
    private const int Down = 1;
    private const int Up = 2;

    public Text BetValuesText = null!;

    /// <summary>The first chooses the highest bet, the second lowers the bet, and the third raises it.</summary>
    public List<Button> AllFooterButtons = [];

    private SlotGameManager Machine => Node.GetAbove<SlotGameManager>()!;

    private int BetCount => Machine.InitialisedData?.bLt.Count ?? 0;

    private bool IsHighest => Machine.SelectedBetIndex >= BetCount - 1;

    protected override void OnUpdate()
    {
        // The gallery shows the bar alone, too.
        if (Node.GetAbove<SlotGameManager>() is not { } machine)
            return;
        // Automatic spins only wait for the pay table, and can be ended meanwhile.
        var opacity = machine.PayTablePanel.Node.Active && !machine.AutoSpin ? OpacityOfIdle : 1;
        AllFooterButtons[Max].Node.GetOrAdd<Group>().Opacity = opacity;
        machine.SpinButton.Node.GetOrAdd<Group>().Opacity = opacity;
    }

    public void ShowPayTable() => Machine.PayTablePanel.Open();

    public void SetAllButtons(bool SetTo)
    {
        foreach (var button in AllFooterButtons)
            button.Reacts = SetTo;
        AllFooterButtons[Up].Reacts &= !IsHighest;
    }

    public void OnBetPlusMinusClick(bool IsPlus)
    {
        Machine.PlayButtonSound();
        Machine.SelectedBetIndex = Math.Clamp(Machine.SelectedBetIndex + (IsPlus ? 1 : -1), 0, Math.Max(0, BetCount - 1));
        SetValues();
    }

    public void SetValues()
    {
        AllFooterButtons[Down].Reacts = Machine.SelectedBetIndex > 0;
        AllFooterButtons[Up].Reacts = !IsHighest;
        UpdateBetValues();
    }

    public void UpdateBetValues() => BetValuesText.Content = $"{Machine.SelectedBet:N0}";

    /// <summary>Chooses the highest bet that the player can pay, and spins.</summary>
    public void OnMaxBetButtonClick()
    {
        if (!Machine.CanRunSlots)
            return;
        AllFooterButtons[Down].Reacts = true;
        AllFooterButtons[Up].Reacts = false;
        for (var index = BetCount - 1; index >= 1; index--)
        {
            if (Machine.MyCoinBalance < Machine.InitialisedData!.bLt[index])
                continue;
            Machine.SelectedBetIndex = index;
            break;
        }
        UpdateBetValues();
        Machine.StartSlots(false);
    }
}
