using cardGames.models;
using common;
using common.utils;
using Engine;
using rummy.controllers;
using rummy.models;
using SkiaSharp;

namespace rummy.views;

/// <summary>The tile that offers one table. A click goes to the lobby controller even while it is locked: that decides who may play.</summary>
[Element]
public sealed partial class MatchView : Component
{
    private const string BalanceCapExperiment = "16";
    private const int Upcoming = -1;
    private const float HighlightScale = 1.14f;

    private bool isHighlighted;
    private bool isLockedByCap;
    private Subscription? balanceSubscription;

    /// <summary>All that is drawn. It grows on the highlighted tile, while the tile's own scale belongs to its animations.</summary>
    public Node body = null!;
    public Picture BG = null!;
    public Text gameType_Text = null!;
    public Picture gameType_Image = null!;
    public Text specialText_Text = null!;
    public Node window = null!;
    public Template cards = null!;
    public Template tiles = null!;

    /// <summary>Stands in place of rewards.</summary>
    public Picture suits = null!;

    /// <summary>The lower half of an open tile: terms, rewards and the button.</summary>
    public Node offer = null!;
    public Node targetRibbon = null!;
    public Text target_Text = null!;
    public Node turboIcon = null!;
    public Node multiplier = null!;
    public Text multiplier_Text = null!;
    public Node c4pFactor = null!;
    public Text c4pFactor_Text = null!;
    public Text bet_value_Text = null!;
    public Picture m_buttonImage = null!;
    public Node rim = null!;
    public string highlightedButtonArt = "";
    public SKColorF highlightedInk;

    /// <summary>Opened at the first lock, because most tiles never need it.</summary>
    public Template lockPrefab = null!;

    public RummySitAndGoMatch RummyMatch { get; private set; } = null!;

    public MatchLockView? lockIndicator { get; private set; }

    public bool isLocked { get; private set; }

    /// <param name="place">The table's place on its page, from 0. It chooses the cards in the window.</param>
    /// <exception cref="NotSupportedException">There is no tile for the table's game, variant or world.</exception>
    public void Init(RummySitAndGoMatch match, int place = 0)
    {
        var look = MatchLook.Of(match);
        RummyMatch = match;
        BG.Art = look.Ground;
        gameType_Text.Content = look.Title;
        window.DestroyChildren();
        var isOfTiles = match.GameType == GameType.Tessora;
        (isOfTiles ? tiles : cards).Open<MatchPieces>(window).Show(match.GameType, look, place);
        suits.Art = isOfTiles ? "match-marks" : "match-suits";
        ShowTerms(match);
        UpdateVouchers();
        UpdateCollectibleData();
        UpdateQuestData();
        UpdateTopicalData();
        UpdateContestIcons();
        SetDailyMissionIconState(!ModelManager.Instance.HasDailyMissionExpired);
        FollowBalance();
    }

    /// <summary>Makes this the tile that the page leads to: larger, and while it is open, with a rim and the metal button.</summary>
    public void Highlight()
    {
        if (isHighlighted)
            return;
        isHighlighted = true;
        body.Scale = new(HighlightScale);
        Node.Size *= HighlightScale;
        m_buttonImage.Art = highlightedButtonArt;
        bet_value_Text.Color = highlightedInk;
        rim.Active = !isLocked;
    }

    public void LockMatch()
    {
        // From now on the tile stays locked when the balance falls.
        var wasCapsLock = isLockedByCap;
        isLockedByCap = false;
        if (isLocked && !wasCapsLock)
            LoggerController.Warning("tried to lock a locked match");
        else
            SetLocked(true).ShowLevel(RummyMatch.Min_level == Upcoming ? "Upcoming" : $"Level {RummyMatch.Min_level}", RummyMatch.Buy_in);
    }

    public void UnlockMatch()
    {
        isLockedByCap = false;
        if (isLocked)
            SetLocked(false);
        else
            LoggerController.Warning("tried to unlock an unlocked match");
    }

    public void ConnectToTable()
    {
        ModelManager.Instance.GaranteedPackNum = m_matchRewardsView.GetGaranteedPaks;
        LobbyController.Instance.ConnectToTable(RummyMatch);
    }

    /// <summary>After this the tile follows no model and takes no click.</summary>
    public void RemoveListeners()
    {
        balanceSubscription?.Dispose();
        voucherSubscription?.Dispose();
        OnMatchSelect -= ConnectToTable;
    }

    /// <summary>Sets a picture above the tile.</summary>
    public void ChangeGameTypeSprite(string? art)
    {
        gameType_Image.Art = art;
        gameType_Image.Node.Active = art != null;
    }

    public void ChangeBGTint(SKColorF color) => BG.Tint = color;

    /// <summary>Shows a text in place of the terms. An empty one keeps the text that is there.</summary>
    public void SetSpecialText(string text)
    {
        specialText_Text.Node.Active = true;
        targetRibbon.Active = false;
        if (text != "")
            specialText_Text.Content = text;
    }

    private void ShowTerms(RummySitAndGoMatch match)
    {
        var isFast = match.Target == 1 || match.SubVariant == SubVariant.Turbo;
        c4pFactor.Active = match.PaysForPoints;
        c4pFactor_Text.Content = "<sprite=0>" + FormatUtils.FormatBuyIn(match.Coins4PointsFactor);
        turboIcon.Active = isFast && !match.PaysForPoints;
        target_Text.Node.Active = !isFast && !match.PaysForPoints;
        target_Text.Content = match.WinType == WinType.Rounds ? $"{match.NumOfRounds} Rd" : $"{match.Target} Pt";
        multiplier.Active = match.MaxMultiplier > 1;
        multiplier_Text.Content = $"{match.MaxMultiplier}x";
    }

    private MatchLockView SetLocked(bool locked)
    {
        isLocked = locked;
        lockIndicator ??= OpenLock();
        lockIndicator.SetShown(locked);
        offer.Active = markers.Active = !locked;
        rim.Active = isHighlighted && !locked;
        return lockIndicator;
    }

    // The lock has a layer below the cards and one above them. Both take the colours of the tile's rank.
    private MatchLockView OpenLock()
    {
        var view = Host.Templates.Find(lockPrefab.Name, MatchLook.Of(RummyMatch).Colors).Open<MatchLockView>(body);
        view.LieAround(window);
        return view;
    }

    private void FollowBalance()
    {
        balanceSubscription?.Dispose();
        if (RummyMatch.Max_Balance <= 0 || ModelManager.Instance.GetUser() is not { } user)
            return;
        user.OnBalanceChange += CheckBalanceCap;
        balanceSubscription = new(this, () => user.OnBalanceChange -= CheckBalanceCap);
        CheckBalanceCap();
    }

    private void CheckBalanceCap()
    {
        var isTooRich = ExperimentsManager.Instance.GetValue(BalanceCapExperiment) == 1 && ModelManager.Instance.GetUser()?.GetCoins() > RummyMatch.Max_Balance;
        if (isTooRich && !isLocked)
        {
            isLockedByCap = true;
            var text = LocalDataController.instance.GetSetting("TooLowText", "YOU'RE A PRO! YOUR BALANCE IS TOO HIGH FOR THIS TABLE");
            SetLocked(true).ShowBalanceCap(text, RummyMatch.Buy_in);
        }
        else if (!isTooRich && isLockedByCap)
        {
            UnlockMatch();
        }
    }
}
