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
    private const double SecondsToCloseUp = .2;
    private const double SecondsToFade = .2;

    /// <summary>In seconds. A back that comes sooner is the first that is seen.</summary>
    private const double LongestWaitForBack = 1;

    public Node oppoCardsHolder = null!;

    /// <summary>Its children are the card backs, as many as a hand can have.</summary>
    public Node backs = null!;

    public Text? OppoCurrentCardsCount;
    public Node? remainingCardsTooltip;

    private Tween? remainingCardsSequence;
    private int heldCount;
    private int heldBefore;
    private Tween? closing;
    private Tween? fading;
    private string? defaultBack;
    private string backPath = "";
    private bool isBackLoading;

    public static OppoHandCardsInfo? Instance => Singles.Find<OppoHandCardsInfo>();

    /// <summary>Only players who have a choice of decks are shown the opponent's.</summary>
    public static bool IsWanted => RummyModelManager.Instance.GetUser()?.DeckIDs.Length > 1;

    public bool IsShown { get; private set; }

    public int ShownCount => backs.Children.Count(back => back.Active);

    public static void ShowIfWanted()
    {
        if (IsWanted)
            Instance?.Show(true);
    }

    public void Show(bool show)
    {
        IsShown = show;
        if (show && GameController.Instance.currentGameType != GameType.Tessora)
            UpdateDeckGraphics();
        else
            ComeOrFade();
    }

    public void UpdateOppoCurrentCards(int cardsCount)
    {
        Show(true);
        UpdateOppoCurrentCardsLabel(cardsCount);
    }

    public void UpdateOppoCurrentCardsLabel(int cardsCount)
    {
        heldBefore = heldCount;
        heldCount = cardsCount;
        OppoCurrentCardsCount?.Content = cardsCount.ToString(CultureInfo.InvariantCulture);
        ShowBacks(cardsCount);
    }

    /// <summary>
    /// Called when he takes a card: it lies among the others when its flight has ended. One message often holds a whole turn, and then its figure is the one
    /// after the discard.
    /// </summary>
    public void ShowTaking(Motion flight)
    {
        ShowGinHand(hasDrawn: true);
        var (before, counted) = (heldBefore, heldCount);
        ShowBacks(before);
        flight.WhenEnded(hasLanded =>
        {
            // A later move or a snapshot may have come meanwhile.
            if (this.IsAlive())
                ShowBacks(hasLanded && heldCount == counted ? before + 1 : heldCount);
        });
    }

    /// <summary>Called when his discard sets off.</summary>
    public void ShowDiscarding()
    {
        ShowGinHand(hasDrawn: false);
        ShowBacks(heldCount);
    }

    /// <summary>
    /// In a deal of tiles the opponent's come one by one, while their figure is there from the start. All fly to and from the middle, where the others
    /// make room or close up.
    /// </summary>
    public void ShowBacks(int count)
    {
        var before = ShownCount;
        backs.Children.Each((back, index) => back.Active = index < count);
        if (count == before)
            return;
        var fan = backs.Get<Fan>()!;
        var parting = count == 0 || before == 0 ? 0 : fan.Parting + before - count;
        closing?.Cancel();
        fan.Parting = parting;
        closing = this.Animate(parting, 0, SecondsToCloseUp, part => fan.Parting = part, Ease.Out).WhenEnded(_ => fan.Parting = 0);
    }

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
            ComeOrFade();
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
            ComeOrFade();
        }
    }

    private void ComeOrFade()
    {
        if (!IsShown && fading is { IsRunning: true })
            return;
        fading?.Cancel();
        if (IsShown || !oppoCardsHolder.IsActive)
        {
            oppoCardsHolder.Active = IsShown;
            return;
        }
        fading = oppoCardsHolder.FadeTo(0, SecondsToFade).WhenEnded(_ =>
        {
            oppoCardsHolder.Get<Group>()!.Opacity = 1;
            oppoCardsHolder.Active = IsShown;
        });
    }

    private void SetBack(string? art) => backs.AllBelow<Picture>().Each(back => back.Art = art);
}
