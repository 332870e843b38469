using common.comm;
using rummy.models;

namespace rummy.comm;

// The requests with which testers end a round or lay out a table.
public sealed partial class RummyCommandsBuilder
{
    public const string DEBUG_END_CONTRACT_ROUND_CODE = "X4";
    public const string DEBUG_SET_CONTRACT_ROUND_CODE = "X5";
    public const string DEBUG_SET_CARDS_CODE = "X6";

    private static SimpleParam LastGameId => Value(RummyModelManager.Instance.LastGameID ?? "");

    public MMessage BuildCheatCommand(BaseCheatCommand.EndRoundResult endRoundResult) => new(DEBUG_END_ROUND_CODE, LastGameId, Value((int)endRoundResult + 1));

    public MMessage BuildEndRoundGapCheatCommand(bool win, int scoreGap) => new(DEBUG_END_ROUND_WITH_GAP_CODE, LastGameId, Outcome(win), Value(scoreGap));

    public MMessage BuildRummy51CheatCommand(bool win) => new(DEBUG_END_CONTRACT_ROUND_CODE, LastGameId, Outcome(win));

    public MMessage BuildContractMetCommand(int gametype) => new(DEBUG_SET_CONTRACT_ROUND_CODE, LastGameId, Value(gametype));

    /// <param name="text">As <see cref="ParseSetUserCardsRequestData"/> reads it.</param>
    public MMessage BuildContractSetUserCommand(string text)
    {
        var data = ParseSetUserCardsRequestData(text);
        var seats = Block(CreatePlayerParam("W", data.PlayerHand, data.PlayerMelds), CreatePlayerParam("N", data.OtherPlayerHand, data.OtherPlayerMelds));
        return new(DEBUG_SET_CARDS_CODE, [LastGameId, seats, Block([Value(data.DeckSize), .. Optional(data.DeckTopCard)]), .. Optional(data.PileTopCard)]);
    }

    /// <summary>
    /// Reads seven lines: the player's hand, the other hand, the melds of each (between spaces), the deck's size, its top card, and the
    /// pile's top card. An empty or missing line keeps its default.
    /// </summary>
    public static SetUserCardsRequestData ParseSetUserCardsRequestData(string text)
    {
        var lines = text.Split('\n');
        string? LineAt(int index) => lines.ElementAtOrDefault(index) is { Length: > 0 } line ? line : null;
        var usual = new SetUserCardsRequestData();
        return new()
        {
            PlayerHand = LineAt(0) ?? usual.PlayerHand,
            OtherPlayerHand = LineAt(1) ?? usual.OtherPlayerHand,
            PlayerMelds = LineAt(2)?.Split(' ') ?? usual.PlayerMelds,
            OtherPlayerMelds = LineAt(3)?.Split(' ') ?? usual.OtherPlayerMelds,
            DeckSize = int.TryParse(LineAt(4), out var size) ? size : usual.DeckSize,
            DeckTopCard = LineAt(5) ?? usual.DeckTopCard,
            PileTopCard = LineAt(6) ?? usual.PileTopCard,
        };
    }

    private static CompositeParam CreatePlayerParam(string position, string hand, IReadOnlyList<string> melds) =>
        Block(Value(position), Value(hand), Block(melds.Select(meld => Block(Value(meld)))));

    private static SimpleParam Outcome(bool win) => Value(win ? 1 : 2);
}
