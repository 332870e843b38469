/*
 * Shows the raffle's outcomes, starts the purchase and plays the clip that belongs to the drawn
 * amount. FindFault parses the outcomes into m_goods, and ShowOffer then sets up the panel, price,
 * buttons and outcome texts from them. A buy button leads through BuyButtonClicked to Buy, and
 * PurchaseCompleted looks the bought coins up among the offered ones to choose the reveal. During
 * the reveal, CometTrigger calls back into FlyCoins, which marks m_reward as seen and raises
 * OnPrizeAwarded. m_version decides node names and layout throughout: below 2 there is a single
 * buy button, from 2 on they are numbered, and 3 and 4 add panels for goods.
 */
using cardGames;
using common.comm;
using common.ims.model;
using common.utils;
using Engine;
using platform;

namespace common.ims.views;

/// <summary>Sells a raffle: the player sees all outcomes, chooses a button, pays, and sees the server's draw. His choice only changes the look of the reveal.</summary>
public class RafflePOPopup : IMSDrawPopup
{
    /// <summary>Raises the coins' flight when a clip switches its node on.</summary>
    public sealed class CometTrigger : Component
    {
        /// <summary>
        /// Null until Init, so a node that is enabled earlier sets nothing off.
        /// </summary>
        private RafflePOPopup? m_parent;

        public void Init(RafflePOPopup parent) => m_parent = parent;

        protected override void OnEnabled() => m_parent?.FlyCoins();
    }

    /// <summary>
    /// Stands for the single button of versions below 2. Numbered buttons count from 1, so the two
    /// can't be confused.
    /// </summary>
    private const int NoButton = -1;

    /// <summary>
    /// One entry for each outcome, in the order received. The last one is presented as the highest
    /// win, both in the question before leaving and in the texts for the maximum.
    /// </summary>
    private readonly List<IMSGoodsList> m_goods = [];
    private Node? m_rewardAmountText;
    private Node? m_cometTrigger;
    /// <summary>
    /// The info panel at first, and the win panel once a draw is shown. Null if the screen or a
    /// fitting panel is missing, so users of it must check.
    /// </summary>
    private Node? m_correctPanel;
    private string m_format = "";
    private int m_btnIndex = NoButton;
    /// <summary>
    /// Set by the first accepted click and kept after a cancelled purchase.
    /// </summary>
    private bool m_buyWasHit;
    /// <summary>
    /// Null until a purchase is completed. While it is unseen, BuyButtonClicked refuses another
    /// purchase.
    /// </summary>
    private UnseenPurchase? m_reward;

    /// <summary>Raised with the coins that the raffle has drawn.</summary>
    public event Action<long>? OnPrizeAwarded;

    public Node? CometTriggerStartPoint => m_cometTrigger;

    private bool HasPanels => m_version is 3 or 4;

    private List<long> Outcomes => m_dynamicContentPO.Goods.Coins;

    /// <summary>
    /// A close button that isn't running blocks the back key too. Without a close button the key
    /// goes straight on to TryKeepOffer, and a true from there also ends the handling.
    /// </summary>
    public override void OnBackButtonClicked()
    {
        if (m_close_button is { IsRunning: false } || TryKeepOffer())
            return;
        CloseButtonClicked();
    }

    public override void CloseButtonClicked()
    {
        // The count is tested before m_goods[^1] is read below, which would throw on an empty
        // list.
        if (m_buyWasHit || Zone.OriginMetadata == "" || m_goods.Count == 0)
            Leave();
        else
            AskBeforeLeaving(m_version == 4 ? "Win up to" : "<size=70>Win up to", m_goods[^1], Leave);
    }

    /// <summary>Each outcome must come as a list of its own.</summary>
    protected override string? FindFault()
    {
        // The check also fills m_goods, on which ShowOffer and the closing question rely. It
        // appends, so running it twice would list each outcome twice.
        if (Zone.DynamicContent.Content is [var content, ..])
            m_goods.AddRange(CommManager.Instance.GetModelParser().ParseMultipleGoodsLists(content));
        return m_goods.Count == 0 ? "it has no lists of outcomes" : base.FindFault();
    }

    protected override void ShowOffer()
    {
        m_anim?.SetTrigger("animTriggerAppearance");
        m_anim?.SetTrigger("animTriggerBGMusic");
        if (HasPanels)
        {
            // The name of the first active child selects the number format for SetFormat. Both
            // this and the panel must be ready before the steps below: version 3 looks for its
            // price and buttons inside m_correctPanel, and ShowOutcomes needs the format.
            m_format = Node.Find("Format")?.Children.FirstOrDefault(format => format.Active)?.Name ?? "";
            ShowInfoPanel();
        }
        WritePrice(m_version switch
        {
            0 or 1 => Node.Find("Spin_Price_Text"),
            3 => m_correctPanel?.Find("Price_Text"),
            _ => Node.Find("Price_Text"),
        });
        m_rewardAmountText = Node.Find("Reward_Amount_Text");
        WireButtons();
        m_cometTrigger = Node.Find("cometTrigger");
        m_cometTrigger?.GetOrAdd<CometTrigger>().Init(this);
        ShowOutcomes();
    }

    protected override void ShowMissionMarks(bool isCounted) => Node.FindDeepChildren("BCIndicator").ForEach(mark => mark.Active = isCounted);

    /// <summary>The purchase has been started, so the raffle closes without a question from now on.</summary>
    protected override void PurchaseCanceled() => m_close_button?.Node.Active = true;

    protected override void PurchaseCompleted(UnseenPurchase bought)
    {
        m_close_button?.Node.Active = true;
        m_reward = bought;
        var coins = bought.Goods.CoinsValue;
        var outcome = Outcomes.IndexOf(coins);
        // Coins that match no outcome have no clip, so a failure popup takes the place of the
        // reveal. m_reward is already set by then, and OnDestroyed still shows it.
        if (outcome < 0)
        {
            CardGamesPopupManager.Instance.ShowPurchaseFailedPopup(PurchaseFailureReason.SignatureInvalid, thirdAttempt: false, close_delegate: null);
            return;
        }
        // Places count from 0 and triggers from 1: with outcomes of 100, 500 and 900, a draw of
        // 500 is at place 1 and plays number 2.
        Reveal(outcome + 1);
        if (m_version < 2)
            m_rewardAmountText.Write(FormatUtils.FormatBalance(coins));
        else
            m_rewardAmountText.WriteCoins(coins);
        if (HasPanels)
            ShowWinPanel(bought.Goods);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (!Host.IsEnding)
            m_reward?.Show();
    }

    private void FlyCoins()
    {
        // Passes only for a reward that exists and is unseen. IsSeen is set before the event is
        // raised, so a clip that switches the node on again doesn't award the coins twice.
        if (m_reward is not { IsSeen: false })
            return;
        m_reward.IsSeen = true;
        Host.Raise(OnPrizeAwarded, m_reward.Goods.CoinsValue);
    }

    private void WireButtons()
    {
        if (m_version < 2)
        {
            MessageClick.OnClick(Node.Find("buyBtn"), () => BuyButtonClicked(NoButton));
            return;
        }
        var root = m_version == 3 ? m_correctPanel : Node;
        // Stops at the first missing number: with buyBtn_1, buyBtn_2 and buyBtn_4, only the first
        // two are wired.
        for (var index = 1; root?.Find($"buyBtn_{index}") is { } part; index++)
        {
            // The loop variable is shared by all the lambdas. Without this copy each button would
            // report the number at which the loop ended.
            var number = index;
            MessageClick.OnClick(part, () => BuyButtonClicked(number));
        }
    }

    private void BuyButtonClicked(int index)
    {
        // During the reveal the buttons are still there.
        if (!CanBuy || m_reward is { IsSeen: false })
            return;
        m_btnIndex = index;
        m_buyWasHit = true;
        // Numbered layouts go without a close button while the purchase runs; both
        // PurchaseCanceled and PurchaseCompleted bring it back.
        if (index != NoButton)
            m_close_button?.Node.Active = false;
        Buy();
    }

    private void Reveal(int number)
    {
        var trigger = $"animTrigger_{number}";
        if (m_version >= 2)
        {
            // A button and outcome may have several clips, numbered from 1 without gaps. For
            // button 2 and outcome 3 with btn2_index3_anim1 and btn2_index3_anim2, count becomes 2
            // and one of them is picked at random. If there is none, Math.Max keeps the range at 1
            // and the name ends in anim1.
            var prefix = $"btn{m_btnIndex}_index{number}_anim";
            var count = 0;
            while (HasTrigger($"{prefix}{count + 1}"))
                count++;
            trigger = $"{prefix}{1 + Host.Random.Next(Math.Max(1, count))}";
        }
        m_anim?.SetTrigger(trigger);
        LoggerController.Write("RafflePO Animation number: " + (m_version < 2 ? $"{number}" : trigger));
    }

    private void ShowOutcomes()
    {
        var name = m_version switch
        {
            < 2 => "stopBox_",
            4 => "Panels_",
            _ => "index_",
        };
        // Version 4 reads whole goods lists and the others only coins, so the bound follows the
        // list that ShowOutcome will index.
        for (var index = 0; index < (m_version == 4 ? m_goods.Count : Outcomes.Count); index++)
        {
            foreach (var part in Node.FindDeepChildren($"{name}{index + 1}"))
                ShowOutcome(part, index);
        }
        if (m_version == 4)
            Node.FindDeepChildren("Max_Win_Coins").ForEach(part => part.WriteCoins(m_goods[^1].CoinsValue));
    }

    private void ShowOutcome(Node part, int index)
    {
        if (m_version < 3)
        {
            part.Write(FormatUtils.FormatBalance(Outcomes[index]));
        }
        else if (m_version == 3)
        {
            // Here the text already in the layout decides whether the coin sprite is kept, so it
            // has to be read before it is overwritten.
            SetFormat(part, Outcomes[index], withCoinsSprite: part.Get<Text>()?.Content.Contains("<sprite=0>") == true);
        }
        else
        {
            HandleGoodsViewItem(m_goods[index], part);
            part.FindDeepChildren($"index_{index + 1}").ForEach(text => SetFormat(text, m_goods[index].CoinsValue, withCoinsSprite: false));
        }
    }

    private void SetFormat(Node part, long value, bool withCoinsSprite)
    {
        var text = m_format switch
        {
            "BuyIn" => FormatUtils.FormatBuyInRoundDown(value),
            "Balance" => FormatUtils.FormatBalance(value),
            "BalanceWithCoinSprite" => FormatUtils.FormatBalanceWithCoinSprite(value),
            "BuyInWithCoinSprite" => FormatUtils.FormatBuyInWithCoinSprite(value),
            "Price" => FormatUtils.FormatPrice(value),
            _ => null,
        };
        // An unknown or missing format name leaves the layout's own text in place.
        if (text != null)
            AssetBundleUtils.SetTextForTransform(part, text, withCoinsSprite);
    }

    /// <summary>Lays an outcome out without tooltips: it is a promise, and its cell is small.</summary>
    private static void HandleGoodsViewItem(IMSGoodsList goods, Node item)
    {
        var type = OfferPanels.GetPurchasedItemType(goods, shouldGoSmall: true);
        // Children are named after the panel types, so just the matching one stays visible. If
        // none matches, all are hidden.
        item.Children.Each(child => child.Active = child.Name == $"{type}");
        if (type != PanelType.Coins)
            OfferPanels.ShowGoods(goods, item.Find($"{type}")?.Find("GV_Placeholder"), activeTooltip: false);
    }

    private void ShowInfoPanel()
    {
        if (Node.Find("Info_Popup") is not { } screen)
            return;
        // Version 4 judges by the last outcome alone, version 3 by the whole offer and the room in
        // the screen's grid.
        var type = m_version == 4 ? m_goods[^1].GetCurrentItemType() : OfferPanels.GetPurchasedItemType(m_dynamicContentPO.Goods, HasSmallGrid(screen));
        HandleGoodsView(screen, type, m_goods[^1]);
    }

    private void ShowWinPanel(IMSGoodsList goods)
    {
        if (Node.Find("Win_Popup") is not { } screen)
            return;
        var type = OfferPanels.GetPurchasedItemType(goods, HasSmallGrid(screen));
        // A draw of goods without coins would otherwise show an amount of zero.
        if (goods.CoinsValue == 0)
            m_rewardAmountText?.Active = false;
        HandleGoodsView(screen, type, goods);
        if (type is PanelType.Coins or PanelType.Coins_Goods_Large or PanelType.Coins_Goods_Small)
            m_correctPanel?.Find("Reward_Amount_Text").WriteCoins(goods.CoinsValue);
    }

    private bool HasSmallGrid(Node screen) => OfferPanels.FitsSmallGrid(m_dynamicContentPO.Goods, screen);

    private void HandleGoodsView(Node screen, PanelType type, IMSGoodsList goods)
    {
        m_correctPanel = IMSGoodsListUtils.GetCorrectTransformPanel(type, screen);
        if (m_correctPanel == null)
            return;
        m_correctPanel.Active = true;
        // The panel for coins alone is left without goods; the others get theirs laid out in the
        // placeholder.
        if (m_correctPanel.Name != nameof(PanelType.Coins))
            OfferPanels.ShowGoods(goods, m_correctPanel.Find("GV_Placeholder"));
    }
}
