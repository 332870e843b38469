using System.Numerics;
using common.ims.model;

namespace rummy.views;

/// <summary>The features that can take a slot of the dynamic footer.</summary>
public enum MetaType { None, Album, GameRoom, Missions, Quests, Topicals, InviteFriends, Contests, Party, AvatarCreator }

/// <summary>All that a <see cref="GenericLobbyButtonView"/> shows and does. Marks and counters count only in the state Running.</summary>
public sealed class GenericLobbyButtonData
{
    public GenericLobbyButtonView.LobbyButtonState LobbyButtonNewState { get; set; }
    public MetaType ButtonMetaType { get; set; }
    public string BottomText { get; set; } = "";
    public string TextOnIcon { get; set; } = "";
    public bool ShouldShowNewIcon { get; set; }
    public bool ShouldShowProgressBar { get; set; }
    public bool ShouldShowCollect { get; set; }
    public bool ShouldShowItemOnTop { get; set; }
    public GoodsListOnLobbyButtonData GoodsListOnLobbyButtonData => field ??= new();

    /// <summary>From 0 to 1.</summary>
    public float ProgressAmountFill { get; set; }

    public string ProgressAmountText { get; set; } = "";

    /// <summary>From the middle of the button, with y upwards.</summary>
    public Vector2 ButtonIconPosition { get; set; }

    /// <summary>Zero keeps the picture's own size.</summary>
    public Vector2 IconDeltaSize { get; set; }

    public string? ButtonIcon { get; set; }
    public PictureStates buttonSpritesStates { get; set; }
    public string LockText { get; set; } = "";
    public string CounterIndicatorAmount { get; set; } = "";
    public bool ShouldShowMomentum { get; set; }
    public string MomentumText { get; set; } = "";
    public double MomentumFactor { get; set; }
    public Func<long>? TimeLeftMomemntumGetterFunc { get; set; }

    /// <summary>The button doesn't read it: <see cref="TimeLeftGetterFunc"/> starts the countdown.</summary>
    public bool ShouldShowEndsIn { get; set; }

    /// <summary>Returns the seconds of the countdown.</summary>
    public Func<long>? TimeLeftGetterFunc { get; set; }

    public Action? OnTimerEnded { get; set; }

    /// <summary>Null keeps the action of the record before, if that was of the same feature.</summary>
    public Action? OnclickAction { get; set; }

    public bool IsInteractable { get; set; } = true;
}

/// <summary>The art of a button's states. Without any, the button is tinted.</summary>
public readonly record struct PictureStates(string? Highlighted, string? Pressed, string? Disabled);

/// <summary>The good that lies on a button, and where. As for the icon, y grows upwards.</summary>
public sealed class GoodsListOnLobbyButtonData
{
    public IMSGoodsList? GoodsList { get; set; }
    public Vector2 GoOnTopPos { get; set; }
    public Vector2 AnchorsMin { get; set; }
    public Vector2 AnchorsMax { get; set; }
    public Vector2 Scale { get; set; } = Vector2.One;
    public Vector2 SizeDelta { get; set; }
}
