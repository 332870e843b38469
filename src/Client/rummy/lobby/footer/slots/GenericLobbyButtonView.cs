using System.Collections;
using System.Numerics;
using common;
using common.views;
using Engine;

namespace rummy.views;

/// <summary>One slot of the dynamic footer. It draws whatever record a builder gives it.</summary>
[Element]
public sealed class GenericLobbyButtonView : Component
{
    public enum LobbyButtonState { Uninitialzed, ComingSoon, Locked, Running, Closed, Ended }

    private const double LowestMomentum = 2;

    private Action? clickAction;
    private Node? goodsOnTopClone;
    private Routine? momentumRoutine;

    public LobbyButtonFace face = null!;
    public Template goodsOnTop = null!;
    public Node goodsPlace = null!;

    public event Action? ButtonStateChanged;

    public MetaType CurrentMetaType { get; private set; }
    public LobbyButtonState currentState { get; private set; }

    public void SetButtonFromData(GenericLobbyButtonData data)
    {
        if (data.LobbyButtonNewState == LobbyButtonState.Uninitialzed)
            return;
        // A locked button has no action, and must not open the feature that had the slot before.
        if (data.OnclickAction != null || data.ButtonMetaType != CurrentMetaType)
            clickAction = data.OnclickAction;
        CurrentMetaType = data.ButtonMetaType;
        UpdateButtonState(data);
    }

    public void UpdateIndicatorAmount(int numOfIndicated) => face.ShowCount(numOfIndicated);

    public void ClearSelf() => SetButtonFromData(new() { LobbyButtonNewState = LobbyButtonState.ComingSoon });

    /// <summary>A banner that is linked to the button listens to the same click by itself.</summary>
    public void OnClick() => clickAction?.Invoke();

    private static Vector2 Flipped(Vector2 place) => place with { Y = -place.Y };

    private void UpdateButtonState(GenericLobbyButtonData data)
    {
        RemoveRunningMarks();
        SetUpIcon(data);
        face.bottomText.Content = data.BottomText;
        face.ShowNote(data.TextOnIcon);
        currentState = data.LobbyButtonNewState;
        face.comingSoonImage.Active = currentState == LobbyButtonState.ComingSoon;
        face.closedImaged.Active = currentState == LobbyButtonState.Closed;
        face.endedImage.Active = currentState == LobbyButtonState.Ended;
        face.ShowLock(currentState == LobbyButtonState.Locked ? data.LockText : null);
        if (currentState == LobbyButtonState.Running)
            ShowRunning(data);
        Host.Raise(ButtonStateChanged);
    }

    private void RemoveRunningMarks()
    {
        face.newIndicationImage.Active = false;
        face.collectImage.Active = false;
        face.momentumHolder.Active = false;
        // The countdown itself goes on: its feature must still hear of its end.
        face.endsInImage.Active = false;
        face.HideProgress();
        face.ShowCount(0);
        goodsOnTopClone?.DestroyNow();
        goodsOnTopClone = null;
    }

    private void SetUpIcon(GenericLobbyButtonData data)
    {
        var icon = face.buttonRegIcon;
        icon.Art = data.ButtonIcon;
        icon.Node.Position = Flipped(data.ButtonIconPosition);
        if (data.IconDeltaSize == default)
            icon.SetNativeSize();
        else
            icon.Node.Size = data.IconDeltaSize;
        face.button.HoverArt = data.buttonSpritesStates.Highlighted;
        face.button.PressedArt = data.buttonSpritesStates.Pressed;
        // Its mark says why a button rests, and must stay readable. Without such art the whole button would turn pale.
        face.button.DisabledArt = data.buttonSpritesStates.Disabled ?? data.ButtonIcon;
        face.button.Reacts = data.IsInteractable;
    }

    private void ShowRunning(GenericLobbyButtonData data)
    {
        face.newIndicationImage.Active = data.ShouldShowNewIcon;
        face.collectImage.Active = data.ShouldShowCollect;
        face.counter.Text = data.CounterIndicatorAmount;
        if (data.ShouldShowProgressBar)
            face.ShowProgress(data.ProgressAmountFill, data.ProgressAmountText);
        if (data.TimeLeftGetterFunc?.Invoke() is > 0 and var seconds)
            face.StartCountdown(seconds, "ENDS IN: ", data.OnTimerEnded);
        if (data.ShouldShowMomentum)
            ShowMomentum(data);
        if (data.ShouldShowItemOnTop)
            ShowGoods(data.GoodsListOnLobbyButtonData);
    }

    private void ShowMomentum(GenericLobbyButtonData data)
    {
        face.momentumText.Content = data.MomentumText;
        momentumRoutine?.Stop();
        if (data.MomentumFactor >= LowestMomentum)
            momentumRoutine = Run(RunMomentumTimer(data.TimeLeftMomemntumGetterFunc?.Invoke() ?? 0));
    }

    private IEnumerator RunMomentumTimer(long seconds)
    {
        face.momentumHolder.Active = true;
        LoggerController.Write($"running momentum timer in quest button for {seconds} seconds");
        yield return Wait.Seconds(Math.Max(0, seconds), Clock.Wall);
        face.momentumHolder.Active = false;
    }

    private void ShowGoods(GoodsListOnLobbyButtonData data)
    {
        if (data.GoodsList is not { } goods)
            return;
        var item = goodsOnTopClone = goodsOnTop.Open(goodsPlace);
        item.AnchorMin = new(data.AnchorsMin.X, 1 - data.AnchorsMax.Y);
        item.AnchorMax = new(data.AnchorsMax.X, 1 - data.AnchorsMin.Y);
        item.Size = data.SizeDelta;
        item.Position = Flipped(data.GoOnTopPos);
        item.Scale = data.Scale;
        var type = goods.GetTypeFromGoods(out var index);
        item.Get<GoodsListItemView>()!.Init(goods, type, index, shopdisplay: true);
    }
}
