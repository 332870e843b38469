/*
 * Builds the success answer to a login from the player's account, the session's token and what
 * other command classes offer or owe the player. For creates the object with Success, lets
 * LoginOffers add to that same object, and sets the contest prizes last.
 */
using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>What a client is told when it logs in.</summary>
public static class LoginAnswer
{
    private const int NonPaying = 1;

    public static JsonObject For(Player player, Session session)
    {
        var answer = Answers.Success(
            ("plr", Describe(player, session)),
            ("bDa", BonusCommands.Offers(player)),
            ("iny", new JsonArray([.. player.Items.Select(item => JsonValue.Create(item))])),
            ("mAGs", MissionCommands.Prizes(player)));
        LoginOffers.AddTo(answer, player.Level, DateTimeOffset.UtcNow);
        answer["cAd"] = ContestCommands.Prizes(player);
        return answer;
    }

    /// <summary>
    /// At level 7, "xTd" is 700. The avatar is cloned because a JsonNode can have only one parent.
    /// </summary>
    private static JsonObject Describe(Player player, Session session) => new()
    {
        ["uId"] = player.Id,
        ["lTn"] = session.Token,
        ["cBe"] = player.Coins,
        ["dIa"] = player.Gems,
        ["uTe"] = NonPaying,
        ["lel"] = player.Level,
        ["xTd"] = 100 * player.Level,
        ["xp"] = player.Experience,
        ["aSs"] = 1,
        ["uvs"] = player.Uvs,
        ["avr"] = player.Avatar?.DeepClone(),
        ["gSs"] = new JsonArray([.. new[] { "G", "C", "T" }.Select(letter => new JsonObject { ["gId"] = letter, ["nGs"] = player.Games.GetValueOrDefault(letter) })]),
    };
}
