namespace LocalServer;

/// <summary>Draws what a package with several outcomes brings: once for each payment, when it is credited. All outcomes are equally likely.</summary>
public sealed class Draws : Feature
{
    /// <summary>So many coins no outcome has.</summary>
    private const int OddCoins = 777;

    [Switch("Purchases with a draw bring the outcome with this place, counted from 1; 0 leaves it to chance.")]
    public int Outcome { get; set; }

    [Switch("Purchases with a draw credit an amount that is no outcome.")]
    public bool CreditsNoOutcome { get; set; }

    public override Package AtCredit(Visit visit, Package package)
    {
        if (package.Outcomes.Count == 0)
            return package;
        var place = Outcome > 0 ? Math.Min(Outcome, package.Outcomes.Count) - 1 : visit.Random.Next(package.Outcomes.Count);
        return package with { Goods = CreditsNoOutcome ? new() { Coins = OddCoins } : package.Outcomes[place].Goods, Outcomes = [] };
    }
}
