/*
 * Edits the shared working copy of the avatar, Avatars.TempAvatarModel; nothing here writes to the
 * saved model. SetData fills the copy and hands it to the preview, and later edits change that
 * same copy and call FireOnModelChangedEvent. The event gets true where the whole copy was
 * replaced, by undo or a random look, and false where only the name or the mode was set. The name
 * and the mode icon are drawn by ShowNameAndMode, apart from that event.
 */
using cardGames.models;
using cardGames.views.popups;
using common;
using common.facebook;
using common.models;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>The creator's preview of the working copy, with the name, the menu of display modes and the buttons for a random look and undo.</summary>
[Element]
public sealed class ACMyAvatar : Component
{
    private const float MENU_OPEN_HEIGHT = 372;
    private const float MENU_CLOSE_HEIGHT = 88;
    private const double MenuTime = .1;

    /// <summary>By then the teleport clip covers the preview.</summary>
    private const double TeleportTime = .5;

    /// <summary>The frame around the preview.</summary>
    public Group m_mirror = null!;
    public MAvatarView MavatarView = null!;
    public Text m_player_name = null!;
    public Node m_menuBackground = null!;
    public Node m_insideMenu = null!;
    public Node m_arrowOpen = null!;
    public Picture m_modeIcon = null!;
    public Node m_nameEditBlackScreen = null!;
    public NameEditToolTipView m_nameEditTooltip = null!;

    private bool m_isMenuOpened;
    private Motion? menuMotion;

    private static MAvatarController Avatars => MAvatarController.Instance;

    private static MAvatarModel Copy => Avatars.TempAvatarModel;

    /// <summary>
    /// Null without a user or without an avatar of his; SetData then rolls a random one, and undo
    /// does nothing.
    /// </summary>
    private static MAvatarModel? Saved => ModelManager.Instance.GetUser()?.GetMAvatar();

    /// <summary>
    /// Overwrites whatever edits the copy still holds, so call it when the preview opens and not to
    /// redraw it.
    /// </summary>
    public void SetData()
    {
        Avatars.CopyMavatarModel(Saved ?? Avatars.CreateRandomAvatarModel(GenderType.Male, facebookUserId: null), Copy);
        MavatarView.SetAvatarModel(Copy);
        ShowNameAndMode();
    }

    /// <summary>The preview's layers arrive one by one, which should not be seen while the popup opens.</summary>
    public void HideAvatarOnPopupLoad() => m_mirror.Opacity = 0;

    public void ShowAvatarOnPopupShow() => m_mirror.FadeTo(1, .15);

    public void ToggleMenu() => ActionMenu(!m_isMenuOpened);

    /// <summary>Whoever still has a photo on his avatar after a sign-out can take it off here.</summary>
    public void ActionMenu(bool open)
    {
        // The other two modes need a sign-in, so a signed-out player who already shows the plain
        // avatar has nothing to choose and gets the offer instead.
        if (open && Copy.Mode == MAvatarMode.Avatar && !FacebookController.Instance.IsLoggedIn())
        {
            OfferToConnect();
            return;
        }
        m_isMenuOpened = open;
        m_insideMenu.Active = false;
        m_arrowOpen.Turn = open ? 180 : 0;
        // An earlier motion would go on pulling at the same height. The new one starts from the
        // present height: closed again at 200, the menu shrinks from 200 to 88 without a jump.
        menuMotion?.Cancel();
        var height = open ? MENU_OPEN_HEIGHT : MENU_CLOSE_HEIGHT;
        menuMotion = this.Animate(m_menuBackground.Height, height, MenuTime, UpdateMenuSize).Then(() => m_insideMenu.Active = open);
        ShowNameAndMode();
    }

    public void UpdateMenuSize(float value) => m_menuBackground.Height = value;

    public void ChangeMode(MAvatarMode mode)
    {
        var facebook = FacebookController.Instance;
        // The order of the cases matters: the plain avatar is chosen before the sign-in is
        // checked, so it can be had without one.
        if (mode == Copy.Mode)
        {
            ActionMenu(open: false);
        }
        else if (mode == MAvatarMode.Avatar)
        {
            Copy.Mode = mode;
        }
        else if (!facebook.IsLoggedIn())
        {
            OfferToConnect();
        }
        else if (mode is MAvatarMode.Facebook or MAvatarMode.FacebookAndAvatar)
        {
            Copy.Mode = mode;
            Copy.FB_ID = facebook.UserFacebookData?.user_id;
        }
        Copy.FireOnModelChangedEvent(false);
    }

    public void Button_Random_Avatar()
    {
        MavatarView.Node.Get<Animator>()!.SetTrigger("Teleport");
        // The look is swapped only once the clip hides the preview, so RollLook must check again
        // what may have changed by then.
        Delay(TeleportTime, RollLook);
    }

    public void Button_Undo()
    {
        if (Saved is not { } saved || Avatars.IsEqual(Copy, saved))
            return;
        Avatars.CopyMavatarModel(saved, Copy);
        ShowNameAndMode();
        Copy.FireOnModelChangedEvent(true);
    }

    public void OpenNameEditConsole()
    {
        m_nameEditBlackScreen.Active = true;
        m_nameEditTooltip.Init(Copy.NickName ?? "", SetPlayerName);
    }

    public void Btn_NameEditBlackScreenClick() => m_nameEditTooltip.CancelClicked();

    public void SetPlayerName(string name, bool wasAccepted)
    {
        // Comes first because a cancel ends here too, and the screen must go either way.
        m_nameEditBlackScreen.Active = false;
        if (!wasAccepted)
            return;
        Copy.NickName = name;
        ShowNameAndMode();
        Copy.FireOnModelChangedEvent(false);
    }

    private void OfferToConnect()
    {
        var popups = CardGamesPopupManager.Instance;
        popups.ShowQuestionOverPopups(title: null, "You are not connected to Facebook. Do you want to connect now?", "Connect", "Cancel",
            Connect, popups.HideQuestionOverPopups, AvatarCreationPopup.QuestionDepth);

        void Connect()
        {
            popups.HideQuestionOverPopups();
            // The settings open by way of LeaveBy, which takes the creator's popup as its starting
            // point; without such a popup above, only the question is closed.
            Node.GetAbove<AvatarCreationPopup>()?.LeaveBy(() => popups.ShowSettingsPopup(AddMode.ShowAndRemove, disable_FB_button: false));
        }
    }

    private void RollLook()
    {
        // The popup can begin to close during the delay, and the copy must not change any more
        // then.
        if (Node.GetAbove<PopupBase>() is { IsClosing: true })
            return;
        var look = Avatars.CreateRandomAvatarModel(Copy.Gender, facebookUserId: null);
        look.NickName = Copy.NickName;
        // A photo beside the avatar is kept with its user ID. The mode with the photo alone is not
        // carried over, since the new look would not be seen in it.
        if (Copy.Mode == MAvatarMode.FacebookAndAvatar)
        {
            look.Mode = Copy.Mode;
            look.FB_ID = Copy.FB_ID;
        }
        Avatars.CopyMavatarModel(look, Copy);
        ShowNameAndMode();
        Copy.FireOnModelChangedEvent(true);
    }

    private void ShowNameAndMode()
    {
        m_player_name.WriteName(Copy.NickName);
        // An open menu shows the body icon whatever the mode is, so ActionMenu calls this after it
        // has set m_isMenuOpened.
        m_modeIcon.Art = (m_isMenuOpened ? MAvatarMode.Avatar : Copy.Mode) switch
        {
            MAvatarMode.Facebook => "menu-photos",
            MAvatarMode.FacebookAndAvatar => "menu-people",
            _ => "avatar/icon/body",
        };
    }
}
