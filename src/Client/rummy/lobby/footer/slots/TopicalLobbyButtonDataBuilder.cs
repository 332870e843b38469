using cardGames;
using static rummy.views.GenericLobbyButtonView;

namespace rummy.views;

public sealed class TopicalLobbyButtonDataBuilder : BasicLobbyButtonDataBuilder
{
    private const string Bottom_Text = "Fortune Chests";

    public override MetaType metaType => MetaType.Topicals;

    /// <summary>Returns the running event, or null. The gallery replaces it to show samples.</summary>
    public Func<TimedEventState?> ReadEvent { get; set; } = static () => TimedEventState.Current;

    private static NewTopicalsController Events => NewTopicalsController.instance;

    protected override void OnCreated()
    {
        var events = Events;
        events.OnTopicalsDataReceived += UpdatedDataArrived;
        events.OnTopicalProgressUpdated += UpdatedDataArrived;
        AtEnd(() =>
        {
            events.OnTopicalsDataReceived -= UpdatedDataArrived;
            events.OnTopicalProgressUpdated -= UpdatedDataArrived;
        });
    }

    protected override bool Fill(GenericLobbyButtonData data)
    {
        if (ReadEvent() is not { } topical)
            return false;
        data.BottomText = Bottom_Text;
        data.IconDeltaSize = DELTA_SIZE;
        if (Store.GetUser() == null)
        {
            data.LobbyButtonNewState = LobbyButtonState.Uninitialzed;
            return true;
        }
        data.OnclickAction = Events.FooterButtonClicked;
        if (!RunsFrom(Events.MinTopicalLevel, data))
            return true;
        data.ButtonIcon = topical.Chest ?? icon;
        if (topical.Fraction >= 1)
            data.ShouldShowCollect = true;
        else if (topical.EndsSoon)
            CountDownTo(topical.End, data);
        else if (topical.Target > 0)
            ShowPercent(data, (int)(100 * topical.Points / topical.Target), topical.Fraction);
        return true;
    }
}
