using cardGames.controllers;
using cardGames.models;
using Engine;

namespace cardGames.views;

/// <summary>What stands around a list of the friends' popup: a filter for names, a box for all, the action, and what an empty list says.</summary>
[Element]
public sealed class FBListFilterView : Component
{
    private Action<string>? m_filter_func;
    private Action<Action>? m_button_action;
    private Action<bool>? m_select_all_function;

    public TextField m_filter_object = null!;
    public Toggle m_select_all_check_object = null!;
    public Button m_action_button = null!;
    public Node m_button_waiting_holder = null!;

    /// <summary>Stands in the place of the first rows until they are there.</summary>
    public Node m_loading_holder = null!;

    public Node m_empty_message_holder = null!;
    public Text m_empty_message = null!;
    public Node m_invite_on_empty_button_object = null!;

    /// <param name="button_action">Gets what must run when it is done.</param>
    /// <param name="Filter_Func">Null for a list without a filter.</param>
    /// <param name="SelectAll_Function">Null for a list in which nothing is ticked.</param>
    public void InitMyFilter(string button_caption, Action<Action> button_action, Action<string>? Filter_Func, Action<bool>? SelectAll_Function, string empty_message,
        bool show_invite_button)
    {
        m_filter_func = Filter_Func;
        m_button_action = button_action;
        m_select_all_function = SelectAll_Function;
        m_action_button.Caption = button_caption;
        m_empty_message.Content = empty_message;
        m_invite_on_empty_button_object.Active = show_invite_button;
        ShowFilter(true);
    }

    public void ShowHideActionButton(bool show) => m_action_button.Node.Active = show;

    /// <param name="isAwaited">What belongs into the list has not come yet.</param>
    public void ShowWhetherEmpty(bool isEmpty, bool isAwaited)
    {
        m_loading_holder.Active = isEmpty && isAwaited;
        m_empty_message_holder.Active = isEmpty && !isAwaited;
        ShowFilter(!m_empty_message_holder.Active);
    }

    public void NameTextBoxValueChanged(string text) => m_filter_func?.Invoke(text);

    public void BT_Clicked()
    {
        ShowWaiting(true);
        m_button_action?.Invoke(() =>
        {
            if (this.IsAlive())
                ShowWaiting(false);
        });
    }

    public void BT_Invite_Clicked() => SocialController.Instance.Social_popup?.InviteClicked();

    /// <summary>A box that was cleared because one friend is not ticked leaves the others as they are.</summary>
    public void BT_SelectAllClicked(bool selected)
    {
        if (selected || ModelManager.Instance.Social_model.AppFriends.TrueForAll(friend => friend.selected))
            m_select_all_function?.Invoke(selected);
    }

    public void ChangeSelectAllIndication(bool selected) => m_select_all_check_object.On = selected;

    private void ShowFilter(bool show)
    {
        m_filter_object.Node.Active = show && m_filter_func != null;
        m_select_all_check_object.Node.Active = show && m_select_all_function != null;
    }

    private void ShowWaiting(bool isWaiting)
    {
        m_action_button.Label!.Node.Active = !isWaiting;
        m_button_waiting_holder.Active = isWaiting;
    }
}
