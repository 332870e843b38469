using System.Diagnostics;
using cardGames.models;
using rummy.rules;

namespace Benchmarks;

internal static class WorstHands
{
    private const string Deck = "2C3C4C5C6C7C8C9C0CJCQCKCAC2D3D4D5D6D7D8D9D0DJDQDKDAD2H3H4H5H6H7H8H9H0HJHQHKHAH2S3S4S5S6S7S8S9S0SJSQSKSAS";

    public static void Print()
    {
        for (int jokers = 0; jokers <= 2; jokers++)
        {
            var hands = HandBenchmarks.Hands(11, Deck, jokers);
            Print($"Gin, {jokers} jokers", hands, hand => RummyHandToolsGin.ArrangeOptimalHand(new CardsList(hand), isDiscarding: true));
            Print($"Gin in order, {jokers} jokers", hands, hand => RummyHandToolsGin.GetOptimalMeldsInOrderedHand(hand, isDiscarding: true));
        }
        for (int jokers = 0; jokers <= 8; jokers++)
        {
            var hands = HandBenchmarks.Hands(14, Deck + Deck, jokers);
            Print($"Contract, {jokers} jokers", hands, hand => OptimalMeldsCalculator.getOptimumMelds(hand, isBeforeDiscard: true));
            Print($"Contract in order, {jokers} jokers", hands,
                hand => ContractRummyCalculator_OrderedHand.detectOrderedMeldsAddsSwitches(hand, [], isDiscarding: true));
        }
    }

    private static void Print(string name, CardsList[] hands, Action<CardsList> solve)
    {
        foreach (var hand in hands)
            solve(hand);
        var times = Array.ConvertAll(hands, hand => (Time(hand, solve), hand));
        Console.WriteLine($"{name,-30} mean {times.Average(time => time.Item1):0.0000} ms   worst {times.Max(time => time.Item1):0.000} ms   {times.MaxBy(time => time.Item1).hand}");
    }

    /// <summary>The best of three, so that a pause of the machine doesn't count.</summary>
    private static double Time(CardsList hand, Action<CardsList> solve) => Enumerable.Range(0, 3).Min(_ =>
    {
        long start = Stopwatch.GetTimestamp();
        solve(hand);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    });
}
