using cardGames.models;
using rummy.models;
using rummy.rules;

namespace LocalServer;

/// <summary>Deals one round of Contract or tiles by the table's variant.</summary>
internal sealed class ContractDealer(TableOffer table, Random random)
{
    private const int DefaultGoingOutBonus = 25;
    private const int DefaultHuntBonus = 50;

    public static Rummy51RulesController RulesOf(TableOffer table)
    {
        var rules = new Rummy51RulesController();
        rules.SetVariant(table.Variant switch
        {
            "K" => Variant.Kalooki51,
            "M" => Variant.Kalooki30,
            "N" => Variant.KalookiClassicJokers4,
            "D" => Variant.KalookiClassicJokers6,
            "A" => Variant.KalookiClassicJokers8,
            _ => Variant.KalookiClassic,
        });
        return rules;
    }

    /// <summary>Returns two decks, and as many jokers as it takes to fill both hands, the pile and the variant's deck.</summary>
    public static CardsList NewPack(TableOffer table)
    {
        var rules = RulesOf(table);
        CardsList pack = [.. CardPacks.Plain, .. CardPacks.Plain];
        while (pack.Count < 2 * rules.HandSize + 1 + rules.InitialDeckSize)
            pack.AddRange(new CardsList("*J$J"));
        return pack;
    }

    /// <param name="setting">Clients work the bonuses out for themselves, so they come from the clients' settings.</param>
    public ContractRound Deal(int dealer, PreparedDeal prepared, int playerSeat, Func<string, int?> setting)
    {
        var rules = RulesOf(table);
        var round = new ContractRound
        {
            Dealer = dealer,
            Turn = Seat.Other(dealer),
            State = MatchState.Play,
            Contract = rules.contractValue,
            GoingOutBonus = setting("PointsForGoingOut") ?? DefaultGoingOutBonus,
            HuntBonus = setting("PointsForHunt") ?? DefaultHuntBonus,
        };
        CardPacks.Deal(round, NewPack(table), rules, prepared, playerSeat, random);
        return round;
    }
}
