using cardGames;
using common.utils;
using Engine;
using rummy.models;
using SkiaSharp;

namespace rummy.views;

/// <summary>The table's header: what is played, the round, the target and the entry, and the buttons beside them.</summary>
[Element]
public class HeaderView : Component
{
    public Text gameNameText = null!;
    public Text roundNumberText = null!;
    public Text roundTargetText = null!;
    public Text roundBetText = null!;

    /// <summary>Holds the round and the target.</summary>
    public Node normalTablePanel = null!;

    /// <summary>Stands in its place when the first points win. It has a text inside.</summary>
    public Node turboTablePanel = null!;

    /// <summary>The target with its divider.</summary>
    public Node targetPanel = null!;

    public GameMenuView menuView = null!;
    public Button howToPlayButton = null!;
    public Node m_sendLogBtn = null!;
    public int maxGamesToShowHowToPlayButton = 7;

    public SKColorF roundColor = new(1, 1, 1);
    public SKColorF lastRoundColor = new(1, 1, 0);

    private readonly TableStateListener states;

    public HeaderView() => states = new(state => LockHowToPlayAtEnd(state, isLocked: true), state => LockHowToPlayAtEnd(state, isLocked: false));

    protected static RummyModelManager Store => RummyModelManager.Instance;

    /// <param name="refreshEverything">False for a new round of the same match, which changes the round's number alone.</param>
    public void UpdateMatchInfo(bool refreshEverything)
    {
        var match = Store.ActiveRummyMatch ?? throw new InvalidOperationException("The header is to be filled, but no match is active.");
        ShowPanel(true);
        UpdateRoundNumber(match);
        if (!refreshEverything)
            return;
        var tileGames = (Store.GetUser() as RummyUser)?.GetGamesPlayed().TessoraGamesPlayed;
        if (match.GameType == GameType.Tessora && tileGames >= 2 && tileGames <= maxGamesToShowHowToPlayButton)
            ShowHowToPlayButton();
        turboTablePanel.Active = match.Target == 1;
        normalTablePanel.Active = !turboTablePanel.Active;
        if (match.SubVariant == SubVariant.Turbo)
            turboTablePanel.GetBelow<Text>()!.Content = "Turbo";
        gameNameText.Content = TableNames.Of(match.Variant, match.SubVariant);
        UpdateRoundTargetText(match);
        SetEntry(match);
        states.Listen(Store.GetTable());
    }

    /// <summary>Only the tile table's header slides away.</summary>
    public virtual void ShowPanel(bool show) { }

    public virtual void UpdateRoundNumber(RummySitAndGoMatch rummyMatch)
    {
        if (Store.GetTable()?.GetRoundNumber() is not { } round)
            return;
        var rounds = rummyMatch.WinType == WinType.Points ? (int?)null : rummyMatch.NumOfRounds;
        roundNumberText.Color = rounds != 1 && rummyMatch.IsFinalRound(round) ? lastRoundColor : roundColor;
        roundNumberText.Content = rounds switch
        {
            null => $"Round: <b>{round}</b>",
            1 => "Single Round",
            _ => $"Round: <b>{Math.Min(round, rounds.Value)}/{rounds}</b>",
        };
    }

    public virtual void UpdateRoundTargetText(RummySitAndGoMatch rummyMatch)
    {
        targetPanel.Active = rummyMatch is { WinType: WinType.Points } or { WinType: WinType.Both, NumOfRounds: not 1 };
        roundTargetText.Content = $"TARGET: <b>{rummyMatch.Target}Pt.</b>";
    }

    public virtual void SetEntry(RummySitAndGoMatch rummyMatch) => roundBetText.Content = $"<sprite=0><b>{FormatUtils.FormatBuyIn(rummyMatch.Buy_in)}</b> entry";

    public void CloseMenuIfOpen() => menuView.CloseMenuPanel(true);

    public void RematchRefresh()
    {
        states.Listen(Store.GetTable());
        // The last match's table has never left its end.
        howToPlayButton.Reacts = true;
        menuView.GetTable();
    }

    public void ShowHowToPlayButton() => howToPlayButton.Node.Active = true;

    public void ShowHowToPlay() => RummyPopupManager.Instance.ShowHowToPlayPopup();

    /// <summary>The button that sends the log is for the players whom support has named in a setting.</summary>
    public void FixSendLogsButton() => m_sendLogBtn.Active = SupportTools.MaySendLog;

    public void SendLog() => Singles.Get<CardGamesLoggerController>().SendLogButtonClick();

    protected override void OnStarted() => FixSendLogsButton();

    protected override void OnDestroyed() => states.Stop();

    private void LockHowToPlayAtEnd(RummyGameState state, bool isLocked)
    {
        if (state is RummyGameState.EndRound or RummyGameState.EndGame)
            howToPlayButton.Reacts = !isLocked;
    }
}
