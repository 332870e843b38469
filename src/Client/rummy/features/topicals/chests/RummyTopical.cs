using cardGames.topicals.models;

namespace rummy.models;

/// <summary>The event that the game's own chest popup accepts.</summary>
public sealed class RummyTopical : Topical
{
    /// <summary>Takes over the event with its table's felt, but without filters, checkpoints and hearts.</summary>
    public RummyTopical(Topical t) : base(t, []) => TopicalTableTheme = t.TopicalTableTheme;
}

/// <summary>Tables that count for a timed event.</summary>
/// <param name="Amount">The multiplier of the points there.</param>
/// <param name="TopicalEvents">What earns points there.</param>
public sealed record RummyTopicalLobbyDefilterData(RummyTableFilterData TableFilterData, float Amount, List<RummyTopicalEvent> TopicalEvents)
{
    public static RummyTopicalLobbyDefilterData ParseTopicalDefilteredData(TopicalDefilteredData filter) =>
        new(RummyTableFilterData.ParseDefilterData(filter), filter.Amount, [.. filter.TopicalEvents.Select(each => each.ToEvent())]);
}
