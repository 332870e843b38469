using System.Text.Json.Nodes;
using common;
using common.utils;
using Velmora.Bits;
using static common.models.MAvatarModel;

namespace cardGames;

/// <summary>An identity for a computer opponent.</summary>
/// <param name="FbID">Its id at the social network; empty if it has none.</param>
public sealed record BotListItem(string Nickname, GenderType gender, string FbID);

/// <summary>Data that ships with the program: the identities of computer opponents, and the address of the help site.</summary>
public sealed class CardGamesLocalDataController : SingletonBehaviour<CardGamesLocalDataController>
{
    private const int LongestNickname = 12;

    /// <summary>So many of those that were drawn last are left out, or a player could meet the same opponent twice in a row.</summary>
    private const int Resting = 10;

    private readonly List<BotListItem> m_botsList = [];

    public IReadOnlyList<BotListItem> BotsList => m_botsList;

    public string SupportHomeUrl => MultiAppManager.AppModel?.IDS.SupportSiteUrl ?? "";

    // Not at the start: the first caller makes this component and draws in the same call.
    protected override void OnCreated()
    {
        base.OnCreated();
        LoggerController.Write("LocalDataController reading bots json");
        if (EmbeddedFiles.ReadJson("avatar_bots.json") is JsonArray bots)
            m_botsList.AddRange(bots.Select(ReadBot));
    }

    /// <summary>Draws different bots, at most all there are, and moves them to the end of the list.</summary>
    public List<BotListItem> FetchRandomBots(int count)
    {
        var drawn = new List<BotListItem>();
        while (drawn.Count < count && m_botsList.Count > 0)
            drawn.Add(m_botsList.Pop(Host.Random.Next(Math.Max(1, m_botsList.Count - Resting))));
        m_botsList.AddRange(drawn);
        return drawn;
    }

    internal static BotListItem ReadBot(JsonNode? element)
    {
        var avatar = element.Member("avr");
        var nickname = avatar.Text("n");
        return new(nickname[..Math.Min(nickname.Length, LongestNickname)], (GenderType)avatar.Int("g"), avatar.Text("fID"));
    }
}
