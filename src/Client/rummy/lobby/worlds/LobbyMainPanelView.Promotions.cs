using cardGames.models;
using common;
using common.ims;
using common.ims.model;
using rummy.models;

namespace rummy.views;

/// <summary>Where the promotional worlds stand, and which world the lobby proposes.</summary>
public sealed partial class LobbyMainPanelView
{
    private const string FirstPromoLocation = "R1";
    private const string SecondPromoLocation = "R2";

    /// <summary>Puts the worlds of the current promotions next to the world that the server proposes, in place of earlier ones.</summary>
    /// <returns>The index of the world to open on, counted from 1.</returns>
    public int CreatePromoRooms()
    {
        Worlds.RemoveAll(world => world.WorldType == World.WorldTypes.Promo);
        NumberWorlds();
        if (Store.GetWorldById(Store.InitialWorldId) is not { } proposed)
            return 1;

        var isProposedOpen = !AreAllTablesLocked(proposed.GetID());
        var firstZone = ZoneAt(FirstPromoLocation);
        var isFirstAfter = firstZone != null && AsksForAfter(firstZone) && isProposedOpen;
        var first = firstZone == null ? null : InsertNewPromoWorld(proposed, firstZone, isFirstAfter);
        World? second = null;
        if (ZoneAt(SecondPromoLocation) is { } secondZone)
        {
            second = first != null && AsksForAfter(secondZone) == isFirstAfter
                ? InsertNewPromoWorld(first, secondZone, after: true)
                : InsertNewPromoWorld(proposed, secondZone, after: AsksForAfter(secondZone) && isProposedOpen);
        }

        // The index is read only now, because the second world may have moved the first.
        var opening = new[] { first, second }.FirstOrDefault(world => world?.Promo_iZone!.OptionalParam("initialRoom") == "1");
        return (opening ?? HighestOpenWorld())?.Index ?? 1;
    }

    public World InsertNewPromoWorld(World refWorld, IMSInteractionZone promoIZone, bool after)
    {
        Worlds.RemoveAll(world => world.WorldType == World.WorldTypes.Promo && world.GetID() == promoIZone.Location);
        var promo = new RummyWorld { WorldType = World.WorldTypes.Promo, Promo_iZone = promoIZone };
        promo.SetId(promoIZone.Location);
        Worlds.Insert(Worlds.IndexOf(refWorld) + (after ? 1 : 0), promo);
        NumberWorlds();
        return promo;
    }

    /// <summary>
    /// This is stricter than the tiles in one way and laxer in another: a table of exactly the player's level counts as locked,
    /// so that a world is not proposed the moment it opens, and an upcoming table counts as open.
    /// </summary>
    public bool AreAllTablesLocked(string? worldId)
    {
        if (string.IsNullOrEmpty(worldId))
        {
            LoggerController.Error("world id is null or empty");
            return true;
        }
        if (Store.GetWorldById(worldId) is not RummyWorld world)
        {
            LoggerController.Error($"no world with id {worldId} found in model manager");
            return true;
        }
        var level = Store.GetUser()?.GetLevel() ?? 0;
        return world.WorldType == World.WorldTypes.Regular && !world.GetSingleMatches().Exists(match => !match.Is_special && match.GetLevel() < level);
    }

    /// <summary>Lowers the store's proposed world to the nearest one that has an open table. If there is none, the proposal stays.</summary>
    private World? HighestOpenWorld()
    {
        // All ids above the last world mean the same, so the search needs only one of them.
        var highest = Math.Min(NumberIn(Store.InitialWorldId), Worlds.Max(world => NumberIn(world.GetID())) + 1);
        for (var number = highest; number >= 1; number--)
        {
            if (AreAllTablesLocked($"{number}"))
                continue;
            Store.InitialWorldId = $"{number}";
            break;
        }
        return Worlds.Find(world => world.GetID() == Store.InitialWorldId);
    }

    private static int NumberIn(string? worldId) => int.TryParse(worldId, out var number) ? number : 1;

    private static IMSInteractionZone? ZoneAt(string location) => IMSController.Instance.BannersByLocations.GetValueOrDefault(location)?.FirstOrDefault();

    private static bool AsksForAfter(IMSInteractionZone zone) => zone.OptionalParam("promoLocation") != "L";

    private static void NumberWorlds()
    {
        for (var i = 0; i < Worlds.Count; i++)
            Worlds[i].Index = i + 1;
    }
}
