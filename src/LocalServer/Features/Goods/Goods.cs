using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Lists a player's items and vouchers at the login.</summary>
public sealed class Goods : Feature
{
    [Switch("Every login brings a voucher for the tables of 500 that expires in a minute.")]
    public bool ShortVoucher { get; set; }

    // Items are won, or bought with money in the shop; none has a price in coins.
    public override void Map(Commands commands) => commands.Signed("buyItem", (_, _) => Failure(NotThere, "There is no such item for coins."));

    public override void AtFirstLogin(Visit visit)
    {
        visit.Give(new() { Vouchers = [new(Count: 3, BuyIn: 250)] });
        if (visit.Player.IsSample)
            visit.Give(new() { Vouchers = [new(Count: 1, BuyIn: 5_000, TimeSpan.FromDays(2))] });
    }

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        if (ShortVoucher)
            visit.Give(new() { Vouchers = [new(Count: 1, BuyIn: 500, TimeSpan.FromMinutes(1))] });
        var owned = visit.Player.Belongings;
        owned.Vouchers.RemoveAll(vouchers => vouchers.Until <= visit.Now);
        answer["vLt"] = new Reward { Vouchers = [.. owned.Vouchers.Select(kept => new Vouchers(kept.Count, kept.BuyIn, kept.Until - visit.Now))] }.Describe();
        answer["iny"] = new JsonArray([.. owned.Items.Select(item => JsonValue.Create(item.ToString()))]);
    }
}
