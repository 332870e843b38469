using cardGames.models;
using common;

namespace rummy.models;

public sealed class RummyWorld : World
{
    public List<Page> Pages { get; } = [];

    /// <summary>Without matches no level opens the world.</summary>
    public override int LowestUnlockLevel => GetSingleMatches().Select(match => match.GetLevel()).DefaultIfEmpty(int.MaxValue).Min();

    /// <param name="idx">-1 for the end.</param>
    public void AddPage(Page page, int idx = -1) => Pages.Insert(idx == -1 ? Pages.Count : idx, page);

    /// <summary>Upper and lower case don't matter. Without such a page it is the first one.</summary>
    public Page? GetPageByName(string name) => Pages.Find(page => page.Title.Equals(name, StringComparison.OrdinalIgnoreCase)) ?? FirstPage(
        $"No page named {name.ToLowerInvariant()} found in world {GetName()}. retrieving first page instead.", LoggerController.LogLevel.Error);

    /// <summary>Without such a page it is the first one.</summary>
    public Page? GetPageByID(int id) => Pages.Find(page => page.ID == id) ?? FirstPage(
        $"No page with id {id} found in world {GetName()}. retrieving first page instead.", LoggerController.LogLevel.Warning);

    public List<RummySitAndGoMatch> GetSingleMatches() => [.. Pages.SelectMany(page => page.Matches).OfType<RummySitAndGoMatch>()];

    private Page? FirstPage(string reason, LoggerController.LogLevel level)
    {
        LoggerController.Write(reason, logLevel: level);
        return Pages.FirstOrDefault();
    }
}
