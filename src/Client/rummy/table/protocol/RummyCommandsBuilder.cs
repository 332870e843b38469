using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using Engine;
using rummy.models;

namespace rummy.comm;

/// <summary>Builds this game's messages to the game server. It sends nothing.</summary>
public sealed partial class RummyCommandsBuilder : CardGamesCommandsBuilder
{
    public const string GLOBAL_TIMER_CODE = "CM";

    /// <summary>The chat id behind which a free text follows.</summary>
    public const string FreeChatId = "free chat!!!";

    public static new RummyCommandsBuilder Instance => Singles.Get<RummyCommandsBuilder>();

    private static SimpleParam GameId =>
        Value(RummyModelManager.Instance.GetTable()?.Game_id ?? throw new InvalidOperationException("A message to the table can't be built: there is no table."));

    public override User GetUser() => new RummyUser();

    /// <summary>Adds nothing: the nickname travels inside the avatar.</summary>
    public override void AddAvatarNickname(CompositeParam composite, User user) { }

    public override int GetWinRatio(User user) => 1;

    /// <param name="card">Is sent with a discard only.</param>
    public MMessage BuildSimplePlayCommand(Move move, Card? card = null)
    {
        LoggerController.Instance.GameLoggingReset();
        return move switch
        {
            Move.Discard => Play(MoveOf(move, card?.ToString() ?? throw new ArgumentNullException(nameof(card), "A discard needs its card."))),
            Move.Pass or Move.Draw or Move.Pickup or Move.DrawDiscard or Move.PickDiscard => Play(MoveOf(move)),
            _ => throw new ArgumentException("tried to send illegal move type to server"),
        };
    }

    /// <param name="leftovers">Without the discard; empty for a gin.</param>
    public MMessage BuildKnockPlayCommand(IEnumerable<Meld> melds, CardsList leftovers, Card discard)
    {
        LoggerController.Instance.GameLoggingReset();
        var knock = leftovers.Count == 0 ? MoveOf(Move.Knock) : MoveOf(Move.Knock, leftovers.ToString());
        return Play([knock, .. melds.Select(meld => MoveOf(Move.Meld, meld.ToString())), MoveOf(Move.Discard, discard.ToString())]);
    }

    public MMessage BuildSimpleMeldCommand(string cards) => Play(MoveOf(Move.Meld, cards));

    public MMessage BuildSimpleAddToMeldCommand(string cards, string meldID, bool isLeft) => Play(MoveOf(Move.Add, cards, meldID, isLeft ? "0" : "1"));

    public MMessage BuildSimpleSwitchCommand(string cards, string meldID) => Play(MoveOf(Move.Switch, cards, meldID));

    public MMessage BuildSimpleUndoCommand() => Play(MoveOf(Move.Undo));

    /// <summary>Asks for the whole state of a running game.</summary>
    public MMessage BuildReconnectCommand(string last_game_ID)
    {
        var store = RummyModelManager.Instance;
        return new(RECONNECT_CODE, Value(last_game_ID), Value(store.GetUser()!.GetID()), Value(store.LoginToken ?? ""));
    }

    /// <param name="freeText">Is sent only with <see cref="FreeChatId"/>.</param>
    public MMessage BuildSendChatCommand(string id, string freeText) => new(CHAT_CODE, GameId, Block([Value(id), .. Optional(id == FreeChatId ? freeText : null)]));

    private static MMessage Play(params CompositeParam[] moves) => new(PLAY_CODE, GameId, Block(moves));

    private static CompositeParam MoveOf(Move move, params string[] details) => Block([Value((int)move), .. details.Select(detail => Value(detail))]);

    private static SimpleParam[] Optional(string? text) => text == null ? [] : [Value(text)];
}
