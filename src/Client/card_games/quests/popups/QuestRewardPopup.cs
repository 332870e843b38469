/*
 * Shows the prizes of the first completed quest and has the controller claim them. Show marks the
 * quest as in use, fills the main and secondary prize views, and then triggers the animator layout
 * that suits what there is. The claim button starts the request and gives up the popup's own hold;
 * the answer closes the popup. Release also runs on destruction, so the hold ends even if nothing
 * was claimed.
 */
using cardGames.quests;
using cardGames.quests.models;
using common;
using common.ims.model;
using common.utils;
using common.views;
using Engine;
using static cardGames.quests.QuestsController;

namespace cardGames.views.popups;

/// <summary>Congratulates on a finished quest, and claims its prizes.</summary>
public class QuestRewardPopup : PopupBase, IPrizePopup
{
    /// <summary>
    /// Limits a boost quest's main prize: 4 goods get 4 columns, 9 get 6.
    /// </summary>
    private const int MostColumns = 6;

    /// <summary>The quest stays on the list while its prize is shown, even if its time runs out.</summary>
    private int? heldQuest;

    public Animator m_animator = null!;
    public GoodsListView m_mainPrize = null!;
    public List<GoodsListView> m_secondaryPrize = [];
    public List<Text> m_secondaryPrizeCoins = [];
    public Node m_claimButton = null!;
    public Node m_waitingIndicator = null!;

    /// <summary>The clip that brings the prizes in has their sound.</summary>
    public QuestRewardPopup() => openingSound = "";

    private static QuestsController Quests => QuestsController.Instance;

    /// <summary>Runs again when the popup comes back from under the summary.</summary>
    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        // With no completed quest there is nothing to show or claim, so the popup leaves before it
        // takes a hold.
        if (Quests.CompletedQuests is not [var questId, ..])
        {
            Leave();
            return;
        }
        // Show can run more than once, but the hold is taken once, to match the single release.
        if (heldQuest == null)
        {
            heldQuest = questId;
            Quests.QuestInUse(questId);
        }
        // A missing list counts as an empty prize, which the choice of layout below relies on.
        var main = Quests.GetLastGoodsListByQuestID(questId, GoodsListClassification.Main) ?? new();
        var secondary = Quests.GetLastGoodsListByQuestID(questId, GoodsListClassification.Secondary) ?? new();
        var isBoost = Quests.GetQuestVersionByID(questId) == QuestVersion.Boost;
        if (!main.IsEmpty)
        {
            m_mainPrize.InitGoodsListView(main, new(600, 300), col: isBoost ? Math.Min(MostColumns, main.CountOfGoods) : 1, row: 1,
                centerMode: true, activeTooltip: true, GoodsListType.AdditionalCoins);
        }
        if (secondary.CoinsValue > 0)
            m_secondaryPrizeCoins.ForEach(text => text.Content = FormatUtils.FormatBalanceWithCoinSprite(secondary.CoinsValue));
        if (secondary.CountOfGoods > 0)
        {
            foreach (var view in m_secondaryPrize)
                view.InitGoodsListView(secondary, new(400, 200), col: 3, row: 1, centerMode: true, activeTooltip: true, GoodsListType.AdditionalCoins);
        }
        // Example: a main prize with 500 secondary coins and no secondary goods gives (false,
        // true, false), hence "item_coins". Null means that no layout fits, and a message is shown
        // instead.
        var layout = (main.IsEmpty, HasCoins: secondary.CoinsValue > 0, HasGoods: secondary.CountOfGoods > 0) switch
        {
            (true, false, _) => null,
            (true, true, _) => "coins",
            (false, true, true) => "item_coins_goods",
            (false, true, false) => "item_coins",
            (false, false, true) => "item_goods",
            _ => "items",
        };
        if (layout != null)
            m_animator.SetTrigger(layout);
        else
            manager.ShowMessagePopup("There was an error getting you prize for completing the quest. \n\nPlease contact Support for assistance.", AddMode.ShowAndRemove);
    }

    public void ClaimButtonClicked()
    {
        // Hidden at once, so that a second click can't send another claim while the first is under
        // way.
        m_claimButton.Active = false;
        m_waitingIndicator.Active = true;
        Quests.ClaimLastQuestAward(_ =>
        {
            // The answer may come after the popup has gone; the in-game panel is hidden either
            // way.
            if (this.IsAlive())
            {
                m_waitingIndicator.Active = false;
                Leave();
            }
            Quests.HideInGameQuestPanel();
        });
        // The claim holds it by itself, and takes it off the list, so that the next one follows at once.
        Release();
    }

    /// <summary>Called by the template's clips.</summary>
    public void PlayIntroSounds() => CardGamesSoundsController.Instance.QuestCompleted();

    protected override void OnDestroyed()
    {
        Release();
        base.OnDestroyed();
    }

    private void Release()
    {
        if (heldQuest is { } questId)
            Singles.Find<QuestsController>()?.StopUsingQuest(questId);
        // Makes a second call harmless: after a claim, OnDestroyed comes here again and must not
        // end a hold twice.
        heldQuest = null;
    }
}
