/*
 * Sets up a Gin round from the table's letters: the variant chooses the rules and the pack, and
 * CardPacks.Deal hands out the cards. The knock limit comes last because it can depend on the card
 * that opens the pile. The dealer's opponent is first on turn.
 */
using cardGames.models;
using rummy.models;
using rummy.rules;

namespace LocalServer;

/// <summary>Deals one round by the table's variant.</summary>
internal sealed class GinDealer(TableOffer table, Random random)
{
    private readonly Variant variant = table.Variant switch
    {
        "O" => Variant.Oklahoma,
        "G" => Variant.GinOnly,
        "F" => Variant.Faceless,
        "S" => Variant.Go7,
        "J" => Variant.Jokers,
        "Y" => Variant.JokersGinOnly,
        _ => Variant.Regular,
    };

    public GinRound Deal(int dealer, PreparedDeal prepared, int playerSeat)
    {
        var rules = new GinRulesController();
        rules.SetVariant(variant);
        var round = new GinRound { Dealer = dealer, Turn = Seat.Other(dealer), State = MatchState.Pass };
        CardPacks.Deal(round, NewPack(), rules, prepared, playerSeat, random);
        round.KnockLimit = KnockLimit(rules, round.Pile[0]);
        return round;
    }

    private CardsList NewPack()
    {
        // Works on a new list, so that the cards of one variant don't change CardPacks.Plain for
        // later rounds.
        var pack = new CardsList(CardPacks.Plain);
        if (variant == Variant.Faceless)
            pack.RemoveAll(card => card.Rank is >= Card.RankType.Jack and <= Card.RankType.King);
        if (variant is Variant.Jokers or Variant.JokersGinOnly)
            pack.AddRange(new CardsList("*J$J"));
        return pack;
    }

    /// <summary>
    /// At 0 only a gin can end the round by a knock. The sub-variant is asked first, so it
    /// overrides the open card of Oklahoma, where a seven would give 7 but an ace gives 0.
    /// </summary>
    private int KnockLimit(GinRulesController rules, Card open)
    {
        if (variant == Variant.JokersGinOnly || table.SubVariant == "G")
            return 0;
        if (variant == Variant.Oklahoma)
            return open.Rank == Card.RankType.Ace ? 0 : RummyHandToolsGin.GetCardValue(open);
        return rules.MaxDeadwood;
    }
}
