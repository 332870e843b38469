using System.Globalization;
using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The backs of the opponent's cards, in his own deck. Where a table counts them, a tap explains the number.</summary>
[Element]
public class OppoHandCardsInfo : Component, IClick
{
    private const double TooltipFadeTime = .2;
    private const double TooltipTime = 2.5;

    /// <summary>In seconds. A back that comes sooner is the first that is seen.</summary>
    private const double LongestWaitForBack = 1;

    public Node oppoCardsHolder = null!;

    /// <summary>Its children are the card backs, as many as a hand can have.</summary>
    public Node backs = null!;

    public Text? OppoCurrentCardsCount;
    public Node? remainingCardsTooltip;

    private Tween? remainingCardsSequence;
    private string? defaultBack;
    private string backPath = "";
    private bool isBackLoading;
    private bool isShown;

    public static OppoHandCardsInfo? Instance => Singles.Find<OppoHandCardsInfo>();

    /// <summary>Only players who have a choice of decks are shown the opponent's.</summary>
    public static bool IsWanted => RummyModelManager.Instance.GetUser()?.DeckIDs.Length > 1;

    public int ShownCount => backs.Children.Count(back => back.Active);

    public static void ShowIfWanted()
    {
        if (IsWanted)
            Instance?.Show(true);
    }

    public void Show(bool show)
    {
        isShown = show;
        if (show && GameController.Instance.currentGameType != GameType.Tessora)
            UpdateDeckGraphics();
        else
            oppoCardsHolder.Active = show;
    }

    public void UpdateOppoCurrentCards(int cardsCount)
    {
        Show(true);
        UpdateOppoCurrentCardsLabel(cardsCount);
    }

    public void UpdateOppoCurrentCardsLabel(int cardsCount)
    {
        OppoCurrentCardsCount?.Content = cardsCount.ToString(CultureInfo.InvariantCulture);
        ShowBacks(cardsCount);
    }

    /// <summary>In a deal of tiles the opponent's come one by one, while their figure is there from the start.</summary>
    public void ShowBacks(int count) => backs.Children.Each((back, index) => back.Active = index < count);

    /// <summary>Gin messages don't count the opponent's cards, so the table does. Other games are left alone.</summary>
    public void ShowGinHand(bool hasDrawn)
    {
        if (GameController.Instance.GinRules is { } rules)
            UpdateOppoCurrentCardsLabel(rules.HandSize + (hasDrawn ? 1 : 0));
    }

    /// <summary>Shows the cards as soon as the back of the opponent's deck has arrived, or has failed to. While it is late, they have the usual one.</summary>
    public void UpdateDeckGraphics()
    {
        var path = RummyModelManager.Instance.GetTable()?.GetUser(1)?.DeckModel?.BackPlayerCards ?? "";
        if (path != backPath)
            LoadBack(path);
        if (!isBackLoading)
            oppoCardsHolder.Active = isShown;
    }

    public void HandleOppoCardsClick()
    {
        if (remainingCardsSequence is { IsRunning: true })
            remainingCardsSequence.Cancel();
        else if (oppoCardsHolder.IsActive)
            PlayRemainingCardsTweenAnim();
    }

    public void PlayRemainingCardsTweenAnim()
    {
        if (remainingCardsTooltip is not { } tooltip)
            return;
        tooltip.CancelTweens();
        remainingCardsSequence = this.Sequence(show => show.Append(tooltip.PopTo(1, TooltipFadeTime)).Delay(TooltipTime))
            .WhenEnded(_ => tooltip.PopTo(0, TooltipFadeTime));
    }

    public void ResetRemainingCardsTooltipElements()
    {
        remainingCardsSequence?.Cancel();
        remainingCardsTooltip?.PopAway();
    }

    void IClick.OnPointerClick(PointerEvent e) => HandleOppoCardsClick();

    protected override void OnCreated()
    {
        Singles.Newest(this);
        defaultBack = backs.GetBelow<Picture>()?.Art;
        UpdateOppoCurrentCardsLabel(0);
        ResetRemainingCardsTooltipElements();
    }

    private void LoadBack(string path)
    {
        backPath = path;
        isBackLoading = path != "";
        SetBack(defaultBack);
        if (!isBackLoading)
            return;
        var assets = RemoteAssetManager.instance;
        assets.GetImage(assets.CdnBase, path, userData: null, (sprite, _, _) =>
        {
            if (!this.IsAlive() || backPath != path)
                return;
            if (sprite == null)
                LoggerController.Error("Failed to get deck image from - " + path);
            SetBack(sprite ?? defaultBack);
            EndWait();
        });
        Delay(LongestWaitForBack, EndWait);

        void EndWait()
        {
            if (backPath != path || !isBackLoading)
                return;
            isBackLoading = false;
            oppoCardsHolder.Active = isShown;
        }
    }

    private void SetBack(string? art) => backs.AllBelow<Picture>().Each(back => back.Art = art);
}
