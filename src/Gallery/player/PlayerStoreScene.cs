/*
 * Walks through the PlayerStore view: it logs in a sample player, clicks the tabs, wins coins,
 * plays back the data of a match and logs in twice more. The match data are JSON constants with a
 * placeholder for the contest, which is filled in when that step runs.
 */
using System.Text.Json.Nodes;
using LocalServer;

namespace Gallery.player;

public sealed class PlayerStoreScene : GalleryScene
{
    /// <summary>
    /// LIVE stands without quotes where a number belongs, so the text is valid JSON once the id has
    /// replaced it.
    /// </summary>
    private const string Leaderboard = """
        "mLBs":[{"ctId":LIVE,"pLs":[{"uky":-5,"rak":12,"pts":4200,"avr":{"n":"Mila"}},{"uky":1001,"rak":13,"pts":3950,"avr":{"n":"Anouk"}}]}]
        """;

    /// <summary>
    /// With two dollar signs, double braces insert a value and single ones belong to the JSON.
    /// </summary>
    private const string Start = $$"""{"vId":"v250",{{Leaderboard}} }""";

    private const string End = $$"""
        {"xPt":40,"xp":1200,"cBe":62930,"rGs":[{"gTe":"C","quy":450},{"gTe":"K","quy":1,"cMRy":2}],
         "chs":[{"mTe":1,"mSs":"I","oId":1,"uCPs":1,"sts":"I"}],{{Leaderboard}} }
        """;

    public override string Name => "Login answer";

    public override void Build(Stage stage)
    {
        var view = stage.Open<PlayerStore>();
        view.LogIn(SamplePlayer.Device);
        // The first tab isn't clicked, as the login already shows it.
        foreach (var tab in new[] { "Lobby", "Missions", "Contests", "Paytable", "Bonuses", "Shop", "Progress", "Messages" })
            stage.Click(tab);
        stage.Click("Win", "Win 500 coins");
        stage.Step("A match is played", () =>
        {
            // The id comes from the login's contests, so it can't be part of the constants.
            var live = $"{view.LiveContestId}";
            view.ShowMatch(Start.Replace("LIVE", live), JsonNode.Parse(End.Replace("LIVE", live)));
        });
        stage.Step("Log in again", () => view.LogIn(SamplePlayer.Device));
        stage.Step("A player who never played", () => view.LogIn("newcomer"));
    }
}
