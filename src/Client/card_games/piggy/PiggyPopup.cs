using System.Globalization;
using cardGames.models;
using cardGames.piggy.controllers;
using cardGames.piggy.views;
using common;
using common.controllers.purchase;
using common.ims.model;
using common.utils;
using common.views;
using Engine;

namespace cardGames.views.popups;

/// <summary>The piggy bank's offer: the pig, one of three sign boards, the countdown and the button that buys it.</summary>
public sealed partial class PiggyPopup : PopupBase
{
    private static readonly TimeSpan LongestOfferCountdown = TimeSpan.FromDays(2);
    private static readonly string[] stateTriggers = ["is_sleeping", "is_full", "is_accumulating"];

    private UserPiggyData piggyData = null!;
    private Subscription? subscription;
    private Routine? boostTimer;
    private Engine.Timer? boostStart;
    private Tween? frameLightsSeq;
    private bool m_isFull;
    private bool reopenFromInfo;

    /// <summary>True for the sleeping tune, false for the awake one, and null while the background music has its place.</summary>
    private bool? tune;

    public Node closeButton = null!;
    public Button infoButton = null!;
    public PiggyTimerView timer = null!;
    public Node lightsBoardCooldown = null!;
    public Node lightsBoardActive = null!;
    public Node lightBoardBoost = null!;
    public Text title = null!;
    public Text message = null!;
    public Text coinsSaved = null!;
    public Text bonusAmount = null!;
    public Text savedText = null!;
    public Text offerTimer = null!;
    public GoodsListPanelsView m_goodsActive = null!;
    public GoodsListPanelsView m_goodsBoost = null!;

    /// <summary>The code only hides it. The clips of an awake piggy show it.</summary>
    public Node breakButtonPanel = null!;
    public Button breakButton = null!;
    public Group frameLights1 = null!;
    public Group frameLights2 = null!;
    public double frameCycleTime = .6;

    public Animator Animator => Node.Get<Animator>()!;

    private static PiggyController Controller => PiggyController.Instance;

    private static CardGamesSoundsController Sounds => CardGamesSoundsController.Instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        piggyData = ModelManager.Instance.GetPiggy() ?? UserPiggyData.SleepingPlaceholder();
        // The sign that swings in is heard instead.
        if (!piggyData.IsAsleep)
            openingSound = "";
        var controller = Controller;
        controller.PurchaseSuccessful += PlayBreakAnimation;
        controller.PurchaseCancelled += AllowQuit;
        controller.OnPiggyUpdated += ReloadNewPiggy;
        controller.StopReadingTimer += timer.Hide;
        subscription = new(this, () =>
        {
            controller.PurchaseSuccessful -= PlayBreakAnimation;
            controller.PurchaseCancelled -= AllowQuit;
            controller.OnPiggyUpdated -= ReloadNewPiggy;
            controller.StopReadingTimer -= timer.Hide;
        });
        Sounds.AdjustMusicAndSFX();
    }

    /// <summary>Runs again whenever a popup that covered this one has closed.</summary>
    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (!IsBroken)
            Refresh();
    }

    public override void PlayOpenAnimation()
    {
        FadeIn(seconds: .2);
        // The sign swings in meanwhile, also when the info page has closed.
        OnEnterAnimDone();
    }

    public override void Close()
    {
        base.Close();
        // The tune plays on behind the info page.
        if (IsDismissed)
            EndTune();
    }

    public override void CloseButtonClicked()
    {
        if (!Controller.IsPiggyPurchaseFlow)
            Leave();
    }

    public override float GetBGDarkness()
    {
        var darkness = reopenFromInfo ? base.GetBGDarkness() : 1;
        reopenFromInfo = true;
        return darkness;
    }

    public void ShowInfo() => CardGamesPopupManager.Instance.ShowPiggyInfoPopup();

    public void PlaySignSwooshInSFX() => Sounds.PlayPiggySignSwooshIn();

    /// <summary>Makes room for the sound of the break. The background music returns when the popup closes.</summary>
    public void StopLoopingMusic() => Sounds.StopPiggyMusic(startBGMusic: false);

    protected override void OnDestroyed()
    {
        if (Host.IsEnding)
            return;
        EndTune();
        bought?.Show();
    }

    private static void ShowGoods(GoodsListPanelsView panel, IMSGoodsList goods) => panel.SetData(goods, showTooltip: true, fromClient: true, dontReduceSize: true);

    private void Refresh()
    {
        timer.SetTimer(piggyData);
        SetTexts();
        SetPiggyGraphic();
        CycleLights();
        if (tune != piggyData.IsAsleep)
            Sounds.StartPiggyMusicLoop(piggyData.IsAsleep);
        tune = piggyData.IsAsleep;
    }

    private void ReloadNewPiggy(UserPiggyData piggy, bool freshPiggy)
    {
        piggyData = piggy;
        if (piggy.PiggyState == PiggyState.Full)
            LoggerController.Error("piggy timer end doesn't result in piggy sleeping is probably a serious error");
        // A popup that waits below another one is refreshed when it is shown.
        if (m_manager?.GetOpenPopup == this && !IsClosing)
            Refresh();
    }

    private void SetTexts()
    {
        StopBoostTimers();
        var isBoosted = !piggyData.IsAsleep && piggyData.IsBoostActive();
        lightsBoardCooldown.Active = piggyData.IsAsleep;
        lightBoardBoost.Active = isBoosted;
        lightsBoardActive.Active = !piggyData.IsAsleep && !isBoosted;
        if (piggyData.IsAsleep)
        {
            breakButtonPanel.Active = false;
            return;
        }
        if (isBoosted)
            FillBoostBoard();
        else
            FillAwakeBoard();
        var price = piggyData.Cost.ToString(CultureInfo.InvariantCulture);
        breakButton.Caption = "break for " + PurchaseController.Instance.GetLocalizedPrice(price, piggyData.PackageID);
    }

    private void FillAwakeBoard()
    {
        if (piggyData.PiggyState == PiggyState.Full)
        {
            title.Content = "your piggy is full";
            message.Content = "<size=55>don't let it go to waste";
        }
        else
        {
            title.Content = Controller.ShowTimeReminder(piggyData) ? "Last Chance" : "it's time";
            message.Content = "<size=55>to break piggy & get";
        }
        coinsSaved.Content = "<sprite=1>" + FormatUtils.FormatBalance(piggyData.CoinsBalance);
        ShowGoods(m_goodsActive, piggyData.GetPrize());
        // The server pays a boost from its first moment, so the board must show it from then on.
        var untilBoost = piggyData.CoinsMultiplierStartDate - Host.Time.Now.UtcDateTime;
        if (untilBoost > TimeSpan.Zero)
            boostStart = Delay(untilBoost.TotalSeconds, ShowBoost, Clock.Wall);

        void ShowBoost()
        {
            if (!Controller.IsPiggyPurchaseFlow)
                SetTexts();
        }
    }

    private void FillBoostBoard()
    {
        bonusAmount.Content = FormattableString.Invariant($"+{(piggyData.CoinsMultiplier - 1) * 100:0.##}%");
        savedText.Node.Active = piggyData.CoinsBalance >= 1;
        savedText.Content =
            $"you saved\n<color=#F4EBED><s color=#FF0000><size=80>{FormatUtils.FormatBalance(piggyData.CoinsBalance)}</s>\n<size=60 >break now and get\n";
        ShowGoods(m_goodsBoost, piggyData.GetPrize());
        var left = piggyData.CoinsMultiplierEndDate - Host.Time.Now.UtcDateTime;
        offerTimer.Node.Active = left <= LongestOfferCountdown;
        if (offerTimer.Node.Active)
            boostTimer = Run(DateUtils.RunTimer48Format(left, offerTimer, "offer ends in: <color=#FBBE05>", OnOfferEnded));
    }

    private void StopBoostTimers()
    {
        boostTimer?.Stop();
        boostStart?.Cancel();
    }

    private void SetPiggyGraphic()
    {
        Trigger(piggyData.PiggyState switch
        {
            PiggyState.Cooldown => "is_sleeping",
            PiggyState.Full => "is_full",
            PiggyState.Accumulating => "is_accumulating",
            _ => throw new InvalidOperationException("unhandled piggy state"),
        });
        if (!piggyData.IsAsleep)
            m_isFull = piggyData.PiggyState == PiggyState.Full;
    }

    private void Trigger(string name)
    {
        stateTriggers.Each(Animator.ClearTrigger);
        Animator.SetTrigger(name);
    }

    private void CycleLights() => frameLightsSeq ??= Node.Sequence(cycle => cycle
        .Append(frameLights1.FadeTo(0, frameCycleTime, Ease.Sine.InOut))
        .Join(frameLights2.FadeTo(1, frameCycleTime, Ease.Sine.InOut))).Loop(Looping.BackAndForth);

    private void EndTune()
    {
        if (tune != null)
            Sounds.StopPiggyMusic(startBGMusic: true);
        tune = null;
    }
}
