/*
 * Binds one quest stage to one place of the layout. Init has to run first: it finds the parts,
 * hides the progress marker and the finished panels, and draws the prize. QuestPopup then moves
 * the bar and marker through the exposed parts, and calls CompletedStage once the stage is full or
 * new data reports it finished. The stage's state isn't kept here but asked of QuestsController,
 * so each redraw shows the latest one.
 */
using cardGames.quests;
using cardGames.quests.models;
using cardGames.quests.views;
using common;
using common.ims.model;
using common.ims.views;
using common.utils;
using common.views;
using Engine;

namespace cardGames.views.popups;

/// <summary>One stage in a quest's popup. It is added to a place of the downloaded layout, whose parts it finds by their names.</summary>
public sealed class QuestStepView : Component
{
    private Node? m_completedPanel;
    private Node? m_awardedPanel;
    private Node? m_currentStage;
    private Node? m_Inactive;
    private Button? m_collectButton;

    /// <summary>
    /// Null until Init has run, as is ProgressView, in spite of their types.
    /// </summary>
    public QuestStage QuestStage { get; private set; } = null!;

    public ProgressView ProgressView { get; private set; } = null!;

    public Node? ProgressBar { get; private set; }

    /// <summary>The marker that shows the percentage.</summary>
    public Node? ProgressIndication { get; private set; }

    public Text? ProgressIndicationText { get; private set; }

    private QuestStageState State => QuestsController.Instance.GetStageState(QuestStage);

    /// <param name="version">Of the layout: "1" has a panel for coins, one for goods and one for both.</param>
    /// <param name="format">How the layout wants its coins written.</param>
    /// <param name="onClaimPressed">Runs before the prize is asked for.</param>
    public void Init(QuestStage questStage, string version, string format, Action onClaimPressed)
    {
        QuestStage = questStage;
        // A layout without a "ProgressGroup" gets the ProgressView on the place itself.
        ProgressView = (Node.Find("ProgressGroup") ?? Node).GetOrAdd<ProgressView>();
        ProgressBar = Node.Find("ProgressBarBG");
        ProgressIndication = Node.Find("ProgressIndication");
        // Stays hidden until the popup's animation reaches this stage, so that only the stage
        // being filled shows a percentage.
        ProgressIndication?.Active = false;
        ProgressIndicationText = Node.Find("ProgressIndicationProgressText")?.Get<Text>();
        m_completedPanel = Node.Find("Completed");
        m_awardedPanel = Node.Find("Awarded");
        m_currentStage = Node.Find("CurrentStage");
        m_Inactive = Node.Find("Inactive");
        m_completedPanel?.Active = false;
        m_currentStage?.Active = false;
        m_Inactive?.Active = true;
        m_collectButton = m_completedPanel?.Find("CollectButton")?.Get<Button>();
        // A prize that already waits can be collected at once, before the animation has come to
        // this stage, provided its panel shows.
        m_collectButton?.Node.Active = State == QuestStageState.Completed;
        MessageClick.OnClick(m_collectButton?.Node, () => Collect(onClaimPressed));
        ShowPrize(questStage.ImsGoodsList ?? new(), version, format);
    }

    /// <summary>Shows the stage as full, with its prize to collect or collected.</summary>
    public void CompletedStage()
    {
        // Whatever is not waiting to be collected is drawn as awarded, so this may only be called
        // for a stage that is finished. It can be repeated: after a claim, the next call swaps the
        // panel with the button for the awarded one.
        var isToCollect = State == QuestStageState.Completed;
        m_awardedPanel?.Active = !isToCollect;
        m_completedPanel?.Active = isToCollect;
        m_collectButton?.Node.Active = isToCollect;
        ProgressView.UpdateProgresBar(1);
        m_currentStage?.Active = false;
        m_Inactive?.Active = false;
    }

    /// <summary>Writes coins in the format that a layout names. An unknown one leaves the text alone.</summary>
    public static void SetFormat(Text text, string format, long value) => text.Content = format switch
    {
        "BuyIn" => FormatUtils.FormatBuyInRoundDown(value),
        "Balance" => FormatUtils.FormatBalance(value),
        "BalanceWithCoinSprite" => FormatUtils.FormatBalanceWithCoinSprite(value),
        "BuyInWithCoinSprite" => FormatUtils.FormatBuyInWithCoinSprite(value),
        "Price" => FormatUtils.FormatPrice(value),
        _ => text.Content,
    };

    private void Collect(Action onClaimPressed)
    {
        // A click is ignored while the button is locked, which is the case when any stage's prize
        // is being collected.
        if (m_collectButton is not { Reacts: true })
            return;
        // Runs before the request, so that the popup has locked all its collect buttons, this one
        // included, by the time the claim starts.
        onClaimPressed();
        QuestsController.Instance.CollectStageFromPopup(QuestStage.CurrentStageNum);
    }

    private void ShowPrize(IMSGoodsList prize, string version, string format)
    {
        // Other versions have panels that the shared helper chooses and fills; the rest of this
        // method knows only the three names below.
        if (version != "1")
        {
            IMSGoodsListUtils.InitCorrectSubPanel(prize, Node, format);
            return;
        }
        var panels = new[] { "CoinsPanel", "GoodsPanel", "Coins_Goods" };
        var hasGoods = prize.InventoryItems.Count + prize.Vouchers.Count > 0;
        // Example: 500 coins and a voucher choose "Coins_Goods", 500 coins alone "CoinsPanel".
        // Without coins it is "GoodsPanel", even for an empty prize, which AddGoods then reports
        // as an error.
        var chosen = prize.CoinsValue < 1 ? panels[1] : hasGoods ? panels[2] : panels[0];
        panels.Each(name => Node.Find(name)?.Active = name == chosen);
        if (Node.Find(chosen) is not { } panel)
            return;
        if (panel.Find("CoinsAmount")?.Get<Text>() is { } coins)
            SetFormat(coins, format, prize.CoinsValue);
        if (chosen != panels[0] && panel.Find("GoodsPlaceholder") is { } placeholder)
            AddGoods(prize, panel, placeholder);
    }

    private void AddGoods(IMSGoodsList prize, Node panel, Node placeholder)
    {
        // Only the picture is switched off; the node itself stays active.
        panel.Find("GoodsDummy")?.Visual?.Enabled = false;
        // Each item and voucher gets a row of its own in a single column: 2 items and 1 voucher
        // make 3 rows.
        var rows = prize.InventoryItems.Count + prize.Vouchers.Count;
        if (rows == 0)
        {
            LoggerController.Error("Error in imsGoods list - no items or vouchers found");
            return;
        }
        var goods = Host.Templates.Open<GoodsListView>(placeholder);
        // The opened list takes on the placeholder's size, the same one its rows are then laid out
        // in.
        goods.Node.Size = placeholder.Size;
        goods.InitGoodsListView(prize, placeholder.Size, col: 1, row: rows, centerMode: true, activeTooltip: true, GoodsListType.AdditionalCoins);
    }
}
