using System.Text;
using System.Text.Json.Nodes;
using LocalServer;

namespace Gallery;

/// <summary>A player without a game, who writes the messages of the game port by hand.</summary>
public sealed class WirePlayer
{
    private const double Tick = .1;

    private readonly TestWorld world;
    private readonly string device;
    private readonly Brand brand;
    private readonly Queue<SocketMessage> inbox = [];
    private QueueConnection connection = null!;
    private string token = "";

    /// <param name="isNewcomer">His first matches are lessons. Otherwise he is past those of every game.</param>
    public WirePlayer(TestWorld world, string device = "ann", bool isNewcomer = false, Brand brand = Brand.Kavrels)
    {
        this.brand = brand;
        this.world = world;
        this.device = device;
        LogIn();
        if (!isNewcomer)
            SampleLesson.PutBehind(world, Id);
        Connect();
    }

    public int Id { get; private set; }
    public string GameId { get; set; } = "";
    public MatchView View => world.Backend.Get<Tables>().Look(Id)!;

    public long Coins
    {
        get => world.Backend.Visit(Id, visit => visit.Player.Coins);
        set => world.Backend.Visit(Id, visit => visit.Player.Coins = value);
    }

    public JsonObject LogIn()
    {
        var answer = world.Backend.Get<Accounts>().LogIn(device, brand);
        token = answer["plr"]!["lTn"]!.ToString();
        Id = world.Backend.Run(() => world.Backend.Get<Accounts>().FindLogin(token)!.Player.Id);
        return answer;
    }

    public void Connect()
    {
        inbox.Clear();
        connection = world.Server.Game.ConnectByQueues();
    }

    public void Cut()
    {
        connection.Cut();
        connection.Deliver();
    }

    public void Send(string text)
    {
        connection.ToServer.Enqueue(Encoding.UTF8.GetBytes(text));
        connection.Deliver();
    }

    /// <param name="face">What the client proposes for a computer opponent, who is always called Mira.</param>
    public void AskFor(int tableId, int face = 1)
    {
        var bot = new Block("W", new JsonObject { ["n"] = "Mira", ["me"] = face }, 17);
        Send(new SocketMessage("C1", Id, token, tableId, 0, new Block(bot)).ToString());
    }

    /// <summary>Returns the first deal.</summary>
    public SocketMessage SitDown(TableOffer table)
    {
        AskFor(table.Id);
        return Await("C3");
    }

    /// <summary>Sits down to a prepared deal, and plays its first steps.</summary>
    public SocketMessage Begin(string deal, string steps, TableOffer table)
    {
        world.Backend.Get<Tables>().Prepare(deal);
        var first = SitDown(table);
        Do(steps);
        return first;
    }

    /// <summary>Makes moves that must be accepted, and takes their answers.</summary>
    /// <param name="steps">The player's moves between blanks; "wait" waits for a move of the opponent.</param>
    public void Do(string steps)
    {
        foreach (var step in steps.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (step != "wait")
                Play(step);
            if (Await("C4").Int(1) is not 0 and var status)
                throw new InvalidOperationException($"The move {step} was refused with the status {status}.");
        }
    }

    /// <summary>Asks for the match over a new connection, and returns the answer.</summary>
    public SocketMessage Reconnect()
    {
        Connect();
        Send($"C8{{{GameId},{Id},{token}}}");
        return Await("C8", "E5");
    }

    public void Quit() => Send($"C7{{{GameId}}}");

    public void AnswerRematch(bool isYes)
    {
        // The match's id may have come without anybody awaiting it.
        Fetch();
        Send(new SocketMessage("CE", GameId, isYes, 0).ToString());
    }

    /// <param name="moves">Such as "{3,KD}".</param>
    public void Play(string moves) => Send($"C4{{{GameId},{{{moves}}}}}");

    /// <summary>Returns what has come and was not taken yet.</summary>
    public List<SocketMessage> Take()
    {
        Fetch();
        List<SocketMessage> messages = [.. inbox];
        inbox.Clear();
        return messages;
    }

    /// <summary>Lets time pass until a message with one of the codes comes, and drops those before it.</summary>
    public SocketMessage Await(params string[] codes)
    {
        for (var waited = 0.0; waited < 200; waited += Tick)
        {
            Fetch();
            while (inbox.TryDequeue(out var message))
            {
                if (codes.Contains(message.Code))
                    return message;
            }
            world.Step(Tick);
        }
        throw new TimeoutException($"No {string.Join(" or ", codes)} has come.");
    }

    private void Fetch()
    {
        while (connection.ToClient.TryDequeue(out var payload))
        {
            var message = SocketMessage.Parse(Encoding.UTF8.GetString(payload))!;
            inbox.Enqueue(message);
            if (message.Code == "C2")
                GameId = message.Text(0);
        }
    }
}
