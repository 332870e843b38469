/*
 * Tests the avatar catalogue of ModelManager: how items are listed, looked up and removed, and
 * which of them a random pick may return. Hair builds items that by default need level 1 and no
 * inventory entry, so each test states only what matters to it. xUnit creates the class anew for
 * each test, which gives each its own GameRun, disposed at the end.
 */
using cardGames.models;
using common;
using common.models;
using rummy.models;
using static common.models.MAvatarModel;

namespace Client.Tests;

public sealed class AvatarTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly MAvatarData catalogue = ModelManager.Instance.AvatarData;

    public void Dispose() => run.Dispose();

    private static MavatarItem Hair(string id, int level = 1, string inventoryId = "", float chance = 0, GenderType gender = GenderType.Female) =>
        new(id) { ItemType = ItemType.Hair, Gender = gender, MinLevel = level, InventoryID = inventoryId, BotRandomPercentage = chance };

    [Fact]
    public void AnItemIsFoundInEachOfItsListsUntilItGoes()
    {
        var (one, other) = (Hair("a", inventoryId: "77", gender: GenderType.Unisex), Hair("b", inventoryId: "77"));
        catalogue.AddItemToModel(one);
        catalogue.AddItemToModel(other);
        // The ID "a" is taken, so this item must neither join a list nor replace the first one;
        // its level of 9 would show the difference.
        catalogue.AddItemToModel(Hair("a", level: 9));
        Assert.Equal(["a", "a b"], catalogue.GetItemCategories(ItemType.Hair, GenderType.Unisex).Select(list => list.Select(item => item.ID).Join(" ")));
        Assert.Equal((one, "a"), (catalogue.GetItemByID("a"), catalogue.GetClientIdFromItemId(77)));
        catalogue.RemoveItemFromModel(one);
        // Both items share inventory ID 77: the first added answers for it until it is removed,
        // then the second takes over.
        Assert.Equal((null, "b"), (catalogue.GetItemByID("a"), catalogue.GetClientIdFromItemId(77)));
        Assert.Equal([other], catalogue.GetItemCategories(ItemType.Hair, GenderType.Unisex).SelectMany(list => list));
        catalogue.RemoveItemFromModel(other);
        Assert.Null(catalogue.GetClientIdFromItemId(77));
    }

    [Fact]
    public void PlayersWearWhatIsOpenToThemAndBotsWhatTheirLuckAllows()
    {
        List<MavatarItem> list = [Hair("high", level: 5), Hair("bought", inventoryId: "77", chance: 100), Hair("free")];
        HashSet<string> Picks(bool isBot, int level = 1) => [.. Enumerable.Range(0, 100).Select(_ => catalogue.GetRandomItemFromList(list, isBot, level).ID)];
        Assert.Equal(["free"], Picks(isBot: false));
        Assert.Equal(["bought"], Picks(isBot: true));
        list[1] = list[1] with { BotRandomPercentage = 0 };
        Assert.Equal(["free"], Picks(isBot: true));
        // Level 0 is below even the free item's level 1, and a pick with no candidate gives an
        // item with an empty ID.
        Assert.Equal([""], Picks(isBot: true, level: 0));
        ModelManager.Instance.Inventory.AddItem("77");
        Assert.Equal(["bought", "free"], Picks(isBot: false).Order());
        var user = new RummyUser();
        user.SetLevel(5, 0, 0, updateView: false);
        ModelManager.Instance.SetUser(user);
        // Picks still passes level 1, yet "high" appears: a player's level comes from the current
        // user, not from the argument.
        Assert.Equal(3, Picks(isBot: false).Count);
        Assert.Null(catalogue.GetRandomItem(GenderType.Male, ItemType.Featured, isBot: false, 1));
    }
}
