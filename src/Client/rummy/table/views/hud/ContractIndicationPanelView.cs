using Engine;
using rummy.controllers;
using SkiaSharp;

namespace rummy.views;

/// <summary>Shows how far the player is from the contract: the points that his first melds of a round must reach together.</summary>
[Element]
public sealed class ContractIndicationPanelView : Component
{
    private const float DisappearTime = 1;

    /// <summary>The panel itself. This view's node stays active, and has the clips for "ContractMet" and "ContractComplete".</summary>
    public Node contractIndicationPanelView = null!;

    public Text m_staticText = null!;
    public Node m_completeIcon = null!;

    /// <summary>
    /// Has the clip for "IllegalContract", which must end by calling <see cref="OnIllegalContractAnimationDone"/>, and the clip "Hidden".
    /// It has an animator of its own, so that the panel's other clips can't cut that one off.
    /// </summary>
    public Animator illegalContractTooltip = null!;

    public SKColorF m_green = new(0, 1, 0);
    public SKColorF m_orange = new(1, .7f, 0);
    public SKColorF m_white = new(1, 1, 1);
    public float fadeDuration = .4f;

    /// <summary>For a narrow panel: the points stand under their caption.</summary>
    public bool hasTwoLines;

    private bool isSoundPlayed;
    private Engine.Timer? disappearing;

    public bool isIllegalContractAnimationPlaying { get; private set; }

    public bool IsShown => contractIndicationPanelView.Active;

    private static int ContractValue => GameController.Instance.RummyRules?.contractValue ?? 0;

    private static TableAnimationsViewRummy51? Controller => TableAnimationsViewRummy51.Instance;

    private Animator PanelAnimator => Node.Get<Animator>() ?? throw new InvalidOperationException($"{this} has no clips.");

    /// <summary>Fades the panel in for a round, unless the game has no contract.</summary>
    public void Init(TableContentsViewRummy51 tableContentsView)
    {
        if (ContractValue == 0)
            return;
        SetData(tableContentsView.PlayerContractValue);
        if (!IsShown)
            contractIndicationPanelView.GetOrAdd<Group>().Opacity = 0;
        ShowHide(true);
        contractIndicationPanelView.GetOrAdd<Group>().FadeTo(1, fadeDuration);
        // After a return the contract may have been met already, which is no news.
        isSoundPlayed = tableContentsView.PlayerContractValue >= ContractValue;
    }

    public static void Reset(TableContentsViewRummy51 tableContentsView) => tableContentsView.PlayerContractValue = 0;

    /// <summary>Shows the points that lie on the table.</summary>
    public void SetData(int meldValue)
    {
        var isMet = meldValue >= ContractValue;
        ShowTickIcon(isMet);
        if (isMet)
            ShowLine("MELDS ON TABLE", m_green, $"{ContractValue}+");
        else
            ShowLine("Current Meld", m_orange, $"{meldValue} / {ContractValue}");
        if (!isMet || !IsShown || isSoundPlayed || Controller is { isHuntWorking: true })
            return;
        isSoundPlayed = true;
        RummySoundsController.Instance.PlayContractV();
        PanelAnimator.SetTrigger("ContractMet");
    }

    /// <summary>Adds the points of what the player has laid.</summary>
    public void SetMeldValue(int meldValue, TableContentsViewRummy51 tableContentsView)
    {
        tableContentsView.PlayerContractValue += meldValue;
        SetData(tableContentsView.PlayerContractValue);
    }

    public void ShowTickIcon(bool show) => m_completeIcon.Active = show && IsShown;

    public void ShowHide(bool active)
    {
        disappearing?.Cancel();
        if (active != IsShown)
            PanelAnimator.Play("Still");
        contractIndicationPanelView.Active = active && ContractValue != 0;
        ShowTickIcon(Controller?.IsContractMet() == true);
    }

    /// <summary>The contract can't be taken back any more, so the panel leaves.</summary>
    public void DiscardAfterContractMet()
    {
        if (!IsShown)
            return;
        PanelAnimator.SetTrigger("ContractComplete");
        RummySoundsController.Instance.PlayContractDisappear();
        disappearing = Delay(DisappearTime, () => ShowHide(false), Clock.Real);
    }

    /// <param name="show">False brings back what the panel showed before the selection.</param>
    public void ShowSelectedCardsValue(string value, bool show, TableContentsViewRummy51 tableContentsView, BaseHandView handView)
    {
        if (!IsShown)
            return;
        if (show)
        {
            ShowLine("Selected", m_orange, value);
            return;
        }
        SetData(tableContentsView.PlayerContractValue);
        if (tableContentsView.PlayerContractValue == 0)
            handView.DetectMelds();
    }

    public void ShowMeldsInHandValue(bool show, int meldsValue)
    {
        if (!show || !IsShown)
            return;
        if (meldsValue < ContractValue)
            ShowLine("MELDS IN HAND", m_white, $"{meldsValue} / {ContractValue}");
        else
            ShowLine("MELDS IN HAND", m_green, $"{ContractValue}+");
    }

    public void PlayIllegalContractAnimation()
    {
        if (isIllegalContractAnimationPlaying)
            return;
        isIllegalContractAnimationPlaying = true;
        RummySoundsController.Instance.PlayInvalidAction();
        illegalContractTooltip.Node.GetBelow<Text>()!.Content = $"THE INITIAL LAYOFF MUST\nSCORE {ContractValue} OR MORE";
        illegalContractTooltip.SetTrigger("IllegalContract");
    }

    /// <summary>Called by the tooltip's clip, so that it can play again.</summary>
    public void OnIllegalContractAnimationDone() => isIllegalContractAnimationPlaying = false;

    public void ResetIllegalContractTooltipElements()
    {
        illegalContractTooltip.ClearTrigger("IllegalContract");
        illegalContractTooltip.Play("Hidden");
        isIllegalContractAnimationPlaying = false;
    }

    private void ShowLine(string caption, SKColorF color, string points)
    {
        var rgb = (uint)(SKColor)color & 0xFFFFFF;
        m_staticText.Content = $"{caption}{(hasTwoLines ? "\n" : "   ")}<color=#{rgb:X6}><size=42>{points}";
    }
}
