using System.Text;
using cardGames.models;
using common.utils;
using Engine;
using Gallery.hands;
using LocalServer;
using Quillnet;

namespace Gallery.networking;

/// <summary>A client and a game server with a line between them, and what travels over it.</summary>
[Element]
public sealed class ServerLine : Component
{
    private const int ShownEvents = 6;

    private readonly GamePort server = new(handler: new Dealer());
    private readonly List<string> events = [];
    private Quillnet.Client client = null!;

    public long Prize { get; set; }

    /// <summary>Seconds until the prize is gone.</summary>
    public int Time { get; set; }

    public Text PrizeText { get; set; } = null!;
    public Text TimeText { get; set; } = null!;
    public Text EventsText { get; set; } = null!;
    public Node Hand { get; set; } = null!;
    public Template Card { get; set; } = null!;
    public Button DealButton { get; set; } = null!;
    public Button CutButton { get; set; } = null!;
    public Button ConnectButton { get; set; } = null!;

    /// <summary>What was told, the oldest first.</summary>
    public IReadOnlyList<string> Events => events;

    protected override void OnCreated()
    {
        Common.headerIO = new UShortHeader();
        (Logger.Log, Logger.LogWarning, Logger.LogError) = (Host.Log.Info, Host.Log.Warning, line => Host.Log.Error(line));
        client = new();
        AtEnd(() =>
        {
            client.Disconnect();
            server.Dispose();
        });
    }

    protected override void OnStarted()
    {
        PrizeText.Content = FormatUtils.FormatBalance(Prize);
        Run(DateUtils.RunTimer(TimeSpan.FromSeconds(Time), TimeText, "", () => TimeText.Content = "Over"));
        Connect();
    }

    public void Connect() => client.Connect("127.0.0.1", server.Port);

    public void Deal() => client.Send("hand"u8.ToArray());

    public void Cut() => server.CutAll();

    protected override void OnUpdate()
    {
        for (var left = client.ReceiveQueueCount; left > 0 && client.GetNextMessage(out var message); left--)
            Take(message);
    }

    private void Take(Message message)
    {
        switch (message.eventType)
        {
            case EventType.Connected:
                Tell("Connected");
                Deal();
                break;
            case EventType.Data:
                var cards = new CardsList(Encoding.UTF8.GetString(message.data!));
                Tell($"A hand of {cards.Count} cards");
                Show(cards);
                break;
            case EventType.Disconnected:
                Tell("Disconnected");
                break;
        }
    }

    private void Show(CardsList cards)
    {
        cards.SortHighToLowSuitFirst();
        Hand.DestroyChildren();
        foreach (var card in cards)
            ((Picture)Card.Open(Hand).Find("Face")!.Visual!).Art = "card-" + Decks.FaceOf(card);
    }

    private void Tell(string what)
    {
        events.Add(what);
        EventsText.Content = string.Join('\n', events.TakeLast(ShownEvents));
        DealButton.Reacts = CutButton.Reacts = client.Connected;
        ConnectButton.Reacts = !client.Connected;
    }
}
