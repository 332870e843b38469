namespace cardGames.models;

/// <summary>A tab of a world with the matches that it offers.</summary>
public sealed class Page(int id, string title, string subTitle, List<Match>? matches = null)
{
    public int ID { get; set; } = id;

    public string Title { get; set; } = title;

    public string SubTitle { get; set; } = subTitle;

    public List<Match> Matches { get; } = matches ?? [];

    public int NumOfMatches => Matches.Count;

    /// <param name="idx">-1 for the end.</param>
    public void AddMatch(Match match, int idx = -1) => Matches.Insert(idx == -1 ? Matches.Count : idx, match);
}
