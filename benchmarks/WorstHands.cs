/*
 * Times the rummy solvers on generated hands with a rising number of jokers and prints the mean,
 * the slowest hand and the memory still held. The public Print prepares the hands, 11 cards for
 * gin and 14 for contract, and passes each set with a solver to the private Print, which measures
 * it.
 */
using System.Diagnostics;
using cardGames.models;
using rummy.rules;

namespace Benchmarks;

internal static class WorstHands
{
    public static void Print()
    {
        for (int jokers = 0; jokers <= 2; jokers++)
        {
            var hands = HandBenchmarks.Hands(11, HandBenchmarks.Deck, jokers);
            Print($"Gin, {jokers} jokers", hands, hand => RummyHandToolsGin.ArrangeOptimalHand(new CardsList(hand), isDiscarding: true));
            Print($"Gin in order, {jokers} jokers", hands, hand => RummyHandToolsGin.GetOptimalMeldsInOrderedHand(hand, isDiscarding: true));
        }
        for (int jokers = 0; jokers <= 8; jokers++)
        {
            var hands = HandBenchmarks.Hands(14, HandBenchmarks.Deck + HandBenchmarks.Deck, jokers);
            Print($"Contract, {jokers} jokers", hands, hand => OptimalMeldsCalculator.getOptimumMelds(hand, isBeforeDiscard: true));
            Print($"Contract in order, {jokers} jokers", hands,
                hand => ContractRummyCalculator_OrderedHand.detectOrderedMeldsAddsSwitches(hand, [], isDiscarding: true));
        }
    }

    private static void Print(string name, CardsList[] hands, Action<CardsList> solve)
    {
        // An untimed first pass, so that compilation and caches filled once count neither as kept
        // memory nor as solving time.
        foreach (var hand in hands)
            solve(hand);
        // Collecting before and after the second pass leaves only the growth in reachable memory;
        // the difference can also be negative.
        long before = GC.GetTotalMemory(forceFullCollection: true);
        foreach (var hand in hands)
            solve(hand);
        long kept = GC.GetTotalMemory(forceFullCollection: true) - before;
        var times = Array.ConvertAll(hands, hand => (Milliseconds: Time(hand, solve), Hand: hand));
        // Keeps the hand beside its time, so that the slowest case can be printed and replayed.
        var worst = times.MaxBy(time => time.Milliseconds);
        Console.WriteLine($"{name,-30} mean {times.Average(time => time.Milliseconds):0.000} ms   worst {worst.Milliseconds:0.000} ms"
            + $"   {kept} bytes kept   {worst.Hand}");
    }

    /// <summary>The best of three, so that a pause of the machine doesn't count.</summary>
    private static double Time(CardsList hand, Action<CardsList> solve) => Enumerable.Range(0, 3).Min(_ =>
    {
        long start = Stopwatch.GetTimestamp();
        solve(hand);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    });
}
