using cardGames;
using cardGames.views.popups;
using common;
using common.models;
using Engine;
using LocalServer;

namespace Client.Tests;

public sealed class NewDeckTests
{
    [Theory]
    [InlineData("art/Cards_41.svg", nameof(BackOnlyDeckPopup))]
    [InlineData("art/other.svg", nameof(CardDeckSelectionPopup))]
    [InlineData(null, nameof(CardDeckSelectionPopup))]
    public void ADeckThatCannotBeShownLeadsToTheSelection(string? file, string shown)
    {
        using var world = new TestWorld();
        var host = world.Join().Host;
        host.Lend((nameof(NewDeckOpeningPopup), nameof(BackOnlyDeckPopup)));
        host.LendMissingPopups();
        if (file != null)
            world.Server.Hosted.Put("Decks/tiny.bundle/" + file, """<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>""");
        world.Faults.Add(Fault.Delay(Target.Content("Decks/*"), 20));
        var popups = CardGamesPopupManager.Instance;

        popups.ShowNewCardDeckClaimPopup(new() { BundleAddress = "Decks/tiny.bundle" }, AddMode.ShowAndRemove);
        world.Run(19);
        Assert.True(popups.IsWaitingIndicationOn());
        world.Run(2);

        Assert.Equal((shown, false), (popups.GetOpenPopup!.GetType().Name, popups.IsWaitingIndicationOn()));
        Assert.Single(popups.m_popups.Node.Children);
        Assert.Equal(shown == nameof(BackOnlyDeckPopup), RemoteAssetManager.instance.IsBundleLoaded("/tiny.bundle"));
        Assert.Equal(file == null ? 1 : 0, host.TakeErrors().Count);
    }
}

public sealed class BackOnlyDeckPopup : NewDeckOpeningPopup
{
    public override bool SetData(CardDeckModel deckModel, Bundle? bundle)
    {
        if (bundle != null)
            RemoteAssetManager.instance.AddToLoaded(bundle, deckModel.BundleName);
        return bundle?.Find("Cards_41") != null;
    }
}
