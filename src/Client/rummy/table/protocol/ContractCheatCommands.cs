using cardGames.models;
using common;
using common.comm;
using rummy.views;

namespace rummy.comm;

/// <summary>The answer to a cheat that lays a Contract or tile table out anew.</summary>
public abstract class ContractCheatAnswer : CheatAnswer
{
    protected static void ShowPosition(CardsList hand, string pile, string topDeckCard, int opponentCards, Dictionary<string, (string Cards, string Undoable)> melds)
    {
        ReplaceCards(hand, pile, BasePlayCommand.CardOrNull(topDeckCard));
        BestOrders.Of(hand, Table).Store();
        Controller.UpdateOppoHandCardsCount(opponentCards);
        View?.RevertTableState(melds, handCards: null);
        TableAnimationsViewRummy51.Instance?.RestoreHuntParameters(melds, opponentCards);
        Rummy51HandView.Instance?.SetJokersCardCount();
        Rummy51HandView.Instance?.DetectMelds();
    }
}

/// <summary>Brings a scene, in which both players have a full hand and the table is empty.</summary>
public sealed class Rummy51ContractSetRoundCommand : ContractCheatAnswer
{
    protected override void Handle(MMessage message)
    {
        LoggerController.Write("Contract Set Round received --- ");
        var status = message.GetInt(0);
        Controller.OnCheatAnswered(isAccepted: status == Done);
        if (status == Refused)
        {
            ShowRefusal();
            return;
        }
        if (status != Done)
            throw UnknownStatus(status, "Contract Set Round");
        LoggerController.Write("Valid Contract Set Roundreceived --- ");
        var hand = ReadHand(message.GetString(1), "set contract round");
        ShowPosition(hand, pile: message.GetString(2), topDeckCard: message.GetString(3), Controller.RummyRules!.HandSize, melds: []);
    }
}

/// <summary>Brings the position that the tester has typed, or names the card in it that can't be.</summary>
public sealed class Rummy51SetUserCardsCommand : ContractCheatAnswer
{
    private const int IllegalCard = 2;

    // The places in the answer. Each of the two players is a list of seat, hand and melds, and the tester comes first.
    private const int PlayersAt = 2;
    private const int TopDeckCardAt = 3;
    private const int DeckCountAt = 4;
    private const int PileAt = 5;

    protected override void Handle(MMessage message)
    {
        LoggerController.Write("Contract Set User Cards received --- ");
        switch (message.GetInt(0))
        {
            case Done:
                LoggerController.Write("Valid Set User Cards received --- ");
                HandleResponse(message);
                break;
            case Refused:
                ShowRefusal();
                break;
            case IllegalCard:
                ShowRefusal("Illegal card " + message.GetString(1));
                break;
            case var status:
                throw UnknownStatus(status, "Contract Set Cards");
        }
    }

    private static void HandleResponse(MMessage message)
    {
        if (!message.ContainsComp(PlayersAt) || message.GetComp(PlayersAt) is not { } players || !players.ContainsComp(0) || !players.ContainsComp(1))
            return;
        CompositeParam[] both = [players.GetComp(0), players.GetComp(1)];
        var hand = ReadHand(both[0].GetString(1), "set contract round", mayBeShort: true);
        var melds = both.SelectMany(player => Rummy51ReconnectCommand.GetMeldsFromParam(player, 2, testForPotentialMeld: false)).ToDictionary();
        ShowPosition(hand, message.GetString(PileAt), message.GetString(TopDeckCardAt), new CardsList(both[1].GetString(1)).Count, melds);
        Table.RemoveTopCardFromDeck(message.GetInt(DeckCountAt));
    }
}
