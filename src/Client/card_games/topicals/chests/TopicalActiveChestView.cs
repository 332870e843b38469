using System.Collections;
using System.Numerics;
using cardGames.topicals.models;
using common;
using common.ims.model;
using common.views;
using Engine;

namespace cardGames.views;

/// <summary>
/// The current chest, with what it may give. Its button opens it if there are enough keys, or else leads back to play. When it opens,
/// its prize flies out, one good after another.
/// </summary>
[Element]
public sealed class TopicalActiveChestView : Component
{
    private const double OpeningTime = 1.5;
    private const double GrowingTime = .2;
    private const double FlightTime = .5;
    private const double LeavingTime = .8;

    private Topical? m_model;
    private Node? m_chest;
    private Action? m_collectDone;
    private Action? m_closeFunction;

    public Node chestContainer = null!;

    /// <summary>Lets the chest appear, be collected and disappear. The ends of the latter two call this view.</summary>
    public Animator? containerAnimator;
    public GoodsListView m_chanceToGetGoodsListView = null!;
    public Node m_chanceToGetBGImage = null!;
    public Node m_claimButton = null!;
    public Button m_tooltipButton = null!;

    /// <summary>The prize on its way out of the chest.</summary>
    public GoodsListView m_goodsListView = null!;
    public float goodsFlyDelay = .3f;
    public float deliveryEndDelay = 2;

    /// <summary>From one good to the next.</summary>
    public float goodWidth = 250;

    /// <summary>How far above their view the goods stop.</summary>
    public float targetPosY = 300;

    /// <summary>From the claim until the prize has gone.</summary>
    public bool PlayingChestOpenAnimation { get; private set; }

    private static TopicalsController Controller => TopicalsController.Instance;

    private bool CanCollect => m_model!.ProgressFraction >= 1;

    private Animator? ChestAnimator => m_chest?.GetBelow<Animator>();

    /// <param name="collectDone">Runs when the opened chest has gone.</param>
    /// <param name="closeFunction">Closes the popup, so that the player can earn more keys.</param>
    public void Init(Topical? model, Action collectDone, Action closeFunction)
    {
        m_model = model;
        m_collectDone = collectDone;
        m_closeFunction = closeFunction;
        PlayingChestOpenAnimation = false;
        m_tooltipButton.Reacts = true;
        containerAnimator?.Enabled = true;
        UpdateView(animate: true);
    }

    public void UpdateView(bool animate)
    {
        if (m_model == null)
        {
            LoggerController.Error("NO Topical Data arrived");
            return;
        }
        m_claimButton.Active = true;
        m_claimButton.GetBelow<Text>()!.Content = CanCollect ? "UNLOCK" : "PLAY";
        m_chest?.DestroyNow();
        m_chest = Controller.GetLootboxObjectForTopical($"{m_model.ActiveLootBox?.ID}")?.Open(chestContainer);
        m_chest?.Position = default;
        ChestAnimator?.Play(CanCollect ? "idle_active" : "idle_passive");
        if (animate)
            EnterChest();
    }

    public void EnterChest()
    {
        containerAnimator?.Play("chest_appear");
        m_chanceToGetGoodsListView.InitGoodsListView(
            m_model?.ActiveLootBox?.PossibleRewards ?? new(), new(400, 150), col: 3, row: 1, centerMode: true, activeTooltip: true, GoodsListType.AdditionalCoins,
            visualizeCoins: true, displayMode: new() { m_topPackOnly = true, m_showIconOnly = true });
        m_chanceToGetBGImage.Active = true;
    }

    public void OnNewStageAcheived() => UpdateView(animate: true);

    public void BUTTON_ClaimChestClicked()
    {
        if (PlayingChestOpenAnimation || m_model == null)
            return;
        if (CanCollect)
            OpenChest();
        else
            m_closeFunction?.Invoke();
    }

    public void OpenChest()
    {
        SetOpening(true);
        Controller.ClaimTopicalReward((success, goods, _) =>
        {
            // The player may have left in the meantime.
            if (!this.IsAlive())
                return;
            if (!success)
            {
                SetOpening(false);
                return;
            }
            HideChances();
            m_goodsListView.Node.Active = false;
            m_goodsListView.InitGoodsListView(
                goods!, new(300, 200), col: 5, row: 1, centerMode: true, activeTooltip: false, GoodsListType.AdditionalCoins, visualizeCoins: true);
            containerAnimator?.Play("chest_collect");
        });
    }

    /// <summary>For the end of "chest_collect".</summary>
    public void OnChestCollectCompleted()
    {
        ChestAnimator?.Play("open");
        Run(PopGoodsOutTheBox());
    }

    /// <summary>For the end of "chest_disappear".</summary>
    public void OnChestDisappearDone()
    {
        m_goodsListView.DeleteCurrGoodsList();
        m_chest?.DestroyNow();
        m_chest = null;
        m_collectDone?.Invoke();
    }

    private IEnumerator PopGoodsOutTheBox()
    {
        yield return Wait.Seconds(OpeningTime);
        var goods = m_goodsListView.ItemsHolder.Children.ToArray();
        goods.Each(good => good.Scale = default);
        m_goodsListView.Node.Active = true;
        var first = goodWidth * (goods.Length - 1) * -.5f;
        foreach (var (place, good) in goods.Index())
        {
            good.ScaleTo(1, GrowingTime);
            good.MoveTo(new Vector2(first + goodWidth * place, -targetPosY), FlightTime);
            yield return Wait.Seconds(goodsFlyDelay);
        }
        yield return Wait.Seconds(deliveryEndDelay);
        containerAnimator?.Play("chest_disappear");
        HideChances();
        yield return Wait.Seconds(LeavingTime);
        PlayingChestOpenAnimation = false;
    }

    private void SetOpening(bool isOpening)
    {
        PlayingChestOpenAnimation = isOpening;
        m_claimButton.Active = !isOpening;
        m_tooltipButton.Reacts = !isOpening;
    }

    private void HideChances()
    {
        m_chanceToGetGoodsListView.DeleteCurrGoodsList();
        m_chanceToGetBGImage.Active = false;
    }
}
