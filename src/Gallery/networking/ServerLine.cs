/*
 * Connects to the game server as soon as it is created, and shows echoes and connection events in
 * two texts. Echoes come through a command of its own, the rest through the connection's events,
 * which all end in List. ServerLineScene reads Echoes and Events to tell when a step has reached
 * its outcome.
 */
using cardGames;
using cardGames.views.popups;
using common.comm;
using Engine;

namespace Gallery.networking;

/// <summary>Uses the connection to the game server as a match does, and lists what happens to it.</summary>
[Element]
public sealed class ServerLine : Component
{
    private const int ShownEvents = 12;

    private readonly List<string> events = [];
    private DisconnectedPopup? popup;

    public Text EventsText { get; set; } = null!;
    public Text EchoesText { get; set; } = null!;
    public Node Signal { get; set; } = null!;

    public int Echoes { get; private set; }

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<string> Events => events;

    private static GameServerManager Connection => GameServerManager.Instance;

    protected override void OnCreated()
    {
        // The scene has a game of its own, which ends with it: nothing needs to be taken back.
        Connection.Commands_manager.OverrideCommand(CommandsBuilder.ECHO_CODE, new EchoCommand(OnEcho));
        Connection.SlowConnection_Event += () => List("Slow");
        Connection.Socket_Reconnected_Event += () => List("Reconnected");
        Connection.Socket_Disconnected_Event += OnDisconnected;
        Connection.Connect(connected => List(connected ? "Connected" : "Not connected"));
    }

    private void OnEcho()
    {
        // This command takes the place of the one under the echo code, so it has to report the
        // answer to the connection itself.
        Connection.ConnectionCheckAnswerReceived();
        EchoesText.Content = ++Echoes == 1 ? "1 echo" : $"{Echoes} echoes";
        Signal.Scale = new(1.2f);
        Signal.ScaleTo(1, .35, Ease.Cubic.Out);
    }

    private void OnDisconnected(bool stillTrying)
    {
        List(stillTrying ? "Dropped" : "Gave up");
        // The event can come again while the popup is open, first as "Dropped" and later as "Gave
        // up". One popup then serves for both.
        if (!popup.IsAlive())
            popup = CardGamesPopupManager.Instance.ShowDisconnectedPopup(Connection.TryReconnecting, null);
    }

    private void List(string what)
    {
        events.Add(what);
        var line = $"<color=#FFD97A>{Host.Time.Real:0} s</color>  {what}";
        // The text keeps the last 12 lines, so a thirteenth pushes out the first, while the list
        // of events keeps them all. Removing empty entries avoids a blank line at the top when the
        // text is still empty.
        EventsText.Content = string.Join('\n', EventsText.Content.Split('\n', StringSplitOptions.RemoveEmptyEntries).Append(line).TakeLast(ShownEvents));
    }
}
