using BenchmarkDotNet.Attributes;
using cardGames.models;
using rummy.rules;

namespace Benchmarks;

/// <summary>Hands are solved again at every card that the player touches, and the local server plays with the same code.</summary>
[MemoryDiagnoser]
public class HandBenchmarks
{
    public const string Deck = "2C3C4C5C6C7C8C9C0CJCQCKCAC2D3D4D5D6D7D8D9D0DJDQDKDAD2H3H4H5H6H7H8H9H0HJHQHKHAH2S3S4S5S6S7S8S9S0SJSQSKSAS";

    private CardsList[] gin = [], contract = [];
    private int next;

    [Params(0, 2, 8)]
    public int Jokers { get; set; }

    [GlobalSetup]
    public void Deal()
    {
        gin = Hands(11, Deck, Math.Min(Jokers, 2));
        contract = Hands(14, Deck + Deck, Jokers);
    }

    [Benchmark]
    public object Gin() => RummyHandToolsGin.ArrangeOptimalHand(new CardsList(Next(gin)), isDiscarding: true);

    [Benchmark]
    public object GinInOrder() => RummyHandToolsGin.GetOptimalMeldsInOrderedHand(Next(gin), isDiscarding: true);

    [Benchmark]
    public object Contract() => OptimalMeldsCalculator.getOptimumMelds(Next(contract), isBeforeDiscard: true);

    [Benchmark]
    public object ContractInOrder() => ContractRummyCalculator_OrderedHand.detectOrderedMeldsAddsSwitches(Next(contract), [], isDiscarding: true);

    /// <summary>Hands that hold exactly so many jokers.</summary>
    public static CardsList[] Hands(int size, string deck, int jokers, int hands = 10_000)
    {
        var random = new Random(1);
        var cards = new CardsList(deck).ToArray();
        var jokerCards = new CardsList(string.Concat(Enumerable.Repeat("*J$J", jokers))).Take(jokers);
        return [.. Enumerable.Range(0, hands).Select(_ =>
        {
            random.Shuffle(cards);
            return new CardsList(cards.Take(size - jokers).Concat(jokerCards));
        })];
    }

    private CardsList Next(CardsList[] hands) => hands[next = (next + 1) % hands.Length];
}
