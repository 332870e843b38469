using cardGames;
using cardGames.topicals.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.ims.model;
using common.models;
using common.utils;
using common.views;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views.popups;

/// <summary>
/// The game's own popup for the event of chests. Page 1 has the current chest, its keys, the hearts and the ways to earn both; page 2 has
/// the wheel that leads to the next chest. Its animator carries a claim from page to page, and calls back at the moments in between.
/// </summary>
public sealed class RummyTopicalsPopup : TopicalPopup
{
    private const string FirstTimeFlag = "Topical_FTUE_Shown";
    private const int FirstTimeIsOver = 2;
    private const double TimeToSeeHearts = .45;

    private RummyTopical? topical;
    private Routine? topical_timer_routine;
    private float? keyFillSize_x;
    private bool claimPressed;

    public Node keyBar = null!;
    public Node keyFill = null!;
    public Text keyProgressText = null!;
    public Node freeBadge = null!;
    public Node claimButton = null!;
    public Button exitButton = null!;
    public Animator rewardOverlay = null!;
    public GoodsListPanelsView overlayGoodsList = null!;

    /// <summary>What the current chest can give.</summary>
    public TopicalChestRewardLine chestGoodsListNew = null!;
    public Node PeekContent = null!;
    public Template howToGetListItemPrefab = null!;
    public Node howToGetContent = null!;

    /// <summary>What each kind of chest can give.</summary>
    public TopicalChestRewardLine[] rewardLines = null!;

    /// <summary>The tables that the event's message offers.</summary>
    public TopicalTableView[] Tables = null!;

    /// <summary>Where the event's icon is shown.</summary>
    public Picture[] keyPlaceHolders = null!;
    public Picture background = null!;
    public Picture header = null!;
    public SpinTool spinTool = null!;
    public TopicalProgressBar progressBar = null!;

    /// <summary>Lets the tables react to clicks.</summary>
    public Group openTables = null!;
    public SoundSource[] sfxList = null!;

    public Animator Animator => Node.Get<Animator>()!;

    private static TopicalsController Controller => TopicalsController.Instance;

    private static LootBox? ActiveChest => Controller.GetActiveTopical()?.ActiveLootBox;

    /// <summary>Runs again whenever a popup that covered this one has closed.</summary>
    public override void Show(PopupManager manager)
    {
        sfxList.Each(SoundsController.Instance.AddToipcalAudioSource);
        openTables.Reacts = true;
        Controller.isCollectAnimationOver = true;
        var isFirstTime = CheckFTUE();
        keyPlaceHolders.Each(place => place.Art = Controller.GetActiveTopicalIcon_Large());
        Dress(background, Controller.PopupBG);
        Dress(header, Controller.PopupHeader);
        base.Show(manager);
        topical = Controller.GetActiveTopical() as RummyTopical;
        if (topical?.ActiveLootBox is not { } chest)
        {
            LoggerController.Warning("Topical bad data received");
            PopupManager.Instance.ShowMessagePopup("Whoops, Something went wrong.\n Please try again.", AddMode.ShowAndRemove);
            Leave();
            return;
        }
        LoggerController.Write("Active lootbox ID == " + chest.ID);
        if (!isFirstTime)
            SetChestState(topical.ProgressFraction >= 1);
        Animator.SetNumber("RarityIndex", chest.ID);
        ShowPossibleRewards(chest);
        foreach (var (kind, line) in topical.PossibleLootBoxes.Zip(rewardLines))
        {
            if (kind.PossibleRewards is { } goods)
                line.Show(IMSGoodsListUtils.MinimizeGoods(goods));
        }
        SetProgress(topical);
        SetCountdown(topical);
        CreateEvents(topical);
        TopicalTableView.Offer(Tables, ((RummyTopicalsController)Controller).OpenTableFromTopicalPopup);
        freeBadge.Active = topical.CurrentStageThreshold == 0;
        progressBar.Show(topical);
    }

    /// <summary>True the first time that the player opens the popup; it explains itself then.</summary>
    public bool CheckFTUE()
    {
        var flags = ServerPlayerStateController.Instance;
        var isFirstTime = flags.GetInt(FirstTimeFlag, -1) is 0 or 1;
        Animator.SetSwitch("FTUE", isFirstTime);
        if (isFirstTime)
        {
            flags.Set(FirstTimeFlag, FirstTimeIsOver);
            claimButton.Active = false;
        }
        return isFirstTime;
    }

    /// <summary>For the clips of the first time.</summary>
    public void ResetFTUE() => Animator.SetSwitch("FTUE", false);

    public void SetChestState(bool isFull)
    {
        Animator.SetSwitch("ChestFull", isFull);
        claimButton.Active = isFull;
    }

    public void SetProgress(Topical topical)
    {
        keyFillSize_x ??= keyFill.Width;
        keyFill.Width = keyFillSize_x.Value * Math.Min(1, topical.ProgressFraction);
        keyProgressText.Content = topical.CurrentStageThreshold == 0 ? "FREE!" : $"{topical.TopicalPoints}/{topical.CurrentStageThreshold}";
    }

    /// <summary>Opens the chest.</summary>
    public void ClaimLootbox()
    {
        if (!Controller.isCollectAnimationOver || claimPressed)
            return;
        openTables.Reacts = false;
        Animator.ClearTrigger("Collected");
        Controller.isCollectAnimationOver = false;
        exitButton.Reacts = false;
        keyBar.Active = false;
        SetChestState(false);
        claimPressed = true;
        Controller.ClaimTopicalReward((success, goods, _) =>
        {
            claimPressed = false;
            if (!this.IsAlive())
                return;
            LoggerController.Write("Claim lootbox clicked");
            LoggerController.Write("Success == " + success);
            if (!success)
            {
                // The controller has told the player.
                Leave();
                return;
            }
            LoggerController.Write("Next lootbox == " + ActiveChest?.ID);
            spinTool.isSpinAvailable = true;
            Animator.SetTrigger("CollectChest");
            SetProgress(topical!);
            ShowInOverlay(goods!);
        });
    }

    /// <summary>For the clip that collects a chest: lets the bar take in the hearts of the chest first.</summary>
    public void AfterLootBoxClaimed()
    {
        var hearts = topical!.TopicalProgressBarBalance;
        if (hearts == progressBar.LastShownValue)
        {
            MoveToPage2();
            return;
        }
        progressBar.progressTo(hearts, onDone: null);
        Delay(TimeToSeeHearts, MoveToPage2);
    }

    public void MoveToPage2()
    {
        if (!Controller.isCollectAnimationOver)
            return;
        Animator.ClearTrigger("Page1");
        Animator.SetTrigger("Page2");
        if (!Animator.GetSwitch("FTUE"))
            InitWheel();
    }

    /// <summary>For the clip that shows the wheel the first time.</summary>
    public void MoveToPage2OnFTUE() => InitWheel();

    public void MoveToPage1FromButton() => MoveToPage1(isNewChest: false);

    public void MoveToPage1(bool isNewChest)
    {
        if (topical == null)
            return;
        exitButton.Reacts = true;
        Animator.SetSwitch("NewChest", isNewChest);
        Animator.SetNumber("RarityIndex", topical.ActiveLootBox!.ID);
        SetChestState(topical.ProgressFraction >= 1);
        keyBar.Active = true;
        freeBadge.Active = topical.CurrentStageThreshold == 0;
        Animator.SetTrigger("Page1");
        openTables.Reacts = true;
        spinTool.ResetWheel();
    }

    /// <summary>For the overlay's button.</summary>
    public void OnCollectClickedFromRewardPopup()
    {
        Animator.SetTrigger("Collected");
        rewardOverlay.Play("Exit");
    }

    /// <summary>For the clip that opens a chest.</summary>
    public void OpenRewardPanelFromAnimation()
    {
        rewardOverlay.Node.Active = true;
        rewardOverlay.Play("Entrance 4");
    }

    /// <summary>For the clip of a chest that can be opened.</summary>
    public void ShowClaimButtonFromAnimation() => claimButton.Active = true;

    /// <summary>The wheel turns, so the next chest need not be a secret any more.</summary>
    public void RefreshLootBox()
    {
        Animator.SetNumber("RarityIndex", ActiveChest!.ID);
        chestGoodsListNew.Clear();
        ShowPossibleRewards(ActiveChest);
    }

    public void Button_ClosePopup() => Leave();

    public override void OnBackButtonClicked()
    {
        if (exitButton.Reacts)
            CloseButtonClicked();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        var controller = Controller;
        controller.ProgressCollected += ClaimProgressBar;
        AtEnd(() => controller.ProgressCollected -= ClaimProgressBar);
    }

    private static void Dress(Picture picture, string? art)
    {
        if (art == null)
            return;
        picture.Art = art;
        picture.SetNativeSize();
    }

    private void InitWheel()
    {
        // The clip would show it only in the next step, and nothing can be started on a hidden node.
        spinTool.Node.Active = true;
        spinTool.Init(() => MoveToPage1(isNewChest: true));
    }

    private void SetCountdown(RummyTopical topical)
    {
        topical_timer_routine?.Stop();
        topical_timer_routine = Run(DateUtils.RunTimer(TimeLeftOf(topical), m_timerText!, TimerExpired));
    }

    private void ClaimProgressBar(IMSGoodsList goods)
    {
        ShowInOverlay(goods);
        OpenRewardPanelFromAnimation();
    }

    private void ShowInOverlay(IMSGoodsList goods) => overlayGoodsList.SetData(goods, showTooltip: true, fromClient: false, dontReduceSize: false);

    private void ShowPossibleRewards(LootBox chest)
    {
        var hasGoods = chest.PossibleRewards is { CountOfGoods: > 0 };
        PeekContent.Active = hasGoods;
        if (hasGoods)
            chestGoodsListNew.Show(chest.PossibleRewards!);
        else
            LoggerController.Warning("No goods in PossibleRewards");
    }

    /// <summary>Lists the ways to earn keys at the tables of the first filter.</summary>
    private void CreateEvents(RummyTopical topical)
    {
        if (topical.LobbyDefilterData is not [var filter, ..])
            return;
        howToGetContent.Children.ToArray().Each(line => line.DestroyNow());
        foreach (var way in filter.TopicalEvents.OrderBy(way => way.Value).ThenBy(way => way.ToString(), StringComparer.Ordinal))
            howToGetListItemPrefab.Open<TopicalEventListItem>(howToGetContent).Init(way, Controller.GetActiveTopicalIcon_Small());
    }
}
