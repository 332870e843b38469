using System.Text.Json.Nodes;
using cardGames.controllers;
using cardGames.models;
using common.models;
using LocalServer;

namespace Gallery;

/// <summary>Brings the bonuses of a game that is logged in into a state, on both sides and without another login.</summary>
public static class SampleBonuses
{
    private static int PlayerId => ModelManager.Instance.GetUser()!.GetID();

    /// <summary>Lets the server count that many days in a row. The next one is due.</summary>
    public static void ClaimDailyBonuses(this TestGame game, int days) => game.Do(() =>
    {
        var backend = game.World.Backend;
        for (var day = 0; day < days; day++)
        {
            backend.Visit(PlayerId, visit => backend.Get<TimedBonuses>().TryClaim(visit, BonusType.Daily, new([])));
            game.MoveBonusClock(hours: 24);
        }
    });

    public static void MakeDailyBonusDue(this TestGame game) =>
        game.MoveBonusClock(ModelManager.Instance.FindBonus(Bonus.BonusTypes.Daily, subType: 0)!.IsEntitled ? 0 : 24);

    /// <summary>Collects the bonus that greets a login, as its popup does. Does nothing if there is none.</summary>
    public static void CollectGreeting(this TestGame game)
    {
        if (game.Do(() => ModelManager.Instance.FindBonus(Bonus.BonusTypes.GeneralBonus, subType: 0)) is GeneralBonus greeting)
            game.Ask<bool>(done => BonusController.Instance.ClaimBonus(greeting.Type, token: greeting.Token, claimedDelegate: (success, _) => done(success)));
    }

    /// <summary>Moves the player's clock on the server, and stores the bonuses that a login would bring then.</summary>
    public static void MoveBonusClock(this TestGame game, int hours)
    {
        var bonuses = game.World.Backend.Get<Bonuses>();
        var answer = new JsonObject();
        bonuses.MoveClock(new(PlayerId, hours));
        game.World.Backend.Visit(PlayerId, visit => bonuses.AtLogin(visit, answer));
        var records = JsonNode.Parse(answer["bDa"]!.ToJsonString())!.AsArray();
        ModelManager.Instance.Bonuses = [.. records.Select(new rummy.comm.RummyBonusModelParser().ParseBonus).OfType<Bonus>()];
    }
}
