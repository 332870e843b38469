using cardGames;
using cardGames.controllers;
using cardGames.views.popups;
using common;
using common.models;
using common.utils;
using Engine;
using static rummy.views.GenericLobbyButtonView;

namespace rummy.views;

public sealed class ContestLobbyButtonDataBuilder : BasicLobbyButtonDataBuilder
{
    public override MetaType metaType => MetaType.Contests;

    protected override bool Fill(GenericLobbyButtonData data)
    {
        data.BottomText = "Contests";
        if (RunsFrom(ContestsController.Instance.Min_contests_level, data))
            data.OnclickAction = ClickOf(ContestsController.Instance.ShowContestsPopup, "Contests");
        return true;
    }
}

public sealed class InviteFriendsLobbyButtonDataBuilder : BasicLobbyButtonDataBuilder
{
    /// <summary>Shown while the server pays nothing for an invitation.</summary>
    [Names(ContentKind.Picture)]
    public string? disabledIcon;

    public override MetaType metaType => MetaType.InviteFriends;

    protected override void OnStarted()
    {
        var bonuses = BonusController.Instance;
        bonuses.BonusClaimed += Refresh;
        AtEnd(() => bonuses.BonusClaimed -= Refresh);

        void Refresh() => UpdatedDataArrived(metaType);
    }

    protected override bool Fill(GenericLobbyButtonData data)
    {
        data.LobbyButtonNewState = LobbyButtonState.Running;
        data.ButtonIconPosition = new(0, 30);
        data.OnclickAction = ClickOf(() => SocialController.Instance.ShowSocialPopup(AddMode.ShowAndRemove, SocialPopup.SocialTab.Invite));
        if (Store.FindBonus(Bonus.BonusTypes.Invite, subType: 0) is { } bonus)
        {
            data.BottomText = "free coins";
            data.TextOnIcon = "<sprite=1>" + FormatUtils.FormatPrice(bonus.IMSGoodsListValue.CoinsValue);
        }
        else
        {
            data.BottomText = "social hub";
            data.ButtonIcon = disabledIcon;
            data.IconDeltaSize = new(180, 110);
        }
        return true;
    }
}

public sealed class AvatarCreatorLobbyButtonDataBuilder : BasicLobbyButtonDataBuilder
{
    private int newItemCount;
    private MAvatarModel? followed;

    public AvatarCreatorLobbyButtonDataBuilder() => AtEnd(() => Follow(null));

    public override MetaType metaType => MetaType.AvatarCreator;

    /// <summary>Fits the avatar model's change event.</summary>
    public void UpdateAvatarCreatorButtonNotifications(MAvatarModel avatar, bool fullChange)
    {
        newItemCount = avatar.NewItemCount;
        CurrentButton?.UpdateIndicatorAmount(newItemCount);
    }

    protected override bool Fill(GenericLobbyButtonData data)
    {
        data.LobbyButtonNewState = LobbyButtonState.Running;
        data.BottomText = "Avatar Creator";
        data.OnclickAction = ClickOf(() => CardGamesPopupManager.Instance.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null));
        Follow(Store.GetUser()?.GetMAvatar());
        newItemCount = followed?.NewItemCount ?? newItemCount;
        data.CounterIndicatorAmount = newItemCount > 0 ? $"{newItemCount}" : "";
        return true;
    }

    // Every login brings a new model.
    private void Follow(MAvatarModel? avatar)
    {
        followed?.OnModelChanged -= UpdateAvatarCreatorButtonNotifications;
        followed = avatar;
        followed?.OnModelChanged += UpdateAvatarCreatorButtonNotifications;
    }
}

/// <summary>No feature maps to it, so no footer asks it.</summary>
public sealed class RewardedVideoLobbyButtonDataBuilder : BasicLobbyButtonDataBuilder
{
    private const string BOTTOM_TEXT = "Free Coins";

    public override MetaType metaType => MetaType.None;

    protected override bool Fill(GenericLobbyButtonData data)
    {
        data.BottomText = BOTTOM_TEXT;
        return true;
    }
}
