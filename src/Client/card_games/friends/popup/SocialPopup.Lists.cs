using common;
using common.facebook.models;
using common.models;
using Engine;

namespace cardGames.views.popups;

// The friends who can be sent a gift, and the gifts that have come.
public abstract partial class SocialPopup
{
    private const int MAX_ITEMS_TO_SHOW = 50;
    private const double SecondsBeforeList = 2;

    /// <summary>What the lists lie in.</summary>
    public Node m_app_friends_holder = null!;
    public Node m_app_request_holder = null!;

    public Button m_send_gifts_button = null!;

    /// <summary>A line of two friends.</summary>
    public Template m_FB_Friend_Group_Item_Object = null!;
    public Template m_FB_Gift_Item_Object = null!;

    private FBListFilterView Friends => m_app_friends_object.Get<FBListFilterView>()!;

    private FBListFilterView Gifts => m_app_requests_object.Get<FBListFilterView>()!;

    /// <summary>The list comes two seconds later, with what is true then.</summary>
    /// <param name="text">A part of the names to show; empty for all.</param>
    public void BuildUserAppFriendstList(string text)
    {
        // A list that is shown anew without a filter must not stand under an old one.
        Friends.m_filter_object.Text = text;
        Friends.ShowWhetherEmpty(m_app_friends_holder.Children.Count == 0, isAwaited: true);
        Delay(SecondsBeforeList, () => BuildDataItems(text), Clock.Real);
    }

    /// <summary>Builds the list of friends anew, now.</summary>
    public void BuildDataItems(string filter)
    {
        m_app_friends_holder.DestroyChildren();
        foreach (var pair in Filter(filter).Chunk(2))
            m_FB_Friend_Group_Item_Object.Open<FBFriendItemGroupView>(m_app_friends_holder).SetData(pair);
        var hasFriends = Store.Social_model.AppFriends.Count > 0;
        Friends.ShowHideActionButton(hasFriends);
        Friends.ShowWhetherEmpty(!hasFriends, Store.Social_model.AwaitsAppFriends);
        Social.UpdateSendGiftButton();
    }

    public void BuildAppRequestList()
    {
        if (Store.FindBonus(Bonus.BonusTypes.Gift, subType: 0) is not { } bonus)
            return;
        var gifts = Store.Social_model.App_Requests;
        m_app_request_holder.DestroyChildren();
        foreach (var gift in gifts)
            m_FB_Gift_Item_Object.Open<FBGiftItemView>(m_app_request_holder).SetData(gift, bonus.IMSGoodsListValue.CoinsValue);
        // Somebody who came for his gifts may be meant to take them one by one.
        var mayCollectAll = m_selected_tab != SocialTab.App_requests || LocalDataController.instance.GetSettingAsBool("ShowCollectAllButton", true);
        Gifts.ShowHideActionButton(gifts.Count > 0 && mayCollectAll);
        Gifts.ShowWhetherEmpty(gifts.Count == 0, Store.Social_model.AwaitsAppRequests);
        AllowCollecting();
    }

    public void ShowAllSelected(bool areAllSelected) => Friends.ChangeSelectAllIndication(areAllSelected);

    public void AllowSending(bool allow) => m_send_gifts_button.Reacts = allow;

    /// <summary>Collects one gift, or all of them.</summary>
    /// <param name="gift">Null for all.</param>
    /// <param name="done">Runs when the server has answered.</param>
    public void Collect(FBRequestData? gift, Action done)
    {
        if (gift == null)
            Social.CollectAllGiftsClicked(Finish);
        else
            Social.CollectGiftBonus(gift, Finish);
        AllowCollecting();

        void Finish(bool success)
        {
            if (success)
                Sounds.PlayBonusReceived();
            done();
        }
    }

    /// <summary>One claim at a time: until its answer has come, the other buttons rest too.</summary>
    private void AllowCollecting()
    {
        var allow = !Social.Gift_being_claimed;
        Gifts.m_action_button.Reacts = allow;
        m_app_request_holder.AllBelow<FBGiftItemView>().Each(row => row.m_button.Reacts = allow);
    }

    private void InitLists()
    {
        m_app_friends_object.Active = m_app_requests_object.Active = true;
        Friends.InitMyFilter("Send Gifts", Social.SendGiftButtonClicked, BuildUserAppFriendstList, SelectAllAppFriends,
            "Great!\nYou've sent gifts to all your friends!", show_invite_button: false);
        Gifts.InitMyFilter("Collect All", done => Collect(gift: null, done), Filter_Func: null, SelectAll_Function: null,
            "You have no gifts to collect.\nInvite friends to collect more gifts!", show_invite_button: true);
        BuildUserAppFriendstList("");
        BuildAppRequestList();
        SelectAllAppFriends(false);
        Friends.ChangeSelectAllIndication(false);
        AllowSending(false);
    }

    /// <summary>Whoever doesn't find a place in the list can't stay ticked there.</summary>
    private static List<FacebookData> Filter(string text)
    {
        var shown = new List<FacebookData>();
        foreach (var friend in Store.Social_model.AppFriends)
        {
            if (shown.Count >= MAX_ITEMS_TO_SHOW)
                friend.selected = false;
            else if (friend.FullName.Contains(text, StringComparison.CurrentCultureIgnoreCase))
                shown.Add(friend);
        }
        return shown;
    }

    /// <summary>The filter doesn't matter: hidden friends are ticked too.</summary>
    private void SelectAllAppFriends(bool value)
    {
        Store.Social_model.AppFriends.ForEach(friend => friend.selected = value);
        m_app_friends_holder.AllBelow<FBFriendItemGroupView>().Each(line => line.ChangeSelectionInidcationToChilds());
    }
}
