using cardGames;
using cardGames.models;
using cardGames.views;
using common.models;
using Engine;
using LocalServer;
using static common.models.MAvatarModel;

namespace Client.Tests;

public sealed class WardrobeTests : IDisposable
{
    private const string Folder = "AvatarBundles_2/";

    private readonly TestWorld world = new();
    private readonly TestGame game;

    public WardrobeTests() => game = world.Join(SamplePlayer.Device);

    private static MAvatarController Avatars => MAvatarController.Instance;

    private static MAvatarData Catalogue => ModelManager.Instance.AvatarData;

    private static MAvatarModel Player => ModelManager.Instance.GetUser()!.GetMAvatar()!;

    public void Dispose() => world.Dispose();

    [Fact]
    public void EveryItemOfTheWardrobeOpensAndItsBundleLeavesWithIt()
    {
        game.LoadWardrobe();
        var parent = new Node(game.Host.Root);
        var opened = new List<string?>();
        foreach (var id in Catalogue.AllAvatarData.Keys)
            Avatars.GetPrefabByIDAsync(id, parent, GenderType.Male, node => opened.Add(node?.Get<ItemView>()!.Id), shopDisplay: true);
        world.RunUntil(() => opened.Count == Catalogue.AllAvatarData.Count);
        Assert.Equal(Catalogue.AllAvatarData.Keys.Order(), opened.Order());
        Assert.Equal((243, 4), (opened.Count, game.Host.TakeCensus().Bundles));
        Assert.Equal(4, Catalogue.GetItemByID("4_au11")!.BotRandomPercentage);
        Assert.Equal(ItemType.Featured, Catalogue.GetItemByID(Catalogue.GetClientIdFromItemId(4901))!.ItemType);
        parent.DestroyNow();
        Assert.Equal(1, game.Host.TakeCensus().Bundles);
    }

    [Fact]
    public void InitCallsBackWithoutTheContentHostAndAfterADamagedBuiltInBundle()
    {
        using var own = new TemporaryFolder();
        game.Host.Services.Set(new Bundles(game.Host, own.Path));
        world.Faults.Add(Fault.Missing(Target.Content()));
        Assert.False(game.Ask<bool>(Avatars.Init));
        var bundle = Directory.CreateDirectory(Path.Combine(own.Path, "AvatarBundles", MAvatarController.CreateBundleNameById("1"))).FullName;
        File.WriteAllText(Path.Combine(bundle, "catalogue.json"), "[{");
        Assert.False(game.Ask<bool>(Avatars.Init) || Avatars.IsDoneLoading);
        File.WriteAllText(Path.Combine(bundle, "catalogue.json"), """[{"ID":"1_x","Type":"X","Gender":"U"}]""");
        var firstCaller = new List<bool>();
        Avatars.Init(firstCaller.Add);
        Assert.True(game.Ask<bool>(Avatars.Init));
        Assert.Equal([true], firstCaller);
        Assert.All(Catalogue.GetItemCategories(ItemType.Accessory, GenderType.Unisex), list => Assert.Equal("1_x", list.Single().ID));
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void CataloguesApplyInTheOrderOfTheListHoweverTheyArrive()
    {
        Offer(("2", "add", null), ("8", "remove", """[{"ID":"2_om14","Type":"O"},{"ID":"1_hm02","Type":"H"}]"""),
            ("9", "replace", """[{"ID":"9_hm01","Type":"H","Gender":"M","MinLevel":7,"Prefab":"item-1_hm03"}]"""));
        world.Faults.Add(Fault.Delay(Target.Content(Folder + "catalogue_2.json"), seconds: 5));
        Assert.True(game.Ask<bool>(Avatars.Init, gameSeconds: 1));
        var parent = new Node(game.Host.Root);
        Assert.NotNull(game.Ask<Node?>(answer => Avatars.GetPrefabByIDAsync("2_of14", parent, GenderType.Female, answer, shopDisplay: false)));
        Assert.Equal((null, null, 7), (Catalogue.GetItemByID("2_om14"), Catalogue.GetItemByID("1_hm02"), Catalogue.GetItemByID("1_hm01")!.MinLevel));
        Assert.DoesNotContain(Catalogue.GetItemCategories(ItemType.Outfit, GenderType.Male)[0], item => item.ID == "2_om14");
        Assert.Equal("1_hm03", Avatars.GetPrefabByIDLate("1_hm01", parent, GenderType.Male, shopDisplay: false)!.Get<ItemView>()!.Id);
    }

    [Theory]
    [InlineData("1_hf01", "1_of01", 1)]
    [InlineData("1_hf02", "1_of02", 0)]
    public void RemovedItemsAreTakenOffAndTheAvatarIsSentOnlyIfItChanged(string hair, string outfit, int changes)
    {
        game.LogIn();
        var raised = 0;
        Player.OnModelChanged += (_, _) => raised++;
        Offer(("8", "remove", $$"""[{"ID":"{{hair}}","Type":"H"},{"ID":"{{outfit}}","Type":"O"}]"""));
        // The fault counts the requests: each one that it delays uses up one of its times.
        world.Faults.Add(Fault.Delay(Target.Command("updateUserInfo"), seconds: .1, times: 5));
        game.LoadWardrobe();
        world.Run(1);
        Assert.Equal((changes, changes), (raised, 5 - world.Faults.All.Single().Times));
        game.LogIn();
        Assert.Equal((false, false), (Player.Hair!.ID == hair, Player.Outfit!.ID == outfit));
        Assert.All([Player.Hair, Player.Outfit], item => Assert.Equal(GenderType.Female, Catalogue.GetItemByID(item.ID)!.Gender));
    }

    [Fact]
    public void WonAndUnlockedItemsAreNewOnceAndOnlyATrophyIsPutOn()
    {
        game.LoadWardrobe();
        game.LogIn();
        Avatars.NewInventoryItemsArrived([4101, 4301, 4101, 77]);
        Assert.Equal((2, true), (Player.NewItemCount, ModelManager.Instance.Inventory.HasItem("77")));
        Avatars.UserLeveledUp(2, 3);
        // The scarf has level 3 too, but is unisex.
        Assert.Equal(["1_af02", "4_au10"], Avatars.GetNewAvatarItemIdsForCategory(ItemType.Accessory).Order());
        Assert.Equal(["4_bu09"], Avatars.GetNewAvatarItemIdsForCategory(ItemType.Trophy));
        Avatars.WearItem(4101);
        Avatars.WearItem(4301);
        world.Run(1);
        game.LogIn();
        Assert.Equal(("4_bu09", ""), (Player.Trophy!.ID, Player.Accessory!.ID));
    }

    [Fact]
    public void ChoicesInTheCreatorChangeOnlyTheWorkingCopy()
    {
        game.LoadWardrobe();
        var saved = SampleAvatars.Read("""{"n":"Ann","me":2,"fID":"f","d":"1|1|0||1_hf02|1_ff01|1_of01|1_au01||3_cu01"}""");
        var copy = Avatars.TempAvatarModel;
        Avatars.CopyMavatarModel(saved, copy);
        var trace = new List<string>();
        copy.OnModelChanged += (model, _) => trace.Add($"{(int)model.Mode} {MAvatarController.SerializeAvatarData(model)["d"]}");
        copy.Hair = Catalogue.GetItemByID("1_hf02");
        Assert.True(Avatars.IsEqual(saved, copy) && Avatars.IsEqual(null, copy));
        Avatars.SelectGender(isMale: false);
        Avatars.SelectItem(Catalogue.GetItemByID("1_bu01")!);
        Avatars.SelectItem(copy.Face!, ACCategorySection.SectionType.ShapeSection, HeadShapeType.Fat);
        Avatars.SelectGender(isMale: true);
        Assert.Equal(["3 1|1|0||1_hf02|1_ff01|1_of01|1_au01|1_bu01|3_cu01", "3 1|2|0||1_hf02|1_ff01|1_of01|1_au01|1_bu01|", "3 0|2|0|1_dm01|1_hm01|1_fm01|1_om01||1_bu01|"], trace);
        Assert.False(Avatars.IsEqual(saved, copy));
    }

    [Fact]
    public void ANewVersionOfABundleTakesThePlaceOfTheOldOneInTheCache()
    {
        string[] Wear(TestGame run)
        {
            run.LoadWardrobe();
            run.Ask<Node?>(answer => Avatars.GetPrefabByIDAsync("3_cu01", new Node(run.Host.Root), GenderType.Male, answer, shopDisplay: false));
            using (run)
                return Directory.GetFiles(Path.Combine(run.Host.DataFolder.Cache, "bundles"));
        }
        var old = Assert.Single(Wear(game));
        world.Server.Hosted.Put(Folder + "avatar_bundles_list.json", """[{"id":"3","version":"2","action":"add"}]""");
        Assert.NotEqual(old, Assert.Single(Wear(world.Join(SamplePlayer.Device))));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ANewerBundleOfTheContentHostTakesThePlaceOfTheBuiltInOneIfItCanBeRead(bool canBeRead)
    {
        const string hat = """[{"ID":"1_au99","StoreOrder":1,"MinLevel":1,"InventoryID":"","Type":"A","Gender":"U","Prefab":"item-1_au99"}]""";
        world.Server.Hosted.Put(Folder + "avatar_bundles_list.json", """[{"id":"1","version":"2","action":"add"}]""");
        world.Server.Hosted.Put(Folder + "catalogue_1.json", hat);
        world.Server.Hosted.Put(Folder + "2_AvatarItems_1.bundle/templates/item-1_au99.xml", "<Node/>");
        if (canBeRead)
            world.Server.Hosted.Put(Folder + "2_AvatarItems_1.bundle/catalogue.json", hat);
        game.LoadWardrobe();
        Assert.Equal(canBeRead, Has("1_au99"));
        Assert.Equal(!canBeRead, Has("1_hm01"));
        if (!canBeRead)
            Assert.Contains("catalogue", Assert.Single(game.Host.TakeErrors()).Text);

        bool Has(string item) => game.Ask<Node?>(answer => Avatars.GetPrefabByIDAsync(item, new Node(game.Host.Root), GenderType.Male, answer, shopDisplay: false)) != null;
    }

    /// <summary>Replaces the content host's list of bundles. A catalogue that is null stays as it is.</summary>
    private void Offer(params (string Id, string Action, string? Catalogue)[] bundles)
    {
        var entries = bundles.Select(bundle => $$"""{"id":"{{bundle.Id}}","version":"1","action":"{{bundle.Action}}"}""");
        world.Server.Hosted.Put(Folder + "avatar_bundles_list.json", $"[{string.Join(',', entries)}]");
        foreach (var bundle in bundles.Where(bundle => bundle.Catalogue != null))
            world.Server.Hosted.Put($"{Folder}catalogue_{bundle.Id}.json", bundle.Catalogue!);
    }
}
