using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A player's figures: balance, level and the games that he has played.</summary>
public sealed class Profiles : Feature
{
    public sealed class State
    {
        /// <summary>Finished matches, by the game's letter. Those in which a lesson had to wait are left out.</summary>
        public Dictionary<string, int> Games = [];

        /// <summary>1 for the match that begins now if it is his first of this game.</summary>
        public int NumberOfNext(string game) => Games.GetValueOrDefault(game) + 1;

        public int Uvs;

        /// <summary>A counter for testers; the client has no use for it yet.</summary>
        public int Gps;
    }

    public override void AtFirstLogin(Visit visit)
    {
        if (visit.Player.IsSample)
            visit.Player.Of<State>().Games = new() { ["G"] = 412, ["C"] = 97, ["T"] = 33 };
    }

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        var player = visit.Player;
        var state = player.Of<State>();
        var figures = answer.Part("plr");
        figures["cBe"] = player.Coins;
        player.NumberBalance(figures);
        figures["dIa"] = player.Belongings.Gems;
        figures["lel"] = player.Level;
        figures["xTd"] = Levels.Threshold(player.Level);
        figures["xp"] = player.Experience;
        figures["uvs"] = state.Uvs;
        figures["gps"] = state.Gps;
        var games = Enum.GetValues<Brand>().Select(brand => brand.Game());
        figures["gSs"] = new JsonArray([.. games.Select(game => new JsonObject { ["gId"] = game, ["nGs"] = state.Games.GetValueOrDefault(game) })]);
    }

    public override void AfterMatch(Visit visit, MatchResult match, JsonObject endData)
    {
        if (match.PutsOffLesson)
            return;
        var games = visit.Player.Of<State>().Games;
        games[match.Game] = games.GetValueOrDefault(match.Game) + 1;
    }
}
