using System.Numerics;
using cardGames.models;
using common.controllers;
using common.utils;
using Engine;
using static rummy.views.GenericLobbyButtonView;

namespace rummy.views;

/// <summary>Describes one feature's button for the dynamic footer.</summary>
public interface ILobbyButtonDataBuilder
{
    event Action<MetaType>? DataUpdateCalled;
    event Action<MetaType>? OnTimerEnded;

    /// <summary>The button that was filled last.</summary>
    GenericLobbyButtonView? CurrentButton { get; }

    /// <returns>Null if the feature has nothing to show: the slot's next candidate is asked then.</returns>
    GenericLobbyButtonData? FillGenericLobbyButtonData(GenericLobbyButtonView btn);

    void ClearSelf();
}

[Element]
public abstract class BasicLobbyButtonDataBuilder : Component, ILobbyButtonDataBuilder
{
    protected static readonly Vector2 ICON_POSITION = new(0, 35);

    /// <summary>For pictures that are downloaded, and so may have any size.</summary>
    protected static readonly Vector2 DELTA_SIZE = new(100, 100);

    [Names(ContentKind.Picture)]
    public string? icon;

    public event Action<MetaType>? DataUpdateCalled;
    public event Action<MetaType>? OnTimerEnded;

    public abstract MetaType metaType { get; }
    public GenericLobbyButtonView? CurrentButton { get; private set; }

    protected static ModelManager Store => ModelManager.Instance;

    public GenericLobbyButtonData? FillGenericLobbyButtonData(GenericLobbyButtonView btn)
    {
        CurrentButton = btn;
        var data = new GenericLobbyButtonData
        {
            LobbyButtonNewState = LobbyButtonState.ComingSoon,
            ButtonMetaType = metaType,
            ButtonIcon = icon,
            ButtonIconPosition = ICON_POSITION,
        };
        return Fill(data) ? data : null;
    }

    public void ClearSelf() => CurrentButton = null;

    /// <summary>Makes the button Locked below the level, and Running from there on.</summary>
    /// <returns>True if the player has reached the level.</returns>
    protected static bool RunsFrom(int minLevel, GenericLobbyButtonData data)
    {
        var isOpen = Store.GetUser()?.GetLevel() >= minLevel;
        data.LobbyButtonNewState = isOpen ? LobbyButtonState.Running : LobbyButtonState.Locked;
        data.LockText = LobbyButtonFace.LevelText(minLevel);
        return isOpen;
    }

    protected static void ShowPercent(GenericLobbyButtonData data, int percent, float fill)
    {
        data.ShouldShowProgressBar = percent >= 1;
        data.ProgressAmountFill = fill;
        data.ProgressAmountText = $"{percent}%";
    }

    /// <param name="reportedAs">The button's name in the analytics event; null sends none.</param>
    protected static Action ClickOf(Action open, string? reportedAs = null) => () =>
    {
        open();
        if (reportedAs != null)
            TrackingManager.Instance.LogAnalyticsEvent("FooterBtn", new Dictionary<string, string> { ["button"] = reportedAs });
    };

    /// <summary>Completes a record that has the builder's icon and the state ComingSoon.</summary>
    /// <returns>False if the feature has nothing to show.</returns>
    protected abstract bool Fill(GenericLobbyButtonData data);

    /// <summary>Has the feature's slot filled again.</summary>
    protected void UpdatedDataArrived<T>(T data) => Host.Raise(DataUpdateCalled, metaType);

    /// <param name="end">In seconds since 1970.</param>
    protected void CountDownTo(long end, GenericLobbyButtonData data)
    {
        data.ShouldShowEndsIn = true;
        data.TimeLeftGetterFunc = () => DateUtils.TotalSeconds(end);
        data.OnTimerEnded = () => Host.Raise(OnTimerEnded, metaType);
    }
}
